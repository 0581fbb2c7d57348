/*
 * Checks the helpers that shorten numbers, fill templates, measure labels and cut text into
 * visible characters. Most cases compare whole strings, so a placeholder that must stay untouched
 * is tested along with those that are filled. The label tests need the stage to build their
 * objects; the others call plain functions.
 */
#include "app/util/FormattedTMPText.h"
#include "app/util/NumberUtils.h"
#include "app/util/StringInjectExtension.h"
#include "app/util/TextExtensions.h"
#include "app/util/TextUtil.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using LabelTexts = StageTest;

TEST(NumberUtils, ShortensLargeCounts) {
    // The unit is chosen before rounding, so 999,999 becomes 1000K and not 1M. Halves round away
    // from zero in decimal: 1.005 gives 1.01, although the nearest double lies below 1.005.
    const std::pair<int, const char*> cases[] = {{0, "0"},
                                                 {99'999, "99,999"},
                                                 {100'000, "100K"},
                                                 {123'456, "123.5K"},
                                                 {150'050, "150.1K"},
                                                 {999'999, "1000K"},
                                                 {1'000'000, "1M"},
                                                 {1'234'567, "1.23M"},
                                                 {1'005'000, "1.01M"},
                                                 {999'999'999, "1000M"},
                                                 {1'000'000'000, "1B"},
                                                 {2'147'483'647, "2.147B"},
                                                 {-150'050, "-150.1K"},
                                                 {-99'999, "-99,999"}};
    for (const auto& [number, expected] : cases)
        EXPECT_EQ(NumberUtils::ToKMB(number), expected);
}

TEST(FormattedText, FillsOneParameterAfterTheOther) {
    const std::string text = "{day}/{day} {Day} {0} {1} {2}";
    EXPECT_EQ(FormattedText(text).GetText(7, "May"), "{day}/{day} {Day} 7 May {2}");
    // The name takes the place of the number for the first parameter: {0} stays, while the second
    // parameter still answers to {1}.
    EXPECT_EQ(FormattedText(text, {"day"}).GetText(7, "May"), "7/7 {Day} {0} May {2}");
    // Parameters are filled in one after the other, so the second also finds its place inside the
    // text of the first.
    EXPECT_EQ(FormattedText("{0}").GetText("{0}{1}", "b"), "{0}b");
}

TEST_F(LabelTexts, ALabelKeepsItsFirstTextAsTheTemplate) {
    const Ref<Text> label = Make("<Object><Text>Rank {rank}</Text></Object>")->GetComponent<Text>();
    const FormattedTMPText text(label, {"rank"});
    text.SetText(4);
    // Had the template been read from the label again, it would now be "Rank 4" with no place left
    // to fill.
    text.SetText("five");
    EXPECT_EQ(label->Content(), "Rank five");
}

TEST_F(LabelTexts, MeasuresWithRoomToSpare) {
    const Ref<Text> label =
        Make(R"(<Object size="40 25"><Text lineHeight="20">One two three</Text></Object>)")->GetComponent<Text>();
    const float height = label->PreferredHeight(40);
    ASSERT_TRUE(height > 50 && height <= 75) << height;
    EXPECT_EQ(TextExtensions::CalculateMaxHeight(*label), height + 3);
    EXPECT_EQ(TextExtensions::CalculateMaxWidth(*label, 0, 500), std::ceil(label->PreferredWidth()));
    EXPECT_EQ(TextExtensions::CalculateMaxWidth(*label, 0, 50), 50);
}

TEST(StringInject, FillsPlacesByName) {
    using namespace StringInjectExtension;
    // Values go in by the order of the attributes: a brings in "{n:D5}", which n then fills. An
    // empty format after the colon is no match.
    EXPECT_EQ(Inject("{a} {ab} {n:N0} {n} {n:}", {{"a", "{n:D5}"}, {"n", 1200}}), "01200 {ab} 1,200 1200 {n:}");
    // A name is taken literally. Read as a pattern, "a." would also have filled {ab}.
    EXPECT_EQ(Inject("{none}|{a.}{ab}{a", {{"none", {}}, {"a.", 1}, {"a", 2}}), "|1{ab}{a");
    EXPECT_EQ(Inject("{k:0.0}", std::map<std::string, int>{{"k", 3}}), "3.0");
    struct Player {
        Attributes Properties() const { return {{"Name", "Ada"}}; }
    } const player;
    EXPECT_EQ(Inject("{Name}", &player), "Ada");
    EXPECT_EQ(Inject("{Name}", static_cast<const Player*>(nullptr)), "{Name}");
}

TEST(TextUtil, KeepsEmojiWhole) {
    // Each string is one character, and the row is joined before it is cut again. A skin tone or
    // variation selector belongs to a fitting emoji before it but stands alone after a letter,
    // regional indicators pair up from the left, and a trailing joiner stays with its emoji
    // without drawing in the letter.
    const std::vector<std::string> cases[] = {{},
                                              {"a", "é", "語"},
                                              {"👨\u200D👩\u200D👧", "👍🏽", "👍", "x"},
                                              {"👩🏽\u200D🚀", "a", "🏽", "😀"},
                                              {"🇩🇪", "🇫🇷", "🇮"},
                                              {"😀", "🇩🇪", "a"},
                                              {"❤\uFE0F", "a", "\uFE0F"},
                                              {"🏳\uFE0F\u200D🌈", "✌\uFE0F🏿", "©\uFE0F", "©"},
                                              {"😀\u200D", "a"}};
    for (const std::vector<std::string>& characters : cases) {
        std::string text;
        for (const std::string& character : characters)
            text += character;
        ASSERT_EQ(TextUtil::CharacterCount(text), std::ssize(characters)) << text;
        for (std::size_t i = 0; i < characters.size(); ++i)
            EXPECT_EQ(TextUtil::SubstrChar(text, int(i), 1), characters[i]) << text;
        EXPECT_EQ(TextUtil::SubstrChar(text, -1, 99), text);
        EXPECT_EQ(TextUtil::SubstrChar(text, 99, 1) + TextUtil::SubstrChar(text, 1, 0), "");
    }
    EXPECT_EQ(TextUtil::SubstrChar("a\xFFz", 1, 2), "\uFFFDz");
}

TEST(TextUtil, RewritesAndEscapes) {
    // The longer "°d" must win over the lone "°", which becomes a joiner; otherwise the skin tone
    // would be lost and a letter d left.
    EXPECT_EQ(TextUtil::SeqReplace("‘a|b’ “👩°d°🚀” °a"), "'a'b' \"👩🏽\u200D🚀\" \u200Da");
    EXPECT_EQ(TextUtil::Sanitize("aé\x7F😀"), "a\\u00e9\x7F\\ud83d\\ude00");
    int variants = 0;
    for (char32_t c = 0; c < 0x20000; ++c)
        variants += TextUtil::IsEmojiVariant(c, 0xFE0F);
    EXPECT_EQ(variants, 96);
}

} // namespace
} // namespace Quarrow::Testing
