/*
 * Holds a grid of coloured characters and works out the bytes that turn one grid into another on a
 * terminal. Write fills cells, and ChangesFrom walks them row by row, leaving out cursor moves and
 * colours that the cell before has already settled.
 */
#include "engine/driver/TextCanvas.h"

namespace Quarrow::Vexa::Engine {

namespace {

std::string MoveTo(int x, int y) {
    return "\033[" + std::to_string(y + 1) + ';' + std::to_string(x + 1) + 'H';
}

std::string Dye(int layer, Colour colour) {
    return "\033[" + std::to_string(layer) + ";2;" + std::to_string(colour.red) + ';' + std::to_string(colour.green)
           + ';' + std::to_string(colour.blue) + 'm';
}

/// The first character of a text in UTF-8.
std::string_view FirstCharacter(std::string_view text) {
    std::size_t size = 1;
    // Bytes of the form 10xxxxxx continue a character, so the two bytes of "é" stay together.
    while (size < text.size() && (text[size] & 0xC0) == 0x80)
        ++size;
    return text.substr(0, size);
}

} // namespace

TextCanvas::TextCanvas(int width, int height, Colour paper)
    : width(width), height(height), cells(static_cast<std::size_t>(width * height), Cell{" ", paper, paper}) {}

int TextCanvas::Write(int x, int y, std::string_view text, Colour ink, std::optional<Colour> paper) {
    // Characters outside the canvas are skipped but still advance x, so clipped text keeps its
    // place.
    for (; !text.empty(); ++x) {
        const std::string_view character = FirstCharacter(text);
        text.remove_prefix(character.size());
        if (x < 0 || x >= width || y < 0 || y >= height)
            continue;
        Cell& cell = cells[static_cast<std::size_t>(y * width + x)];
        cell = {std::string(character), ink, paper.value_or(cell.paper)};
    }
    return x;
}

std::string TextCanvas::ChangesFrom(const TextCanvas& old) const {
    const bool isComparable = old.width == width && old.height == height;
    std::string bytes;
    const Cell* last = nullptr; // written just before
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const Cell& cell = cells[i];
        if (isComparable && cell == old.cells[i])
            continue;
        const int x = static_cast<int>(i) % width;
        // Writing a cell moves the cursor on by one, so a move is needed just after a gap or at
        // the start of a row.
        if (!last || last + 1 != &cell || x == 0)
            bytes += MoveTo(x, static_cast<int>(i) / width);
        if (!last || last->ink != cell.ink)
            bytes += Dye(38, cell.ink);
        if (!last || last->paper != cell.paper)
            bytes += Dye(48, cell.paper);
        bytes += cell.character;
        last = &cell;
    }
    return bytes;
}

} // namespace Quarrow::Vexa::Engine
