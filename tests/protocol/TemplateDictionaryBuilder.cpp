/*
 * Checks a builder that stands in for a protocol: a record writes itself to it, and the values
 * land in a dictionary under the paths of their fields. Flattened prints the dictionary as lines,
 * through ToText. The lines come in the order in which the record writes its fields, not sorted by
 * path.
 */
#include "protocol/TemplateDictionaryBuilder.h"

#include "base/Exception.h"
#include "protocol/profile.h"
#include "protocol/protocol_realtime.h"

#include <gtest/gtest.h>

namespace VEXA {
namespace {

using Builder = TemplateDictionaryBuilder;

// The kinds print differently, so a test also sees which one was stored: the integer 1 appears as
// 1.000000 because it is kept as a double, and a bool as yes or no.
std::string ToText(const Builder::Value& value) {
    if (const auto* text = std::get_if<std::string>(&value))
        return *text;
    if (const auto* label = std::get_if<Config::LocalizedString>(&value))
        return label->ToString();
    if (const auto* number = std::get_if<double>(&value))
        return std::to_string(*number);
    const auto* flag = std::get_if<bool>(&value);
    return flag ? (*flag ? "yes" : "no") : "byte " + std::to_string(std::get<std::int8_t>(value));
}

std::string Flattened(const auto& record) {
    Builder::Dictionary dictionary;
    Builder builder(dictionary);
    record.Write(builder);
    std::string text;
    for (const auto& [path, value] : dictionary)
        text += path + " = " + ToText(value) + "\n";
    return text;
}

TEST(TemplateDictionaryBuilder, NamesValuesByTheirPaths) {
    EXPECT_EQ(Flattened(Config::TemplatePrefab("p", "a", List<std::string>{"t1", "t2"})),
              "templatePrefabId = p\nassetId = a\ntemplateIds[0] = t1\ntemplateIds[1] = t2\n");

    Profile::Player player;
    player.zentideInfo.emplace("r1", "Coast", true, false, false, "d1");
    player.rateUsConfig.emplace(false, false, Map<std::string, std::int32_t>{{"a", 1}, {"b", -2}}, false);
    // Neither this field nor the empty currencies leaves an entry in the expected text, unlike
    // templateIds above.
    player.testBuckets = {"a", "b"};
    player.currencies = {};
    EXPECT_EQ(Flattened(player), R"(rateUsConfig.hasRated = no
rateUsConfig.hasPressedDontAskAgain = no
rateUsConfig.rateUsChecks[a] = 1.000000
rateUsConfig.rateUsChecks[b] = -2.000000
rateUsConfig.showRateUs = no
zentideInfo.regionId = r1
zentideInfo.regionLabel = Coast
zentideInfo.eligible = yes
zentideInfo.iosEligible = no
zentideInfo.androidEligible = no
zentideInfo.regionDefinitionId = d1
)");
}

TEST(TemplateDictionaryBuilder, TakesLocalizedTextsWhole) {
    Config::LocalizedString hello("hello");
    // The value doesn't show in the expected text, as ToString prints the key alone. What counts
    // is that there is one entry per text and no path leading into it.
    hello.value = "Hello!";
    EXPECT_EQ(Flattened(Config::LocalizationData("English", {{{"a", hello}, {"b", Config::LocalizedString("bye")}}})),
              "language = English\nstrings[a] = LocalizedString(Key: hello)\nstrings[b] = LocalizedString(Key: bye)\n");
}

TEST(TemplateDictionaryBuilder, RefusesMapsWithByteKeysAndEndsWithoutBegin) {
    // The key 1 of the inner map is a byte, which the builder can't make part of a path. The type
    // of exception differs from that of an unmatched end below.
    EXPECT_THROW(Flattened(Protocol::RealTime::GameCountdownEventPayload(3000, {{{1, {}}}})), std::out_of_range);

    Builder::Dictionary dictionary;
    Builder builder(dictionary);
    EXPECT_THROW(builder.writeStructEnd(), Quarrow::Exception);
}

} // namespace
} // namespace VEXA
