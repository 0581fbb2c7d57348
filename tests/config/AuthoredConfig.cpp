#include "config/AuthoredConfig.h"
#include "config/References.h"

#include "base/Exception.h"

#include <gtest/gtest.h>

#include <fstream>

namespace VEXA::Config {
namespace {

TEST(AuthoredConfig, IsWholeAndNamesNothingThatIsMissing) {
    Data data = ReadAuthoredConfig(CONFIG);
    EXPECT_EQ(data.themes.size(), 20u);
    EXPECT_NO_THROW(CheckReferences(data));

    data.vantorSeasons.begin()->second.eventId = "nowhere";
    EXPECT_THROW(CheckReferences(data), Quarrow::Exception);
}

/// The fault that a folder with these two files has.
std::string FaultOf(const std::string& first, const std::string& second) {
    const std::filesystem::path folder = testing::TempDir() + "authored-config";
    std::filesystem::create_directories(folder);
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
    EXPECT_EQ(FaultOf("{", "{}").substr(0, 8), "a.json: ");
}

} // namespace
} // namespace VEXA::Config
