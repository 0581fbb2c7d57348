/*
 * Tests the screen that asks a new player for a name: what the field lets in, when a name is sent
 * and how a refusal is told. SetUp starts the app with a player who has no name yet, so this
 * screen comes up, and keeps its field and button for the tests. They type or tap, play on until a
 * view or an answer arrives, and then compare the shown errors, the home screen's first text or
 * the requests recorded by the server.
 */
#include "runtime/controls/Button.h"
#include "runtime/controls/InputField.h"
#include "tests/ui/screens/ScreenTest.h"

namespace Quarrow::Vexa {
namespace {

using Local::Fault;

constexpr char changeName[] = "player/display/change";

class NameEntryTest : public ScreenTest {
protected:
    void SetUp() override {
        server.EditNewPlayers([](Profile::Player& player) { player.playerPreferences->enabledZTNotifications = true; });
        Start();
        screen = PlayUntilShown("UIAskForNameScreenView", 0);
        field = screen->GetComponentInChildren<InputField>();
        button = screen->Find("Submit")->GetComponent<Button>();
        server.RecordRequests();
    }

    // Plays on until the button can be used again, so it suits tries that stay on this screen.
    // Tests whose name is accepted tap the button or press Enter themselves.
    void Submit() {
        finger.Tap(button);
        PlayUntil([&] { return button->IsUsable(); });
    }
    // Keeps the order of this list, so that tests can compare the whole result.
    Words Errors() const {
        Words shown;
        for (const char* name : {"Empty", "Taken", "Stroke"})
            if (screen->Find(name)->IsActive())
                shown.push_back(name);
        return shown;
    }

    Ref<SceneObject> screen;
    Ref<InputField> field;
    Ref<Button> button;
};

TEST_F(NameEntryTest, OnlyWhatANameMayHoldGetsIntoTheField) {
    // Signs are dropped one by one, not as tags: the b of both tags stays. The last row types 19
    // letters and keeps 16.
    const std::pair<const char*, const char*> typedAndKept[] = {
        {" ", ""},
        {"a   b", "a b"},
        {"<b>Tü!ā😀</b>", "bTüāb"},
        {"×÷", ""}, // they share their first byte with allowed letters
        {"abcdefghijklmnopqrs", "abcdefghijklmnop"},
    };
    for (const auto& [typed, kept] : typedAndKept) {
        field->SetValue("");
        keyboard.Type(typed);
        EXPECT_EQ(field->Value(), kept) << typed;
    }

    field->SetValue("   a");
    EXPECT_EQ(field->Value(), "  a");
}

TEST_F(NameEntryTest, AnEmptyNameIsNotSent) {
    for (const char* name : {"", "   "}) {
        // Typing can't bring spaces alone into the field, as the first test shows, so the value is
        // set directly.
        field->SetValueSilently(name);
        Submit();
        EXPECT_EQ(Errors(), (Words{"Empty", "Stroke"}));
        EXPECT_TRUE(field->IsFocused());
    }
    Play(0.2);
    EXPECT_TRUE(server.Requests(changeName).empty());
}

TEST_F(NameEntryTest, EnterAlsoSendsTheNameWhenTheFieldHasBeenLeft) {
    keyboard.Type("Noa");
    keyboard.Press(Key::Escape);
    EXPECT_FALSE(field->IsFocused());
    keyboard.Press(Key::Enter);
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Texts().front(), "Noa");
}

TEST_F(NameEntryTest, ATakenNameStaysInTheFieldToBeChanged) {
    server.AddPlayer("Noa");
    keyboard.Type("Noa");
    Submit();
    EXPECT_EQ(Errors(), (Words{"Taken", "Stroke"}));

    keyboard.Type("h");
    finger.Tap(button);
    // Checked before waiting for the answer: the old errors must go as soon as the new try starts.
    EXPECT_EQ(Errors(), Words());
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Texts().front(), "Noah");
}

TEST_F(NameEntryTest, AnyOtherRefusalIsToldInAPopupAndAllowsAnotherTry) {
    // The fault is meant for one request, so the second try, "Bad" plus "ger", gets through.
    server.Inject(Fault::Refusal(Protocol::ErrorReason::PlayerDisplay_ProfanityFilter), {changeName, 1});
    keyboard.Type("Bad");
    Submit();
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "Try another name"));
    EXPECT_EQ(Errors(), Words{"Stroke"});

    Press("OK");
    PlayUntilOnly("UIAskForNameScreenView");
    keyboard.Type("ger");
    keyboard.Press(Key::Enter);
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Texts().front(), "Badger");
}

TEST_F(NameEntryTest, NeitherTheButtonNorEnterSendsAgainWhileTheAnswerIsOut) {
    server.Inject(Fault::Stall(), {changeName, 1});
    keyboard.Type("Tess");
    keyboard.Press(Key::Enter);
    // The reply must be held before the tap and the Enter below, or they might miss the wait they
    // are to test.
    PlayUntil([&] { return server.HeldReplies() == 1; });
    finger.Tap(button);
    finger.Tap(field);
    keyboard.Press(Key::Enter);

    server.Release();
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(server.Requests(changeName).size(), 1u);
}

} // namespace
} // namespace Quarrow::Vexa
