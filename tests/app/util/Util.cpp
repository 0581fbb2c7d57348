/*
 * Checks the general helpers: number and date formats, comparisons, colours, lookups, epoch times
 * and searches through an object tree. The cases lean on the edges where such helpers differ from
 * one another, such as rounding against truncating or absent against empty. Most calls stand
 * alone, but installed translations are shared state that a test has to take out again.
 */
#include "app/util/Util.h"

#include "app/util/MethodExtensions.h"
#include "config/LocalizedText.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using namespace std::chrono_literals;
using UtilTest = StageTest;

TEST(UtilFormat, WritesNumbersByTheirCodes) {
    // A plus sign scales by thousands and cuts off instead of rounding: 999,999 gives 999.9k. A
    // unit after the plus is forced, so 5e6 becomes 5,000k. The integer codes do round, with
    // halves going to the even neighbour: 2.5 gives 2 and 254.6 gives ff.
    const std::tuple<const char*, double, const char*> cases[] = {{"+", 1234567, "1.2m"},
                                                                  {"+", 999, "999"},
                                                                  {"+", 1999, "1.9k"},
                                                                  {"+", 999999, "999.9k"},
                                                                  {"+", 1e6, "1m"},
                                                                  {"+", -1500.5, "-1.5k"},
                                                                  {"+k", 5e6, "5,000k"},
                                                                  {"+#,##0.00", 1234.5678, "1.23k"},
                                                                  {"+m0.00", 2e9, "2000.00m"},
                                                                  {"%", 0.256, "25.6%"},
                                                                  {"%0", 12.34567, "1,234.57%"},
                                                                  {"D2", 7.9, "08"},
                                                                  {"d", 2.5, "2"},
                                                                  {"x", 254.6, "ff"},
                                                                  {"0.0", 5, "5.0"},
                                                                  {"n0", 1234, "1,234"},
                                                                  {"", 2.5, "2.5"}};
    for (const auto& [format, value, expected] : cases)
        EXPECT_EQ(Util::Format("{0:" + std::string(format) + "}", value), expected) << format;
    // 2^53 + 1 has no exact double, so integers must reach the D code without passing through one.
    EXPECT_EQ(Util::Format("{1:+} {0:D} {2:yyyy} {3}", (1LL << 53) + 1, "a", Util::EPOCH_START, LogType::Info),
              "a 9007199254740993 1970 3");
}

TEST(UtilFormat, RefusesUnknownCodes) {
    try {
        // This pattern is accepted after a plus sign but not by itself.
        Util::Format("{0:#,##0}", 5);
        ADD_FAILURE();
    } catch (const FormatException& failure) {
        EXPECT_STREQ(failure.what(), "The format of '#,##0' is invalid.");
    }
    EXPECT_THROW(Util::Format("{0:D}", 1e30), FormatException);
    EXPECT_THROW(Util::Format("{0:yyyy 'open}", Util::EPOCH_START), FormatException);
}

