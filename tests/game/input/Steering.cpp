/*
 * Plays solo games with touch, mouse and keyboard, and compares the events that come out of the
 * input manager with what the player did, as well as the ghost and the picture on screen.
 * StartGame starts a game, subscribes to its falling piece and to the input events, and returns
 * once a piece falls. A test then acts, lets frames pass and calls Take, which empties the record,
 * so an expectation covers just the input since the Take before it. The listeners write into the
 * fixture's fields, and piece points into the running engine.
 */
#include "engine/DravixEngine.h"
#include "game/board/ViewSlots.h"
#include "game/input/GestureController.h"
#include "game/input/PlayerInputManager.h"
#include "game/input/SwipeGestureControl.h"
#include "runtime/drawing/Camera.h"
#include "runtime/input/Input.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

class SteeringTest : public Testing::GameTest {
protected:
    using Type = Engine::DravixEventType;
    using Inputs = std::vector<Type>;
    // Pixels of swipe that make one column: a drag of 2 * 36 = 72 pixels is expected to give two
    // moves.
    static constexpr float cell = 36;
    // A tap at right turns the piece clockwise and one at left counterclockwise, so the two points
    // must stay on their own sides of the board.
    static constexpr Vector2 left{60, 500}, right{300, 500}, holdBox{429, 830}, pauseButton{429, 935};

    /// Until its first piece falls.
    Engine::DravixEngine& StartGame() {
        // The listeners are added after StartSolo, so input heard before that is not in the
        // record.
        Engine::DravixEngine& engine = StartSolo();
        engine.Observables().OnUpdateTetromino.Add([this](Engine::Tetromino& falling) { piece = &falling; });
        App().PlayerInputManager()->OnDravixEvent.Add(
            [this](const Engine::DravixEvent& input, const GestureMetadata& touch) {
                inputs.push_back(input.type);
                metadata.push_back(touch);
            });
        // Some tests start several games. Without this reset the pointer from the game before
        // would end the wait at once.
        piece = nullptr;
        PlayUntil([&] { return piece; });
        return engine;
    }
    // The comma operator clears the metadata first, then hands out the events and leaves an empty
    // list behind. Look at metadata before calling this.
    Inputs Take() { return metadata.clear(), std::exchange(inputs, {}); }

    static Ref<TetrominoObject> Ghost() {
        return App().GestureController()->GestureControl().As<SwipeGestureControl>()->Ghost();
    }
    static Vector2 PixelOf(Engine::Point2Int point) {
        return Camera::Main()->WorldToScreen({float(point.x), float(point.y), 0});
    }
    void ExpectGhostAtDropPoint(const Engine::DravixEngine& engine) {
        // A copy is moved to the drop point, so the engine's own piece stays where it is.
        Engine::Tetromino landed = *piece;
        landed.SetPoint(engine.CalculateDropPoint(*piece));
        ASSERT_TRUE(Ghost() && Ghost()->Object().IsActive());
        // Compares index by index: the ghost's blocks must come in the order of the matrix points,
        // not merely cover the same cells.
        for (std::size_t index = 0; const Engine::Point2Int point : landed.GetMatrixPoints())
            EXPECT_TRUE(Testing::Near(Vector2(Ghost()->MonominoObjects()[index++]->Object().Position()),
                                      Vector2(point.x, point.y)));
    }

    // The address of the piece last reported, not a copy. It must not be read once its game is
    // gone.
    const Engine::Tetromino* piece = nullptr;
    Inputs inputs;
    // Holds one entry for each entry of inputs, at the same index.
    std::vector<GestureMetadata> metadata;
    Testing::Finger mouse{*this, Testing::Finger::mouse};
};

