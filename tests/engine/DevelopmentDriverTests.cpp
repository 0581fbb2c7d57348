/*
 * Feeds terminal bytes, key events and clock times to the development driver and checks the
 * inputs, steps and drawing that come out. KeyDecoder turns raw bytes into KeyEvents, which are
 * compared as lists. The game tests hand such events to a TestBattleEngine through HandleKey and
 * then call Update with times of their own choosing, so nothing waits for the real clock. What the
 * game was given is read back from AppliedEvents, and how far it ran from the battle's step.
 */
#include "engine/driver/BattleScreen.h"
#include "engine/driver/TestBattleEngine.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Quarrow::Vexa::Engine {
namespace {

using enum KeyAction;

// A decoder that has read this answer tells a plain key as Press instead of Typed. The answer
// itself gives no event.
constexpr std::string_view releasesReport = "\033[?11u";

TEST(KeyDecoder, ReadsWhatTerminalsSend) {
    struct Case {
        std::string_view bytes;
        std::vector<KeyEvent> events;
    };
    // Mouse positions count from 1 in the bytes and from 0 in the event, so 12;3 becomes column
    // 11, row 2.
    const Case plain[] = {
        {"aD \r\t", {{Key::A, Typed}, {Key::D, Typed}, {Key::Space, Typed}, {Key::Enter, Typed}, {Key::Tab, Typed}}},
        {"\033[A\033OB\033[1;2C", {{Key::Up, Typed}, {Key::Down, Typed}, {Key::Right, Typed}}},
        {"\033", {{Key::Escape, Typed}}},
        {"\033\033[D", {{Key::Escape, Typed}, {Key::Left, Typed}}},
        {"\003", {{Key::Interrupt, Typed}}},
        {"\033a\033[5~\033[?62;22c\u00e9", {}}, // Alt-A, page up, an answer, a letter beyond ASCII
        {"\033[<0;12;3M\033[<0;12;3m\033[<2;12;3M",
         {{Key::Click, Press, 11, 2}}}, // not its release, not another button
    };
    // The number after the semicolon is one more than the sum of the modifier bits: 194 is 1 + 1 +
    // 64 + 128 and still gives A, while 5 is 1 + 4 for Ctrl and 3 is 1 + 2 for Alt. After a colon
    // comes the action, 1 to 3 for press, repeat and release; without it the key counts as
    // pressed.
    const Case withReleases[] = {
        {"\033[B\033[1;1:2B\033[1;1:3B", {{Key::Down, Press}, {Key::Down, Repeat}, {Key::Down, Release}}},
        {"\033[57447;2u\033[57447;1:3u", {{Key::RightShift, Press}, {Key::RightShift, Release}}},
        {"\033[97;194u", {{Key::A, Press}}}, // with shift, caps lock and num lock
        {"\033[27u", {{Key::Escape, Press}}},
        {"\033[99;5u\033[97;5u\033[97;3u", {{Key::Interrupt, Press}}}, // neither Ctrl-A nor Alt-A
    };
    for (const auto& [bytes, events] : plain)
        EXPECT_EQ(KeyDecoder().Decode(bytes), events) << testing::PrintToString(bytes);
    for (const auto& [bytes, events] : withReleases) {
        // The answer and the keys must go to the same decoder, since it remembers between calls
        // that releases are told.
        KeyDecoder decoder;
        EXPECT_TRUE(decoder.Decode(releasesReport).empty());
        EXPECT_EQ(decoder.Decode(bytes), events) << testing::PrintToString(bytes);
    }
}

// A sequence cut off in the middle is kept and joined to the next call's bytes, unlike a lone
// escape byte, which is the Escape key at once. The release is told here even without the
// terminal's answer, because the sequence names it.
TEST(KeyDecoder, WaitsForTheRestOfAKey) {
    KeyDecoder decoder;
    EXPECT_TRUE(decoder.Decode("\033[1;1").empty());
    EXPECT_EQ(decoder.Decode(":3Aa"), (std::vector<KeyEvent>{{Key::Up, Release}, {Key::A, Typed}}));
}

/// A game that is played frame by frame, at given times.
class DevelopmentDriver : public testing::Test {
protected:
    TestBattleEngine game;
    double time = 100;

    void Send(Key key, KeyAction action = Press) { game.HandleKey({key, action}, time); }

    // The clock moves before each update, so a key sent beforehand carries an earlier time than
    // the frame that handles it.
    void PlayFrames(int frames) {
        for (int i = 0; i < frames; ++i) {
            time += 1.0 / 60;
            game.Update(time);
        }
    }

