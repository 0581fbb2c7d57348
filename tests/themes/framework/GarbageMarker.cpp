// The marker of a tournament's pending garbage: alone on a bus of the test, and in a game with two gates.
#include "game/board/MatrixView.h"
#include "protocol/config.h"
#include "runtime/motion/Animator.h"
#include "runtime/text/WorldText.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/framework/DravixThemeBehaviour.h"
#include "themes/framework/GarbageMarkerController.h"
#include "themes/framework/GarbageMarkerView.h"

namespace Quarrow::Vexa::Theme {
namespace {

using Engine::GatePenaltyType;
using Testing::Near;

/// What a player sees of the marker.
class Marker {
public:
    explicit Marker(Ref<SceneObject> object) : object(std::move(object)) {}

    bool IsShown() const { return object->IsActive(); }
    /// The row whose lower edge is the line.
    float Row() const { return object->Position().y + 0.5f; }
    float Veil() const {
        const auto veil = object->Find("Veil")->GetComponent<SpriteRenderer>();
        return veil->Enabled() ? veil->size.y : 0;
    }
    // An inactive badge reads as empty, even if its text is still that of an earlier state.
    std::string Badge() const { return object->Find("Hidden")->IsActive() ? Text("HiddenRows") : ""; }
    std::string Score() const { return object->Find("Score")->IsActive() ? Text("Score") : ""; }
    float FillOf(const char* name) const { return object->Find(name)->GetComponent<SpriteRenderer>()->fillAmount; }
    std::string_view StateOf(const char* name) const { return object->Find(name)->GetComponent<Animator>()->State(); }

    Ref<SceneObject> object;

private:
    std::string Text(const char* name) const {
        return std::string(object->Find(name)->GetComponent<WorldText>()->Content());
    }
};

// Drives the controller by raising the engine's events by hand, without a running game. Each
// helper raises one event, so a test decides in which order the controller learns of stack,
// penalty, score and time.
class GarbageMarkerTest : public Testing::StageTest {
protected:
    GarbageMarkerTest() {
        Config::ZentideGameSettings settings;
        settings.clockWarningTime = 10;
        controller.Initialize(Resources::LoadTemplate("themes/shared/marker/Marker")->GetComponent<GarbageMarkerView>(),
                              board, board->GetComponent<MatrixView>(), settings);
        controller.SubscribeToEvents(bus);
        marker.object = board->Find("Marker");
    }

    void StartGate(int goal = 1000, float seconds = 60) { bus.Raise(key, bus.OnStartGate, 1, 2, 1, goal, seconds); }
    void Stack(int height) {
        // Height comes from the upper cell alone: Stack(15) puts one at row 14 beside one on the
        // floor. For height 0 the upper cell would lie at row -1, so no cells are passed at all.
        Engine::Monomino floor({9, 0}, Engine::TetrominoLetter::I), top({3, height - 1}, Engine::TetrominoLetter::I);
        const std::array cells{&top, &floor};
        bus.Raise(key, bus.OnChangeBoard, Engine::ChangeBoardReason::LockTetromino,
                  Engine::Monominos(cells).first(height > 0 ? 2 : 0));
    }
    void Threaten(int rows) { bus.Raise(key, bus.OnUpdateGatePenaltyMilestone, GatePenaltyType::GarbageWell, rows); }
    void Score(int score, int goal) { bus.Raise(key, bus.OnUpdateGateScore, 0, 0, score, goal); }
    void Pass(float time, float duration) { bus.Raise(key, bus.OnUpdateGateProgress, time, duration); }

    /// The heights of the bursts, as rows below the line, from the lowest up.
    std::vector<float> BurstRows() const {
        std::vector<float> rows;
        for (const Ref<SceneObject>& child : board->Children())
            if (child->Name() == "RowGone")
                rows.push_back(marker.object->Position().y - child->Position().y);
        return rows;
    }

