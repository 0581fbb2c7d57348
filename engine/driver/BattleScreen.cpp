/*
 * Turns the state of a battle into a canvas of characters, and finds the key that a place on it
 * stands for. Draw picks the largest size that the window holds, and a Painter derives all columns
 * and rows from it. A board goes through two stages: a BoardPicture collects the colours of its
 * cells with row 0 at the bottom, then the Painter writes them as characters with row 0 at the
 * top. Later layers cover earlier ones, so the order of the calls matters. Drawing the buttons
 * also records their places for FindButton.
 */
#include "engine/driver/BattleScreen.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <utility>

namespace Quarrow::Vexa::Engine {

namespace {

constexpr Colour night = Rgb(0x0B2430);
constexpr Colour well = Rgb(0x081A22);
constexpr Colour frame = Rgb(0x2F7384);
constexpr Colour button = Rgb(0x235F70);
constexpr Colour chosenButton = Rgb(0x3B8090);
constexpr Colour milk = Rgb(0xFFF8EA);
constexpr Colour foam = Rgb(0x9FC3C6);
constexpr Colour ink = Rgb(0x0B2430);
constexpr Colour sun = Rgb(0xFFCE3D);

/// The colours of one cell: its left half, its right half, its lower edge.
struct Glaze {
    Colour light, face, lip;

    constexpr bool IsPlain() const { return lip == face; }
};

constexpr Glaze Plain(Colour colour) {
    return {colour, colour, colour};
}

Glaze GlazeOf(TetrominoLetter letter) {
    // The letter's numeric value is the index, so the entries must keep the order of the letters.
    // A letter without an entry makes at() throw.
    constexpr auto glazes = std::to_array<Glaze>({
        {Rgb(0xFF7A62), Rgb(0xFF5543), Rgb(0xB92A25)}, // I
        {Rgb(0x6FD8AF), Rgb(0x4CC296), Rgb(0x1E7D5F)}, // O
        {Rgb(0xFFACDB), Rgb(0xFF8ACB), Rgb(0xC24A90)}, // S
        {Rgb(0x4C89FF), Rgb(0x2468F5), Rgb(0x0F3BA8)}, // Z
        {Rgb(0xB4659B), Rgb(0x984C80), Rgb(0x5E2650)}, // L
        {Rgb(0xFFFFFF), Rgb(0xFAF6EA), Rgb(0xBFB59C)}, // J
        {Rgb(0xFFE27A), Rgb(0xFFD343), Rgb(0xC98A12)}, // T
        {Rgb(0x96A0A3), Rgb(0x7F8789), Rgb(0x4A5356)}, // G
        {Rgb(0x335A64), Rgb(0x22414A), Rgb(0x0F2228)}, // U
    });
    return glazes.at(static_cast<std::size_t>(letter));
}

Glaze GhostOf(TetrominoLetter letter) {
    const Colour face = GlazeOf(letter).face;
    // Light and face are equal, so a ghost cell isn't split into halves. The different lip keeps
    // it from being plain and gives it an edge.
    return {Mix(well, face, 25), Mix(well, face, 25), Mix(well, face, 80)};
}

/// The visible cells of one board.
class BoardPicture {
public:
    static constexpr std::int32_t Height = GridHeight - BufferHeight;

    // The well must come first: it gives all cells their first value. The picture refers to the
    // player and must not outlive it.
    explicit BoardPicture(const PlayerWatcher& player) : player(player), engine(player.Player().Engine()) {
        DrawWell();
        DrawBoard();
    }

    const Glaze& At(std::int32_t x, std::int32_t y) const { return cells[static_cast<std::size_t>(y * GridWidth + x)]; }

    /// Where the falling piece would land.
    void DrawGhost() {
        // The shift leads from the piece's present point to its landing point: from y 15 to y 2,
        // all its cells move by -13.
        if (const Tetromino* falling = player.Falling())
            DrawPiece(*falling, engine.CalculateDropPoint(*falling) - falling->Point(), GhostOf(falling->Letter()));
    }

    void DrawFallingPiece() {
        if (const Tetromino* falling = player.Falling())
            DrawPiece(*falling, Point2Int::zero, GlazeOf(falling->Letter()));
    }

private:
    // Drops cells above the visible rows, such as those of a piece still in the buffer. Callers
    // must keep x within the grid and y from 0 up.
    void Set(Point2Int cell, const Glaze& glaze) {
        if (cell.y < Height)
            cells[static_cast<std::size_t>(cell.y * GridWidth + cell.x)] = glaze;
    }

    void DrawWell() {
        for (std::int32_t y = 0; y < Height; ++y)
            for (std::int32_t x = 0; x < GridWidth; ++x)
                Set({x, y}, Plain(Mix(well, milk, x % 2 == 0 ? 0 : 3)));
    }

