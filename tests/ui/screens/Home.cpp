/*
 * Plays through the home screen: what it shows of the player, the video, the season's card and the
 * cup, and where its buttons lead. The tests change the server's data or replace its answers, act
 * with simulated fingers and then read views, labels, reports and recorded requests. Faults and
 * configuration that concern the start must be set before StartAtHome. LeaveHome and ComeHome go
 * by way of the themes, which shows what the screen keeps, resets or fetches again. Several tests
 * press many buttons within one frame to make sure that one action wins.
 */
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/video/VideoManager.h"
#include "config/DateTimes.h"
#include "game/session/MinigameManager.h"
#include "protocol/PlayerPreferences.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_matchmaker.h"
#include "runtime/canvas/Image.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/format/Format.h"
#include "runtime/input/Input.h"
#include "runtime/text/Text.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/first-run/UIStartupScreenController.h"
#include "ui/screens/settings/UIHowToPlayController.h"
#include "ui/video/VideoBehaviour.h"
#include "ui/video/VideoTitleController.h"

namespace Quarrow::Vexa {
namespace {

class HomeTest : public ScreenTest {
protected:
    void LeaveHome() {
        Press("Themes");
        PlayUntilOnly("UIThemeSelectionView");
    }
    void ComeHome() {
        finger.Tap(Part("Back"));
        PlayUntilOnly("UIGameSelectionView");
    }

    // Searches the view that is current at the moment of the call, so the same path may find
    // something else, or nothing, once another screen is open.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static std::string TextOf(std::string_view path) { return Part(path)->GetComponent<Text>()->Content(); }
    static std::string SpriteOf(std::string_view path) { return Part(path)->GetComponent<Image>()->Sprite()->Name(); }
    // The player is created if there is none, so it can be asked for its state even after the home
    // screen has gone.
    static Ref<VideoPlayer> HomePlayer() {
        return App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer);
    }

    /// Each with a finger of its own; they lift within one frame, in this order.
    void TapAtOnce(const Words& buttons) {
        // The outer loop runs over down and up, so every finger is down before the first one
        // lifts. The numbers start at 0 in both rounds, which pairs each lift with its own press.
        // The buttons are looked up again for the lift and must still be on the current view then.
        for (const auto kind : {PointerInput::Kind::Down, PointerInput::Kind::Up}) {
            for (int number = 0; const std::string& button : buttons)
                Input::Current().Report(PointerInput{kind, Testing::Spot(Part(button)).pixel, number++});
            Frame();
        }
    }
};

TEST_F(HomeTest, ItShowsThePlayerAsWrittenClearOfTheNotchAndPlaysItsMusic) {
    Resize({480, 1038}, {.top = 90});
    server.EditNewPlayers([](Profile::Player& player) {
        // Names are players' own text, so markup in them has to appear as letters. The label keeps
        // 16 characters: the tags and "Tess" take 15, which leaves room for the "a" of "and".
        player.basicInfo->name = "<b>Tess</b><br>and so on";
        player.playerPreferences->enabledZTNotifications = true;
        player.playerPreferences->selectedAvatar = "owl";
    });
    Start();
    const Ref<SceneObject> home = PlayUntilShown("UIGameSelectionView", 0);
    EXPECT_EQ(TextOf("Profile/Label"), "<b>Tess</b><br>a");
    // Had the tags been interpreted, fewer than 16 characters would be counted.
    EXPECT_EQ(home->GetComponentInChildren<Text>()->CharacterCount(), 16);
    EXPECT_EQ(SpriteOf("Profile/Icon"), "avatars/owl");
    // The notch takes 90 pixels from the top, so the profile has to end below the safe area's
    // upper edge.
    EXPECT_LT(ScreenRect(*home->Find("Profile")).Max().y, Screen::SafeArea().Max().y);
    EXPECT_TRUE(Has(TakeSounds(), App().Audio()->Constants().bgmHomeScreen));
}

TEST_F(HomeTest, SoloStartsOneGameAndNothingElse) {
    StartAtHome();
    PlayUntil([] { return HomePlayer()->IsPlaying(); });
    ListenToAnalytics();
    int games = 0;
    App().MinigameManager()->OnGameControllerCreated.Add([&] { ++games; });
    // The wish to show the rating popup waits on the server until ApplyUpdate brings it below,
    // when the game is already starting. It must not get in the way.
    server.EditPlayer([](Profile::Player& player) { player.rateUsConfig->showRateUs = true; });
    // The place is remembered before the taps, so the same spot can be tapped again while the
    // screen is changing.
    const Testing::Spot solo(Part("Solo"));

    // Solo lifts first and so decides. The second Solo and all the other buttons lift in the same
    // frame, when the screen has not gone yet, and must have no effect.
    TapAtOnce({"Solo", "Solo", "Battle", "Themes", "Settings", "Profile", "Share", "Mute"});
    ProfileManager::Instance().ApplyUpdate(server.Player());
    finger.Tap(solo);
    PlayUntilOnly("UIGameplayView");
    EXPECT_EQ(games, 1);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_TRUE(reports[0].starts_with("solo config-weekly")) << reports[0];
    EXPECT_FALSE(App().Analytics()->InstanceId().empty());
    EXPECT_TRUE(ProfileManager::Player()->playerPreferences->enabledSound);
    // The game must not share the device with the home video, so its player has to be released by
    // now.
    EXPECT_FALSE(HomePlayer()->IsPrepared());
}

TEST_F(HomeTest, SoloWithUnfitRulesTellsThePlayerAndLeavesTheScreenAsItWas) {
    // The rules are named by the configuration, so a name without rules makes the start of a game
    // fail after the button was pressed.
    server.ChangeConfig([](Config::Data& data) { data.settings->defaultDravixDataSolo = "no such rules"; });
    StartAtHome();
    PlayUntil([] { return HomePlayer()->IsPlaying(); });
    finger.Tap(Part("Solo"));
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "Something went wrong"));
    EXPECT_FALSE(TakeErrors().empty());
    Press("OK");
    PlayUntilOnly("UIGameSelectionView");
    // The failed start must undo what it had begun: the video plays again, and no game is left
    // behind in the analytics.
    EXPECT_TRUE(HomePlayer()->IsPlaying());
    EXPECT_TRUE(App().Analytics()->InstanceId().empty());
}

