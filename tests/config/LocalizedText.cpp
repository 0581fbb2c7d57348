/*
 * Checks the way from a LocalizedString to the text that is shown, with and without translations,
 * and the string functions and labels built on it. InstallTranslations sets state that outlives a
 * test and that LocalizedValue reads, so the fixture takes the translations out again after each
 * test. Labels live in a Data, but their texts go through the same translations.
 */
#include "config/LocalizedText.h"

#include "config/Labels.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

struct LocalizedText : testing::Test {
    ~LocalizedText() { InstallTranslations(nullptr); }

    static void Install() {
        LocalizationData german;
        german.strings["GPS"] = Create("", "Ortung");
        // A translation that exists but has no text: it hides the string's own text instead of
        // falling back to it.
        german.strings["BLANK"] = LocalizedString("BLANK");
        InstallTranslations(std::make_shared<LocalizationData>(german));
    }
};

TEST_F(LocalizedText, ShowsTheTranslationIfThereIsOne) {
    const LocalizedString translated = Create("GPS", "Location"), other = Create("gps", "Location"),
                          blank = Create("BLANK", "Location"), empty("NOTHING");
    EXPECT_EQ(LocalizedValue(translated), "Location");

    Install();
    EXPECT_EQ(LocalizedValue(translated), "Ortung");
    EXPECT_EQ(LocalizedValue(other), "Location");
    EXPECT_TRUE(LocalizedValue(blank).IsAbsent());
    EXPECT_TRUE(LocalizedValue(empty).IsAbsent());
    EXPECT_TRUE(LocalizedValue(std::nullopt).IsAbsent());

    InstallTranslations(nullptr);
    EXPECT_EQ(LocalizedValue(translated), "Location");
}

TEST_F(LocalizedText, CanBeWorkedOn) {
    Install();
    const LocalizedString text = Create("GPS", ""), emoji = Create("", "a😀ü");
    EXPECT_EQ(LocalizedValue(text) + "!", "Ortung!");
    EXPECT_EQ(ToUpper(emoji), "A😀Ü");
    EXPECT_EQ(ToLower(text), "ortung");
    EXPECT_EQ(CompareTo(text, "Ortung"), 0);
    EXPECT_LT(CompareTo(text, "Post"), 0);
    // Positions and lengths count UTF-16 units: the emoji takes two, so ü is at 3.
    EXPECT_EQ(Length(emoji), 4u);
    EXPECT_EQ(CodeUnitAt(emoji, 1), 0xD83D);
    EXPECT_EQ(CodeUnitAt(emoji, 3), u'ü');
}

TEST_F(LocalizedText, OfAMissingLabelIsItsKey) {
    Data data;
    data.labels["BUTTON_OK"] = LocalizedLabel("BUTTON_OK", Create("GPS", "Okay"));
    data.labels["BLANK"] = LocalizedLabel("BLANK", Create("", ""));
    std::vector<std::string> missing;
    const auto subscription = OnMissingLabel.Add([&](const std::string& message) { missing.push_back(message); });

    EXPECT_EQ(GetLabel(data, "BUTTON_OK"), "Okay");
    EXPECT_EQ(TryGetLabel(data, "BUTTON_OK"), "Okay");
    Install();
    EXPECT_EQ(GetLabel(data, "BUTTON_OK"), "Ortung");

    EXPECT_TRUE(TryGetLabel(data, "BUTTON_BACK").IsAbsent());
    // A label with an empty text isn't missing: it is returned as it is and nothing is reported.
    EXPECT_TRUE(TryGetLabel(data, "BLANK").empty());
    EXPECT_EQ(GetLabel(data, "BLANK"), "");
    EXPECT_TRUE(missing.empty());
    // GetLabel reports the missing key and shows it in place of a text, where TryGetLabel stayed
    // silent above.
    EXPECT_EQ(GetLabel(data, "BUTTON_BACK"), "BUTTON_BACK");
    EXPECT_EQ(missing, std::vector<std::string>{"Key [BUTTON_BACK] not found in Data.Labels."});
    // The handler refers to the local list, so it must not stay registered after the test.
    OnMissingLabel.Remove(subscription);
}

} // namespace
} // namespace VEXA::Config
