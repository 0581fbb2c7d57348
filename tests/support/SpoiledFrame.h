// Damages a frame of the link to a game server, as a broken or hostile peer would.
#pragma once

#include "protocol/Frame.h"

#include <cstdint>
#include <random>
#include <string>

namespace Quarrow::Testing {

/// The frame still has the length that its header tells, but for one in twenty.
inline std::string Spoiled(std::string frame, std::mt19937& random) {
    constexpr std::size_t headerSize = VEXA::FrameHeaderSize;
    const auto draw = [&](std::size_t from, std::size_t to) { return std::uniform_int_distribution(from, to)(random); };
    const std::size_t place = draw(headerSize, frame.size() - 1);
    switch (draw(0, 4)) {
    case 0:
        frame[place] = char(draw(0, 255));
        break;
    case 1:
        frame[place] = char(frame[place] ^ (1 << draw(0, 7)));
        break;
    case 2:
        frame.erase(place, draw(1, 20));
        break;
    case 3:
        frame.insert(place, draw(1, 20), char(draw(0, 255)));
        break;
    case 4:
        frame.replace(place, 1, "\xFF\xFF\xFF\xFF\x0F"); // the largest number
        break;
    }
    frame = VEXA::Framed(frame.substr(headerSize));
    if (draw(1, 20) == 1)
        frame[draw(0, 1)] = char(draw(0, 255));
    return frame;
}

} // namespace Quarrow::Testing