TEST_F(HomeTest, BattleStartsOneSearchAndNothingElse) {
    using namespace Protocol::MatchMaker;
    const std::string path = Protocol_MatchMakerConstants::MatchMakerStartUrl;
    // The search is answered with a timeout, so it ends in a popup and not in a battle. The
    // encoded answer comes with an empty player.
    const MatchMakerStartResponse tooLate(MatchMakingStatus::TimeOut);
    server.Inject(Local::Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, tooLate, Profile::Player())), {path});
    StartAtHome();
    server.RecordRequests();
    TapAtOnce({"Battle", "Battle", "Solo", "Themes", "Inbox", "Mute"});
    PlayUntilShown("UIGenericPopupView");
    // Battle was tapped twice, but one request may go out.
    EXPECT_EQ(server.Requests(path).size(), 1u);
    // Without a hub there is no game, so Solo, tapped in the same frame, did not start one.
    EXPECT_FALSE(App().MinigameManager()->MainPlayerHub());
    Press("OK");
    PlayUntilOnly("UIGameSelectionView");
}

TEST_F(HomeTest, ThemesLeadsToTheThemesAndStartsNoGameOnTheWay) {
    StartAtHome();
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    TapAtOnce({"Themes", "Solo"});
    // Take().at(0) throws if nothing was recorded, so a missing report fails the test as well. The
    // first report must belong to the first button lifted.
    EXPECT_NE(analytics.Take().at(0).find("ThemeOptions"), std::string::npos);
    PlayUntilOnly("UIThemeSelectionView");
    EXPECT_FALSE(App().MinigameManager()->MainPlayerHub());
}

TEST_F(HomeTest, TheCardOfTheVideoMutesOnlyTheVideo) {
    StartAtHome();
    PlayUntil([] { return HomePlayer()->IsPlaying(); });
    // The button lies within the card that carries the video, so a tap on it has to be taken by
    // the button.
    EXPECT_TRUE(Part("Mute")->IsInside(*Part("Video")));
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    // A copy, not a reference, so that it still holds the old values when it is compared at the
    // end.
    const Profile::PlayerPreferences before = *ProfileManager::Player()->playerPreferences;
    server.RecordRequests();
    const auto expectMuted = [&](bool muted) {
        EXPECT_EQ(HomePlayer()->muted, muted);
        EXPECT_EQ(SpriteOf("Mute/Icon"), muted ? "icons/mute" : "icons/sound");
    };
    expectMuted(false);
    // Three presses leave the video muted, which is what the return to the home screen is checked
    // with. Reports are searched for a part of their text, so "Mute" in the last pair also fits a
    // longer name; the state of the player is checked separately.
    for (const auto& [muted, report] : {std::pair{true, "HomeVideoMute"}, {false, "HomeVideoUnMute"}, {true, "Mute"}}) {
        analytics.Take();
        finger.Tap(Part("Mute"));
        EXPECT_NE(analytics.Take().at(0).find(report), std::string::npos);
        expectMuted(muted);
    }
    LeaveHome();
    ComeHome();
    expectMuted(true);
    // Muting the video is not a preference of the player: nothing may change in the profile, no
    // request may be sent, and the music must stay above silence.
    EXPECT_EQ(*ProfileManager::Player()->playerPreferences, before);
    EXPECT_TRUE(server.Requests("player/preferences/change").empty());
    EXPECT_GT(AudioMixer::Level("musicVolume"), AudioMixer::off);
}

