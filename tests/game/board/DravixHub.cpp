// Hubs on the Base theme, whose engines the tests step themselves: what is seen must be what the engine says.
#include "game/board/DravixHub.h"

#include "app/pools/VexaPoolManager.h"
#include "app/profile/ProfileManager.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/HolderView.h"
#include "game/board/MatrixView.h"
#include "game/board/NextQueueView.h"
#include "game/board/ViewSlots.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"
#include "tests/support/game/GameTest.h"
#include "themes/camera/CameraController.h"
#include "themes/effects/RowsPanel.h"
#include "themes/framework/DravixTheme.h"
#include "themes/framework/DravixThemeData.h"

namespace Quarrow::Vexa {
namespace {

using Engine::DravixEventType;
using Testing::Near;

// Rows 0 to 19 are drawn on the default layer; a cell at row 20 or above must be on another.
constexpr int rowsOfWell = 20;

/// One engine with its hub, and what the engine has said about its pieces.
class HubGame : public Trackable {
public:
    // Sets up the hub, then the scripted player, then the listeners. No step is taken here, so a
    // test sees the game from its first spawn on.
    explicit HubGame(const Engine::DravixData& rules, int seed = 7,
                     HubComponents parts = HubComponents::NextQueue | HubComponents::Holder) {
        // A copy of its own, shared with the hub and the engine, because callers often pass a
        // temporary.
        const auto data = std::make_shared<const Engine::DravixData>(rules);
        hub->Setup(0, parts, Engine::DravixPlayer(0, seed, data, Engine::DravixEngineOptions::None), seed, data,
                   Resources::Require<Theme::DravixThemeData>("themes/base/theme"),
                   Scene::FindComponent<Theme::CameraController>(), App().PoolManager(), App().Audio());
        // Has to follow Setup: engine() reaches the engine through the hub's player.
        player.emplace(engine());

        Engine::DravixEngineObservables& bus = engine().Observables();
        // Takes whatever arguments come, so one handler serves events of different signatures.
        const auto gone = [this](auto&&...) { falling = nullptr; };
        bus.OnSpawnTetromino.Add(this, [this](Engine::Tetromino& piece) { falling = &piece; });
        bus.OnLockTetromino.Add(this, gone);
        bus.OnDestroyTetromino.Add(this, gone);
        // Hold clears the falling piece, which stays null until the next spawn event. Tests
        // therefore check it before they use it.
        bus.OnHold.Add(this, gone);
        bus.OnHold.Add(this, [this](float, Engine::Tetromino& piece) { held = &piece; });
        bus.OnQueueUpdate.Add(this, [this](Engine::Tetrominos pieces) { queue.assign(pieces.begin(), pieces.end()); });
    }
    ~HubGame() {
        // The hub gives up its views while its object still exists; the pool test relies on this
        // for whatever state a game ends in.
        hub->Dispose();
        hub->Object().Destroy();
    }

    Engine::DravixEngine& engine() const { return hub->Player().Engine(); }

    const Ref<DravixHub> hub = Resources::LoadTemplate("game/DravixHub")->Instantiate()->GetComponent<DravixHub>();
    // Optional because the scripted player needs an engine, and there is none to reach until the
    // constructor has set up the hub.
    std::optional<Engine::ScriptedPlayer> player;
    // These point at pieces the engine owns and are good only as long as the events above keep
    // them up to date.
    const Engine::Tetromino *falling = nullptr, *held = nullptr;
    std::vector<const Engine::Tetromino*> queue;
};

class DravixHubTest : public Testing::GameTest {
protected:
    void SetUp() override { StartAtHome(); }

    // One entry in linesPerLevel gives a level for each such number of rows, up to maxLevel.
    static Engine::DravixData ByRows(int rowsPerLevel, int maxLevel = 15) {
        Engine::DravixData rules;
        rules.maxLevel = maxLevel;
        rules.levelMode = Engine::LevelMode::LinesPerLevel;
        rules.linesPerLevel = {rowsPerLevel};
        return rules;
    }