    /// Rows that have just been cleared stay in sight for a moment.
    void DrawBoard() {
        for (const Monomino* mino : engine.GetBoardMonominos()) {
            Point2Int cell = mino->Point();
            for (const std::int32_t line : player.ClearedLines())
                cell.y += cell.y >= line;
            Set(cell, GlazeOf(mino->Letter()));
        }
        for (const std::int32_t line : player.ClearedLines())
            for (std::int32_t x = 0; x < GridWidth; ++x)
                Set({x, line}, Plain(milk));
    }

    void DrawPiece(const Tetromino& tetromino, Point2Int shift, const Glaze& glaze) {
        for (const Point2Int cell : tetromino.GetMatrixPoints())
            Set(cell + shift, glaze);
    }

    const PlayerWatcher& player;
    const DravixEngine& engine;
    std::array<Glaze, static_cast<std::size_t>(GridWidth* Height)> cells;
};

std::string WriteNumber(std::int32_t number) {
    std::string text = std::to_string(number);
    // Works from the right, so that an insertion doesn't shift the places still to come: 1234567
    // becomes 1234,567 and then 1,234,567. The number must not be negative, as a sign would count
    // as a digit.
    for (std::size_t end = text.size(); end > 3; end -= 3)
        text.insert(end - 3, ",");
    return text;
}

/// Places the parts of the picture, which all keep their proportions when there is room for more than the smallest
/// size. Characters are about twice as high as wide.
class Painter {
public:
    static constexpr int LargestSize = 2;
    // The rivals' indexes end at PlayerCount - 2, so this is the column after the last rival and
    // its gap, less that gap.
    static constexpr int WidthOf(int size) { return RivalColumn(size, TestBattleEngine::PlayerCount - 1) - 1; }
    static constexpr int HeightOf(int size) { return 20 * size + 3; }

    // Centres the picture. The canvas must have at least the size that WidthOf and HeightOf give,
    // which FindSize sees to; otherwise left and top could become negative.
    Painter(TextCanvas& canvas, int size)
        : canvas(canvas),
          size(size),
          left((canvas.Width() - WidthOf(size)) / 2),
          top((canvas.Height() - HeightOf(size)) / 2) {}

    int Left() const { return left; }
    /// The two last rows are for the buttons and the keys. Where there is room, they leave the board's floor free.
    int ButtonsRow() const { return std::min(top + 20 * size + 2, canvas.Height() - 2); }

    void DrawLocalPlayer(const PlayerWatcher& player) {
        BoardPicture picture(player);
        // The ghost goes first, so that the falling piece covers it where the two overlap.
        picture.DrawGhost();
        picture.DrawFallingPiece();
        DrawBoard(left, 2 * size, picture);
        DrawName(left, player, milk);
        DrawFigures(left + FiguresColumn(size), player);
    }

    void DrawRival(const PlayerWatcher& player) {
        const int x = left + RivalColumn(size, player.Player().ArrayPosition() - 1);
        BoardPicture picture(player);
        picture.DrawFallingPiece();
        DrawBoard(x, size, picture);
        DrawName(x, player, foam);
        if (player.Player().Engine().IsGameOver())
            canvas.Write(x + 5 * size - 1, top + 5 * size, " out ", ink, milk);
    }

    /// The latest inputs, in the room under the rivals.
    void DrawInputs(std::span<const DravixEvent> inputs) {
        const int x = left + RivalColumn(size, 0) + 1;
        // Leaves a row free below the rivals' floor. At size 1 the heading is in row top + 13, and
        // at most seven inputs fill top + 14 to top + 20, just above the local board's floor.
        const int y = top + 10 * size + 3;
        const std::size_t count = std::min(inputs.size(), static_cast<std::size_t>(10 * size - 3));
        canvas.Write(x, y, "Inputs", foam);
        // Takes the last count inputs, the oldest on top and the newest in milk.
        for (std::size_t i = 0; i < count; ++i)
            canvas.Write(x, y + 1 + static_cast<int>(i), ToString(inputs[inputs.size() - count + i]),
                         i + 1 == count ? milk : foam);
    }

    /// A word above the local player's board.
    void DrawState(const std::string& word) {
        // The word ends at the board's last inner column: at size 1, "stopped" takes left + 14 to
        // left + 20.
        canvas.Write(left + 1 + 20 * size - static_cast<int>(word.size()), top, word, sun);
    }