TEST_F(SteeringTest, EveryGestureReachesTheEngineAndTheGhostFollows) {
    Engine::DravixEngine& engine = StartGame();
    ExpectGhostAtDropPoint(engine);
    finger.Tap(right);
    ExpectGhostAtDropPoint(engine);
    mouse.Tap(left);
    finger.Drag(left, {2 * cell, 0});
    mouse.Drag(right, {-3 * cell, 0}, 0.6);
    // Negative y is downwards. Two cells in 0.4 s make a soft drop that starts and ends, while the
    // flick of six cells in 0.1 s further down makes a hard drop.
    finger.Drag(right, {0, -2 * cell}, 0.4);
    ExpectGhostAtDropPoint(engine);
    finger.Tap(holdBox);
    ExpectGhostAtDropPoint(engine);
    EXPECT_EQ(Take(), (Inputs{Type::RotateClockwise, Type::RotateCounterClockwise, Type::MoveRight, Type::MoveRight,
                              Type::MoveLeft, Type::MoveLeft, Type::MoveLeft, Type::SoftDropStart, Type::SoftDropEnd,
                              Type::Hold}));

    finger.Flick(right, {0, -6 * cell}, 0.1);
    EXPECT_FALSE(Ghost());
    EXPECT_EQ(engine.GetBoardMonominos().size(), 4u);
    // One flick is heard as two events: the first carries the touch with its samples, the second
    // has none.
    ASSERT_EQ(inputs, (Inputs{Type::HardDrop, Type::HardDrop}));
    EXPECT_EQ(metadata[0].touchId, 7);
    ASSERT_EQ(metadata[0].samples.size(), 7u);
    EXPECT_EQ(metadata[0].samples.back().position->y, right.y - 6 * cell);
    EXPECT_TRUE(metadata[1].samples.empty());
    Play(0.3);
    ExpectGhostAtDropPoint(engine);

    Take();
    mouse.Tap(pauseButton);
    const Ref<SceneObject> popup = PlayUntilShown("UIQuitGamePopupView");
    keyboard.Press(Key::Space);
    // Looked up once, before the first click, so that the second click hits the same place while
    // the popup is leaving.
    const Testing::Spot resume = popup->Find("Resume");
    mouse.Tap(resume);
    Frame();
    mouse.Tap(resume);
    // Covers all input since the pause button was tapped, so the Space pressed over the popup must
    // not have dropped the piece either.
    EXPECT_EQ(Take(), Inputs{}) << "a double click turns nothing";
    mouse.Tap({300, 100});
    EXPECT_EQ(Take(), Inputs{Type::RotateClockwise}) << "at once, while the popup leaves";

    // Space is pressed again at each check, which stacks pieces until the board is full.
    PlayUntil([&] { return keyboard.Press(Key::Space), engine.IsGameOver(); });
    Take();
    finger.Flick({240, 1000}, {0, -6 * cell}, 0.1);
    keyboard.Press(Key::Left);
    EXPECT_EQ(Take(), Inputs{});
    EXPECT_TRUE(engine.Observables().Exceptions().empty());
}

TEST_F(SteeringTest, AHeldKeyMovesEachPieceToTheWallAndNoFurther) {
    Engine::DravixEngine& engine = StartGame();
    int bumps = 0;
    engine.Observables().OnCantMoveHorizontally.Add([&](auto&&...) { ++bumps; });
    // Reports the key as down and never as up, so it stays held after the call until a release is
    // reported.
    const auto hold = [&](Key key) { Input::Current().Report(KeyInput{key}), Play(1); };
    // The smallest distance from a cell of the piece to the wall. On a board of 10 columns, a
    // piece in columns 3 to 5 has 3 moves to column 0 and 4 to column 9.
    const auto columnsTo = [&](int wall) {
        int least = Engine::GridWidth;
        for (const Engine::Point2Int point : piece->GetMatrixPoints())
            least = std::min(least, std::abs(wall - point.x));
        return std::size_t(least);
    };
    const std::size_t toTheLeft = columnsTo(0);
    hold(Key::Left);
    EXPECT_EQ(Take(), Inputs(toTheLeft, Type::MoveLeft));
    // The repeat stops at the wall by itself; it doesn't keep asking the engine for moves that
    // fail.
    EXPECT_EQ(bumps, 0);
    Input::Current().Report(KeyInput{Key::Left, false});
    keyboard.Press(Key::Left);
    EXPECT_EQ(Take(), Inputs{Type::MoveLeft}) << "a press always acts";
    EXPECT_EQ(bumps, 1);

    hold(Key::Right);
    keyboard.Press(Key::Space);
    Take();
    const Engine::Tetromino* dropped = piece;
    // A new piece is recognised by its address, which differs from that of the dropped one.
    PlayUntil([&] { return piece != dropped; });
    // The held key may already have moved the new piece before the wait ended. With 1 move heard
    // and 3 columns left, 4 moves are expected in all.
    const std::size_t toTheRight = columnsTo(Engine::GridWidth - 1) + inputs.size();
    Play(1);
    EXPECT_EQ(Take(), Inputs(toTheRight, Type::MoveRight)) << "the next piece slides at once";
    EXPECT_EQ(columnsTo(Engine::GridWidth - 1), 0u);
    EXPECT_EQ(bumps, 1);
}

