// The components of the page "Unused", which opens the views that no screen of the game leads to.
#include "runtime/controls/Button.h"
#include "runtime/format/Format.h"
#include "ui/screens/debug/UIDebugPopupView.h"
#include "ui/screens/first-run/UINotificationAskForPermissionController.h"
#include "ui/widgets/UIDraggableSlider.h"

namespace Quarrow::Gallery {
namespace {

using namespace Vexa;

/// Does the work of a screen manager for one view at a time.
class UnusedViews : public Component {
public:
    static void Fields(FieldList& f) {
        f("container", &UnusedViews::container)("answer", &UnusedViews::answer);
        f("debugPopup", &UnusedViews::debugPopup)("question", &UnusedViews::question);
        f.Operation("OpenDebugPopup", &UnusedViews::OpenDebugPopup).Operation("AskQuestion", &UnusedViews::AskQuestion);
    }

private:
    // Fills a new popup with one example of each kind of element. The handlers run after this
    // method has returned, so they hold the popup by value.
    void OpenDebugPopup() {
        const auto popup = Show(debugPopup);
        popup->AddTitleButton("Buttons", [popup](UIDebugButton&) { popup->HideAllElements(); });
        popup->AddActionButton("Action", [this](UIDebugButton& button) { Say(button.GetLabel() + " was pressed."); });
        // The count lives inside the handler, which is why that is mutable. Each new popup starts
        // again, and its first press shows "Count: 1".
        popup->AddGenericButton("Count", [count = 0](UIDebugButton& button) mutable {
            button.SetLabel("Count: " + std::to_string(++count));
        });
        popup->AddTitleButton("Files", {});
        popup->AddGenericButton("Pick a file", [this, popup](UIDebugButton&) {
            popup->OpenFileBrowser([this](const std::vector<std::string>& paths) { Say(paths.front()); });
        });
        popup->AddGenericInputField("A line of text", "Vexa", [this](UIDebugInputField& field) { Say(field.Text()); });
        popup->SetButtonsState(true);
        // Takes back the state set above before the popup starts on its way out.
        popup->SetCloseButtonAction([popup](UIDebugButton&) {
            popup->SetButtonsState(false);
            Close(popup);
        });
    }

    // Both buttons end in the same method and differ only in the words they pass.
    void AskQuestion() {
        const auto view = Show(question);
        view->OnPressAcceptNotifications.Add(this, [this, view] { Answer(view, "Allowed."); });
        view->OnPressNotAcceptNotifications.Add(this, [this, view] { Answer(view, "Not now."); });
    }

    template <class View>
    Ref<View> Show(const Ref<View>& original) {
        // The original stays untouched, and each call puts a new copy into the container.
        const Ref<View> view = Instantiate(original, container);
        // The order matters: the view is initialized before it is told that it starts to show, and
        // hears of the end only when its transition is over.
        view->InitializeView(nullptr, {});
        view->ShowStart();
        view->PlayTransition(TransitionType::In, [view] { view->ShowEnd(); });
        return view;
    }

    // Takes the common base class, so that it can close either kind of view. The object is
    // destroyed only after the transition, or the view would vanish before it has played.
    static void Close(const Ref<UIView>& view) {
        view->HideStart();
        view->PlayTransition(TransitionType::Out, [view] { view->Object().Destroy(); });
    }

    void Answer(const Ref<UIView>& view, std::string_view words) {
        Say(words);
        Close(view);
    }

    void Say(std::string_view words) { answer->SetContent(words); }

    // The container receives the copies, and answer shows what they report. The two views below
    // are the originals to copy.
    Ref<SceneObject> container;
    Ref<Text> answer;
    Ref<UIDebugPopupView> debugPopup;
    Ref<UINotificationsAskForPermissionView> question;
};

/// Writes what the draggable slider on its object tells.
class DragDemo : public Component {
public:
    static void Fields(FieldList& f) { f("label", &DragDemo::label); }

private:
    // The callbacks use this object's label, and the slider must be on the same object. P0 takes
    // the value as a share of one, so 0.25 reads as 25 percent.
    void OnStart() override {
        const auto slider = Object().GetComponent<UIDraggableSlider>();
        slider->OnBeginDragCallback = [this] { label->SetContent("It begins."); };
        slider->OnDragCallback = [this](float value) { label->SetContent(Format("At {0:P0}", value)); };
        slider->OnEndDragCallback = [this](float value) { label->SetContent(Format("Left at {0:P0}", value)); };
    }

    Ref<Text> label;
};

const Registered<UnusedViews, DragDemo> registeredUnusedScreens;

} // namespace
} // namespace Quarrow::Gallery
