// A picture made of coloured characters.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Vexa::Engine {

struct Colour {
    std::uint8_t red = 0, green = 0, blue = 0;

    friend constexpr bool operator==(Colour, Colour) = default;
};

constexpr Colour Rgb(std::uint32_t hex) {
    return {static_cast<std::uint8_t>(hex >> 16), static_cast<std::uint8_t>(hex >> 8), static_cast<std::uint8_t>(hex)};
}

/// Lays the top colour over the bottom one, with this opacity in percent.
constexpr Colour Mix(Colour bottom, Colour top, int percent) {
    const auto mix = [=](int a, int b) { return static_cast<std::uint8_t>((a * (100 - percent) + b * percent) / 100); };
    return {mix(bottom.red, top.red), mix(bottom.green, top.green), mix(bottom.blue, top.blue)};
}

class TextCanvas {
public:
    TextCanvas() = default;
    TextCanvas(int width, int height, Colour paper);

    int Width() const { return width; }
    int Height() const { return height; }

    /// Returns the column after the text, whose characters must be one column wide. What lies outside the canvas is
    /// left out. Without a new paper colour the old one stays.
    int Write(int x, int y, std::string_view text, Colour ink, std::optional<Colour> paper = std::nullopt);

    /// The bytes that turn the shown picture into this one on a terminal.
    std::string ChangesFrom(const TextCanvas& shown) const;

private:
    struct Cell {
        std::string character = " ";
        Colour ink, paper;

        friend bool operator==(const Cell&, const Cell&) = default;
    };

    int width = 0;
    int height = 0;
    std::vector<Cell> cells;
};

} // namespace Quarrow::Vexa::Engine