TEST_F(SteeringTest, PressesBetweenTwoPiecesSteerTheNextOne) {
    const Engine::DravixEngine& engine = StartGame();
    keyboard.Press(Key::Space);
    Take();
    keyboard.Press(Key('c'));
    keyboard.Press(Key::Right);
    // The presses above came while no piece was falling, so they have to be kept until the next
    // one appears.
    EXPECT_FALSE(engine.HasFallingPiece());
    PlayUntil([&] { return engine.HasFallingPiece(); });
    Play(0.1);
    EXPECT_EQ(Take(), (Inputs{Type::Hold, Type::MoveRight}));

    keyboard.Press(Key::Space);
    Take();
    Input::Current().Report(KeyInput{Key::Left});
    PlayUntil([&] { return engine.HasFallingPiece(); });
    Frame();
    EXPECT_EQ(Take(), Inputs{Type::MoveLeft}) << "once in the first frame, though the key is still held";
    Input::Current().Report(KeyInput{Key::Left, false});

    keyboard.Press(Key::Space);
    Take();
    // Both keys go down together while no piece falls: the move to the left starts to wait and the
    // pause then discards it.
    keyboard.Press({Key::Left, Key::Escape});
    PlayUntilShown("UIQuitGamePopupView");
    keyboard.Press(Key::Enter);
    PlayUntil([&] { return engine.HasFallingPiece(); });
    Play(0.1);
    EXPECT_EQ(Take(), Inputs{}) << "a pause ends the wait";
}

TEST_F(SteeringTest, EachPieceTakesThePressesUpToItsDrop) {
    struct Steering {
        char sign;
        Key key;
        Type input;
    };
    // Read in both directions, from sign to key and from event to sign. The lookups dereference
    // the result of find directly, so a burst may use just these signs and cause just these
    // events.
    constexpr Steering all[] = {{'<', Key::Left, Type::MoveLeft},
                                {'>', Key::Right, Type::MoveRight},
                                {'R', Key::Up, Type::RotateClockwise},
                                {'L', Key('z'), Type::RotateCounterClockwise},
                                {'D', Key::Space, Type::HardDrop}};
    struct Burst {
        const char *what, *keys, *inputs; // with a gap before each new piece
    };
    constexpr Burst bursts[] = {{"four pieces", "<<<D>>>DR<<DL>>D", "<<<D >>>D R<<D L>>D "},
                                {"what follows a drop waits", "D<<R", "D <<R"},
                                {"a double press drops one piece", ">DD>", ">DD >"},
                                {"also while others wait", "D<DD>D", "D <DD >D "}};
    std::string heard;
    // Added when the first piece already falls, so that piece adds no gap. "D<<R" is therefore
    // heard as "D <<R": the drop, the new piece, then the presses that waited for it.
    StartGame().Observables().OnSpawnTetromino.Add([&](auto&&...) { heard += ' '; });
    App().PlayerInputManager()->OnDravixEvent.Add([&](const Engine::DravixEvent& input, auto&&...) {
        heard += std::ranges::find(all, input.type, &Steering::input)->sign;
    });
    // Each burst runs twice: with a frame after every key change, and with all changes reported
    // before a single frame.
    for (const auto& [what, keys, expected] : bursts)
        for (const double secondsForEach : {frameTime, 0.0}) {
            heard.clear();
            for (const char sign : std::string_view(keys))
                for (const bool down : {true, false}) {
                    Input::Current().Report(KeyInput{std::ranges::find(all, sign, &Steering::sign)->key, down});
                    Play(secondsForEach);
                }
            Frame(0.2);
            // Leaves time for the pieces still to come, so that a burst ending in a drop also
            // records its last gap and the next burst finds a falling piece.
            Play(1.5);
            EXPECT_EQ(heard, expected) << what << (secondsForEach > 0 ? "" : ", in one long frame");
        }
}

