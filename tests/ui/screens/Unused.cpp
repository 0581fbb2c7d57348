// The views that nothing in the game opens.
#include "app/notifications/NotificationsManager.h"
#include "runtime/controls/InputField.h"
#include "runtime/text/Text.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/debug/UIDebugButtonListController.h"
#include "ui/screens/first-run/UINotificationAskForPermissionController.h"

namespace Quarrow::Vexa {
namespace {

// The views are opened directly from the home screen, and the tests check that they lead back to
// it.
class UnusedViewsTest : public ScreenTest {
protected:
    using Entry = UIDebugButtonListModel::DebugButtonModel;

    Ref<UIDebugButtonListController> OpenDebugPopup(std::vector<Entry> entries) {
        const auto popup = UI().ShowPopup<UIDebugButtonListController>(
            std::make_shared<UIDebugButtonListModel>("UIDebugPopupView", std::move(entries)));
        PlayUntilShown("UIDebugPopupView");
        return popup;
    }
    // The popup must count as inactive at once, while its view may take some frames more to
    // disappear.
    void ExpectClosed() {
        EXPECT_FALSE(UI().IsPopupActive<UIDebugButtonListController>());
        PlayUntil([&] { return Views() == Words{"UIGameSelectionView"}; });
    }
    // Leaves out the popup's own title, so tests compare just the entries and the closing button,
    // in their order.
    Words Labels() const {
        Words texts = Texts();
        std::erase(texts, "Debug");
        return texts;
    }
};

TEST_F(UnusedViewsTest, TheDebugPopupRunsAnEntryAndCloses) {
    StartAtHome();
    // The second entry has an empty callback; pressing it must do nothing but close the popup.
    const std::vector<Entry> entries{
        {"Win", [&](UIDebugButton& button) { reports.push_back("pressed " + button.GetLabel()); }}, {"Nothing", {}}};
    for (const char* label : {"Win", "Nothing", "Close"}) {
        OpenDebugPopup(entries);
        EXPECT_EQ(Labels(), (Words{"Win", "Nothing", "Close"}));
        Press(label);
        // Another tap while the popup is closing. It must not run an entry again, which the single
        // report at the end confirms.
        finger.Tap({240, 519});
        ExpectClosed();
    }
    EXPECT_EQ(reports, Words{"pressed Win"});
    OpenDebugPopup(entries);
    keyboard.Press(Key::Escape);
    ExpectClosed();
}

TEST_F(UnusedViewsTest, TheDebugPopupsViewHoldsAllKindsOfElements) {
    StartAtHome();
    // Opened without entries, so the elements found below are those added by hand, plus the
    // closing button.
    const Ref<UIDebugPopupView> view = OpenDebugPopup({})->View();
    const auto report = [&](UIDebugButton& button) { reports.push_back(button.GetLabel()); };
    view->AddTitleButton("Title", report);
    view->AddGenericButton("Generic", report);
    const auto field = view->AddGenericInputField(
        "Name", "Tess", [&](UIDebugInputField& edited) { reports.push_back("edited " + edited.Text()); });
    // Gives the new elements two frames to appear before their texts are read and they are
    // pressed.
    Frames(2);
    EXPECT_EQ(Labels(), (Words{"Title", "Generic", "Name", "Tess", "Close"}));
    Press("Title");
    Press("Generic");
    finger.Tap(field->Object().GetComponentInChildren<InputField>());
    // The letter goes behind the existing text, so "Tess" becomes "Tessa", and Enter reports the
    // edit.
    keyboard.Type("a");
    keyboard.Press(Key::Enter);
    EXPECT_EQ(reports, (Words{"Title", "Generic", "edited Tessa"}));

    // Takes away the generic button, while the title button and the input field stay.
    view->HideAllElements();
    Frames(2);
    EXPECT_EQ(Labels(), (Words{"Title", "Name", "Tessa", "Close"}));
    view->SetButtonsState(false);
    Press("Title");
    // Still the three reports from before: a disabled button stays visible but does not answer.
    EXPECT_EQ(reports.size(), 3u);
    // Removes the added elements but leaves the popup its closing button.
    view->TearDown();
    Frames(2);
    EXPECT_EQ(Labels(), Words{"Close"});
}

TEST_F(UnusedViewsTest, TheQuestionAboutNotificationsLeadsHomeWhateverTheAnswer) {
    StartAtHome();
    host.status.notificationChannelEnabled = false;
    // "Not now" has to come first, as it must leave the manager's state untouched, while "Allow"
    // changes it for whatever follows.
    for (const auto& [answer, isUnasked] : {std::pair{"Not now", true}, {"Allow", false}}) {
        UI().ShowScreen<UINotificationAskForPermissionController>(ViewModelID::UINotificationAskForPermission);
        PlayUntilOnly("UINotificationAskForPermission");
        Press(answer);
        PlayUntilOnly("UIGameSelectionView");
        EXPECT_EQ(App().NotificationsManager()->SystemNotificationsEnabled(), isUnasked);
    }
}

} // namespace
} // namespace Quarrow::Vexa
