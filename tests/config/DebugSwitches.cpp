/*
 * Checks that five debug switches read as on without a configuration or with a default one, and
 * that each obeys its own setting alone.
 */
#include "config/DebugSwitches.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

TEST(DebugSwitches, AreOnUntilAConfigurationTurnsThemOff) {
    bool (*const switches[])(const Data*) = {AreLabelsEnabled, AreLogsEnabled, IsDebugPopupEnabled, IsReporterEnabled,
                                             IsRedScreenOfDeathEnabled};
    for (std::size_t i = 0; i < std::size(switches); ++i) {
        Data data;
        EXPECT_TRUE(switches[i](nullptr));
        EXPECT_TRUE(switches[i](&data));
        // At i = 2 the third argument is false, so switches[2] alone may turn off.
        data.debugSettings = DebugSettings(i != 0, i != 1, i != 2, i != 3, i != 4);
        for (std::size_t other = 0; other < std::size(switches); ++other)
            EXPECT_EQ(switches[other](&data), other != i) << i << ' ' << other;
    }
}

} // namespace
} // namespace VEXA::Config
