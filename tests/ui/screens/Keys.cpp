// Which buttons the keys press, and how the player sees where the Tab key has led.
#include "app/errors/ErrorManager.h"
#include "engine/DravixEngine.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Resources.h"
#include "tests/ui/screens/ScreenTest.h"

namespace Quarrow::Vexa {
namespace {

/// The button that each key reaches while the popup is open, and nothing where the key does nothing.
struct PopupKeys {
    // The first two name the button that was pressed, but the last names the control that is
    // selected, as Tab presses nothing.
    std::string enter, escape, tab;

    bool operator==(const PopupKeys&) const = default;
};

// GoogleTest prints both sides with this when they differ, so a failure names the keys.
std::ostream& operator<<(std::ostream& out, const PopupKeys& keys) {
    return out << "Enter: " << keys.enter << ", Escape: " << keys.escape << ", Tab: " << keys.tab;
}

class KeysTest : public ScreenTest {
protected:
    // Takes the first button reported since the last call and empties the list, so one key's press
    // isn't counted for the next. An empty text means that no button was pressed.
    std::string PressedBy(Key key) {
        keyboard.Press(key);
        return reports.empty() ? "" : std::exchange(reports, {}).front();
    }
    static std::string Selected() {
        const Ref<Control> control = EventSystem::Selected();
        return control ? control->Object().Name() : "";
    }

