// The way from the banner into a cup.
#include "app/profile/PlayerPrefsSugar.h"
#include "app/profile/ProfileManager.h"
#include "backend/video/VideoManager.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/canvas/ScreenSpace.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/tournament/OneCupTest.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::MatchMaker;

// Adds what a tap on the banner depends on: whether the player may win prizes, whether they are
// banned and whether they have been asked for their location. StartAt hides the one of OneCupTest
// and has to come first, since analytics is null until then.
class CupEntryTest : public OneCupTest {
protected:
    const std::string matchPath = Protocol::Zentide::Protocol_ZentideConstants::ZentideMatchUrl;

    /// With a player who has told where they are.
    void StartAt(double secondsBefore, bool eligible = true, Profile::BanState state = Profile::BanState::NonBanned) {
        // The app must be running before a profile can be applied to it and a recorder added to
        // its analytics.
        OneCupTest::StartAt(secondsBefore);
        server.EditPlayer([&](Profile::Player& player) {
            player.zentideInfo->eligible = eligible;
            player.basicInfo->banState = state;
        });
        ProfileManager::Instance().ApplyUpdate(server.Player());
        PlayerPrefsSugar::SetInt("LocationBannerDontShowAgain", 1);
        analytics = &Testing::RecordingModule::AddTo(*App().Analytics());
        // Recording begins last, so Searches() counts only what the test itself causes.
        server.RecordRequests();
    }
    void TapBanner() { finger.Tap(Testing::Spot(Banner())); }
    // Replaces the server's reply to each search until ClearFaults, so it has to come before the
    // tap or press that starts one.
    void AnswerSearch(MatchMakingStatus status) {
        const MatchMakerStartResponse answer(status);
        server.Inject(Local::Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, answer, Profile::Player())), {matchPath});
    }
    std::size_t Searches() const { return server.Requests(matchPath).size(); }
    /// What was reported of the cup, apart from the views that came and went.
    Words Reports() {
        // Taking empties the recorder, so every call tells only what is new; some tests call this
        // just to drop what came before. "ZtPreLobbyPopupError|LocationChanged" is kept for its
        // "Zt", while a report with "Enter|" or "Leave|" is dropped even when it names the cup.
        Words heard = analytics->Take();
        std::erase_if(heard, [](const std::string& report) {
            const auto tells = [&](const char* word) { return report.find(word) != report.npos; };
            return !(tells("Zt") || tells("Zentide")) || tells("Enter|") || tells("Leave|");
        });
        return heard;
    }
    void ExpectToHearThatTheLobbyHasClosed() {
        PlayUntilShown("UIGenericPopupView");
        EXPECT_EQ(Texts().front(), "This lobby has closed");
        Press("OK");
        ExpectUsableHome();
    }
    // A tap leaves traces before any lobby is reached: the bag of prizes, the cup's id in the
    // analytics and perhaps a link. All must be gone, and the home video must play again, which
    // takes a while and is therefore waited for.
    void ExpectUsableHome() {
        PlayUntilOnly(home);
        PlayUntil([] { return App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer)->IsPlaying(); });
        EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
        EXPECT_FALSE(App().ZentideManager()->PrizeDrawBag());
        EXPECT_EQ(App().Analytics()->ZentideId(), "");
    }

    Testing::RecordingModule* analytics = nullptr;
};

TEST_F(CupEntryTest, BeforeTheLobbyOpensATapShowsTheDetails) {
    StartAt(600);
    TapBanner();
    PlayUntilOnly("UIZentideDetailsView");
    EXPECT_TRUE(App().ZentideManager()->PrizeDrawBag());
    const std::string time = std::to_string(Config::FromDateTime(opening).epochSeconds);
    // The id ends with the start of the game, 60 seconds after the lobby opens, whereas the
    // details report the opening itself. An opening at 1000 gives "quick-cup:1060" but "Details:
    // 1000)".
    const std::string id = "quick-cup:" + std::to_string(Config::FromDateTime(opening).epochSeconds + 60);
    const Words reports = Reports();
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_EQ(reports[0], "ZentideId|" + id);
    EXPECT_NE(reports[1].find("Details: " + time + ")"), std::string::npos) << reports[1];
    EXPECT_EQ(Searches(), 0u);
    keyboard.Press(Key::Escape);
    ExpectUsableHome();
}