    /// Five steps to the frame, which keeps long games short.
    void PlayOn(HubGame& game, const std::function<bool()>& isDone) {
        // Plays until the condition holds. The assertion leaves only this helper, not the test, so
        // loops around it also ask HasFailure().
        for (int step = 0; !isDone(); ++step) {
            ASSERT_FALSE(game.engine().IsGameOver());
            game.player->Act();
            // Asked again between action and step, because an action such as a hard drop may
            // already fulfil the condition, and a further step could undo it.
            if (!isDone())
                game.engine().AdvanceStep();
            // The frame lasts as long as the five it stands for, so the views lose no time against
            // a game shown frame by frame.
            if (step % 5 == 0)
                Frame(5 * frameTime);
        }
    }
    // Lets 1.5 seconds pass in the scene without a step of the engine, so the views come to rest
    // while the game stays as it is.
    void LetEffectsEnd() {
        for (int i = 0; i < 15; ++i)
            Frame(0.1);
    }

    /// The template of a letter's cells and previews.
    static std::string CellName(Engine::TetrominoLetter letter) { return {char(std::tolower(NameOf(letter)[0]))}; }

    static void ExpectCellAt(const Ref<MonominoObject>& view, Engine::TetrominoLetter letter, Engine::Point2Int point) {
        // Stops here when the view is missing, because the lines below dereference it.
        ASSERT_TRUE(view && view->Object().IsActive()) << ToString(point);
        EXPECT_EQ(view->Object().Name(), CellName(letter));
        EXPECT_TRUE(Near(view->Object().Position(), Vector3(point.x, point.y, 0))) << ToString(point);
        // Full scale and black are a cell at rest. A view taken from the pool that still carried a
        // shrink or a flash from earlier would fail here.
        EXPECT_TRUE(Near(view->Object().Scale(), Vector3(1))) << ToString(point);
        EXPECT_EQ(view->Object().GetComponent<SpriteRenderer>()->color, Color::Black()) << ToString(point);
    }

    static void ExpectPreviewAt(const Engine::Tetromino& piece, Vector3 slot) {
        Rect extent{PreviewOf(piece)->MonominoObjects().at(0)->Object().Position(), {}};
        for (const Ref<MonominoObject>& cell : PreviewOf(piece)->MonominoObjects()) {
            EXPECT_TRUE(cell->Object().IsActive());
            EXPECT_EQ(cell->Object().Name(), CellName(piece.Letter()));
            extent = extent.Union({cell->Object().Position(), {}});
        }
        EXPECT_TRUE(Near(extent.Center(), Vector2(slot))) << NameOf(piece.Letter());
        EXPECT_LT(extent.size.x, 1.5f);
    }

    // Compares the scene with the engine in both directions: each cell of the board, the falling,
    // the queued and the held pieces must have its view, and the count at the end rules out extra
    // ones.
    void ExpectPictureOfEngine(const HubGame& game) {
        // Must come first: cells of cleared rows may still be shrinking after the engine has
        // dropped them, and would spoil the count.
        LetEffectsEnd();
        const Engine::Monominos board = game.engine().GetBoardMonominos();
        for (const Engine::Monomino* cell : board) {
            ExpectCellAt(ViewOf(*cell), cell->Letter(), cell->Point());
            EXPECT_EQ(ViewOf(*cell)->Object().RenderLayer() == Layer::Default, cell->Point().y < rowsOfWell);
        }
        // The loop doesn't run when no piece is falling, as after the end of a game.
        for (std::size_t i = 0; game.falling && i < 4; ++i)
            ExpectCellAt(ViewOf(*game.falling)->MonominoObjects().at(i), game.falling->Letter(),
                         game.falling->GetMatrixPoints()[i]);
        const SceneObject& hub = game.hub->Object();
        for (std::size_t i = 0; i < game.queue.size(); ++i)
            ExpectPreviewAt(*game.queue[i], hub.GetComponentInChildren<NextQueueView>()->MapIndexToWorld(int(i)));
        if (game.held)
            ExpectPreviewAt(*game.held, hub.GetComponentInChildren<HolderView>()->Object().Position());
        // Four cells for each piece outside the board; the bools add 0 or 1. With 30 cells on the
        // board, 5 pieces queued, one falling and one held this is 30 + 4 * 7 = 58. Idle views in
        // the pool don't count.
        EXPECT_EQ(Scene::FindComponents<MonominoObject>().size(),
                  board.size() + 4 * (game.queue.size() + bool(game.falling) + bool(game.held)));
    }

