#include "config/GestureTemplates.h"

#include "base/Exception.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

/// A configuration whose control "swipe" has templates with these ids, each recognisable by its place in the list.
Data CreateConfig(std::initializer_list<const char*> variantIds) {
    Data config;
    auto& variants = config.gestureControlTemplates["swipe"];
    for (const char* id : variantIds) {
        variants.emplace_back("swipe", id);
        variants.back().clickMaxTime = static_cast<double>(variants.size());
    }
    return config;
}

TEST(GestureTemplates, AreChosenByTouchSensitivity) {
    const Data config = CreateConfig({"02", "1", "2", "5", "2", "fast", "-7"});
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
        EXPECT_EQ(ChooseGestureTemplate(config, "swipe", c.touchSensitivity).clickMaxTime, c.place)
            << c.touchSensitivity;
}

TEST(GestureTemplates, AreNeededForEachControl) {
    for (const Data& config : {Data(), CreateConfig({})})
        try {
            ChooseGestureTemplate(config, "swipe", 2);
            ADD_FAILURE();
        } catch (const Quarrow::Exception& fault) {
            EXPECT_STREQ(fault.what(), "The touch control 'swipe' has no gesture templates.");
        }
}

} // namespace
} // namespace VEXA::Config