    /// How well the focus ring stands out at the upper edge of the selected control, as the ratio of luminances.
    float RingContrast() {
        // Takes one picture with the ring and one without, and compares them in eight points going
        // up from the middle of the control's upper edge. The greatest ratio counts, so the ring
        // needn't fill that whole strip. A control must be selected and have a ring.
        const Rect control = ScreenRect(EventSystem::Selected()->Object());
        const Bitmap with = Screenshot();
        const Ref<SceneObject> ring = EventSystem::Selected()->Object().Find("FocusRing");
        ring->SetActive(false);
        const Bitmap without = Screenshot();
        // Shown again before the result is worked out, so that the measurement leaves the screen
        // as it was.
        ring->SetActive(true);
        // A ratio of 1 means no difference. White on black gives the most, 1.05 / 0.05 = 21.
        float most = 1;
        for (int up = 0; up < 8; ++up) {
            const Vector2 point{control.Center().x, control.Max().y + float(up)};
            const float a = Luminance(with.At(point)), b = Luminance(without.At(point));
            most = std::max(most, (std::max(a, b) + 0.05f) / (std::min(a, b) + 0.05f));
        }
        return most;
    }

private:
    static float Luminance(const Color& color) {
        // Undoes the screen's gamma, as luminance has to be summed from linear values. The three
        // weights add up to 1, so white has a luminance of 1.
        const auto linear = [](float channel) { return std::pow(channel, 2.2f); };
        return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
    }
};

TEST_F(KeysTest, OnAQuestionEscapeSaysNoAndEnterAgreesOnlyToWhatThePlayerHasAskedFor) {
    // An empty text means that the key does nothing. On a question such as UIRateUsPopupView,
    // Enter alone gives no answer, Escape takes the way out and Tab begins with the agreeing
    // button.
    const std::map<std::string, PopupKeys> popups{
        {"UIBasicPopupView", {"Accept", "Cancel", "Accept"}},
        {"UIDLCConsentPopupView", {"Accept", "Close", "Accept"}},
        {"UIDebugPopupView", {"Close", "Close", "Close"}},
        {"UIExceptionPopupView", {"Close", "Close", "Close"}},
        {"UIGenericPopupView", {"Accept", "Accept", "Accept"}},
        {"UIGenericTwoButtonsPopupView", {"", "Cancel", "Accept"}},
        {"UILeaveBattlePopupView", {"Resume", "Resume", "Resume"}},
        {"UILeaveCupPopupView", {"Resume", "Resume", "Resume"}},
        {"UILoadingPopupView", {"", "", ""}},
        {"UILocationPermissionsPopupView", {"", "Back", "Settings"}},
        {"UILocationServicesPopupView", {"Close", "Back", "Settings"}},
        {"UIMarathonBlockoutPopupView", {"Done", "Done", "Done"}},
        {"UIMatchLoadingPopupView", {"", "Cancel", "Cancel"}},
        {"UIPrizeDrawsListPopupView", {"Done", "Done", "Done"}},
        {"UIPrizeDrawsSummaryPopupView", {"Done", "Done", "Done"}},
        {"UIQuitGamePopupView", {"Resume", "Resume", "Resume"}},
        {"UIRateUsPopupView", {"", "Later", "Rate"}},
        {"UIThemeConfirmPopupView", {"Confirm", "Cancel", "Confirm"}},
        {"UITurnOnNotificationsPopupView", {"", "Close", "Enable"}},
        {"UIVantorBlockoutPopupView", {"Done", "Done", "Done"}},
        {"UIVantorVictoryPopupView", {"Done", "Done", "Done"}},
        {"UIWinnersLoadingPopupView", {"", "", ""}},
        {"UIZentideEndGameVideoPopupView", {"Continue", "Continue", "Continue"}},
        {"UIZentideLegalPopupView", {"", "Cancel", "Accept"}},
        {"UIZentideLocationPopupView", {"", "Back", "Accept"}},
        {"UIZentideWinnerPopupView", {"Continue", "Continue", "Continue"}},
    };
    StartAtHome();
    // Goes through the templates themselves, so a new popup needs an entry above: without one,
    // at() throws and the test fails.
    for (const std::string& path : Resources::List("UI", ".xml")) {
        const std::string name = path.substr(path.rfind('/') + 1);
        if (name.find("PopupView") == name.npos)
            continue;
        SCOPED_TRACE(name);
        const Ref<SceneObject> popup =
            Resources::LoadTemplate(path)->Instantiate(UI().CurrentScreenView()->Object().Parent());
        // The popup is made from its template alone, so these handlers tell which button a key has
        // pressed.
        for (const Ref<Button>& button : popup->GetComponentsInChildren<Button>())
            button->OnClick.Add([this, button] { reports.push_back(button->Object().Name()); });
        // Keys that come right after a popup opens are ignored, so it is given a second first.
        Play(1);
        // Values in braces are evaluated from left to right, so the keys are pressed in this
        // order. Tab comes last, since a selected button would change what Enter does.
        const PopupKeys keys{PressedBy(Key::Enter), PressedBy(Key::Escape), (keyboard.Press(Key::Tab), Selected())};
        EXPECT_EQ(keys, popups.at(name));
        popup->Destroy();
        Frame();
    }
}

TEST_F(KeysTest, AnEnterThatWasMeantForSomethingElseDismissesNoMessage) {
    StartAtHome();
    App().ErrorManager()->ShowErrorPopup("Trouble", "Read me", "Fine");
    PlayUntilShown("UIGenericPopupView");
    // Both keys come as soon as the popup shows, when the player can't have read it yet. They must
    // be dropped and not kept for later: a second afterwards the message still stands, and only a
    // new Enter closes it.
    keyboard.Press(Key::Enter);
    keyboard.Press(Key::Escape);
    Play(1);
    EXPECT_EQ(Texts(), (Words{"Trouble", "Read me", "Fine"}));
    keyboard.Press(Key::Enter);
    PlayUntilOnly("UIGameSelectionView");
}

TEST_F(KeysTest, OnTheHomeScreenTabBeginsWithBattleAndPassesTheDotsOfTheFilms) {
    StartAtHome();
    // Without this wait the dots might not exist yet, and the check that Tab passes them by would
    // prove nothing.
    PlayUntil([] { return UI().CurrentScreenView()->Object().Find("VideoDot") != nullptr; });
    Words way;
    do {
        keyboard.Press(Key::Tab);
        way.push_back(Selected());
    } while (way.size() < 30 && (way.size() == 1 || way.back() != way.front()));
    EXPECT_EQ(way.at(0), "Battle");
    EXPECT_EQ(way.at(1), "Solo");
    EXPECT_TRUE(Has(way, "Mute")) << "the last one before Battle";
    EXPECT_EQ(way.back(), "Battle");
    EXPECT_FALSE(Has(way, "VideoDot"));
}

TEST_F(KeysTest, OnTheHomeScreenTheArrowsGoWhereTheyPoint) {
    StartAtHome();
    Play(1);
    Words way;
    for (const Key key :
         {Key::Down, Key::Right, Key::Down, Key::Left, Key::Up, Key::Up, Key::Up, Key::Up, Key::Right}) {
        keyboard.Press(key);
        way.push_back(Selected());
    }
    // Each name belongs to the key at the same place above: Down first selects Battle, Right leads
    // to Solo, and so on up to Settings.
    EXPECT_EQ(way, (Words{"Battle", "Solo", "Share", "Ranks", "Battle", "Ranking", "Cup", "Inbox", "Settings"}));
}

TEST_F(KeysTest, UpAndDownPassNoRowOfTheSettings) {
    StartAtHome();
    finger.Tap(UI().CurrentScreenView()->Object().Find("Settings"));
    PlayUntilOnly("UISettingsView");
    Words way;
    for (int row = 0; row < 8; ++row) {
        keyboard.Press(Key::Down);
        // Several rows have a control with the name "Switch", so the parent's name is needed to
        // tell them apart.
        way.push_back(EventSystem::Selected()->Object().Parent()->Name() + "/" + Selected());
    }
    EXPECT_EQ(way, (Words{"TitleBar/Back", "Music/Switch", "Sounds/Switch", "Sensitivity/More", "Vibration/Switch",
                          "Content/Rules", "Reminders/Switch", "Downloads/Switch"}));
}

TEST_F(KeysTest, OnlyAnArrowThatIsPressedDuringThePauseLeadsToQuit) {
    StartSolo();
    // Unlike keyboard.Press, this leaves the key down, so further reports of it are repeats and
    // not new presses.
    const auto hold = [&](Key key) { Input::Current().Report(KeyInput{key}), Play(0.15); };
    // Left is already down when the pause begins, so its repeats must not move to Quit. Enter then
    // takes Resume and the game goes on.
    for (const Key key : {Key::Left, Key::Escape, Key::Left, Key::Left, Key::Left, Key::Enter})
        hold(key);
    PlayUntilOnly("UIGameplayView");
    // Lets go of the held keys, so that Left counts as newly pressed in the second round. There it
    // does reach Quit, and Enter leaves the game.
    Input::Current().CancelAll();
    for (const Key key : {Key::Escape, Key::Left, Key::Left, Key::Enter})
        keyboard.Press(key), Play(0.12);
    PlayUntilOnly("UIGameSelectionView");
}

TEST_F(KeysTest, TheFocusRingStandsOutOnEveryGround) {
    StartAtHome();
    for (int stop = 0; stop < 13; ++stop) {
        keyboard.Press(Key::Tab);
        Frame();
        // The ring has to differ clearly from what lies under it: luminances of 0.4 and 0.1 give
        // 0.45 / 0.15 = 3, which is just not enough.
        EXPECT_GT(RingContrast(), 3) << Selected();
    }
    StartSolo();
    keyboard.Press(Key::Escape);
    PlayUntilShown("UIQuitGamePopupView");
    // The popup lies over the board, which is another ground than the home screen. Tab ends on
    // Quit, so the Enter below leaves the game.
    for (const char* button : {"Resume", "Quit"}) {
        keyboard.Press(Key::Tab);
        Frame();
        EXPECT_EQ(Selected(), button);
        EXPECT_GT(RingContrast(), 3) << button;
    }
    keyboard.Press(Key::Enter);
    PlayUntilOnly("UIGameSelectionView");
}

TEST_F(KeysTest, TheSpaceBarStaysWithTheBoard) {
    const Engine::DravixEngine& engine = StartSolo();
    Play(1);
    // The first three keys would move the selection on other screens. Here they must select no
    // button, or Space would press it and not drop the piece.
    for (const Key key : {Key::Tab, Key::Left, Key::Up, Key::Space})
        keyboard.Press(key);
    Play(0.5);
    EXPECT_EQ(Views(), Words{"UIGameplayView"});
    EXPECT_GT(engine.CurrentScore(), 0) << "the piece was dropped";
}

} // namespace
} // namespace Quarrow::Vexa
