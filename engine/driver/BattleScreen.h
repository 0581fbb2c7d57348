// The picture of a development battle: the local player's board in full size, the others beside it.
#pragma once

#include "engine/driver/Terminal.h"
#include "engine/driver/TestBattleEngine.h"

namespace Quarrow::Vexa::Engine {

class BattleScreen {
public:
    /// Whether the boards have room in a window of this size.
    static bool Fits(Terminal::Size window);

    TextCanvas Draw(const TestBattleEngine& game, Terminal::Size window, bool reportsReleases);
    /// The key that the button at this place stands for.
    Key FindButton(int column, int row) const;

private:
    struct Button {
        int column, row, width;
        Key key;
    };

    void DrawButtons(TextCanvas& canvas, int column, int row, const TestBattleEngine& game);

    std::vector<Button> buttons; // as they were drawn last
};

} // namespace Quarrow::Vexa::Engine