TEST_F(CupEntryTest, WhoKeepsTheirLocationToThemselvesEntersAllTheSame) {
    StartAt(600);
    // StartAt has marked the question as settled; without the mark it is asked again.
    PlayerPrefsSugar::Delete("LocationBannerDontShowAgain");
    TapBanner();
    PlayUntilShown("UIZentideLocationPopupView");
    Press("Not now");
    PlayUntilOnly("UIZentideDetailsView");
}

TEST_F(CupEntryTest, WhoseDeviceCantTellTheLocationIsAskedOnce) {
    StartAt(600);
    PlayerPrefsSugar::Delete("LocationBannerDontShowAgain");
    // The app is allowed to ask, but the device has its location switched off. That is a different
    // case from a refused permission.
    host.permissionAnswer = Permission::Granted;
    host.status.location.enabledByUser = false;
    // Waits for the waiting room first, so it fails if the tap before it has brought up the
    // question instead.
    const auto goHomeAndReturn = [&] {
        PlayUntilOnly("UIZentideDetailsView");
        keyboard.Press(Key::Escape);
        ExpectUsableHome();
        TapBanner();
    };
    // One player declines, the other agrees and then learns that the device can't tell. Both
    // answers must be remembered alike.
    const Action answers[] = {[this] { Press("Not now"); },
                              [this] {
                                  Press("Share my city");
                                  PlayUntilShown("UILocationServicesPopupView");
                                  Press("OK");
                              }};
    TapBanner();
    for (const Action& answer : answers) {
        PlayUntilShown("UIZentideLocationPopupView");
        answer();
        goHomeAndReturn();
        goHomeAndReturn();
        // A change of the device's setting makes the next tap ask again, in both directions:
        // switched on here, and switched off at the end of the round, which is why the next round
        // begins with the question.
        host.status.location.enabledByUser = true;
        goHomeAndReturn();
        PlayUntilShown("UIZentideLocationPopupView");
        Press("Not now");
        host.status.location.enabledByUser = false;
        goHomeAndReturn();
    }
}

TEST_F(CupEntryTest, ABannedPlayerIsToldSo) {
    StartAt(600, true, Profile::BanState::Banned);
    // Once before the opening, when a tap would show the details, and once after it, when it would
    // begin the search. The ban comes first in both cases.
    for (const double secondsBefore : {500, -5}) {
        GoTo(secondsBefore);
        TapBanner();
        PlayUntilShown("UIGenericPopupView");
        EXPECT_TRUE(Has(Texts(), "Banned"));
        Press("OK");
        ExpectUsableHome();
    }
    EXPECT_EQ(Searches(), 0u);
}

TEST_F(CupEntryTest, WhoMayWinPrizesAcceptsTheRulesOnceAndEntersTheLobby) {
    StartAt(-2);
    TapBanner();
    PlayUntilShown("UIZentideLegalPopupView");
    const Words texts = Texts();
    EXPECT_TRUE(Has(texts, "$2,500 in play money"));
    // Only the tens are compared, since time has run on since the tap: 55 - 2 leaves at most 53
    // seconds.
    EXPECT_TRUE(std::ranges::any_of(texts, [](const auto& text) { return text.starts_with("Lobby closes in 00:5"); }));
    EXPECT_EQ(Searches(), 0u);
    Press("Not now");
    PlayUntilOnly(home);
    TapBanner();
    PlayUntilShown("UIZentideLegalPopupView");
    Press("Accept");
    PlayUntilOnly("UIZentLobbyView");
    EXPECT_TRUE(App().ZentideManager()->PrizeDrawBag());
    const std::string id = "ZentideId|quick-cup:" + std::to_string(Config::FromDateTime(opening).epochSeconds + 60);
    // Declining clears the id and the second tap sets it anew. Accepting ends the question and
    // clears it as well, after which entering the lobby sets it for the third time.
    EXPECT_EQ(Reports(),
              (Words{id, "ZentideLegalDecline", "ClearZentideId", id, "ZentideLegalAccept", "ClearZentideId", id}));

    keyboard.Press(Key::Escape);
    ExpectUsableHome();
    // The answer is a refusal because its message proves that the tap led straight to the search.
    AnswerSearch(MatchMakingStatus::TimeOut);
    TapBanner();
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "The match already started.")) << "and nobody asked for the rules again";
}