    // Collects the idle views by identity, so that two moments can be compared object by object.
    // Other pooled things are left out, since a pool may hold more than cells and pieces.
    static std::vector<Ref<IPoolableObject>> PooledViews() {
        std::vector<Ref<IPoolableObject>> views;
        for (const Ref<SceneObject>& idle : App().PoolManager()->Object().Children())
            if (idle->GetComponent<MonominoObject>() || idle->GetComponent<TetrominoObject>())
                views.push_back(idle->GetComponent<IPoolableObject>());
        return views;
    }
};

TEST_F(DravixHubTest, ThroughALongGameEveryViewStandsAtItsCellAndNoOtherShows) {
    HubGame game(ByRows(10));
    int locks = 0;
    game.engine().Observables().OnLockTetromino.Add(&game, [&](auto&&...) { ++locks; });
    for (int round = 1; round <= 12 && !HasFailure(); ++round) {
        // Waits for 13 more locks a round, and for a falling piece, so that the Hold that follows
        // has something to act on.
        PlayOn(game, [&] { return locks >= 13 * round && game.falling; });
        game.engine().ApplyEvent(DravixEventType::Hold);
        ExpectPictureOfEngine(game);
    }
    // Without a clear of four rows and a few levels the long game would have proved little.
    EXPECT_GT(game.player->ClearsOf(4), 0);
    EXPECT_GT(game.engine().CurrentLevel(), 4);

    game.player->givesUp = true;
    // Here the end of the game is the goal. PlayOn asks the condition before it asserts that the
    // game still runs, so this doesn't fail.
    PlayOn(game, [&] { return game.engine().IsGameOver(); });
    ExpectPictureOfEngine(game);
}

TEST_F(DravixHubTest, APieceThatComesOutOfTheHoldBoxAndFindsNoRoomStaysHidden) {
    Engine::DravixData rules;
    rules.startPosition = {4, 2}; // so that the stack soon reaches it, and no piece locks above the well
    // Which seed ends a game in a swap isn't known beforehand, so up to 50 are tried and the first
    // that does is checked.
    for (int seed = 0; seed < 50; ++seed) {
        HubGame game(rules, seed);
        while (!game.engine().IsGameOver()) {
            game.engine().AdvanceStep();
            if (!game.falling)
                continue;
            game.engine().ApplyEvent(DravixEventType::Hold);
            // The game being over right after Hold means that the swapped piece found no room.
            // More than four cells on the board show that there was a stack and not just a single
            // piece.
            if (game.engine().IsGameOver() && game.engine().GetBoardMonominos().size() > 4)
                return ExpectPictureOfEngine(game);
            game.engine().ApplyEvent(DravixEventType::HardDrop);
        }
    }
    // Keeps the test from passing without having met the case.
    FAIL() << "No game ended with a swap";
}

TEST_F(DravixHubTest, GatesAddGarbageAndTakeThePieceAway) {
    using Engine::FallingTetrominoAction, Engine::GatePenaltyType;
    // Two pairs cover both penalties and both actions; the other combinations are not played.
    for (const auto& [penalty, action] :
         {std::pair(GatePenaltyType::GarbageRandom, FallingTetrominoAction::Discard),
          std::pair(GatePenaltyType::GarbageUnremovable, FallingTetrominoAction::MoveToQueue)}) {
        Engine::DravixData rules;
        rules.trials = Engine::TrialsData::CreateTrialsData(60, 3, 2, 2, 100'000, penalty, 1, action);
        HubGame game(rules);
        int gates = 0;
        game.engine().Observables().OnEndGateTransition.Add(&game, [&] { ++gates; });
        PlayOn(game, [&] { return gates == 2 && game.falling; });
        ExpectPictureOfEngine(game);
        // Checks that garbage really lies on the board: its cells carry a letter that is no
        // tetromino. Otherwise the picture above could match without any.
        EXPECT_TRUE(std::ranges::any_of(game.engine().GetBoardMonominos(),
                                        [](const Engine::Monomino* cell) { return !IsTetromino(cell->Letter()); }));
    }
}

TEST_F(DravixHubTest, HoweverAGameEndsThePoolsHaveTheSameViewsAfterIt) {
    const std::pair<const char*, std::function<void(HubGame&)>> endings[] = {
        {"before the first step", [](HubGame&) {}},
        {"while rows shrink",
         [&](HubGame& game) {
             // Stops at the first clear of four rows and runs a few frames, so that the hub goes
             // away in the middle of the effect.
             PlayOn(game, [&] { return game.player->ClearsOf(4) > 0; });
             Frames(12);
         }},
        {"with a held piece and a ghost",
         [&](HubGame& game) {
             PlayOn(game, [&] { return game.falling && game.engine().GetBoardMonominos().size() > 30; });
             game.engine().ApplyEvent(DravixEventType::Hold);
             ExpectPictureOfEngine(game); // of cells that had shrunk and flashed in the game before
             // The ghost is not given back, so disposing of the hub has to collect it.
             game.hub->Theme()->CreateGhost(*game.falling);
         }},
        {"blocked out",
         [&](HubGame& game) {
             game.player->givesUp = true;
             PlayOn(game, [&] { return game.engine().IsGameOver(); });
         }},
    };
    std::vector<Ref<IPoolableObject>> first;
    for (const auto& [ending, play] : endings) {
        SCOPED_TRACE(ending);
        // The game is a temporary: its destructor runs at the end of this statement, right after
        // the ending has been played.
        play(*std::make_unique<HubGame>(ByRows(10)));
        LetEffectsEnd();
        if (first.empty())
            first = PooledViews();
        // The first ending sets the measure. Afterwards the pool must hold the very same objects
        // in any order: a lost view, one returned twice or one newly made would each show.
        EXPECT_TRUE(std::ranges::is_permutation(PooledViews(), first));
        EXPECT_TRUE(Scene::FindComponents<MonominoObject>().empty());
    }
    // Shows that the comparison wasn't made between nearly empty lists.
    EXPECT_GT(first.size(), 200u);

    // A hub without queue and hold box, and a view that is given back when the hub has taken it already.
    HubGame bare(ByRows(10), 7, HubComponents::None);
    bare.engine().AdvanceStep();
    bare.engine().ApplyEvent(DravixEventType::Hold);
    // With neither queue nor hold box there are no previews, so the four cells belong to a single
    // piece.
    EXPECT_EQ(Scene::FindComponents<MonominoObject>().size(), 4u);
    const Ref<TetrominoObject> ghost = bare.hub->Theme()->CreateGhost(*bare.falling);
    bare.hub->Theme()->DestroyAllViews();
    // DestroyAllViews has already taken the ghost. If this second return put it into the pool
    // again, the two ghosts created next would be one and the same object.
    bare.hub->Theme()->DestroyGhost(ghost);
    EXPECT_NE(bare.hub->Theme()->CreateGhost(*bare.falling), bare.hub->Theme()->CreateGhost(*bare.falling));
}

TEST_F(DravixHubTest, MovesThatSucceedVibrateWhenThePlayerWantedItAtTheStart) {
    for (const bool wanted : {true, false}) {
        ProfileManager::Player()->playerPreferences->enabledHaptics = wanted;
        HubGame game(Engine::DravixData::CreateDefault());
        // Turned round after the hub is set up: the game must keep to the value it found at the
        // start.
        ProfileManager::Player()->playerPreferences->enabledHaptics = !wanted;
        game.engine().AdvanceStep();
        int moves = 0;
        game.engine().Observables().OnMoveLeftTetromino.Add(&game, [&](auto&) { ++moves; });
        // Drops whatever the host was asked before, so that only the inputs below are counted.
        host.TakeCalls();

        using enum DravixEventType;
        for (const DravixEventType input : {RotateClockwise, RotateCounterClockwise, MoveRight})
            game.engine().ApplyEvent(input);
        // Ten tries are more than a well of ten columns has room for, so some are blocked, and
        // those must not vibrate.
        for (int i = 0; i < 10; ++i)
            game.engine().ApplyEvent(MoveLeft);
        game.engine().ApplyEvent(HardDrop);
        // Four calls for two turns, one move right and the hard drop, plus one for each move left
        // that succeeded. Unwanted, the list is empty.
        EXPECT_EQ(host.TakeCalls(),
                  std::vector<std::string>(wanted ? std::size_t(moves + 4) : 0, "Vibrate|LightImpact"));
    }
}

TEST_F(DravixHubTest, TheLaneTheGhostsColourAndTheRowsPanelFollowTheEngine) {
    HubGame game(ByRows(20, 3));
    int rows = 0;
    game.engine().Observables().OnClearLines.Add(&game, [&](float, auto, auto lines) { rows += int(lines.size()); });
    const SceneObject& hub = game.hub->Object();
    // Tests the point in each strip's own space, so a strip may be moved or scaled in any way.
    const auto lit = [&](int x, int y) {
        return std::ranges::any_of(hub.Find("Lane")->GetComponentsInChildren<SpriteRenderer>(), [&](const auto& strip) {
            return strip->Enabled() && strip->LocalBounds().Contains(strip->Object().ToLocal(Vector3(x, y, 0)));
        });
    };
    const auto expectLane = [&] {
        // Works out for each column the lowest cell of the piece and the highest of its ghost; the
        // lane is lit strictly between them. Cells at 17 and 18 with a drop of 17 give 17 and 1,
        // so rows 2 to 16 are lit. A column without a cell keeps 0 as its bottom and stays dark.
        std::array<int, 10> pieceBottom{}, ghostTop{};
        if (const Engine::Tetromino* piece = game.falling)
            for (const auto [x, y] : piece->GetMatrixPoints()) {
                const int drop = piece->Point().y - game.engine().CalculateDropPoint(*piece).y;
                pieceBottom.at(x) = pieceBottom.at(x) ? std::min(pieceBottom.at(x), y) : y;
                ghostTop.at(x) = std::max(ghostTop.at(x), y - drop);
            }
        for (int x = 0; x < 10; ++x)
            for (int y = 0; y < 20; ++y)
                ASSERT_EQ(lit(x, y), y > ghostTop.at(x) && y < pieceBottom.at(x)) << x << " " << y;
    };
    for (int step = 0; step < 100; ++step) { // no frame runs: it moves with the piece
        game.engine().AdvanceStep();
        game.player->Act();
        expectLane();
    }

    for (const Engine::TetrominoData& definition : game.engine().Data().tetrominoSet.tetrominoDatas) {
        // Indexed by the letter's number, so the order must follow the enum. Z and L have ghost
        // colours of their own; the others use the colour of the piece.
        const char* colors[] = {"piece-i", "piece-o", "piece-s", "ghost-z", "ghost-l", "piece-j", "piece-t"};
        const Engine::Tetromino piece(definition);
        const Ref<TetrominoObject> ghost = game.hub->Theme()->CreateGhost(piece);
        for (const Ref<SpriteRenderer>& cell : ghost->Object().GetComponentsInChildren<SpriteRenderer>())
            EXPECT_EQ(cell->color, Parse<Color>(colors[int(definition.letter)]));
        game.hub->Theme()->DestroyGhost(ghost);
    }

    const Ref<Theme::RowsPanel> panel = hub.GetComponentInChildren<Theme::RowsPanel>();
    while (rows < 40 && !HasFailure()) {
        // Keeps the row count from before the call by value, so play stops at the next clear.
        PlayOn(game, [&, before = rows] { return rows > before; });
        LetEffectsEnd();
        // Of 20 rows to a level, each two light a step: 7 rows give 3, 27 give 3 again, and 20
        // give 0. At 40 rows all ten steps stay lit.
        EXPECT_EQ(panel->LitSteps(), rows < 40 ? rows % 20 / 2 : 10) << rows;
    }

    const HubGame byTime(Engine::DravixData::CreateDefault());
    EXPECT_FALSE(byTime.hub->Object().GetComponentInChildren<Theme::RowsPanel>());
}

} // namespace
} // namespace Quarrow::Vexa
