/*
 * Tests text on its way from bytes to lines: choosing fonts and glyphs, reading tags, breaking,
 * cutting and aligning lines, and finding carets and links by position. Label puts a live Text on
 * the stage, Shape goes only as far as the glyphs, and LinesOf lays shaped text out in a given
 * rect and returns the lines as strings. No pixels are compared; widths are mostly measured with
 * the same fonts. Offsets count bytes of the source, tags included.
 */
#include "runtime/text/Text.h"

#include "runtime/canvas/Layout.h"
#include "runtime/text/TextLayout.h"
#include "runtime/text/Typesetting.h"
#include "tests/support/StageTest.h"

#include <random>

namespace Quarrow::Testing {
namespace {

using namespace Runtime;
using Lines = std::vector<std::string>;

class TextTest : public StageTest {
protected:
    // The content goes through SetContent and not into the markup, so tags and broken bytes reach
    // the Text without passing the XML parser.
    Ref<Text> Label(const std::string& attributes, std::string_view content, const std::string& size = "200 40") {
        const Ref<Text> text =
            Make("<Object size='" + size + "'><Text " + attributes + "/></Object>")->GetComponent<Text>();
        text->SetContent(content);
        return text;
    }

    // Tags are read here: <b>A</b> comes out as a single character.
    static ShapedText Shape(std::string_view content, const char* role = "body") {
        return {content, true, *Resources::Require<TextRole>(role)};
    }

