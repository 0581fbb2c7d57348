/*
 * Checks the names of enumerators, whole lists at compile time and single values at run time.
 */
#include "base/Enumeration.h"

#include <gtest/gtest.h>

namespace Quarrow {
namespace {

enum class Mood { Calm, Wild, VERY_WILD };

struct Lamp {
    enum class State : std::int8_t { Off, On };
};

static_assert(NamesOf<Mood> == std::array<std::string_view, 3>{"Calm", "Wild", "VERY_WILD"});
static_assert(NamesOf<Lamp::State> == std::array<std::string_view, 2>{"Off", "On"});

TEST(Enumeration, ValuesAndTheirNames) {
    EXPECT_EQ(NameOf(Mood::VERY_WILD), "VERY_WILD");
    // A value without an enumerator is named by its number, even when its type is one byte wide
    // and could print as a character.
    EXPECT_EQ(NameOf(Mood(3)), "3");
    EXPECT_EQ(NameOf(Lamp::State(-1)), "-1");
    EXPECT_EQ(ValueOf<Mood>("Wild"), Mood::Wild);
    // Names have to match in case and come without their type.
    for (const char* unknown : {"", "wild", "Mood::Wild", "1"})
        EXPECT_EQ(ValueOf<Mood>(unknown), std::nullopt) << unknown;
    EXPECT_EQ(UnknownName<Lamp::State>("Dim"), "\"Dim\" is not one of the values of State: Off On");
}

TEST(Enumeration, NamesOfValuesThatArentCountedFromZero) {
    enum class Bit { Low = 1, High = INT32_MIN };
    EXPECT_EQ(EnumeratorName<Bit::High>(), "High");
    EXPECT_EQ(EnumeratorName<Bit(1)>(), "Low");
    // A value without an enumerator gives an empty name here, not its number.
    EXPECT_EQ(EnumeratorName<Bit(2)>(), "");
}

} // namespace
} // namespace Quarrow
