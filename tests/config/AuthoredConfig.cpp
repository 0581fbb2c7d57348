/*
 * Reads the authored configuration from the folder CONFIG and checks that its references lead
 * somewhere, that rules fit the games using them, and that seasons and cups leave no long gap. The
 * two checking functions get the data unchanged first and then copies with one fault each, where
 * the exact message counts. These tests lean on authored entries such as five-gates and
 * friday-cup, so renaming one there means changing it here. Faults in reading are tried on small
 * folders written for the purpose.
 */
#include "config/compiler/AuthoredConfig.h"

#include "base/Exception.h"
#include "config/EventWindows.h"
#include "config/VantorSeasons.h"
#include "config/compiler/Games.h"
#include "config/compiler/References.h"

#include <gtest/gtest.h>

#include <fstream>

namespace VEXA::Config {
namespace {

struct BadCase {
    std::string fault;
    // A plain function pointer, so the lambdas given for it can't capture anything.
    void (*change)(Data&);
};

/// The authored configuration passes the check, and fails it after each of these changes.
void ExpectToPassUnlessChanged(void (*check)(const Data&), const std::vector<BadCase>& cases) {
    const Data authored = ReadAuthoredConfig(CONFIG);
    // The unchanged data has to pass first, or a message below could come from a fault that was
    // there all along.
    EXPECT_NO_THROW(check(authored));
    for (const BadCase& bad : cases) {
        // Each case gets a fresh copy, so that faults don't add up and hide one another.
        Data data = authored;
        bad.change(data);
        try {
            check(data);
            // Records the failure without throwing, so the remaining cases still run.
            ADD_FAILURE() << bad.fault;
        } catch (const Quarrow::Exception& fault) {
            EXPECT_EQ(fault.what(), bad.fault);
        }
    }
}

TEST(AuthoredConfig, IsWholeAndNamesNothingThatIsMissing) {
    const Data authored = ReadAuthoredConfig(CONFIG);
    EXPECT_TRUE(authored.themes.contains(authored.settings->fallbackThemeId));
    // The changes take whichever entry comes first, so each of these maps needs at least one, and
    // the first inbox display needs a prefetch to spoil.
    ExpectToPassUnlessChanged(
        CheckReferences,
        {
            {"VantorSeason.EventId: events has no entry 'x'",
             [](Data& data) { data.vantorSeasons.begin()->second.eventId = "x"; }},
            {"PlatformBundle.Dependencies: androidBundles has no entry 'x'",
             [](Data& data) { data.androidBundles.begin()->second.dependencies = {"x"}; }},
            {"TemplatePrefetch.Id: assets has no entry 'x'",
             [](Data& data) { data.inboxDisplays.begin()->second.fullTemplatePrefetch.front().id = "x"; }},
        });
}

TEST(AuthoredConfig, NamesRulesThatFitTheirGames) {
    // The last two cases sit right at their limits: a transitionDuration of 749 fails where 750 is
    // enough, and a gate's duration of 0 fails where 1 is enough. The settings of a test bucket
    // are checked like the main ones, with the bucket's path in front of the message.
    ExpectToPassUnlessChanged(
        CheckGames,
        {
            {"zentideEvents.quick-cup.dravixDataId: The rules solo are for Marathon, not for Zentide.",
             [](Data& data) { data.zentideEvents["quick-cup"].dravixDataId = "solo"; }},
            {"settings.defaultDravixDataVantor: The rules five-gates are for Zentide, not for Vantor.",
             [](Data& data) { data.settings->defaultDravixDataVantor = "five-gates"; }},
            {"testBuckets.early-access.settings.defaultDravixDataSolo: The rules battle are for Vantor, not for "
             "Marathon.",
             [](Data& data) { data.testBuckets["early-access"].settings->defaultDravixDataSolo = "battle"; }},
            {"zentideEvents.friday-cup.dravixDataId: The rules five-gates have no gates, which a tournament needs.",
             [](Data& data) { data.trialsDatas["five-gates"].gates.clear(); }},
            {"zentideEvents.friday-cup.dravixDataId: The rules five-gates have a transitionDuration below 750: "
             "the show between two gates would cover the next.",
             [](Data& data) { data.trialsDatas["five-gates"].transitionDuration = 749; }},
            {"dravixDatas.five-gates: A gate must last at least 1 step.",
             [](Data& data) { data.trialGateDatas["gate-2"].duration = 0; }},
        });
}

TEST(AuthoredConfig, AlwaysOffersASeasonAndACupWithinTheHour) {
    using namespace std::chrono_literals;
    const Data data = ReadAuthoredConfig(CONFIG);
    for (const char* region : {"world", "australia"}) {
        std::vector<std::string> eventIds;
        for (const auto& [id, cup] : data.zentideEvents)
            if (cup.regionId == region)
                eventIds.push_back(cup.eventId);

        // A fixed date keeps the result independent of the day on which the test runs. Seven days
        // in steps of 15 seconds make 40320 moments for each region.
        const Quarrow::Instant start = std::chrono::sys_days(std::chrono::year(2030) / 5 / 17);
        // Counting from the start means that the first cup, too, has to come within an hour.
        Quarrow::Instant lastLobby = start;
        for (Quarrow::Instant now = start; now < start + 7 * 24h; now += 15s) {
            ASSERT_TRUE(GetFirstActiveVantorSeason(data, now));
            // A cup counts at the step that falls exactly on the start of its main phase, so
            // starts have to lie on a multiple of 15 seconds after midnight.
            const auto window = GetConfigEventInfo(data, now, eventIds, EventPhases::PreviewMainRecap, false);
            if (window && window->phase == EventPhase::Main && window->startTime == now)
                lastLobby = now;
            ASSERT_LE(now - lastLobby, 1h) << region;
        }
    }
}

/// The fault that a folder with these two files has.
std::string FaultOf(const std::string& first, const std::string& second) {
    const std::filesystem::path folder = testing::TempDir() + "authored-config";
    std::filesystem::create_directories(folder);
    // The folder is the same for each call, so both files are written anew. Each stream is a
    // temporary that closes at the end of its statement, so the text is complete before it is
    // read.
    std::ofstream(folder / "a.json") << first;
    std::ofstream(folder / "b.json") << second;
    try {
        ReadAuthoredConfig(folder);
        return "none";
    } catch (const std::exception& fault) {
        return fault.what();
    }
}

TEST(AuthoredConfig, SaysWhereAFaultIs) {
    EXPECT_EQ(FaultOf(R"({"events": {}})", R"({"events": {}})"), "events stands in a.json and b.json");
    EXPECT_EQ(FaultOf(R"({"events": {}})", R"({"themes": {"Base": {"name": "Base", "sortOrder": 1.5}}})"),
              "b.json: themes.Base.sortOrder: is no whole number from -2147483648 to 2147483647");
    EXPECT_EQ(FaultOf(R"({"cities": {"a": {"named": "A"}}})", "{}"), "a.json: cities.a.named: is no field of City");
    EXPECT_EQ(FaultOf(R"({"cities": {"a": {}, "b": {}, "a": {}}})", "{}"), "a.json: a stands twice in the same object");
    // Compares just the file's name in front, leaving the wording after it open.
    EXPECT_EQ(FaultOf("{", "{}").substr(0, 8), "a.json: ");
    // Each empty file can be read, but together they lack the settings.
    EXPECT_TRUE(FaultOf("{}", "{}").ends_with("required field Settings not set"));
}

} // namespace
} // namespace VEXA::Config