TEST_F(CupEntryTest, TheRulesOpenInTheBrowserAndGoWithTheLobby) {
    StartAt(-2);
    TapBanner();
    const Ref<SceneObject> rules = PlayUntilShown("UIZentideLegalPopupView")->Find("Rules");
    const Rect area = rules->LocalRect();
    // Looks for the link from the corner area.min in steps of 4: along a row to its end, then back
    // to the start of the next. LinkAt is negative where there is none, and the limit in y ends
    // the search if nothing is found.
    Vector2 link = area.min;
    while (rules->GetComponent<Text>()->LinkAt(link) < 0 && link.y < area.Max().y)
        link = link.x < area.Max().x ? link + Vector2(4, 0) : Vector2(area.min.x, link.y + 4);
    // Drops the calls made so far, so that the address opened by the tap stands alone.
    host.TakeCalls();
    finger.Tap(LocalToScreen(*rules, Vector3(link, 0)));
    EXPECT_EQ(host.TakeCalls(), Words{"OpenUrl|" + server.Origin() + "/rules/world"});
    Reports();
    // One second past the 55 at which the lobby closes. The question has to go by itself.
    GoTo(-56);
    EXPECT_EQ(Reports(), Words()) << "neither accepted nor declined";
    ExpectToHearThatTheLobbyHasClosed();
}

TEST_F(CupEntryTest, ALobbyThatClosesDuringTheQuestionForTheLocationLeadsToNoOtherCup) {
    StartAt(-2);
    PlayerPrefsSugar::Delete("LocationBannerDontShowAgain");
    TapBanner();
    PlayUntilShown("UIZentideLocationPopupView");
    // The lobby closes while the player is still being asked. The answer then belongs to a cup
    // that is over, and must not be taken for the next one.
    GoTo(-56);
    Press("Not now");
    ExpectToHearThatTheLobbyHasClosed();
}

TEST_F(CupEntryTest, WhoCantWinPrizesIsAskedBeforeTheSearch) {
    StartAt(-2, false);
    // The button and the back key are separate ways to decline, and both must leave home as it
    // was.
    for (const Action& decline : {Action([&] { Press("Cancel"); }), Action([&] { keyboard.Press(Key::Escape); })}) {
        TapBanner();
        PlayUntilShown("UIBasicPopupView");
        decline();
        ExpectUsableHome();
    }
    Reports();
    AnswerSearch(MatchMakingStatus::LocationError);
    TapBanner();
    PlayUntilShown("UIBasicPopupView");
    EXPECT_TRUE(Has(Texts(), "Play for fun"));
    // The search may begin only after the player has agreed to play without prizes.
    EXPECT_EQ(Searches(), 0u);
    Press("Play anyway");
    PlayUntil([&] { return Has(Texts(), "Location has changed. Try Again"); });
    EXPECT_EQ(Searches(), 1u);
    Play(0.5);
    Press("OK");
    ExpectUsableHome();
    // The first report is the cup's id, as after every tap that goes on to a cup, so the error is
    // the second.
    EXPECT_EQ(Reports().at(1), "ZtPreLobbyPopupError|LocationChanged");
}

TEST_F(CupEntryTest, ABlacklistedPlayerEntersWithoutAnyQuestion) {
    // The player can't win prizes either, which would otherwise bring the question whether to play
    // for fun. Neither that nor the rules may appear here.
    StartAt(-2, false, Profile::BanState::Blacklisted);
    TapBanner();
    PlayUntilOnly("UIZentLobbyView");
}

TEST_F(CupEntryTest, ThePlayerCanGiveUpTheSearch) {
    StartAt(-2, false, Profile::BanState::Blacklisted);
    // With this status the match is not ready, so the popup stays and can be cancelled.
    AnswerSearch(MatchMakingStatus::StartPlacement);
    TapBanner();
    PlayUntilShown("UIMatchLoadingPopupView");
    // Cancelling before a request has left would not show that a running search is given up.
    PlayUntil([&] { return Searches() > 0; });
    Press("Cancel");
    ExpectUsableHome();
    // From here on the server would answer properly, so a search that went on in secret would
    // reach the lobby within the five seconds.
    server.ClearFaults();
    Play(5);
    EXPECT_EQ(Views(), Words{home});
}

} // namespace
} // namespace Quarrow::Vexa