    std::vector<DravixEventType> Inputs() const {
        std::vector<DravixEventType> types;
        for (const DravixEvent& dravixEvent : game.AppliedEvents())
            types.push_back(dravixEvent.type);
        return types;
    }
};

const std::vector<DravixEventType> oneSoftDrop{DravixEventType::SoftDropStart, DravixEventType::SoftDropEnd};

TEST_F(DevelopmentDriver, StartsAndEndsSoftDropOnceWhileDownIsHeld) {
    Send(Key{'1'});
    Send(Key::Down);
    for (int i = 0; i < 20; ++i) {
        PlayFrames(2);
        Send(Key::Down, Repeat);
    }
    // A whole second without a repeat must not end the soft drop: it began with Press, so only the
    // release ends it.
    PlayFrames(60);
    EXPECT_EQ(Inputs(), std::vector{DravixEventType::SoftDropStart});
    Send(Key::Down, Release);
    PlayFrames(2);
    EXPECT_EQ(Inputs(), oneSoftDrop);
}

TEST_F(DevelopmentDriver, EndsSoftDropSoonAfterTheLastRepeatWhereNoReleaseIsTold) {
    Send(Key{'1'});
    for (int i = 0; i < 20; ++i) {
        Send(Key::Down, Typed);
        PlayFrames(2);
    }
    EXPECT_EQ(Inputs(), std::vector{DravixEventType::SoftDropStart});
    // Typed keys have no release, so silence has to stand for it. Gaps of two frames, about 33 ms,
    // keep the soft drop going; eight frames after the last key, about 133 ms, it has ended.
    PlayFrames(6);
    EXPECT_EQ(Inputs(), oneSoftDrop);
}

TEST_F(DevelopmentDriver, AppliesEachInputOnceAFrameInFixedOrder) {
    using enum DravixEventType;
    Send(Key{'1'});
    // Eight presses give six inputs: the two Lefts count once, and Up, D and A share two
    // rotations. The order of the result is not the order of the keys.
    for (const Key key : {Key::RightShift, Key::Space, Key::Up, Key::D, Key::A, Key::Right, Key::Left, Key::Left})
        Send(key);
    Send(Key::Up, Repeat); // only sideways moves repeat
    PlayFrames(2);
    EXPECT_EQ(Inputs(), (std::vector{MoveLeft, MoveRight, RotateCounterClockwise, RotateClockwise, HardDrop, Hold}));
}

TEST_F(DevelopmentDriver, StepsAtOnceAndThenPlaysAtThatSpeed) {
    Send(Key{'3'});
    EXPECT_EQ(game.Battle().Step(), 100);
    Send(Key{'2'});
    EXPECT_EQ(game.Battle().Step(), 110);
    PlayFrames(5);
    EXPECT_EQ(game.Battle().Step(), 110) << "stopped";

    Send(Key::P);
    // At this speed a tick is ten steps and lasts 1/60 s, about 0.0167 s, so 0.016 falls just
    // short and 0.017 just reaches it.
    game.Update(time + 0.016);
    EXPECT_EQ(game.Battle().Step(), 110) << "the next step is not due";
    game.Update(time + 0.017);
    EXPECT_EQ(game.Battle().Step(), 120);
    game.Update(time + 0.017);
    EXPECT_EQ(game.Battle().Step(), 120);
    // By 0.09 s five ticks are due, the last at 0.0833 s. One was played already, so four of these
    // ten updates add 40 steps and the other six add none.
    for (int i = 0; i < 10; ++i)
        game.Update(time + 0.09); // catches up, one tick a frame
    EXPECT_EQ(game.Battle().Step(), 160);

    Send(Key::P);
    PlayFrames(60);
    EXPECT_EQ(game.Battle().Step(), 160);
}

TEST_F(DevelopmentDriver, PlaysTheSameGameAgainAfterTheEnd) {
    const auto dealt = [&] {
        std::string letters;
        for (const Tetromino* tetromino : game.Players().front().Next())
            letters += NameOf(tetromino->Letter());
        return letters;
    };
    Send(Key{'1'});
    const std::string first = dealt();
    EXPECT_EQ(first.size(), 3u);
    Send(Key::R);
    EXPECT_EQ(game.Battle().Step(), 1) << "no new game while this one goes on";
    // With no other input the pieces pile up until the game ends, which is what lets R start a new
    // one.
    while (!game.IsGameOver())
        Send(Key{'4'});
    Send(Key::R);
    EXPECT_EQ(game.Battle().Step(), 0);
    PlayFrames(2);
    EXPECT_TRUE(game.IsPlaying());
    EXPECT_EQ(dealt(), first);
}

TEST_F(DevelopmentDriver, DrawsInWindowsOfAnySizeAndKnowsItsButtons) {
    BattleScreen screen;
    Send(Key{'4'});
    // Nothing is asserted for these sizes; drawing only has to return, even in a window of one
    // cell.
    for (int width = 1; width < 150; width += 7)
        for (int height = 1; height < 50; ++height)
            screen.Draw(game, {width, height}, true);

    screen.Draw(game, {80, 24}, true);
    std::vector<Key> buttons;
    for (int column = 0; column < 80; ++column)
        buttons.push_back(screen.FindButton(column, 22));
    // Runs are merged before the gaps are removed, so a button that showed up in two separate
    // places would still be listed twice and fail the test.
    buttons.erase(std::unique(buttons.begin(), buttons.end()), buttons.end());
    std::erase(buttons, Key::None);
    EXPECT_EQ(buttons, (std::vector{Key{'1'}, Key{'2'}, Key{'3'}, Key{'4'}, Key::P}));
}

TEST(TextCanvas, SendsOnlyWhatHasChanged) {
    const Colour ink = Rgb(0x010203);
    const Colour paper = Rgb(0x0A0B0C);
    TextCanvas old(5, 2, paper);
    TextCanvas canvas = old;
    // The result is the column after the whole text, 2 + 11 characters, though only three of them
    // fit into the five columns. The arrow counts as one character despite its several bytes.
    EXPECT_EQ(canvas.Write(2, 1, "→b and more", ink), 13);
    // Terminal positions count from 1, so column 2 of row 1 is sent as row 2, column 3.
    EXPECT_EQ(canvas.ChangesFrom(old), "\033[2;3H\033[38;2;1;2;3m\033[48;2;10;11;12m→b ");
    old = canvas;
    canvas.Write(3, 1, "c", ink);
    EXPECT_EQ(canvas.ChangesFrom(old), "\033[2;4H\033[38;2;1;2;3m\033[48;2;10;11;12mc");
    EXPECT_EQ(canvas.ChangesFrom(canvas), "");
}

} // namespace
} // namespace Quarrow::Vexa::Engine
