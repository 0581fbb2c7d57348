// A short game with everything that can happen to a theme's cells. After each part, nothing may be left over.
#pragma once

#include "runtime/format/Format.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/framework/DravixThemeBehaviour.h"

namespace Quarrow::Vexa {

class ThemeRoundTest : public ThemeTest {
protected:
    /// Every cell rests where the engine has it, as its template looks, and nothing else is out of its pool.
    void ExpectAtRest(const ThemedBoard& board) {
        PlayEighths(12); // longer than any clear
        AwaitPools();
        std::string faults;
        for (const Engine::Monomino* cell : board.Game().GetBoardMonominos()) {
            const MonominoObject& original = *TemplateOf(*board.hub->ThemeData(), cell->Letter());
            const std::string wanted = Describe(Vector3(cell->Point().x, cell->Point().y, 0), Vector3(1), original);
            const Ref<MonominoObject> view = ViewOf(*cell);
            const std::string seen = view ? Describe(view->Object().Position(), view->Object().Scale(), *view) : "gone";
            if (seen != wanted)
                faults += "\n  " + ToString(*cell) + " is " + seen + " instead of " + wanted;
        }
        EXPECT_TRUE(faults.empty()) << faults;
        const auto isOnBoard = [](const Ref<MonominoObject>& view) { return view->Monomino() != nullptr; };
        EXPECT_EQ(std::ranges::count_if(Scene::FindComponents<MonominoObject>(), isOnBoard),
                  std::ssize(board.Game().GetBoardMonominos()));
    }

    void PlayRound(const std::string& theme) {
        std::ptrdiff_t cells = 0;
        {
            const ThemedBoard board(theme, BarsAndGates());
            ClearRows(board);
            SufferGates(board);
            board.Game().GoVantor();
            board.AwaitPiece();
            PlayEighths(8);
            ExpectAtRest(board);
            // The end comes in the middle of a clear.
            Stack(board, 4);
            PlayEighths(1);
            cells = CountCells();
        }
        Frame();
        AwaitPools();
        EXPECT_EQ(CountCells(), cells) << "cells were destroyed instead of returned";
        EXPECT_EQ(TakeErrors(), std::vector<std::string>());
    }

private:
    static constexpr int gateSteps = 1200, shortGateSteps = 60;

    /// All pieces are bars. After the first gate garbage rises, after the second rows that can't be removed. The level
    /// rises with each gate.
    static Engine::DravixData BarsAndGates() {
        Engine::DravixData rules = ThemedBoard::Bars();
        using enum Engine::GatePenaltyType;
        rules.trials = {.transitionDuration = 30,
                        .trialGateDatas = {{gateSteps, 1, 1000000, 1, GarbageRandom, 2},
                                           {shortGateSteps, 2, 1000000, 1, GarbageUnremovable, 2},
                                           {gateSteps, 3, 1000000, 1, NoPenalty, 0}}};
        return rules;
    }

    /// Drops one of the bars that fill a row.
    void Drop(const ThemedBoard& board, std::size_t bar) {
        board.Enter(ThemedBoard::rowOfBars.at(bar));
        board.Game().ApplyEvent(ThemedBoard::Input::HardDrop);
        PlayEighths(1);
    }
    /// Fills the eight columns at the left.
    void Lay(const ThemedBoard& board, int layers) {
        for (int layer = 0; layer < layers; ++layer) {
            Drop(board, 0);
            Drop(board, 1);
        }
    }
    /// Clears that many rows at once, of at most four.
    void Stack(const ThemedBoard& board, int layers) {
        Lay(board, layers);
        Drop(board, 2);
        Drop(board, 3);
    }

    void ClearRows(const ThemedBoard& board) {
        std::vector<std::size_t> clears;
        const Subscription watch = board.Game().Observables().OnClearLines.Add(
            [&](float, Engine::Monominos, std::span<const int> rows) { clears.push_back(rows.size()); });
        for (int rows = 1; rows <= 4; ++rows) {
            SCOPED_TRACE("after a clear of " + std::to_string(rows));
            Stack(board, rows < 4 ? rows : 5);
            ExpectAtRest(board);
            Lay(board, 4 - rows); // clears what is left of the standing bars
        }
        board.Game().Observables().OnClearLines.Remove(watch);
        EXPECT_EQ(clears, (std::vector<std::size_t>{1, 1, 1, 1, 2, 1, 1, 3, 1, 4}));
    }

    void SufferGates(const ThemedBoard& board) {
        for (const int end : {gateSteps, gateSteps + 30 + shortGateSteps}) {
            SCOPED_TRACE("after garbage");
            board.Advance(end - board.Game().Step() + 1);
            Theme::DravixThemeBehaviour& behaviour = *board.hub->Theme()->ThemeBehaviour();
            const Curve straight = Curve::Parse("0 0, 1 1");
            behaviour.StartTransitionHighlights(0.25f, 30, straight, {0, -4}, straight);
            PlayEighths(4);
            behaviour.FinishTransitionHighlights(0.25f, straight, straight);
            PlayEighths(8);
            ExpectAtRest(board);
        }
        EXPECT_EQ(board.Game().GetBoardMonominos().size(), 8u + 2 * 9 + 2 * 10);
    }

    /// Effects may last for some seconds.
    void AwaitPools() {
        for (int eighths = 0; eighths < 64 && !Taken<Component>().empty(); ++eighths)
            PlayEighths(1);
        for (const Ref<Component>& left : Taken<Component>())
            ADD_FAILURE() << left->Object().Name() << " doesn't return to its pool";
    }

    static std::ptrdiff_t CountCells() { return std::ssize(Scene::FindComponents<MonominoObject>(Inactive::Include)); }

    static Ref<MonominoObject> TemplateOf(const Theme::DravixThemeData& theme, Engine::TetrominoLetter letter) {
        return std::ranges::find(theme.Tetrominos(), letter, &Theme::TetrominoThemeData::letter)->monomino;
    }
    /// With the colours of the sprites that are seen. Of two sprites that replace each other, either may be.
    static std::string Describe(Vector3 position, Vector3 scale, const MonominoObject& cell) {
        const auto tidy = [](float number) { return std::round(number * 1000) / 1000 + 0.0f; };
        std::string look = Format("at {0} {1}, scaled by {2} {3}, with", tidy(position.x), tidy(position.y),
                                  tidy(scale.x), tidy(scale.y));
        const bool isDual = dynamic_cast<const DualSpriteMonominoObject*>(&cell);
        for (const auto& sprite : cell.Object().GetComponentsInChildren<SpriteRenderer>(Inactive::Include))
            if (const Color& color = sprite->color; sprite->Enabled() && sprite->Object().ActiveSelf() && color.a > 0)
                look += isDual
                            ? " one of two"
                            : Format(" [{0} {1} {2} {3}]", tidy(color.r), tidy(color.g), tidy(color.b), tidy(color.a));
        return look;
    }
};

} // namespace Quarrow::Vexa