    const Engine::DravixEngineObservables::Key* key = nullptr;
    Engine::DravixEngineObservables bus{key, Engine::DravixEngineOptions::None};
    const Ref<SceneObject> board = Make("<Object> <MatrixView/> </Object>");
    GarbageMarkerController controller;
    Marker marker{nullptr};
};

TEST_F(GarbageMarkerTest, ShowsWhereTheStackWouldReach) {
    EXPECT_FALSE(marker.IsShown());
    // The line stands at stack plus penalty, at most at row 20. The veil covers the part of the
    // penalty below that, and the badge counts the rows above it, up to 20. So 15 and 8 reach 23:
    // the line stays at 20, with 5 rows of veil and +3. With 40 and 30, 50 rows would be above,
    // but the badge says +20.
    const struct {
        int stack, penalty;
        float row, veil;
        const char* badge;
    } cases[] = {{0, 4, 4, 4, ""},     {3, 0, 3, 0, ""},     {15, 5, 20, 5, ""},
                 {15, 8, 20, 5, "+3"}, {22, 1, 20, 0, "+3"}, {40, 30, 20, 0, "+20"}};
    for (const auto& [stack, penalty, row, veil, badge] : cases) {
        SCOPED_TRACE(std::to_string(stack) + " and " + std::to_string(penalty));
        Stack(stack);
        StartGate();
        Threaten(penalty);
        Play(1);
        EXPECT_TRUE(marker.IsShown());
        EXPECT_NEAR(marker.Row(), row, 1e-4f);
        EXPECT_EQ(marker.Veil(), veil);
        EXPECT_EQ(marker.Badge(), badge);
    }
}

TEST_F(GarbageMarkerTest, FallsAfterAMomentAndRisesAtOnce) {
    StartGate();
    Threaten(4);
    Stack(6);
    Play(1);
    EXPECT_NEAR(marker.Row(), 10, 1e-4f);

    Stack(4);
    // The fall from 10 to 8 waits longer than this.
    Play(0.15);
    EXPECT_NEAR(marker.Row(), 10, 1e-4f);
    Play(0.3);
    // A quarter of a row is left of two, which is an eighth, or one half cubed: the fall is at
    // half its time.
    EXPECT_NEAR(marker.Row(), 8.25f, 0.12f) << "cubic out";
    EXPECT_EQ(marker.Veil(), 4);
    Play(0.4);
    EXPECT_NEAR(marker.Row(), 8, 1e-4f);
    EXPECT_TRUE(BurstRows().empty());

    Stack(5);
    Play(0.1);
    EXPECT_GT(marker.Row(), 8.3f);

    // A fall that is about to begin goes to wherever the stack is by then.
    Play(1);
    Stack(2);
    Play(0.1);
    Stack(8);
    // Only 0.15 seconds have passed since the stack shrank, so the wait still holds the line at 9,
    // although its new goal of 8 + 4 is higher.
    Play(0.05);
    EXPECT_NEAR(marker.Row(), 9, 1e-4f);
    Play(1);
    EXPECT_NEAR(marker.Row(), 12, 1e-4f);
}

TEST_F(GarbageMarkerTest, RowsThatAreEarnedAwayBurst) {
    StartGate();
    Threaten(6);
    Play(1);
    Threaten(2);
    // The line still stands at 5.5, the lower edge of row 6, because no frame has passed. The four
    // lowest of six veiled rows burst, at heights 0 to 3, which is 5.5 to 2.5 below it.
    EXPECT_EQ(BurstRows(), (std::vector<float>{5.5f, 4.5f, 3.5f, 2.5f}));
    Play(2);
    EXPECT_TRUE(BurstRows().empty());

    // Rows out of sight have no veil that could burst.
    Stack(25);
    Play(2);
    Stack(26);
    EXPECT_TRUE(BurstRows().empty());
}

TEST_F(GarbageMarkerTest, TheRingStepsOnceASecondAndBlinksNearTheEnd) {
    StartGate();
    Pass(1.0f / 60, 60);
    Play(0.3);
    // The second that has begun is already taken off: after 1/60 and after 0.9 seconds alike, 59
    // of 60 are left.
    EXPECT_FLOAT_EQ(marker.FillOf("Time"), 59.0f / 60);
    Pass(0.9f, 60);
    Play(0.3);
    EXPECT_FLOAT_EQ(marker.FillOf("Time"), 59.0f / 60);
    Pass(49.9f, 60);
    Frame();
    // 10.1 seconds are left, just more than the warning time of 10.
    EXPECT_EQ(marker.StateOf("Timer"), "Idle");
    Pass(50, 60);
    Frame();
    EXPECT_EQ(marker.StateOf("Timer"), "Blink");

    controller.SetupUpcomingTrial(1800, GatePenaltyType::GarbageWell, 100);
    Frame();
    EXPECT_EQ(marker.StateOf("Timer"), "Idle");
    EXPECT_EQ(marker.FillOf("Time"), 1);
    Pass(29, 30);
    Frame();
    EXPECT_EQ(marker.StateOf("Timer"), "Blink") << "once in each gate";
}

TEST_F(GarbageMarkerTest, CelebratesTheGoalAndHides) {
    StartGate(300);
    Threaten(2);
    EXPECT_EQ(marker.Score(), "0/300");
    Score(-5, 300);
    EXPECT_EQ(marker.Score(), "0/300");
    Score(150, 300);
    Play(0.25);
    // The bar is half way to 150/300 here and reaches it within the next 0.3 seconds.
    EXPECT_NEAR(marker.FillOf("Progress"), 0.25f, 0.02f);
    Play(0.3);
    EXPECT_EQ(marker.FillOf("Progress"), 0.5f);

    Score(350, 300);
    Threaten(0);
    Play(0.5);
    EXPECT_EQ(marker.object->GetComponent<Animator>()->State(), "Complete");
    EXPECT_EQ(marker.Score(), "300/300");
    Score(900, 300); // neither starts the celebration anew nor puts off its end
    Play(0.55);
    // 1.05 seconds after the goal was reached the marker still shows, and at 1.15 it has gone. A
    // celebration begun anew by the second score would last until after 1.5.
    EXPECT_TRUE(marker.IsShown());
    Play(0.1);
    EXPECT_FALSE(marker.IsShown());
}

// After TearDown the bus still raises events and the controller is still called, and neither may
// touch the marker that is gone. A second TearDown has nothing left to do.
TEST_F(GarbageMarkerTest, CanBeTornDownWhileAllOfItMoves) {
    StartGate();
    Threaten(5);
    Score(1000, 1000);
    Play(0.1);
    Stack(0);
    controller.TearDown();
    Frame();
    EXPECT_EQ(board->Find("Marker"), nullptr);
    Stack(3);
    Pass(1, 60);
    controller.SetupUpcomingTrial(1800, GatePenaltyType::GarbageWell, 100);
    controller.SetupPenalty(3);
    controller.TearDown();
    Play(1);
}

using MarkerInGameTest = ThemeTest;

TEST_F(MarkerInGameTest, LivesThroughTwoGates) {
    constexpr int gateSteps = 600, breakSteps = 120;
    Engine::DravixData rules = ThemedBoard::Rules(ThemedBoard::block);
    rules.gameMode = Engine::GameMode::Zentide;
    // The first goal of 5000 is missed, so three rows of garbage arrive at the end of the gate;
    // the second, of 20, is met by a single drop.
    rules.trials = {.transitionDuration = breakSteps,
                    .trialGateDatas = {{gateSteps, 1, 5000, 1, GatePenaltyType::GarbageWell, 3},
                                       {gateSteps, 2, 20, 1, GatePenaltyType::GarbageUnremovable, 2}}};
    std::optional<ThemedBoard> game(std::in_place, "themes/base/theme", rules);
    const std::shared_ptr<GarbageMarkerController> controller = game->hub->Theme()->ThemeBehaviour()->GarbageMarker();
    const Marker marker(game->Find("Marker"));
    const std::size_t objects = Scene::FindComponents<Component>().size();
    EXPECT_FALSE(marker.IsShown());

    game->Drop({0, 0});
    PlayEighths(8);
    // Two blocks in the same columns are 4 rows high.
    EXPECT_EQ(marker.Row(), 4 + 3);
    EXPECT_EQ(marker.Veil(), 3);

    game->Advance(gateSteps - game->Game().Step());
    EXPECT_FALSE(marker.IsShown());
    EXPECT_FALSE(game->Find("RowGone")) << "garbage that arrives isn't garbage that is earned away";
    // The test itself announces the next gate; the score stays hidden until SetupPenalty follows.
    controller->SetupUpcomingTrial(gateSteps, GatePenaltyType::GarbageUnremovable, 20);
    EXPECT_EQ(marker.Score(), "");
    PlayEighths(6);
    EXPECT_EQ(marker.Row(), 4 + 3) << "the stack has its garbage";
    EXPECT_EQ(marker.Veil(), 0);
    controller->SetupPenalty(2);
    EXPECT_EQ(marker.Score(), "0/20");
    PlayEighths(9);
    EXPECT_EQ(marker.Row(), 7 + 2);

    game->Advance(breakSteps + 1);
    PlayEighths(1);
    EXPECT_EQ(marker.Row(), 7 + 2) << "the gate's start changes nothing";
    EXPECT_EQ(marker.Veil(), 2);
    game->Drop({3});
    // Twelve eighths are 1.5 seconds, time enough for the celebration to end.
    PlayEighths(12);
    EXPECT_FALSE(marker.IsShown());

    game.reset();
    Frame();
    controller->SetupPenalty(1); // a round break may outlast the game
    // The shared pointer keeps the controller alive without its game. Fewer components than at the
    // start show that the game's own are gone.
    EXPECT_LT(Scene::FindComponents<Component>().size(), objects);
}

} // namespace
} // namespace Quarrow::Vexa::Theme
