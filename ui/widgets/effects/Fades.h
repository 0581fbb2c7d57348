// Components that fade texts, images and groups. An animation or another component drives most of them.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"

namespace Quarrow::Vexa {

/// Shows the labels on its children in turn, on a canvas or in the world. A child is skipped while it is inactive, and
/// left out if it is so from the start.
///
///     <FadeBetweenChildren holdSeconds="3" fadeSeconds="1"/> <Object> <Text>First</Text> </Object> <Object> ...
class FadeBetweenChildren : public Component {
public:
    float holdSeconds = 3, fadeSeconds = 1;

    static void Fields(FieldList& f);

protected:
    void OnStart() override { Begin(); }
    /// A component that was hidden begins anew.
    void OnEnable() override;

private:
    void Begin();
    Routine Cycle();
    Routine FadeTo(Ref<SceneObject> next);
    bool IsOwn(const Ref<SceneObject>& child) const { return child && child->PeekParent() == &Object(); }
    bool IsSeen(const Ref<SceneObject>& child) const { return IsOwn(child) && child->ActiveSelf(); }
    /// The next child that can be seen. The current one comes last.
    std::vector<Ref<SceneObject>>::iterator FindNext();

    std::vector<Ref<SceneObject>> children; // in the order of their turns, so that the current one is the last
    Ref<SceneObject> current;
    RoutineHandle fader;
};

/// Lets a progress set the alpha of the canvas group on its object, such as that of a slider:
///
///     <Object name="Friends"> <CanvasGroup/> <FadeCanvasGroup/> ...     <Slider
///     onValueChanged="#Friends.SetProgress"/>
class FadeCanvasGroup : public Component {
public:
    /// Operations: SetProgress(from 0 to 1)
    static void Fields(FieldList& f);

    void SetProgress(float zeroToOne);
};

/// Keeps the alpha of the label on its object at `fade`, which an animation can change. The label may be on a canvas or
/// in the world.
///
///     <WorldText>Go!</WorldText> <FadeText/> <AnimationPlayer> <clip> <track set="FadeText.fade">0 1, 2 0</track> ...
class FadeText : public Component {
public:
    float fade = 1;

    /// Operations: SetProgress(from 0 to 1)
    static void Fields(FieldList& f);

    void SetProgress(float progress);

protected:
    void LateUpdate() override;
    /// Null if there is no label.
    virtual Color* LabelColor() const;
};

/// Does the same, but only for a label on a canvas: <Text>Go!</Text> <FadeTextUGUI fade=".5"/>
class FadeTextUGUI : public FadeText {
private:
    Color* LabelColor() const override;
};

/// Fades an image out in front of another. It has no fields; a component beside <ImageCrossFade/> runs its routine.
class ImageCrossFade : public Component {
public:
    /// Ends after `duration` in unscaled seconds. The image that comes in must be visible already.
    Routine CrossFadeImages(Ref<Image> imageIn, Ref<Image> imageOut, float duration);
};

} // namespace Quarrow::Vexa
