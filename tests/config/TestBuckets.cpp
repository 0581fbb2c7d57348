/*
 * Tests two ways of covering one configuration with another and undoing it: ApplyTestBuckets,
 * which takes the names of the buckets, and Lay and TakeOff called directly on an Overlay. The
 * undoing call is given the target but not its former values, so those come from the Overlay, and
 * each test keeps one Overlay alive across its calls.
 */
#include "config/TestBuckets.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

Settings SettingsFor(std::int32_t playerNameMaxLength) {
    Settings settings;
    settings.playerNameMaxLength = playerNameMaxLength;
    return settings;
}

TEST(TestBuckets, ReplaceTheSettingsUntilThePlayerLeavesThem) {
    Data data;
    data.settings = SettingsFor(10);
    data.testBuckets["A"].settings = SettingsFor(20);
    data.testBuckets["B"].settings = SettingsFor(30);
    // This bucket exists but brings no settings, so choosing it must leave the length at 10.
    data.testBuckets["plain"].testBucketId = "plain";

    Overlay<Data> overlay;
    // The steps share data and overlay, so each must first undo the one before. The last bucket
    // named wins: A then B gives 30, B then A gives 20. The empty set comes twice because undoing
    // must also work with nothing applied.
    const struct {
        OrderedSet<std::string> buckets;
        std::int32_t length;
    } steps[] = {
        {{"A"}, 20}, {{"A", "B"}, 30}, {{"plain", "unknown"}, 10}, {{"B", "A"}, 20}, {{}, 10}, {{}, 10},
    };
    for (const auto& [buckets, length] : steps) {
        ApplyTestBuckets(data, buckets, overlay);
        EXPECT_EQ(data.settings->playerNameMaxLength, length);
    }
}

TEST(Overlay, ReplacesEntriesOfMapsAndGivesThemBack) {
    // A configuration over another, as both have maps.
    Data own;
    own.emoticons["smile"] = Emoticon("smile", "own");
    own.emoticons["wave"] = Emoticon("wave", "own");
    own.languagesAvailable = {"en"};
    const std::string before = own.ToString();

    Data first, second;
    first.emoticons["wave"] = Emoticon("wave", "first");
    first.emoticons["cheer"] = Emoticon("cheer", "first");
    first.zentideEvents["show"].title = "first";
    first.languagesAvailable = {"fr"};
    second.emoticons["cheer"] = Emoticon("cheer", "second");

    Overlay<Data> overlay;
    overlay.Lay(first, own);
    overlay.Lay(second, own);
    EXPECT_EQ(own.emoticons.size(), 3u);
    EXPECT_EQ(own.emoticons.at("smile").path, "own");
    EXPECT_EQ(own.emoticons.at("wave").path, "first");
    EXPECT_EQ(own.emoticons.at("cheer").path, "second");
    EXPECT_EQ(own.zentideEvents.at("show").title, "first");
    EXPECT_EQ(own.languagesAvailable.front(), "en") << "a list takes no part";

    // A single call undoes both layers: "wave" goes back to "own", and "cheer", which own never
    // had, disappears.
    overlay.TakeOff(own);
    EXPECT_EQ(own.ToString(), before);
    EXPECT_EQ(own.emoticons.size(), 2u);
    EXPECT_EQ(own.emoticons.at("wave").path, "own");
    EXPECT_TRUE(own.zentideEvents.IsAbsent());
}

} // namespace
} // namespace VEXA::Config