TEST_F(SteeringTest, AKeyHeldInTheCountdownDropsTheFirstPieceSoftly) {
    StartAtHome();
    Input::Current().Report(KeyInput{Key::Down});
    const Engine::DravixEngine& engine = StartGame();
    Frame();
    EXPECT_TRUE(engine.IsSoftDropping());
    // Lets go of the held key, which has to end the soft drop as a release would.
    Input::Current().CancelAll();
    Frame();
    EXPECT_EQ(Take(), (Inputs{Type::SoftDropStart, Type::SoftDropEnd}));
}

TEST_F(SteeringTest, ThePictureChangesInTheFrameOfTheInput) {
    StartGame();
    Play(1); // the countdown's last word fades
    const std::function<void()> oneFrameToTheLeft[] = {
        [&] { Input::Current().Report(KeyInput{Key::Left}), Frame(), Input::Current().CancelAll(); },
        [&] { finger.MoveBy({-cell, 0}); }};
    for (const auto& move : oneFrameToTheLeft) {
        // The finger is down before the first picture, so the touch itself adds nothing to the
        // difference between the two.
        finger.Down(right);
        const Bitmap before = Screenshot();
        const int column = piece->Point().x;
        move();
        const Bitmap after = Screenshot();
        ASSERT_EQ(piece->Point().x, column - 1);
        // The leftmost cell after a move to the left was not covered before it: cells in columns 4
        // to 6 become 3 to 5, and column 3 is new. Its pixel must turn from board to block.
        const Vector2 entered = PixelOf(std::ranges::min(
            piece->GetMatrixPoints(), {}, [](Engine::Point2Int point) { return std::pair(point.x, point.y); }));
        const Color change = after.At(entered) - before.At(entered);
        EXPECT_GT(change.r + change.g + change.b, 0.25);
        finger.Up();
    }
}

TEST_F(SteeringTest, AGameMayBeTornDownFromInsideAGesture) {
    // Takes any arguments, so it fits each of the events below whatever they pass.
    const auto leave = [](auto&&...) { App().ResetApp(); };
    StartGame().Observables().OnHardDropTetromino.Add(leave);
    finger.Flick(right, {0, -6 * cell}, 0.1);
    // The game ends inside the engine's own event, before the input is passed on to the fixture's
    // listener, so nothing is recorded.
    EXPECT_EQ(Take(), Inputs{});

    StartGame().Observables().OnHold.Add(leave);
    keyboard.Press({Key('c'), Key::Space});
    EXPECT_EQ(Take(), Inputs{});
    EXPECT_FALSE(Ghost());

    StartGame();
    finger.Down(left);
    finger.MoveBy({cell, 0});
    // Added after the fixture's listener, so the move that ends the game is still recorded. The
    // swipe of three cells then yields one move instead of three, which makes two with the one
    // before.
    App().PlayerInputManager()->OnDravixEvent.Add(leave);
    finger.MoveBy({3 * cell, 0});
    finger.Up();
    EXPECT_EQ(Take(), (Inputs{Type::MoveRight, Type::MoveRight}));
}

} // namespace
} // namespace Quarrow::Vexa
