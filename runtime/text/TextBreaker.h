// Finds the places where UTF-8 text may be divided, by the rules of Unicode.
#pragma once

#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

class TextBreaker {
public:
    enum class Unit {
        Character, // what a reader takes for one: a letter with its accents, a flag, a family emoji
        Line
    };

    explicit TextBreaker(Unit unit);
    ~TextBreaker();

    /// The byte offsets of all boundaries, from 0 to the size of the text. A malformed byte counts as a character.
    std::vector<std::size_t> Boundaries(std::string_view text);

private:
    struct Rules;
    std::unique_ptr<Rules> rules;
};

} // namespace Quarrow::Runtime
