// Small components through which an animation or a button reaches something that it can't reach by itself.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Drawable.h"

namespace Quarrow::Vexa {

/// Passes an event of an animation on to the components around it, as the message "AnimatorEventHook". Somebody on its
/// object or above it must receive that.
///
///     <Object name="Frog"> <AnimatorEventHook/> <AnimationPlayer> <clip> <event at="1"
///     call="#Frog.AnimatorEvent(hop)"/>
class AnimatorEventHook : public Component {
public:
    /// Operations: AnimatorEvent(text)
    static void Fields(FieldList& f);

    void AnimatorEvent(const std::string& param);
};

/// Reads and sets the place in the drawing order of whatever is drawn on its object:
///
///     <Object name="Coin"> <SpriteRenderer/> <RendererLayer/> ...     <event at="1" call="#Coin.SetSortingOrder(2)"/>
class RendererLayer : public Component {
public:
    /// Operations: SetSortingLayerID(Back, Default or Front), SetSortingOrder(number)
    static void Fields(FieldList& f);

    SortingLayer SortingLayerID() const { return Renderer().sortingLayer; }
    void SetSortingLayerID(SortingLayer value) { Renderer().sortingLayer = value; }
    int SortingOrder() const { return Renderer().sortingOrder; }
    void SetSortingOrder(int value) { Renderer().sortingOrder = value; }

private:
    Drawable& Renderer() const { return *Object().GetComponent<Drawable>(); }
};

/// Switches a list of objects on and off together. They are also switched off when the component is disabled.
///
///     <Object name="Friends"> <ScriptEnable objects="#Cat, #Panda"/> ...     <Button onClick="#Friends.Enable"/>
class ScriptEnable : public Component {
public:
    /// Template fields: objects. Operations: Enable, Disable
    static void Fields(FieldList& f);

    void Enable() { SetAll(true); }
    void Disable() { SetAll(false); }

protected:
    void OnDisable() override { Disable(); }

private:
    void SetAll(bool active) const;

    std::vector<Ref<SceneObject>> objects;
};

/// Keeps a texture for a second after its object is destroyed, for those who still show it:
///
///     <HangTextureRef textureRef="scenery/sunrise"/>
class HangTextureRef : public Component {
public:
    static void Fields(FieldList& f);

    const std::shared_ptr<const Texture>& TextureRef() const { return textureRef; }
    void SetTextureRef(std::shared_ptr<const Texture> value) { textureRef = std::move(value); }

protected:
    void OnDestroy() override;

private:
    std::shared_ptr<const Texture> textureRef;
};

} // namespace Quarrow::Vexa
