#include "app/pools/VexaPoolManager.h"
#include "app/views/UIManager.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "protocol/config.h"
#include "runtime/device/DesktopFacts.h"
#include "runtime/motion/Tween.h"
#include "tests/support/game/CupLobby.h"
#include "tests/support/game/GameTest.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {
namespace {

std::size_t CountBelow(const SceneObject& object) {
    std::size_t count = 0;
    for (int child = 0; child < object.ChildCount(); ++child)
        count += 1 + CountBelow(object.Child(child));
    return count;
}

/// No frame is drawn, because the renderer keeps room for the largest picture so far.
struct CupSoak : Testing::GameTest {
    /// Plays twice. The first time fills the server's and the client's short memories.
    void ExpectToLeaveNothingBehind(const std::function<void()>& play) {
        const SceneObject& pool = App().PoolManager()->Object();
        const auto counts = [&pool] {
            return std::vector{std::size_t(Scene::ObjectCount()) - CountBelow(pool), Routines::Current().Count(),
                               Tweens::Current().Count()};
        };
        play();
        WaitForTheNextCup();
        const std::vector<std::size_t> before = counts();
        const int pooled = pool.ChildCount();
        const std::int64_t heap = ReadDesktopUsage({}).heapUsedBytes;
        play();
        WaitForTheNextCup();
        const std::int64_t growth = ReadDesktopUsage({}).heapUsedBytes - heap;
        std::cout << "The heap had " << heap << " bytes, and grew by " << growth << '\n';
        EXPECT_EQ(counts(), before);
        EXPECT_LT(pool.ChildCount(), pooled + 5); // By chance, a few more may have been seen at once than ever before.
        EXPECT_LT(growth, 32 << 10);
    }

    /// By then, the server's bots of the last one are gone.
    void WaitForTheNextCup() {
        PlayUntil([] { return App().ZentideManager()->ZentEventInfo()->phase == EventPhase::Preview; }, 300);
        Play(1);
        PlayUntil([] { return Tweens::Current().Count() == 0; });
    }

    /// Presses whatever shows one of these labels, until the view is there.
    void PressUntilShown(std::string_view view, const std::vector<std::string>& labels) {
        const auto has = [](const std::vector<std::string>& words, std::string_view word) {
            return std::ranges::count(words, word) > 0;
        };
        for (int second = 0; !has(Views(), view); ++second) {
            if (second > 120)
                throw Exception("Waited in vain for " + std::string(view));
            Play(1);
            const auto label = std::ranges::find_if(labels, [&](const auto& word) { return has(Texts(), word); });
            if (label != labels.end())
                Press(*label);
        }
    }

    /// Enters the next cup by the banner, plays it well or not at all, and goes home through the popups behind it.
    void PlayACup(bool wins) {
        WaitForTheNextCup();
        finger.Tap(App().UIManager()->CurrentScreenView()->Object().Find("Cup"));
        PressUntilShown("UIZentLobbyView", {"Share my city", "Accept"});
        PlayUntil([] { return App().MinigameManager()->IsPlayerPlaying(); }, 90);
        Engine::ScriptedPlayer player(App().MinigameManager()->MainPlayerEngine());
        for (int frame = 0; App().MinigameManager()->IsPlayerPlaying(); ++frame) {
            if (wins && frame % 2 == 0)
                player.Act();
            Frame();
        }
        PressUntilShown("UIGameSelectionView", {"Continue", "Home"});
        Play(5);
        server.EditPlayer([](Profile::Player& winner) { winner.inboxMessages.Renew(); });
        TakeSounds();
        host.TakeCalls();
    }
};

TEST_F(CupSoak, TenCupsLeaveNothingBehind) {
    // A video on the home screen would take memory now and then.
    server.Inject(Local::Fault::Status(200, R"({"storyMedias": []})"), {"/videos/home.json"});
    StartAtHome();
    ExpectToLeaveNothingBehind([this] {
        for (int cup = 0; cup < 10; ++cup)
            PlayACup(cup % 2 == 0);
    });
}

/// The channel tells of thirty reactions every second, and of twenty arrivals every other second, as often as the
/// server tells of any.
TEST_F(CupSoak, NorDoesAStormInTheLobby) {
    constexpr int reactions = 30, arrivals = 20, longestFlight = 8;
    server.ChangeConfig([](Config::Data& data) { // so that the same number is always in flight
        Config::ZentLobbySettings& settings = *data.zentLobbySettings;
        settings.emoticonMinTimeOnScreen = settings.emoticonMaxTimeOnScreen;
        settings.portraitMinTimeOnScreen = settings.portraitMaxTimeOnScreen;
        settings.emoticonsRandomOffset = settings.portraitRandomOffset = 0;
    });
    StartAtHome();
    PlayUntil([] { return App().ZentideManager()->ZentEventInfo()->phase == EventPhase::Main; }, 300);
    const Testing::CupLobby lobby(*this);
    PlayUntilShown("UIZentLobbyView");
    ExpectToLeaveNothingBehind([&] {
        for (int second = 0; second < 8 * 60; ++second) { // two rounds of cups
            Testing::CupLobby::Send(reactions, second, std::vector<std::string>(second % 2 * arrivals, "Someone"));
            Play(1);
        }
        Play(longestFlight);
        TakeSounds();
    });
}

} // namespace
} // namespace Quarrow::Vexa