TEST(UtilFormat, SuffixesFollowTheTranslations) {
    EXPECT_EQ(Util::Format("{0:+}", 2'500'000), "2.5m");
    const auto translations = std::make_shared<Config::LocalizationData>();
    translations->strings["METRIC_MEGA"] = Config::Create("METRIC_MEGA", " Mio");
    Config::InstallTranslations(translations);
    // The space belongs to the translated suffix. Thousands have no translation here and keep the
    // built-in k.
    EXPECT_EQ(Util::Format("{0:+} {1:+}", 2'500'000, 2'500), "2.5 Mio 2.5k");
    Config::InstallTranslations(nullptr);
}

TEST(Util, ComparesAndBlends) {
    // The tolerance is relative: 1e-9 is far below 1e-6, but not small compared with the larger of
    // the two values.
    EXPECT_FALSE(Util::NearlyEqual(0, 1e-9f, 1e-6f));
    EXPECT_TRUE(Util::NearlyEqual(1, 1.0000001f, 1e-6f));
    EXPECT_TRUE(Util::NearlyEqual(3, 3, 0));
    EXPECT_EQ(Util::Lerp(1.0f, 3.0f, 2), 5);
    // Colours clamp the share to 1, whereas the floats above run on to 1 + 2 * 2.
    EXPECT_EQ(Util::Lerp(Color::Black(), Color::White(), 2), Color::White());
    EXPECT_EQ(Util::Average(std::vector<Vector3>{{1, 0, 4}, {3, 2, 0}}), Vector3(2, 1, 2));

    using List = VEXA::List<int>;
    EXPECT_TRUE(Util::EqualsAll(List(VEXA::absent), List(VEXA::absent)));
    EXPECT_FALSE(Util::EqualsAll(List(VEXA::absent), List()));
    EXPECT_FALSE(Util::EqualsAll(List{1, 2}, List{1}));

    float stored = 1;
    EXPECT_TRUE(Util::SetStruct(stored, 2));
    EXPECT_FALSE(Util::SetStruct(stored, 2));
}

TEST(Util, ReadsColoursAndStatusLines) {
    EXPECT_EQ(Util::StringToColor("#FF000080"), (Color{1, 0, 0, 128 / 255.0f}));
    // Digits that are not hexadecimal count as zero, and without a fourth pair the colour is
    // opaque.
    EXPECT_EQ(Util::StringToColor("zzfF00"), (Color{0, 1, 0, 1}));
    EXPECT_THROW(Util::StringToColor("#FFFFF"), Exception);
    EXPECT_EQ(Util::ParseHex("1a2B"), 0x2B);
    EXPECT_EQ(Util::ParseStatusCode("HTTP/1.1 503 Service Unavailable"), 503);
    // The code must be the middle one of three parts, so a missing reason or a doubled space gives
    // 0, as does a number too large for the result.
    for (const char* line : {"", "503", "HTTP/1.1 503", "HTTP/1.1 5x3 No", "HTTP/1.1  503 No", "a 99999999999 b"})
        EXPECT_EQ(Util::ParseStatusCode(line), 0) << line;
}

TEST(Util, ColoursGoToHslAndBack) {
    EXPECT_TRUE(Near(GetHSL({1, 0, 0, 1}), {0, 1, 0.5f, 1}));
    EXPECT_TRUE(Near(GetHSL({0.5f, 0.5f, 0.5f, 1}), {0, 0, 0.5f, 1}));
    EXPECT_TRUE(Near(GetHSL({0, 0, 1, 1}), {2 / 3.0f, 1, 0.5f, 1}));
    const auto numbers = [](Color color) { return Vector4(color.r, color.g, color.b, color.a); };
    for (const std::uint32_t rgb : {0xFF5543, 0x4CC296, 0xFF8ACB, 0x2468F5, 0x984C80, 0x22414A, 0x808080, 0xFFD343})
        EXPECT_TRUE(Near(numbers(Util::ColorFromHSL(GetHSL(Color::FromHex(rgb)))), numbers(Color::FromHex(rgb))));
    // The result has the hue of the second colour and the saturation, lightness and alpha of the
    // first.
    EXPECT_TRUE(Near(numbers(HueShift({0.5f, 0.1f, 0.1f, 0.3f}, {0, 1, 0, 1})), {0.1f, 0.5f, 0.1f, 0.3f}));
}

TEST(Util, ALookupFallsBackToTheFirstValue) {
    const VEXA::Map<std::string, int> map{{"z", 1}, {"", 2}, {"a", 3}};
    EXPECT_EQ(Util::GetFromDictionary("a", map), 3);
    // First means first inserted: z comes before a here. An absent key goes the same way, and an
    // empty map yields a default value.
    EXPECT_EQ(Util::GetFromDictionary("b", map), 1);
    EXPECT_EQ(Util::GetFromDictionary(VEXA::Text(VEXA::absent), map), 1);
    EXPECT_TRUE(Util::GetFromDictionary("a", VEXA::Map<std::string, Config::LocalizedString>()).key.empty());
}

TEST(Util, TimesCountFromTheEpoch) {
    // Halves go to the even millisecond: both 1.5 and 2.5 become 2.
    EXPECT_EQ(MillisecondsSinceEpoch(Util::EPOCH_START + 1500us), 2);
    EXPECT_EQ(MillisecondsSinceEpoch(Util::EPOCH_START + 2500us), 2);
    EXPECT_EQ(SecondsSinceEpoch(Util::EPOCH_START + 24h + 500ms), 86400.5);
}

static_assert(IsNumericType(LogType::Info) && IsNumericType(std::int8_t()) && IsNumericType(1.0));
static_assert(!IsNumericType(true) && !IsNumericType('c') && !IsNumericType("text"));

TEST_F(UtilTest, SearchesGoDepthFirst) {
    const Ref<SceneObject> root = Make(R"(<Object name="a">
        <Object name="b" active="false"> <Object name="c"/> </Object> <Object name="d"> <Object name="e"/> </Object>
    </Object>)");
    const auto names = [](const std::vector<Ref<SceneObject>>& objects) {
        std::string all;
        for (const Ref<SceneObject>& object : objects)
            all += object->Name();
        return all;
    };
    const auto notD = [](SceneObject& object) { return object.Name() != "d"; };
    EXPECT_EQ(names(Util::FindObjectChildren(*root, notD)), "abce");
    // Here b is taken but not entered, so c is missing. The filter only leaves d out of the
    // result; its child e is still visited, and inactive objects count like the others.
    EXPECT_EQ(names(DFS(*root, notD, [](SceneObject& object) { return object.Name() == "b"; })), "abe");
}

} // namespace
} // namespace Quarrow::Testing
