/*
 * Checks which season is found for an instant, where each season takes its times from the event it
 * names.
 */
#include "config/VantorSeasons.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

TEST(VantorSeasons, AreActiveInTheMainPhaseOfTheirEvent) {
    const auto at = [](int seconds) { return Quarrow::Instant(std::chrono::seconds(seconds)); };
    Data data;
    // Without seasons the result is null, not an error.
    EXPECT_EQ(GetFirstActiveVantorSeason(data, at(25)), nullptr);

    data.events["early"] = Event("early", DateTimeUTC(10), DateTimeUTC(20), DateTimeUTC(30), DateTimeUTC(40), 0, "");
    data.events["late"] = Event("late", DateTimeUTC(10), DateTimeUTC(25), DateTimeUTC(35), DateTimeUTC(40), 0, "");
    // Names an event that does not exist, and must be passed over although it was added first.
    data.vantorSeasons["lost"] = VantorSeason("lost", "unknown", EventPhases::PreviewMainRecap, "lost board");
    data.vantorSeasons["2"] = VantorSeason("2", "late", EventPhases::Preview, "late board");
    data.vantorSeasons["1"] = VantorSeason("1", "early", EventPhases::Preview, "early board");

    EXPECT_EQ(GetFirstActiveVantorSeasonLeaderboardId(data, at(15)), "");
    EXPECT_EQ(GetFirstActiveVantorSeasonLeaderboardId(data, at(20)), "early board");
    // At 25 the main phases of both events run, 20 to 30 and 25 to 35, and the late one is chosen.
    // The start of a phase belongs to it, as 20 shows above; its end does not, as 35 shows below.
    EXPECT_EQ(GetFirstActiveVantorSeasonLeaderboardId(data, at(25)), "late board");
    EXPECT_EQ(GetFirstActiveVantorSeason(data, at(35)), nullptr);
}

} // namespace
} // namespace VEXA::Config
