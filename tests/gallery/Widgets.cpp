// The components of the pages "Choices", "Fades", "Fitting" and "Cameras".
#include "runtime/canvas/Layout.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "ui/widgets/HighlightToggleButton.h"
#include "ui/widgets/cameras/CameraExtensions.h"
#include "ui/widgets/effects/Fades.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// Names its HighlightToggleButtons, and highlights the one that was pressed last.
class OneHighlighted : public Component {
public:
    static void Fields(FieldList& f) { f("words", &OneHighlighted::words); }

private:
    void OnStart() override {
        const auto buttons = Object().GetComponentsInChildren<HighlightToggleButton>();
        for (std::size_t i = 0; i < buttons.size(); ++i) {
            buttons[i]->SetLabel(words.at(i));
            buttons[i]->Object().GetComponent<Button>()->OnClick.Add(this, [this, i] { Highlight(i); });
        }
        Highlight(0);
    }
    void Highlight(std::size_t chosen) {
        const auto buttons = Object().GetComponentsInChildren<HighlightToggleButton>();
        for (std::size_t i = 0; i < buttons.size(); ++i)
            buttons[i]->SetButtonState(i == chosen ? HighlightToggleButton::ButtonState::Highlighted
                                                   : HighlightToggleButton::ButtonState::Regular);
    }

    std::vector<std::string> words;
};

/// Writes the messages of the AnimatorEventHooks below it.
class Announcer : public Component {
public:
    static void Fields(FieldList& f) {
        f("label", &Announcer::label).Operation("AnimatorEventHook", &Announcer::Announce);
    }

private:
    void Announce(const std::string& message) { label->SetContent(message); }

    Ref<Text> label;
};

/// Shows one picture after the other, each of which fades out in front of the next.
class Album : public Component {
public:
    static void Fields(FieldList& f) { f("pictures", &Album::pictures)("front", &Album::front)("back", &Album::back); }

private:
    void OnEnable() override { StartRoutine(Turn()); }

    Routine Turn() {
        for (std::size_t page = 0;; ++page) {
            front->SetSprite(pictures[page % pictures.size()]);
            front->SetAlpha(1);
            back->SetSprite(pictures[(page + 1) % pictures.size()]);
            co_await Seconds(1);
            co_await Object().GetComponent<ImageCrossFade>()->CrossFadeImages(back, front, 0.7f);
        }
    }

    std::vector<std::shared_ptr<Sprite>> pictures;
    Ref<Image> front, back;
};

/// Lays its object out in every frame, for elements that follow an object outside the layout.
class KeepLaidOut : public Component {
    void LateUpdate() override { RequestLayout(Object()); }
};

/// Keeps the horizontal angle of its camera's view, whatever shape a LayoutCamera gives that.
class SteadyView : public Component {
public:
    static void Fields(FieldList& f) { f("degrees", &SteadyView::degrees).Operation("Reflow", &SteadyView::Reflow); }

private:
    void Reflow() { CameraExtensions::SetHorizontalFieldOfView(Object().GetComponent<Camera>(), degrees); }

    float degrees = 60;
};

const Registered<OneHighlighted, Announcer, Album, KeepLaidOut, SteadyView> registeredWidgets;

} // namespace
} // namespace Quarrow::Gallery