    /// The lines of an ASCII text in body type, in a rect as wide as `widest` and so many lines high.
    Lines LinesOf(const std::string& content, const char* widest, float lines, const TextStyle& style = {}) {
        // 18 is the height of one line of body type, so lines may be a fraction, such as 2.9.
        const Vector2 size(Label("", widest)->PreferredWidth(), 18 * lines);
        Lines found;
        // Cuts the lines out of the source by their offsets, which shows exactly where trailing
        // spaces and line breaks went.
        for (const auto& line : TextLayout(Shape(content), style.Resolved(), style, {{}, size}).lines)
            found.push_back(content.substr(line.begin, line.end - line.begin) + (line.endsInEllipsis ? "…" : ""));
        return found;
    }
};

TEST_F(TextTest, PiledUpAccentsAreCutDownAndLongEmojiAreNot) {
    std::string pile = "x";
    for (int count = 0; count < 200; ++count)
        pile += "\u0301";
    const ShapedText piled = Shape(pile + "y");
    ASSERT_EQ(piled.characters.size(), 2u);
    // Of the 200 accents only a few glyphs survive, but the next character still begins after all
    // 401 bytes of the pile.
    EXPECT_EQ(piled.characters[0].glyphCount, 4u);
    EXPECT_EQ(piled.characters[1].offset, pile.size());
    // Ten code points that form one picture, so the limit on accents can't simply be a limit on
    // code points.
    EXPECT_EQ(Shape("👩🏽\u200d❤\ufe0f\u200d💋\u200d👨🏿").characters.at(0).glyphCount, 1u);
}

TEST_F(TextTest, EveryRoleLoads) {
    // Kept in a variable because the loop refers into it; the children of a temporary optional
    // would be gone before the first round.
    const std::optional<Markup> roles = Resources::ReadMarkup("text-roles.xml");
    // Takes the roles from the file itself, so a new role is tested without a change here.
    for (const Markup& role : roles->children)
        EXPECT_GT(Label("role='" + role.name + "'", "Vexa")->PreferredWidth(), 15) << role.name;
    EXPECT_THROW(Label("role='shout'", ""), MarkupException);
}

TEST_F(TextTest, AMissingFontFileIsNamed) {
    resources.Write("fonts/lost.xml", "<Font file='/nowhere/Lost.otf'/>");
    try {
        Label("font='lost'", "");
        FAIL();
    } catch (const MarkupException& exception) {
        EXPECT_NE(std::string(exception.what()).find("/nowhere/Lost.otf"), std::string::npos);
    }
}

TEST_F(TextTest, CharactersFindTheirFont) {
    const std::pair<const char*, const char*> cases[] = {{"A", "sora-semibold"},
                                                         {"e\u0301", "sora-semibold"},
                                                         {"<b>A</b>", "sora-extrabold"},
                                                         {"Ж", "manrope-bold"},
                                                         {"😀", "emoji"},
                                                         {"👍🏽", "emoji"},
                                                         {"👨‍👩‍👧", "emoji"},
                                                         {"🇳🇿", "emoji"},
                                                         {"❤\ufe0f", "emoji"},
                                                         {"1\ufe0f\u20e3", "emoji"}};
    for (const auto& [content, font] : cases) {
        const ShapedText shaped = Shape(content, "button");
        ASSERT_EQ(shaped.characters.size(), 1u) << content;
        // Compares addresses, which works because Require hands out the same font object for the
        // same name.
        EXPECT_EQ(shaped.characters[0].font, Resources::Require<Font>(font).get()) << content;
        ASSERT_EQ(shaped.characters[0].glyphCount, 1u) << content;
        // Glyph 0 is what a font shows for a character it lacks.
        EXPECT_NE(shaped.glyphs[0].id, 0u) << content;
    }
}

TEST_F(TextTest, PairsAreKernedButFixedDigitsAreNot) {
    const Ref<Text> text = Label("role='game-number'", "");
    const auto width = [&](const char* content) { return text->SizeOf(content, 0).x; };
    EXPECT_LT(width("AV"), width("A") + width("V") - 0.5f);
    // A fixed digit is 0.72 em wide and the type is 32 high, so three take 69.12, even with the
    // narrow 1.
    EXPECT_FLOAT_EQ(width("171"), 3 * 0.72f * 32);
    // Five digits and a comma on both sides. A kerned pair such as 7 and comma would make them
    // differ.
    EXPECT_FLOAT_EQ(width("17,141"), width("80,000"));
    EXPECT_LT(Label("role='game-number' fixedDigits='false'", "111")->PreferredWidth(), width("111") - 10);
}

TEST_F(TextTest, FixedDigitsStandAsCloseAsOthersInEveryFont) {
    for (const char* role : {"body", "label", "button", "game-number"}) {
        const auto width = [&](const char* fixed) {
            // The digits leave out 1, whose own width is far from the fixed one and would spoil
            // the comparison.
            return Label("role='" + std::string(role) + "' fixedDigits='" + fixed + "'", "2345678900")
                ->PreferredWidth();
        };
        EXPECT_NEAR(width("true") / width("false"), 1, 0.08) << role;
    }
}

TEST_F(TextTest, BreaksLines) {
    // Spaces at a break stay with the line before it and don't count towards its width.
    EXPECT_EQ(LinesOf("one two  three", "one two", 9), (Lines{"one two  ", "three"}));
    // A b would still fit on the first line, but the break goes after the hyphen, not inside the
    // word.
    EXPECT_EQ(LinesOf("back-to-back", "back-to-b", 9), (Lines{"back-to-", "back"}));
    // A word wider than the line starts on a line of its own and is then broken between
    // characters.
    EXPECT_EQ(LinesOf("a mmmmm", "mm", 9), (Lines{"a ", "mm", "mm", "m"}));
    // Not even one m fits. Each line takes one character all the same, or the breaking would never
    // end.
    EXPECT_EQ(LinesOf("mm", "i", 9), (Lines{"m", "m"}));
    // The last line break opens an empty line, so there are four.
    EXPECT_EQ(LinesOf("a\n\nb\n", "wide", 9), (Lines{"a", "", "b", ""}));

    const Ref<Text> text = Label("", "one two three");
    EXPECT_EQ(text->PreferredHeight(text->PreferredWidth()), 18);
    // One unit too narrow for a single line gives two, 2 * 18 = 36.
    EXPECT_EQ(text->PreferredHeight(text->PreferredWidth() - 1), 36);
    // With wrapping off the width of 10 has no effect; only the <br> makes a second line.
    EXPECT_EQ(Label("size='25' wrap='false'", "one two<br>three")->PreferredHeight(10), 72);
    EXPECT_EQ(Label("", "")->PreferredHeight(10), 0);
}

TEST_F(TextTest, CutsShortWithAnEllipsis) {
    TextStyle style;
    style.overflow = TextOverflow::Ellipsis;
    // The first line is shown even in a rect half its height, and without an ellipsis, as nothing
    // is left out.
    EXPECT_EQ(LinesOf("one two", "one two", 0.5f, style), (Lines{"one two"}));
    EXPECT_EQ(LinesOf("one two three", "one tw…", 1, style), (Lines{"one tw…"}));
    // The space before the ellipsis is dropped, though the rect is wide enough for it.
    EXPECT_EQ(LinesOf("one mmmm", "one …", 1, style), (Lines{"one…"}));
    // Only whole lines count, so 2.9 makes 2. The b fits, but carries the ellipsis because c is
    // missing.
    EXPECT_EQ(LinesOf("a\nb\nc", "wide", 2.9f, style), (Lines{"a", "b…"}));
    style.wrap = false;
    // Without wrapping a line that is too wide is cut by itself, and the one after it is still
    // shown.
    EXPECT_EQ(LinesOf("one two three\nfour", "one tw…", 2, style), (Lines{"one tw…", "four"}));
}

TEST_F(TextTest, ShrinksNoMoreThanItMust) {
    const Ref<Text> text = Label("role='popup-title' overflow='shrink'", "Leaderboard", "500 80");
    EXPECT_EQ(text->DrawnSize(), 22);
    // Three quarters of the width needs three quarters of the size: 22 * 0.75 = 16.5.
    text->Object().SetSize(Horizontal, text->PreferredWidth() * 0.75f);
    EXPECT_NEAR(text->DrawnSize(), 16.5f, 0.1f);
    EXPECT_EQ(text->LineCount(), 1);
    text->Object().SetSize(Horizontal, 20);
    // 10 is the smallest it gets, even if the word is still too wide for 20.
    EXPECT_EQ(text->DrawnSize(), 10);
}

TEST_F(TextTest, AlignsOnBothAxes) {
    const float width = Label("", "Play")->PreferredWidth();
    const std::pair<const char*, Vector2> cases[] = {{"verticalAlign='top'", {-100, 11}},
                                                     {"align='center'", {-width / 2, 0}},
                                                     {"align='right' verticalAlign='bottom'", {100 - width, -11}}};
    // The content ends in a space while width was measured without one, so a space at the end must
    // not shift the text.
    for (const auto& [attributes, start] : cases)
        EXPECT_TRUE(Near(Label(attributes, "Play ")->CaretAt(0).Center(), start)) << attributes;
}

TEST_F(TextTest, ReadsTagsAndLeavesTheRest) {
    // Tags may close in another order than they opened. An unknown tag, a closing tag without an
    // opening one, an unknown colour or an unfinished tag stays as plain text.
    const std::pair<const char*, const char*> cases[] = {{"a<b>b<color=sun>c</b>d</color><br>", "abcd\n"},
                                                         {"<i>a</i> <3 </b> 1<2>0", "<i>a</i> <3 </b> 1<2>0"},
                                                         {"<color=mud>a</color>", "<color=mud>a</color>"},
                                                         {"<<b>a<b", "<a<b"}};
    for (const auto& [source, plain] : cases)
        EXPECT_EQ(RichText::Parse(source).plain, plain);
    const std::string tagged = "</b><b>a<br><lt> <color=sun>";
    // The <b> in front gives the leading </b> something to close, so it would vanish if it weren't
    // escaped.
    EXPECT_EQ(RichText::Parse("<b>" + RichText::Escape(tagged)).plain, tagged);

    const RichText nested = RichText::Parse("<color=#FF0000>a<color=\"#00FF00\">b</color>c");
    EXPECT_EQ(nested.spans[2].color, Color::FromHex(0x00FF00));
    // Closing the inner colour brings back the outer one, not the label's own.
    EXPECT_EQ(nested.spans[3].color, Color::FromHex(0xFF0000));
    EXPECT_EQ(Label("richText='false'", "<b>Sol</b>")->CharacterCount(), 10);
}

TEST_F(TextTest, FindsTheLinkUnderAPoint) {
    const std::string content = "See <link=\"https://a.example/?x=1\">the\nrules</link> or <link=help>ask</link>";
    const Ref<Text> text = Label("", content);
    const auto linkAt = [&](const char* word) {
        // Takes a point just right of the caret before the word, so that it falls on the word's
        // first character. The search runs over the source, so a word must not occur earlier
        // inside a tag.
        return text->LinkAt(text->CaretAt(content.find(word)).Center() + Vector2(1, 0));
    };
    EXPECT_EQ(linkAt("See"), -1);
    EXPECT_EQ(text->LinkId(linkAt("the")), "https://a.example/?x=1");
    // One link across two lines keeps one index, 0 on both.
    EXPECT_EQ(linkAt("rules"), 0);
    EXPECT_EQ(linkAt("or "), -1);
    EXPECT_EQ(text->LinkId(linkAt("ask")), "help");
    // At the height of the first line but beyond its end: the empty room next to a link doesn't
    // belong to it.
    EXPECT_EQ(text->LinkAt({90, 9}), -1);
    // "See the" and the line break make 8, so rules is hidden and can't be hit.
    text->maxVisibleCharacters = 8;
    EXPECT_EQ(linkAt("rules"), -1);
}

TEST_F(TextTest, TheCaretStandsBetweenCharacters) {
    const std::string content = "fiñe\u0301 🇳🇿 and a second line\nx ";
    const Ref<Text> text = Label("richText='false' align='center'", content, "90 80");
    ASSERT_EQ(text->LineCount(), 3);
    // The caret's middle is moved by 1 sideways and 8 up or down. That is less than half the line
    // height of 18, so the nearest place stays the same. An accented letter or a flag has no caret
    // inside it.
    for (const std::size_t offset : Typesetting::CharacterBoundaries(content))
        for (const float aside : {-1.0f, 1.0f})
            EXPECT_EQ(text->OffsetNear(text->CaretAt(offset).Center() + Vector2(aside, 8 * aside)), offset);
    EXPECT_EQ(text->OffsetNear({-500, 500}), 0u);
    EXPECT_EQ(text->OffsetNear({500, -500}), content.size());
    EXPECT_EQ(Label("", "")->CaretAt(0), (Rect{{-100, -9}, {0, 18}}));
}

TEST_F(TextTest, AnyBytesAreSafe) {
    // The cut-off pair e2 82 counts as one character, next to a, ff, z and f0.
    EXPECT_EQ(Label("", "a\xff\xe2\x82z\xf0")->CharacterCount(), 5);
    // The braces around the zero make a string of one zero byte; in quotes it would be empty.
    const std::string pieces[] = {"\xff", "\xe2\x82", "\x80",   "\u200d",  "\u0301", "\u00ad", "🇳",
                                  "👩",   "\r",       "\n",     " ",       "\t",     "7",      "\u202e",
                                  "م",    "<b>",      "<link=", "</link>", {'\0'},   ">",      "w"};
    const Ref<Text> text = Label("overflow='shrink' fixedDigits='true'", "", "30 40");
    // The fixed seed gives the same texts in each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int round = 0; round < 200; ++round) {
        std::string content;
        for (int count = 0; count < 12; ++count)
            content += pieces[random() % std::size(pieces)];
        text->SetContent(content);
        // The offset may lie inside a character or past the end, as a text can be shorter than 40
        // bytes.
        EXPECT_LE(text->OffsetNear(text->CaretAt(random() % 40).min), content.size());
        EXPECT_LE(text->LineCount(), 2);
    }
}

TEST_F(TextTest, AsksForALayoutOnlyWhenItsMeasureMayDiffer) {
    const Ref<SceneObject> object = Make("<Object><Text role='game-number'>120</Text><SizeFitter "
                                         "width='preferred' height='preferred'/></Object>");
    const Ref<Text> text = object->GetComponent<Text>();
    Frame();
    EXPECT_TRUE(Near(object->Size(), {3 * 0.72f * 32, 40}));

    const auto passes = Layout::PassCount();
    text->SetContent("981");
    TextStyle style = text->Style();
    style.align = TextAlign::Right;
    text->SetStyle(style);
    Frame();
    // Three fixed digits are as wide as three others, and alignment only moves them within the
    // rect, so neither asks for a pass.
    EXPECT_EQ(Layout::PassCount(), passes);

    text->SetContent("1000");
    Frame();
    EXPECT_TRUE(Near(object->Size(), {4 * 0.72f * 32, 40}));
    // Writes the size straight into the component, past SetStyle, the way an animation does. The
    // text learns of it only through NotifyAnimated.
    text->Type().Fields().Find("size")->Numbers(static_cast<Component*>(text.Get()))[0] = 16;
    object->GetComponent<Text>()->NotifyAnimated();
    Frame();
    EXPECT_TRUE(Near(object->Size(), {4 * 0.72f * 16, 20}));
}

} // namespace
} // namespace Quarrow::Testing
