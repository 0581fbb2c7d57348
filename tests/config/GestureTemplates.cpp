/*
 * Checks the choice of a gesture template by touch sensitivity: the variant whose id is that
 * number, or else the one with the nearest number.
 */
#include "config/GestureTemplates.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

/// Templates with these ids, each recognisable by its place in the list.
std::vector<GestureControlTemplate> CreateVariants(std::initializer_list<const char*> variantIds) {
    std::vector<GestureControlTemplate> variants;
    for (const char* id : variantIds) {
        variants.emplace_back("swipe", id);
        variants.back().clickMaxTime = static_cast<double>(variants.size());
    }
    return variants;
}

TEST(GestureTemplates, AreChosenByTouchSensitivity) {
    // Places count from 1. Ids are matched as written, so 2 finds the third entry, not 02, and the
    // first of the two equal ones; 3 goes to 2, one away, rather than to 5. For -32768 the
    // distances, such as 32769 to 1, don't fit in 16 signed bits.
    const auto variants = CreateVariants({"02", "1", "2", "5", "2", "fast", "-7"});
    struct Case {
        std::int16_t touchSensitivity;
        double place;
    };
    for (const Case& c : {Case{1, 2},
                          {2, 3},
                          {5, 4},
                          {-7, 7}, // as asked for
                          {3, 3},
                          {4, 4},
                          {32767, 4},
                          {0, 2},
                          {-32768, 7}}) // the nearest
        EXPECT_EQ(ChooseGestureTemplate(variants, c.touchSensitivity)->clickMaxTime, c.place) << c.touchSensitivity;
}

TEST(GestureTemplates, MayBeMissing) {
    EXPECT_EQ(ChooseGestureTemplate({}, 2), nullptr);
}

} // namespace
} // namespace VEXA::Config