TEST_F(HomeTest, SharingWithoutATournamentTellsThePlayerWhatBecameOfIt) {
    server.ChangeConfig([](Config::Data& data) {
        data.shareText["home"].text->value = "Win {0}";
        // Without a repeat neither cup has a next date, so there is no tournament to share and {0}
        // is filled with 0.
        for (const char* cup : {"friday-cup", "quick-cup"})
            data.events[cup].repeatSeconds = 0;
    });
    StartAtHome();
    ListenToAnalytics();
    // Each case gives the host's result and whether the notes Copied and NotShared appear. A
    // failure with a message is shown to the player, while one with an empty message passes in
    // silence.
    const std::tuple<ShareResult, bool, bool> cases[] = {
        {{true, "Clipboard"}, true, false},
        {{false, "There is no clipboard"}, false, true},
        {{false, ""}, false, false},
    };
    for (const auto& [result, copied, failed] : cases) {
        host.shareResult = result;
        host.TakeCalls();
        Press("Share");
        Play(0.5);
        EXPECT_EQ(host.TakeCalls(), Words{"Share|Play Vexa|Win 0|Share with"}) << "nobody can open a link to here";
        EXPECT_EQ(std::pair(Part("Copied")->IsActive(), Part("NotShared")->IsActive()), std::pair(copied, failed));
        EXPECT_EQ(TextOf("Share/Label"), copied ? "Copied" : "Share");
        // Together with the 0.5 seconds above this makes 2 seconds, after which the note must be
        // gone and the label must read Share again for the next press.
        Play(1.5);
    }
    EXPECT_EQ(reports, Words(3, "share HomeScreen "));

    host.shareResult = {true, "Clipboard"};
    Press("Share");
    // Leaves while the note is still up. A screen that merely paused would come back with the old
    // note and label.
    Play(0.2);
    LeaveHome();
    ComeHome();
    EXPECT_EQ(TextOf("Share/Label"), "Share");
    EXPECT_FALSE(Part("Copied")->IsActive());
}

TEST_F(HomeTest, TheFirstRunShowsItsOwnVideoAndThenTheFeed) {
    server.ChangeConfig([](Config::Data& data) { data.avatars.erase("fox"); });
    StartAtHome();
    EXPECT_EQ(SpriteOf("Profile/Icon"), "avatars/owl") << "an avatar that is gone holds nothing up";
    const Ref<VideoBehaviour> video = Part("Video")->GetComponent<VideoBehaviour>();
    PlayUntil([&] { return video->IsPlaying(); });
    EXPECT_EQ(video->CurrentVideoSelectionMode(), VideoSelectionMode::FirstVideo);
    EXPECT_FALSE(video->VideoListEnabled());

    const std::string firstTip = TextOf("Video/Caption");
    // The first video has to run to its end before the profile is marked, hence the longer limit
    // of 60 seconds.
    PlayUntil([] { return ProfileManager::Player()->FtueFinished; }, 60);
    PlayUntil([&] { return video->IsPlaying(); });
    EXPECT_NE(TextOf("Video/Caption"), firstTip);
    // Leaving pauses the video without discarding it, so it plays on as soon as the player is
    // back.
    LeaveHome();
    EXPECT_TRUE(video->IsPaused());
    ComeHome();
    EXPECT_TRUE(video->IsPlaying());
    EXPECT_EQ(video->CurrentVideoSelectionMode(), VideoSelectionMode::AllVideoList);
    EXPECT_TRUE(video->VideoListEnabled());

    // The first tip is taken from the caption, as it was shown before the list existed. The others
    // come from the titles of the rows.
    Words tips{firstTip};
    for (const Ref<VideoTitleController>& row : Part("Video")->GetComponentsInChildren<VideoTitleController>())
        tips.push_back(row->StoryMedia().title);
    for (const char* tip :
         {"Drag or ← → to move", "Tap or ↑ to turn", "Flick or Space to drop", "Flick up or C to hold"})
        EXPECT_TRUE(Has(tips, tip)) << tip;
    const Ref<Text> caption = Part("Video/Caption")->GetComponent<Text>();
    for (const std::string& tip : tips) {
        caption->SetContent(tip);
        // Dividing by 1.1 converts the width from the caption's own size to size 10: a text 110
        // wide counts as 100 and fits a caption of 100.
        EXPECT_LE(caption->PreferredWidth() / 1.1f, caption->Object().LocalRect().size.x) << tip << ", at size 10";
    }
}

