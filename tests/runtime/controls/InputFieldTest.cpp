/*
 * Drives an input field with simulated presses, keys and clipboard text, then checks its value,
 * its events and where its caret and label end up. The fixture builds the field from markup, and
 * handlers write what they hear into a log with Note. Heard returns what was logged since it was
 * last read, so a second check in a test sees only newer events. Typed keys reach the field only
 * while it is being edited, so the tests tap or focus it first.
 */
#include "runtime/controls/InputField.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/Button.h"
#include "runtime/input/Input.h"
#include "runtime/text/Text.h"
#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Runtime {
namespace {

class InputFieldTest : public Testing::ControlsTest {
protected:
    InputFieldTest() {
        // Room clips the label and is narrower than the field, so long text has to scroll inside
        // it. Send starts switched off, which the test of the ending press relies on.
        Show(R"(<Object name="Field" size="120 44"> <Image/>
                  <InputField label="#Text" placeholder="#Hint" caret="#Caret" selection="#Selection"/>
                  <Object name="Room" anchors="fill" inset="10 0"> <RectClip/>
                    <Object name="Selection"/> <Object name="Hint"/>
                    <Object name="Text" anchors="fill"> <Text/> </Object> <Object name="Caret" size="2 16"/>
                  </Object>
                </Object>
                <Object name="Send" rect="0 0 100 44"> <Image/> <Button interactable="false"/> </Object>)");
        field = Get<InputField>("Field");
    }
    // Goes through the clipboard and the key chord, so the text passes the field's own paste
    // handling instead of SetValue.
    void Paste(const std::string& text) {
        Input::Current().TheClipboard().Write(text);
        keyboard.Press({Key::LeftControl, Key('v')});
    }

