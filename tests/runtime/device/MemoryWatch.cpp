#include "runtime/device/MemoryWatch.h"

#include "runtime/core/Time.h"
#include "runtime/stage/ScriptedClock.h"
#include "runtime/stage/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace Quarrow::Runtime {
namespace {

TEST(MemoryWatch, TellsOfAShortageOnceUntilTheMemoryHasRecovered) {
    const Testing::TemporaryFolder kernel;
    Testing::ScriptedClock clock;
    Time time{clock};
    MemoryWatch memory(kernel.Path());
    EXPECT_FALSE(memory.HasRunShort()) << "a kernel that tells nothing";

    struct Step {
        int availablePercent;
        const char* stalledPercent;
        bool hasRunShort;
    };
    const Step steps[] = {{50, "0.00", false}, {4, "0.00", true},   {3, "0.00", false},   {8, "0.00", false},
                          {4, "0.00", false},  {50, "0.00", false}, {4, "0.00", true},    {50, "0.00", false},
                          {50, "12.50", true}, {50, "5.00", false}, {50, "20.00", false}, {50, "0.30", false},
                          {50, "12.50", true}};
    for (int number = 0; const auto& [available, stalled, hasRunShort] : steps) {
        SCOPED_TRACE("step " + std::to_string(number++));
        kernel.Write("meminfo", "MemTotal:       1000 kB\nMemFree:  1 kB\nMemAvailable:    "
                                    + std::to_string(available * 10) + " kB\n");
        kernel.Write("pressure/memory", "some avg10=90.00 avg60=0.00 avg300=0.00 total=1\nfull avg10="
                                            + std::string(stalled) + " avg60=0.00 avg300=0.00 total=1\n");
        EXPECT_FALSE(memory.HasRunShort()) << "it has just looked";
        clock.Advance(2);
        EXPECT_EQ(memory.HasRunShort(), hasRunShort);
    }
}

} // namespace
} // namespace Quarrow::Runtime
