// Texts from the server that are longer, emptier or stranger than anybody expects, on all menus.
#include "app/location/LocationManager.h"
#include "app/profile/ProfileManager.h"
#include "config/DateTimes.h"
#include "runtime/canvas/RectClip.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/text/RichText.h"
#include "runtime/text/Text.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/home/UIThemeSelectionController.h"
#include "ui/screens/inbox/UIInboxController.h"
#include "ui/screens/inbox/UIInboxMessageDetailsController.h"
#include "ui/screens/profile/UIProfileController.h"
#include "ui/screens/rankings/UILeaderboardController.h"
#include "ui/screens/settings/UISettingsController.h"

namespace Quarrow::Vexa {
namespace {

// Repeats the whole part until there are at least 20,000 bytes, so no character is cut in two.
// "Wörter über Wörter. " has 23 bytes in UTF-8 and is repeated 870 times, which gives 20,010. An
// empty part would never end.
std::string LongText(std::string_view part) {
    std::string text;
    while (text.size() < 20'000)
        text += part;
    return text;
}

// A test spreads one text over the profile, the other player and the config, restarts the game and
// then goes through the menus. On each of them ExpectAllInPlace measures the texts that can be
// seen.
class ServerTextsTest : public ScreenTest {
protected:
    /// Puts the text wherever a player can see one from the server.
    void Spread(const std::string& text) {
        server.EditPlayer([&](Profile::Player& player) {
            player.basicInfo->name = player.basicInfo->cityId = player.location->city =
                player.zentideInfo->regionLabel = text;
            player.inboxMessages.Renew();
            // One message of each kind, since they may be shown in different ways.
            for (const char* display : {"news", "cup", "prize"}) {
                Profile::InboxMessage& message =
                    player.inboxMessages.emplace_back(display, text, text, 0, true, false, display, "test");
                message.previewBody = message.bodyHeader = message.prizeDisplay = text;
                // The ids lead to the event and the draw whose titles are changed in the config
                // below, so the text also reaches the screen by way of them.
                message.zentideEventId = "friday-cup";
                message.prizeDrawId = "top-10";
                message.zentideGameStartTime = message.timestamp = Config::FromDateTime(clock.Utc());
            }
        });
        // The name of somebody else, for the boards. The rival has to be on the server before this
        // is called.
        server.EditPlayer([&](Profile::Player& player) { player.basicInfo->name = player.location->locId = text; },
                          rival);
        server.ChangeConfig([&](Config::Data& data) {
            data.zentideEvents["friday-cup"].title = text;
            data.prizeDraws["top-10"].nameLabel->value = text;
            // These two get the text escaped, so that its tags stay letters even where a label is
            // read as rich text.
            data.regions["world"].zentideLocationPopup = data.regions["world"].rulesLabel = RichText::Escape(text);
        });
    }

    // Waits for the view by the name that belongs to its id and measures half a second later, when
    // the view has had time to settle.
    template <class Controller>
    void Visit(ViewModelID id) {
        UI().ShowScreen<Controller>(id);
        PlayUntilOnly(std::string(AssetIdOf(id)));
        Play(0.5);
        ExpectAllInPlace();
    }

    void VisitLocationPopups() {
        // The permission decides which popup comes: a question while it may still be asked for,
        // the way to the permissions once it is denied, and the way to the location services when
        // it is granted but they are off. The state has to be set before the popup is requested.
        for (const auto& [permission, popup] : {std::pair{Permission::ShouldAsk, "UIGenericTwoButtonsPopupView"},
                                                {Permission::Denied, "UILocationPermissionsPopupView"},
                                                {Permission::Granted, "UILocationServicesPopupView"}}) {
            host.status.coarseLocation = permission;
            host.status.location.enabledByUser = false;
            App().LocationManager()->ShowImproveLocationPopup({}, {});
            LookAndLeave(popup);
        }
        App().LocationManager()->ShowZentLocationConfirmation({}, {});
        LookAndLeave("UIZentideLocationPopupView");
    }
    // Waits until the popup has gone, so that the next one isn't measured together with it.
    void LookAndLeave(const std::string& popup) {
        PlayUntilShown(popup);
        ExpectAllInPlace();
        keyboard.Press(Key::Escape);
        PlayUntil([&] { return !Has(Views(), popup); });
    }

    /// Of all texts that can be seen. Idle rows of a list wait beside the screen.
    void ExpectAllInPlace() {
        for (const Ref<Text>& text : UI().Object().GetComponentsInChildren<Text>()) {
            const Rect place = ScreenRect(text->Object());
            // Passes over texts that don't run or are empty, and those whose left edge lies at or
            // beyond the right edge of the screen.
            if (!text->IsRunning() || text->Content().empty() || place.min.x >= Screen::Size().x)
                continue;
            SCOPED_TRACE(text->Object().Path() + ": " + text->Content().substr(0, 60));
            // The drawn area includes a margin of one drawn size on each side, which is taken off
            // here. An area 340 wide at size 20 needs 340 - 40 = 300. The checks below allow one
            // unit more for rounding.
            const Vector2 room = text->Object().Size(), needed = text->DrawnRect().size - 2 * text->DrawnSize();
            EXPECT_LE(needed.x, room.x + 1);
            // A single line may be higher than its box, so the height counts only once a text has
            // wrapped.
            if (text->LineCount() > 1)
                EXPECT_LE(needed.y, room.y + 1);
            EXPECT_GE(place.min.x, 0);
            EXPECT_LE(place.Max().x, Screen::Size().x);
            // A text in a clipped list may be scrolled out above or below, so only its sides are
            // checked.
            if (!text->Object().GetComponentInParents<RectClip>()) {
                EXPECT_GE(place.min.y, 0);
                EXPECT_LE(place.Max().y, Screen::Size().y);
            }
            // For rich text this is what remains when the tags have been read, which is what the
            // player sees.
            const std::string shown = text->Style().richText ? RichText::Parse(text->Content()).plain : text->Content();
            // Matters for the text with tags: wherever "Zq" is seen, its colour tag must be seen
            // before it as plain letters. If the tag had worked, only "Zq" would be left and the
            // two sides would differ. Texts with neither pass.
            EXPECT_EQ(shown.find("Zq") == shown.npos, shown.find("<color=coral>Zq") == shown.npos) << shown;
        }
    }

    std::string rival;
};

TEST_F(ServerTextsTest, StayInTheirPlacesAndAreNoTags) {
    // The long texts fail in different ways: one can break at its spaces, one consists of joined
    // emoji and flags that must not be split, and one has no place to break at all.
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"many words", LongText("Wörter über Wörter. ")},
        {"emoji", LongText("👩‍👩‍👧🇳🇿😀")},
        {"tags", "<color=coral>Zq</color><size=99>{0}{lb.score}"},
        {"a long word", LongText("W")},
    };
    StartAtHome();
    // Has to come before the first Spread, which edits this player by id.
    rival = server.AddPlayer("Sol", 900);
    for (const auto& [name, text] : cases) {
        SCOPED_TRACE(name);
        Spread(text);
        // The game has to load the changed profile and config from the start. The frame after it
        // lets the restart begin, as otherwise the wait could end at the old home screen.
        App().RestartApp();
        Frame();
        PlayUntilOnly("UIGameSelectionView");
        Play(1);
        ExpectAllInPlace();
        Visit<UILeaderboardController>(ViewModelID::UILeaderboardView);
        finger.Tap(UI().CurrentScreenView()->Object().Find("Winners"));
        Play(1);
        ExpectAllInPlace();
        Visit<UIProfileController>(ViewModelID::UIProfileView);
        Visit<UISettingsController>(ViewModelID::UISettingsView);
        VisitLocationPopups();
        Visit<UIThemeSelectionController>(ViewModelID::UIThemeSelectionView);
        Visit<UIInboxController>(ViewModelID::UIInboxView);
        // Goes through a copy, because the screens shown in the loop may change the player's own
        // list.
        for (const Profile::InboxMessage& message : std::vector(ProfileManager::Player()->inboxMessages)) {
            UI().ShowScreen<UIInboxMessageDetailsController>(std::make_shared<UIInboxMessageDetailsModel>(message));
            PlayUntilOnly("UIInboxMessageDetailsView");
            Play(0.5);
            ExpectAllInPlace();
            // Goes back to the inbox after each message. The details of two messages have the same
            // view name, so the next wait could otherwise end at the view of the last one.
            Visit<UIInboxController>(ViewModelID::UIInboxView);
        }
    }
}

} // namespace
} // namespace Quarrow::Vexa