    Ref<InputField> field;
};

TEST_F(InputFieldTest, IsEditedFromAPressToTheNextElsewhere) {
    field->OnValueChanged.Add([this](const std::string& text) { Note(text); });
    field->OnEndEdit.Add([this](const std::string& text) { Note("end:" + text); });
    field->OnSubmit.Add([this](const std::string&) { Note("submit"); });
    // Nothing is being edited yet, so this x must leave no trace: the hint stays and the log below
    // starts with "a".
    keyboard.Type("x");
    EXPECT_TRUE(Find("Hint")->IsActive());

    finger.Tap(field);
    keyboard.Type("ab");
    EXPECT_FALSE(Find("Hint")->IsActive());
    // A press off the field ends the edit and also gives up the typing place.
    finger.Tap({5, 5});
    EXPECT_EQ(Heard(), "a ab end:ab");
    EXPECT_FALSE(Input::Current().TypingPlace());

    field->Focus();
    // Enter raises the end of the edit before the submit. Of the three writes that follow only "c"
    // is heard: "ab" equals the present value, and the silent write raises nothing.
    keyboard.Press(Key::Enter);
    field->SetValue("ab");
    field->SetValue("c");
    field->SetValueSilently("d");
    EXPECT_EQ(Heard(), "end:ab submit c");
}

// The edit has to end before the press looks for something to click. In the other order Send would
// still be switched off and the tap would be lost.
TEST_F(InputFieldTest, ThePressThatEndsTheEditClicksTheButtonThatThisSwitchesOn) {
    field->OnEndEdit.Add([this](const std::string&) { Get<Button>("Send")->SetInteractable(true); });
    Get<Button>("Send")->OnClick.Add([this] { Note("sent"); });
    field->Focus();
    finger.Tap(Find("Send"));
    EXPECT_EQ(Heard(), "sent");
}

TEST_F(InputFieldTest, KeysEditWholeCharacters) {
    using enum Key;
    // A row holds the starting text, the chords and the result. Characters are what a reader sees:
    // one Backspace removes the thumb with its skin tone, and one Right passes "e" with its
    // combining accent. Delete at the end and Backspace at the start do nothing. After Shift+Home,
    // Right drops the selection and goes to its right end.
    const std::tuple<const char*, std::vector<std::vector<Key>>, const char*> cases[] = {
        {"añ👍🏽", {{Backspace}}, "añ|"},
        {"e\u0301ñb", {{Home}, {Right}, {Delete}}, "e\u0301|b"},
        {"ab", {{Delete}, {Right}, {Home}, {Left}, {Backspace}}, "|ab"},
        {"abc", {{LeftShift, Left}, {LeftShift, Left}}, "a|"},
        {"abc", {{LeftShift, Home}, {Right}}, "abc|"},
        {"one two  three", {{LeftControl, Left}, {LeftControl, Backspace}}, "one |three"},
        {"one two", {{Home}, {LeftControl, Right}}, "one| two"},
        {"ab",
         {{LeftControl, Key('a')}, {LeftControl, Key('x')}, {LeftControl, Key('v')}, {LeftControl, Key('v')}},
         "abab|"}};
    for (const auto& [text, chords, expected] : cases) {
        field->SetValue(text);
        // The rows count on the caret standing at the end of the text after these two calls.
        field->Focus();
        for (const std::vector<Key>& chord : chords)
            keyboard.Press(chord);
        // The typed bar shows where the caret is and replaces a selection: in "abc" with "bc"
        // selected it leaves "a|".
        keyboard.Type("|");
        EXPECT_EQ(field->Value(), expected);
    }
}

TEST_F(InputFieldTest, AdmitsOnlyWhatItsRulesAllow) {
    // A row holds the limit, the allowed characters, the pasted text and the result. The limit
    // counts characters, not bytes, and 0 sets none, yet a paste still stops at 4096. An empty
    // list allows any letter, while line breaks, tabs and broken UTF-8 are dropped.
    const std::tuple<int, const char*, std::string, std::string> cases[] = {
        {3, "", "äöüß", "äöü"},
        {3, "abä", "xaÄä-bb", "aäb"},
        {0, "", "a\nb\t\xFF\xC3z\xED\xA0\x80\xE2\x82", "abz"},
        {0, "", std::string(100000, 'i'), std::string(4096, 'i')}};
    field->Focus();
    for (const auto& [limit, allowed, pasted, expected] : cases) {
        field->SetValue("");
        field->characterLimit = limit;
        field->allowedCharacters = allowed;
        Paste(pasted);
        // The field is full by now and "a" is an allowed character in both limited rows, so only
        // the limit can turn it away.
        keyboard.Type(limit ? "a" : "");
        EXPECT_EQ(field->Value(), expected);
    }
    // Typed tags are shown as text, not obeyed: 3 + 1 + 4 characters.
    field->SetValue("<b>a</b>");
    EXPECT_EQ(Get<Text>("Text")->CharacterCount(), 8);
}

TEST_F(InputFieldTest, WhatAHandlerWritesBackRaisesNothingAndKeepsTheCaret) {
    field->SetValue("az");
    field->OnValueChanged.Add([this](std::string text) {
        Note(text);
        // The value goes from "az" to "a!z" and back to "az" without a second event. The caret
        // must then stand after "a", because keeping its bare index of 2 would turn the next
        // letter into "azb".
        std::erase(text, '!');
        field->SetValue(text);
    });
    field->Focus();
    keyboard.Press(Key::Left);
    keyboard.Type("!b");
    EXPECT_EQ(Heard(), "a!z abz");
}

TEST_F(InputFieldTest, LongTextScrollsToTheCaretWhichAPressPlaces) {
    field->SetValue("The quick brown fox jumps over the lazy dog");
    field->Focus();
    Frame();
    EXPECT_NEAR(Find("Caret")->Inset(Edge::Right), 0, 0.01);

    const Ref<Text> label = Get<Text>("Text");
    // Asks the label anew at each call, so the result follows the scrolling.
    const auto pixelOf = [&](std::size_t place) {
        return LocalToScreen(label->Object(), {label->CaretAt(place).Center(), 0});
    };
    // Places 35 to 39 enclose "lazy", which the typed word then replaces.
    finger.Down(pixelOf(35));
    finger.MoveTo(pixelOf(39));
    finger.Up();
    EXPECT_NEAR(ScreenRect(*Find("Selection")).Max().x, pixelOf(39).x, 0.1);
    keyboard.Type("old");
    EXPECT_EQ(field->Value(), "The quick brown fox jumps over the old dog");

    EXPECT_TRUE(Find("Caret")->IsActive());
    // Long enough for the blinking caret to go dark. A key press shows it again at once.
    Play(0.6);
    EXPECT_FALSE(Find("Caret")->IsActive());
    keyboard.Press(Key::Home);
    EXPECT_TRUE(Find("Caret")->IsActive());
    EXPECT_NEAR(label->Object().Inset(Edge::Left), 0, 0.01);
}

} // namespace
} // namespace Quarrow::Runtime