    /// A notice in the middle of the local player's board.
    void DrawNotice(const std::vector<std::string>& lines) {
        // No line may be longer than this. Lengths are counted in bytes, so the texts must be
        // plain ASCII to be centred.
        constexpr int width = 18;
        const int x = left + 1 + 10 * size - width / 2;
        int y = top + 8 * size;
        for (const std::string& line : lines) {
            // The band comes first, so that an empty line still adds a row to the panel. "Game
            // over" then starts (18 - 9) / 2 = 4 columns in.
            canvas.Write(x, y, std::string(width, ' '), ink, milk);
            canvas.Write(x + (width - static_cast<int>(line.size())) / 2, y++, line, ink);
        }
    }

private:
    // Ten columns of 2 * size characters, both sides of the frame and a blank: 23 at size 1. The
    // ten must agree with GridWidth.
    static constexpr int FiguresColumn(int size) { return 20 * size + 3; }
    static constexpr int RivalColumn(int size, int index) {
        // The figures get 8 * size characters, enough for a piece of four cells, and a gap of 3.
        // At size 1 the first rival begins at 34 and the next at 47.
        return FiguresColumn(size) + 8 * size + 3 + index * (10 * size + 3);
    }

    void DrawName(int x, const PlayerWatcher& player, Colour colour) {
        canvas.Write(x + 1, top, "Player #" + std::to_string(player.Player().PrettyPosition()), colour);
    }

    void DrawFigures(int x, const PlayerWatcher& player) {
        int y = top + 1;
        canvas.Write(x, y, "Score", foam);
        canvas.Write(x, y + 1, WriteNumber(player.Score()), milk);
        canvas.Write(x, y + 3, "Level", foam);
        canvas.Write(x, y + 4, WriteNumber(player.Level()), milk);
        canvas.Write(x, y + 6, "Hold", foam);
        if (player.Held())
            DrawPiece(x, y + 7, *player.Held());
        y += 8 + 2 * size;
        canvas.Write(x, y, "Next", foam);
        ++y;
        for (const Tetromino* tetromino : player.Next()) {
            DrawPiece(x, y, *tetromino);
            y += 2 * size + 1;
        }
    }

    // Takes -1 as the leftmost x and 1 as the upper row, and turns y round because canvas rows
    // count downwards. At size 2 the cell (-1, 1) is drawn at x, y and the cell (0, 0) at x + 4, y
    // + 2.
    void DrawPiece(int x, int y, const Tetromino& tetromino) {
        for (const Point2Int cell : tetromino.Data().monominosPoints)
            DrawCell(x + 2 * size * (cell.x + 1), y + size * (1 - cell.y), size, GlazeOf(tetromino.Letter()));
    }

    /// A cell is as many characters wide as its height has half characters.
    void DrawBoard(int x, int cellWidth, const BoardPicture& picture) {
        DrawFrame(x, GridWidth * cellWidth, BoardPicture::Height * cellWidth / 2);
        for (std::int32_t row = 0; row < BoardPicture::Height; ++row)
            for (std::int32_t column = 0; column < GridWidth; ++column) {
                const int cellX = x + 1 + column * cellWidth;
                // Multiplies before it halves: at cell width 1 the two top rows give 0 / 2 and 1 /
                // 2, and so share one line of characters.
                const int cellY = top + 1 + (BoardPicture::Height - 1 - row) * cellWidth / 2;
                const Glaze& glaze = picture.At(column, row);
                // At cell width 1 an even row also draws the odd row above it, and odd rows are
                // passed over. This needs an even Height, or row + 1 would leave the picture.
                if (cellWidth > 1)
                    DrawCell(cellX, cellY, cellWidth / 2, glaze);
                else if (row % 2 == 0)
                    DrawHalfCells(cellX, cellY, picture.At(column, row + 1), glaze);
            }
    }

    /// Two cells in one character. Some fonts leave a gap beside a half block: there it shows the well, not a cell.
    void DrawHalfCells(int x, int y, const Glaze& upper, const Glaze& lower) {
        // A plain cell has to be the background. A piece above the well gives an upper half block
        // on the well's colour, a piece below it a lower one. Of two pieces, the upper becomes the
        // background.
        if (lower.IsPlain())
            canvas.Write(x, y, "▀", upper.face, lower.face);
        else
            canvas.Write(x, y, "▄", lower.face, upper.face);
    }

    // The frame is open at the top and takes width + 2 columns. The filled side of its half blocks
    // faces the board.
    void DrawFrame(int x, int width, int height) {
        for (int y = top + 1; y <= top + height; ++y) {
            canvas.Write(x, y, "▐", frame);
            canvas.Write(x + width + 1, y, "▌", frame);
        }
        const int floor = top + height + 1;
        canvas.Write(x, floor, "▝", frame);
        for (int i = 1; i <= width; ++i)
            canvas.Write(x + i, floor, "▀", frame);
        canvas.Write(x + width + 1, floor, "▘", frame);
    }

    // Twice as many columns as rows make a cell look about square. The lip is a thin line in the
    // last row, which at height 1 is the only one.
    void DrawCell(int x, int y, int height, const Glaze& glaze) {
        for (int row = 0; row < height; ++row)
            for (int column = 0; column < 2 * height; ++column) {
                const bool isEdge = row == height - 1 && !glaze.IsPlain();
                canvas.Write(x + column, y + row, isEdge ? "▁" : " ", glaze.lip,
                             column < height ? glaze.light : glaze.face);
            }
    }