TEST_F(HomeTest, ChangesOfTheProfileReachTheBadgeAndTheRatingPopup) {
    StartAtHome();
    EXPECT_FALSE(Part("Unread")->ActiveSelf());
    Profile::Player change;
    const std::string display = ConfigManager::Active().inboxDisplays.begin()->first;
    // Of four messages, two are unread and have a known display. The read one and the one with the
    // display "?" are not counted, which gives 2.
    for (const auto& [unread, displayId] : {std::pair{true, display}, {false, display}, {true, display}, {true, "?"}}) {
        Profile::InboxMessage& message = change.inboxMessages.emplace_back();
        message.unread = unread;
        message.inboxDisplayId = displayId;
    }
    // The same update carries the messages and the wish for a rating, so the badge and the popup
    // must both react to it.
    change.rateUsConfig.emplace().showRateUs = true;
    ProfileManager::Instance().ApplyUpdate(change);
    EXPECT_TRUE(Part("Unread")->ActiveSelf());
    EXPECT_EQ(TextOf("Unread/Count"), "2") << "the inbox can't show the last one";
    EXPECT_NO_THROW(PlayUntilShown("UIRateUsPopupView"));
}

TEST_F(HomeTest, TheSeasonsCardIsFetchedAtEachReturnAndWhenItsTimeIsOver) {
    using namespace Protocol::Leaderboard;
    const std::string path = Protocol_LeaderboardConstants::LeaderboardFetchDailyUrl;
    // Positions count from 0 here and from 1 on the card: 0 is shown as 1, and 41 as 42.
    const auto row = [](int position, const std::string& gamerId, int points) {
        return LeaderboardPositionInfo(
            position, Profile::SocialBasicInfo(gamerId, "Sol", Config::DateTimeUTC(), "owl", ""), points);
    };
    // The board closes 30 hours from now. By the time it is read a little of that has passed, so
    // the card shows "1d 05h" and not 6 hours. Earlier faults are cleared first, which leaves the
    // newest answer as the one in force.
    const auto answer = [&](const std::vector<LeaderboardPositionInfo>& rows) {
        LeaderboardFetchResponse board(int(rows.size()), {}, LeaderboardStatus::Open, "season");
        for (const LeaderboardPositionInfo& listed : rows)
            board.positions.push_back(listed);
        board.closeTime = Config::FromDateTime(clock.Utc() + std::chrono::hours(30));
        server.ClearFaults();
        server.Inject(Local::Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, board, Profile::Player())), {path});
    };
    // Going away and back makes the card fetch anew, and half a second lets the answer arrive.
    // Labels that are hidden or empty are left out, so the words are what the player can see.
    const auto shownOnReturn = [&] {
        LeaveHome();
        ComeHome();
        Play(0.5);
        Words shown;
        for (const Ref<Text>& text : Part("Ranking")->GetComponentsInChildren<Text>())
            if (text->IsRunning() && !text->Content().empty())
                shown.push_back(text->Content());
        return shown;
    };

    // Set before the start, because the home screen already asks for the board when it is first
    // shown.
    answer({});
    StartAtHome();
    const std::string own = ProfileManager::Player()->basicInfo->gamerId;
    EXPECT_EQ(shownOnReturn(), (Words{"Season", "1d 05h", "Play a battle to be the first."}));
    answer({row(0, "sol", 98'200)});
    EXPECT_EQ(shownOnReturn(), (Words{"Season", "1d 05h", "1", "Sol", "98.2k", "Play a battle to join."}));
    answer({row(0, "sol", 98'200), row(41, own, 1568)});
    // Points are cut and not rounded: 1568 becomes 1.5k, where rounding would give 1.6k. The
    // player's own row says "You" in place of the name.
    const Words ranked{"Season", "1d 05h", "1", "Sol", "98.2k", "42", "You", "1.5k"};
    EXPECT_EQ(shownOnReturn(), ranked);

    server.ClearFaults();
    server.Inject(Local::Fault::Status(500), {path});
    EXPECT_EQ(shownOnReturn(), ranked) << "what is known stays, and no popup opens";
    Play(10);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});

    answer({row(0, own, 1568)});
    // Recording starts while the home screen stays open, so the request found below cannot come
    // from a return to it.
    server.RecordRequests();
    // A single frame of 30 hours. The board on the card came from an earlier answer and closes
    // sooner than that, so its time is over and a new fetch is due.
    Frame(30 * 3600);
    PlayUntil([&] { return !server.Requests(path).empty(); });
    Play(0.5);
    EXPECT_EQ(TextOf("Ranking/First/Points"), "1.5k");
}

/// On a low screen, another valley stands between the wordmark and the cards.
TEST_F(HomeTest, TheSunStandsBetweenTheWordmarkAndTheCardsOnEveryScreen) {
    StartAtHome();
    // Looks at whichever backdrop is active and at the uppermost card, which is the cup when it is
    // shown. Heights grow upwards, so the order from below is cards, sun, wordmark, header.
    const auto expectSunInSight = [] {
        const Ref<SceneObject> scenery = Part(Part("Backdrop")->IsActive() ? "Backdrop" : "LowBackdrop");
        ASSERT_TRUE(scenery->IsActive());
        const Rect sun = ScreenRect(*scenery->Find("Sun")), wordmark = ScreenRect(*scenery->Find("Wordmark"));
        const Rect cards = ScreenRect(*Part(Part("Cup")->IsActive() ? "Cup" : "Cards"));
        // The sun may be covered by up to a tenth of its height at either end: one 100 high may
        // reach 10 below the top of the cards and 10 above the foot of the wordmark.
        EXPECT_GT(sun.min.y, cards.Max().y - 0.1f * sun.size.y);
        EXPECT_LT(sun.Max().y, wordmark.min.y + 0.1f * sun.size.y);
        EXPECT_LT(wordmark.Max().y, ScreenRect(*Part("Header")).min.y);
    };
    for (const Vector2& size : {Vector2(540, 960), {480, 900}, {480, 1000}, {480, 1038}, {480, 1140}})
        for (const bool withCup : {true, false}) {
            SCOPED_TRACE(Format("{0} high, with a cup: {1}", size.y, withCup));
            Resize(size);
            // The cup is switched by hand and not through the configuration. The frame after it
            // lets the layout settle before anything is measured.
            Part("Cup")->SetActive(withCup);
            Frame();
            expectSunInSight();
        }
}

/// Their pictures are so small that they are loaded without a question.
TEST_F(HomeTest, TheSeasonsCardLeadsToTheRankings) {
    StartAtHome();
    finger.Tap(Part("Ranking"));
    EXPECT_NO_THROW(PlayUntilOnly("UILeaderboardView"));
}

TEST_F(HomeTest, OnlyAPauseOnTheHomeScreenResetsTheServerTime) {
    StartAtHome();
    App().OnResetServerTime.Add([&] { reports.push_back("reset"); });
    LeaveHome();
    // Away from the home screen a return to the game must not reset the time, so no report may
    // come from this one.
    LeaveAndReturn();
    Play(0.5);
    EXPECT_EQ(reports, Words());

    // Recording begins after the pause on the other screen, so the single poll counted below
    // belongs to coming home.
    server.RecordRequests();
    ComeHome();
    Play(1);
    EXPECT_EQ(server.Requests("player/poll").size(), 1u) << "coming home polls at once";
    LeaveAndReturn();
    Play(0.5);
    EXPECT_EQ(reports, Words{"reset"});
}

TEST_F(HomeTest, TheTitleScreenLeadsHome) {
    StartAtHome();
    UI().ShowScreen<UIStartupScreenController>(std::make_shared<UIModel>("UIStartupScreenView"));
    PlayUntilOnly("UIStartupScreenView");
    Press("Start");
    EXPECT_NO_THROW(PlayUntilOnly("UIGameSelectionView"));
}

} // namespace
} // namespace Quarrow::Vexa