    TextCanvas& canvas;
    int size, left, top;
};

int FindSize(Terminal::Size window) {
    int size = Painter::LargestSize;
    while (size > 0 && (Painter::WidthOf(size) > window.width || Painter::HeightOf(size) > window.height))
        --size;
    return size;
}

void DrawKeys(TextCanvas& canvas, int column, int row, bool reportsReleases) {
    const std::pair<std::string, std::string> keys[] = {
        {"← →", "move"},
        {"↑ D A", "turn"},
        {"↓", "soft drop"},
        {"Space", "drop"},
        {reportsReleases ? "Right Shift" : "C or Tab", "hold"}, // nobody else tells of Shift alone
        {"Esc", "quit"},
    };
    for (const auto& [key, meaning] : keys) {
        // Write returns the column after the text, from which the gaps are counted.
        column = canvas.Write(column, row, key, milk) + 1;
        column = canvas.Write(column, row, meaning, foam) + 2;
    }
}

} // namespace

bool BattleScreen::Fits(Terminal::Size window) {
    return FindSize(window) > 0;
}

TextCanvas BattleScreen::Draw(const TestBattleEngine& game, Terminal::Size window, bool reportsReleases) {
    // Cleared before the size check, so that a window that is too small keeps no buttons of an
    // earlier picture.
    buttons.clear();
    TextCanvas canvas(window.width, window.height, night);
    if (!Fits(window)) {
        const auto write = [](int width, int height) { return std::to_string(width) + " x " + std::to_string(height); };
        canvas.Write(0, 0, "Vexa needs a larger window:", milk);
        canvas.Write(0, 1, write(Painter::WidthOf(1), Painter::HeightOf(1)) + " characters.", milk);
        canvas.Write(0, 2, "This one has " + write(window.width, window.height) + ".", foam);
        return canvas;
    }
    Painter painter(canvas, FindSize(window));
    for (const PlayerWatcher& player : game.Players()) {
        if (&player == &game.Players().front())
            painter.DrawLocalPlayer(player);
        else
            painter.DrawRival(player);
    }
    painter.DrawInputs(game.AppliedEvents());
    // The order of these tests matters: a game that waits for its first step isn't playing either,
    // and would otherwise show "stopped" instead of the welcome.
    if (game.IsGameOver())
        painter.DrawNotice(
            {"", "Game over", WriteNumber(game.Players().front().Score()) + " points", "", "R for a new game", ""});
    else if (game.Battle().Step() == 0)
        painter.DrawNotice({"", "Vexa", "", "Enter to play", ""});
    else if (!game.IsPlaying())
        painter.DrawState("stopped");
    // Drawn after the boards, because the row may hold the local board's floor: at size 1 in a
    // window 23 high it is min(22, 21) = 21. One more row of window gives 22, below the floor.
    DrawButtons(canvas, painter.Left(), painter.ButtonsRow(), game);
    DrawKeys(canvas, painter.Left() + 1, painter.ButtonsRow() + 1, reportsReleases);
    return canvas;
}

void BattleScreen::DrawButtons(TextCanvas& canvas, int column, int row, const TestBattleEngine& game) {
    canvas.Write(0, row, std::string(static_cast<std::size_t>(canvas.Width()), ' '), night, night);
    const auto draw = [&](Key key, const std::string& label, Colour text, Colour face) {
        // The key's numeric value serves as its character, so a button's key must have the code of
        // a letter or digit.
        const std::string caption = {' ', static_cast<char>(std::toupper(static_cast<int>(key))), ' '};
        const int end = canvas.Write(column, row, caption + label + " ", text, face);
        // The width includes the blanks around the text but not the gap after it: " P Stop " at
        // column 0 has width 8, and the next button would begin at 9.
        buttons.push_back({column, row, end - column, key});
        column = end + 1;
    };
    for (const auto& [key, steps] : TestBattleEngine::StepButtons)
        draw(key, "Step x" + std::to_string(steps), milk, steps == game.PlaySpeed() ? chosenButton : button);
    if (game.IsGameOver())
        draw(Key::R, "New game", ink, sun);
    else
        draw(Key::P, game.IsPlaying() ? "Stop" : "Play", ink, sun);
}

Key BattleScreen::FindButton(int column, int row) const {
    // The end is excluded: a button at column 0 with width 8 answers for columns 0 to 7. The gaps
    // between buttons give None.
    for (const Button& button : buttons)
        if (row == button.row && column >= button.column && column < button.column + button.width)
            return button.key;
    return Key::None;
}

} // namespace Quarrow::Vexa::Engine
