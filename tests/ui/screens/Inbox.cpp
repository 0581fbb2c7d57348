/*
 * Drives the inbox, the message details and the prize form with simulated taps and keys against a
 * test server, then checks what the screens show and what the server was asked or has stored.
 * Messages are first written into the server's player, a poll brings them to the app, and only
 * then is the list shown. The helpers that change the screen also wait for the new view, so a test
 * can tap again at once. Injected faults stall or fail chosen calls, and stalled ones go on after
 * Release. The last two tests check text functions without a screen.
 */
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "config/DateTimes.h"
#include "protocol/Encodings.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/controls/InputField.h"
#include "runtime/core/Screen.h"
#include "runtime/text/Text.h"
#include "server/storage/Database.h"
#include "server/storage/Tables.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/inbox/EmailAddress.h"
#include "ui/screens/inbox/MessageMarkup.h"
#include "ui/screens/inbox/TemplateInboxMessageView.h"
#include "ui/screens/inbox/UIInboxController.h"
#include "ui/screens/inbox/UIInboxMessageDetailsController.h"

#include <nlohmann/json.hpp>

#include <regex>

namespace Quarrow::Vexa {
namespace {

using Local::Fault;
using Profile::InboxMessage;

// These paths aim a fault at one kind of call or find what was recorded for it. A number after the
// path in Inject limits the fault to that many calls, and without one it stays until the faults
// are cleared.
constexpr char readCall[] = "inbox/read", readAllCall[] = "inbox/bulkread", formCall[] = "inbox/completeform",
               helpDeskCall[] = "v2/requests.json";

class InboxTest : public ScreenTest {
protected:
    void SetUp() override {
        StartAtHome();
        // Switched on only after the home screen is reached, since the tests look for the requests
        // that their own steps cause.
        server.RecordRequests();
    }

    // The id comes from the title, so messages that must be told apart need different titles:
    // "New" gets the id "id of New" and the text "All about New".
    static InboxMessage Message(std::string title, bool unread = true, std::string display = "news") {
        return InboxMessage("id of " + title, title, "All about " + title, 0, true, unread, display, "test");
    }
    // Replaces the player's whole list on the server, then polls so that the app learns of it. The
    // callback writes to a local flag, so the function must not return before the poll has been
    // answered.
    void Deliver(const std::vector<InboxMessage>& messages) {
        server.EditPlayer([&](Profile::Player& player) { player.inboxMessages = messages; });
        bool isDelivered = false;
        App().ServerConnection()->RequestPlayerPoll([&] { isDelivered = true; });
        PlayUntil([&] { return isDelivered; });
    }
    // Shows the list directly, without a tap on the home screen, so it can be used from any view.
    // The messages have to be delivered first, or the list would be built from the old ones.
    void Open(const std::vector<InboxMessage>& messages) {
        Deliver(messages);
        UI().ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
        PlayUntilReady("UIInboxView");
    }
    void OpenMessage(const std::string& title) {
        Press(title);
        PlayUntilReady("UIInboxMessageDetailsView");
    }
    // Taps the Back button of whichever view is current. The caller names the view that must
    // follow, so a wrong way back fails here and not at a later step.
    void GoBackTo(const std::string& view) {
        finger.Tap(Part("Back"));
        PlayUntilReady(view);
    }
    /// The buttons work once the content has come in.
    void PlayUntilReady(const std::string& view) {
        PlayUntilOnly(view);
        Play(0.3);
    }

    // Searches the current view afresh at each call, so after a change of screen the same path
    // leads to another object.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    // Dereferences what it finds without a check, so the inbox must be the current view.
    static TableRect& List() { return *Part("List")->GetComponent<TableRect>(); }
    // Two objects stand for the two states, and both are checked. The result is true only if one
    // shows and the other is hidden, so it is also false when both or neither show.
    static bool CanReadAll() { return Part("CanReadAll")->IsActive() && !Part("CannotReadAll")->IsActive(); }
};

TEST_F(InboxTest, AnEmptyInboxSaysSoAndLeadsHome) {
    Open({});
    EXPECT_TRUE(Has(Texts(), "Messages: 0"));
    EXPECT_FALSE(Part("List")->IsActive());
    EXPECT_FALSE(CanReadAll());
    Press("Back home");
    PlayUntilOnly("UIGameSelectionView");
}

// An old message is opened first to show that it causes no request, then a new one whose request
// is held back to show that Back waits for the answer.
TEST_F(InboxTest, OpeningAMessageMarksItAsReadAndBackWaitsForThat) {
    Open({Message("Old", false), Message("New")});
    OpenMessage("Old");
    Press("Done");
    PlayUntilReady("UIInboxView");
    EXPECT_TRUE(server.Requests(readCall).empty());

    // Holds back the first read request, so the popup stays for as long as the test wants.
    server.Inject(Fault::Stall(), {readCall, 1});
    OpenMessage("New");
    EXPECT_TRUE(Has(Texts(), "All about New"));
    finger.Tap(Part("Back"));
    PlayUntilShown("UILoadingPopupView");
    // A second passes with the answer still held, which shows that the details stay under the
    // popup until the answer has come.
    Play(1);
    EXPECT_EQ(Views(), (Words{"UIInboxMessageDetailsView", "UILoadingPopupView"}));
    server.Release();
    PlayUntilReady("UIInboxView");
    // Index 1 is "New", as the messages keep the order in which they were delivered. The server's
    // data is checked first, then the dot in the second row.
    EXPECT_FALSE(server.Player().inboxMessages[1].unread);
    EXPECT_FALSE(List().ItemAt({0, 1})->Find("Dot")->IsActive());

    GoBackTo("UIGameSelectionView");
    // No unread message is left, so the mark on the home screen has to be gone too.
    EXPECT_FALSE(Part("Unread")->IsActive());
}

TEST_F(InboxTest, ReadAllLeavesTheChoiceToTheServer) {
    InboxMessage important = Message("Important");
    // Still unread, but not to be read in bulk. With "Old" as its only neighbour there is nothing
    // for the button to do, so an unread message alone must not enable it.
    important.bulkReadable = false;
    Open({important, Message("Old", false)});
    EXPECT_FALSE(CanReadAll());
    GoBackTo("UIGameSelectionView");

    Open({important, Message("First"), Message("Second", true, "cup")});
    EXPECT_TRUE(CanReadAll());
    // Added on the server after the app's last poll, so the app doesn't know of "Third" when it
    // sends the request. Its row can appear without a dot only if the server chooses the messages
    // and the app takes over the result.
    server.EditPlayer([](Profile::Player& player) { player.inboxMessages.push_back(Message("Third")); });
    server.Inject(Fault::Stall(), {readAllCall, 1});
    Press("Read all");
    PlayUntilShown("UILoadingPopupView");
    server.Release();
    PlayUntilReady("UIInboxView");
    EXPECT_FALSE(CanReadAll());
    // The request must name no messages at all. A list of ids from the app would have left out
    // "Third".
    const std::string sent = server.Requests(readAllCall).back().body;
    EXPECT_TRUE(
        VEXA::Decode<Protocol::BulkReadInboxMessagesRequest>(VEXA::Encoding::Tiny, sent).inboxMessageIds.IsAbsent());
    // Four rows, although only three messages were opened. Row 0 is "Important" and keeps its dot,
    // while rows 1 to 3 have lost theirs.
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(List().ItemAt({0, i})->Find("Dot")->IsActive(), i == 0) << i;
}

TEST_F(InboxTest, CanBeReadAndLeftWithoutItsServer) {
    Open({Message("First"), Message("Second")});
    // From here on no request can succeed. Reading and going back must work all the same, whereas
    // "Read all" has to tell the player that it failed.
    server.SetListening(false);
    OpenMessage("First");
    finger.Tap(Part("Back"));
    PlayUntilReady("UIInboxView");

    Press("Read all");
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "The game's server doesn't answer. It may be switched off."));
    Press("OK");
    PlayUntilReady("UIInboxView");
    // "Second" was never opened and the bulk request failed, so there is still something to read
    // and the button stays enabled.
    EXPECT_TRUE(CanReadAll());
    GoBackTo("UIGameSelectionView");
    // Long enough for a late failure to show itself: no popup may turn up on the home screen
    // afterwards.
    Play(20);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
}

TEST_F(InboxTest, WaitsOnlySomeSecondsForASilentServer) {
    Open({Message("First"), Message("Second")});
    // No call is named and nothing is released later, so only the app's own time limits can end
    // the waits below: at most 7 seconds for Back and at most 11 for "Read all".
    server.Inject(Fault::Stall());
    OpenMessage("First");
    finger.Tap(Part("Back"));
    PlayUntilShown("UIInboxView", 7);
    Play(0.5);
    Press("Read all");
    PlayUntilShown("UIGenericPopupView", 11);
    Press("OK");
    PlayUntilReady("UIInboxView");
}

TEST_F(InboxTest, StrangeMessagesBreakNoLayoutAndTheScreenCanBeLeft) {
    std::string words, emoji;
    // Both texts grow in the same loop, but only the length of the first ends it. It gains 23
    // bytes a round in UTF-8, so each text is repeated 8,696 times.
    while (words.size() < 200'000)
        words += "Wörter über Wörter. ", emoji += "👩‍👩‍👧🇳🇿😀";
    std::vector<InboxMessage> messages{Message("Lost", true, "no such display"), Message("")};
    // Besides the two long texts there is one without any place to break a line, and one of bytes
    // that aren't valid UTF-8, as 0x80 can't begin a character.
    for (const std::string& text : {words, emoji, std::string(20'000, 'W'), std::string(20'000, '\x80')}) {
        InboxMessage& message = messages.emplace_back(Message(text));
        // The size is taken after the message was added, so the ids run from 3 to 6.
        message.inboxMessageId = std::to_string(messages.size()); // The server takes no long ones back.
        message.body = message.previewBody = message.bodyHeader = message.prizeDisplay = text;
        message.zentideEventId = message.prizeDrawId = "gone";
    }
    Open(messages);
    // Six messages were delivered, but the one whose display doesn't exist gets no row and isn't
    // counted. Row 0 is therefore the message with the empty title.
    EXPECT_TRUE(Has(Texts(), "Messages: 5"));
    for (int i = 0; i < 5; ++i) {
        const Ref<SceneObject> row = List().ItemAt({0, i});
        // However long a text is, it has to stay on one line and inside its row.
        for (const Ref<Text>& text : row->GetComponentsInChildren<Text>()) {
            const Rect place = ScreenRect(text->Object());
            EXPECT_TRUE(RectContains(*row, place.min) && RectContains(*row, place.Max())) << text->Object().Name();
            EXPECT_EQ(text->LineCount(), 1);
        }
        finger.Tap(row);
        PlayUntilReady("UIInboxMessageDetailsView");
        const Rect done = ScreenRect(*Part("Done"));
        // The y axis points up. The Done button must lie above the lower edge of the screen, and
        // the scroll view must end at or above the button's upper edge, so a long text can't push
        // the button away or cover it.
        EXPECT_GT(done.min.y, 0);
        const Ref<ScrollView> scroll = Part("Details")->GetComponentInChildren<ScrollView>();
        EXPECT_GE(ScreenRect(scroll->Object()).min.y, done.Max().y);
        // Row 0 has only a short body and nothing to scroll. In the others the drag must move the
        // text away from its top, which is position 1.
        if (i > 0) {
            finger.Drag(scroll, {0, 200});
            EXPECT_LT(scroll->NormalizedPosition(Vertical), 1) << i;
        }
        GoBackTo("UIInboxView");
    }
}

TEST_F(InboxTest, TheArrowsPassNoMessageAndScrollLongOnes) {
    std::vector<InboxMessage> messages;
    Words titles;
    // Adds the title to the expected way and uses it for the message at once, so titles "0" to
    // "29" stand in the order of the rows.
    for (int number = 0; number < 30; ++number)
        messages.push_back(Message(titles.emplace_back(std::to_string(number))));
    for (int i = 0; i < 1000; ++i)
        messages[0].body += " and on";
    // The same long body, but beginning with a link that the keys can select. Scrolling by keys
    // must work with and without one.
    messages[1].body = "<link=\"https://vexa.example/rules\">The rules</link>" + messages[0].body;
    Open(messages);
    Play(1);
    // Returns the titles that the selection passes, without repeats in a row. The 80 steps are
    // more than either way needs, so the selection reaches the end and stays there.
    const auto walk = [this](Key key) { // as quickly as a held key repeats
        Words way;
        for (int step = 0; step < 80; ++step) {
            keyboard.Press(key);
            const Ref<Text> title = EventSystem::Selected()->Object().GetComponentInChildren<Text>();
            // The new entry is added in the first half of the condition, then compared with the
            // one before it. At the end of the list "29" comes again and again but is kept once. A
            // control without a text is noted as "Back".
            if (way.push_back(title ? title->Content() : "Back"); way.size() > 1 && way.end()[-2] == way.back())
                way.pop_back();
        }
        return way;
    };
    EXPECT_EQ(walk(Key::Down), titles);
    std::ranges::reverse(titles);
    // The way up starts on "29", where the way down ended, so the first press already reaches
    // "28". After "0" follow the two buttons above the list.
    titles.erase(titles.begin());
    titles.insert(titles.end(), {"Read all", "Back"});
    EXPECT_EQ(walk(Key::Up), titles);

    for (const char* title : {"0", "1"}) {
        OpenMessage(title);
        Play(1);
        // Two presses should scroll by a little: the position must have left 1, the top, but stay
        // above 0.9. A jump to the end or to another control would miss that range.
        for (int line = 0; line < 2; ++line)
            keyboard.Press(Key::Down);
        Play(0.5);
        const float position = Part("Details")->GetComponentInChildren<ScrollView>()->NormalizedPosition(Vertical);
        EXPECT_TRUE(position > 0.9 && position < 1) << position;
        GoBackTo("UIInboxView");
    }
}

TEST_F(InboxTest, AMessageWithoutADisplayCanBeLeftToo) {
    // Shown directly from a model, because the list has no row for such a message. Back must lead
    // to the inbox even though the player didn't come from there.
    UI().ShowScreen<UIInboxMessageDetailsController>(
        std::make_shared<UIInboxMessageDetailsModel>(Message("Lost", false, "no such display")));
    PlayUntilReady("UIInboxMessageDetailsView");
    GoBackTo("UIInboxView");
}

TEST_F(InboxTest, AKindOfMessageWhoseRowsCannotBeMadeHidesNoOthers) {
    server.ChangeConfig([](Config::Data& data) { data.inboxDisplays["cup"].previewAssetId = "inbox/cup"; });
    Deliver({Message("Old"), Message("Cup", true, "cup"), Message("New")});
    // Deliver waits only for the player's messages. The rows also depend on the changed
    // configuration, so the list may not be opened before that has arrived too.
    PlayUntil([] { return ConfigManager::Active().inboxDisplays.at("cup").previewAssetId == "inbox/cup"; });
    UI().ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
    PlayUntilReady("UIInboxView");
    EXPECT_EQ(TakeErrors().size(), 1u);
    // The row that can't be made leaves its place empty, and it is reported once. "New" comes
    // after it and must still open.
    EXPECT_FALSE(List().ItemAt({0, 1}));
    OpenMessage("New");
    EXPECT_TRUE(Has(Texts(), "All about New"));
}

TEST_F(InboxTest, TheLinksOfAMessageOpenOnlyWebAddresses) {
    for (const std::string address : {"https://news.example/cup", "file:///etc/passwd", "javascript:alert(1)"}) {
        InboxMessage message = Message("Links", false);
        // The link is left open on purpose, as the markup closes it at the end. Its length makes
        // sure that a tap on the middle of the body meets it.
        message.body = "<link=\"" + address + "\">A link as long as half of the line";
        Open({message});
        OpenMessage("Links");
        // Empties the record of calls to the host, so that the next check sees only what the tap
        // has caused.
        host.TakeCalls();
        finger.Tap(Part("Body"));
        EXPECT_EQ(host.TakeCalls(), address.starts_with("https") ? Words{"OpenUrl|" + address} : Words()) << address;
        GoBackTo("UIInboxView");
        GoBackTo("UIGameSelectionView");
    }
}

// Replaces the set-up of the base class, so requests aren't recorded and no messages are
// delivered: the inbox holds what the server gives a new player. The edit has to be in place
// before Start, when that player is made.
class WelcomeTest : public InboxTest {
    void SetUp() override {
        server.EditNewPlayers([](Profile::Player& player) {
            player.basicInfo->name = "Noa";
            player.playerPreferences->enabledZTNotifications = true;
        });
        Start();
    }
};

TEST_F(WelcomeTest, ANewPlayerFindsMessagesAndTheirLinkOpensTheRules) {
    EXPECT_TRUE(Has(Texts(), "2")) << "the badge";
    finger.Tap(Part("Inbox"));
    PlayUntilReady("UIInboxView");
    OpenMessage("Keep one column free");
    Press("Done");
    PlayUntilReady("UIInboxView");
    OpenMessage("Welcome to Vexa");
    const Ref<Text> body = Part("Body")->GetComponent<Text>();
    host.TakeCalls();
    // The link is only a part of the text, so the tap is aimed at the first letter of "the rules"
    // and turned from the text's own coordinates into those of the screen.
    finger.Tap(LocalToScreen(body->Object(), {body->CaretAt(body->Content().find("the rules")).Center(), 0}));
    const Words opensRules{"OpenUrl|" + server.Origin() + "/rules"};
    EXPECT_EQ(host.TakeCalls(), opensRules);
    Play(1);
    for (const Key key : {Key::Up, Key::Down, Key::Enter}) // away from the link, and back
        keyboard.Press(key);
    // Taking the calls above emptied the record, so this one was made by Enter. The keys have to
    // return to the link and open the same address once.
    EXPECT_EQ(host.TakeCalls(), opensRules);
    GoBackTo("UIInboxView");
    GoBackTo("UIGameSelectionView");
    EXPECT_FALSE(Part("Unread")->IsActive());
}

TEST_F(InboxTest, TheAgeIsToldInWholeDays) {
    using std::chrono::hours;
    // Days are counted as full 24 hours, not by the calendar: 47 hours are one day, 48 are two. A
    // time in the future, such as 30 hours ahead, still counts as today, and thousands are
    // separated by a comma.
    const std::pair<hours, const char*> cases[] = {
        {hours(-30), "Today"},    {hours(23), "Today"},      {hours(24), "Yesterday"},
        {hours(47), "Yesterday"}, {hours(48), "2 days ago"}, {hours(24'000), "1,000 days ago"},
    };
    InboxMessage message;
    // A message without a timestamp shows no age at all.
    EXPECT_EQ(TemplateInboxMessageView::GetDateAgeText(message), "");
    for (const auto& [age, text] : cases) {
        message.timestamp = Config::FromDateTime(clock.Utc() - age);
        EXPECT_EQ(TemplateInboxMessageView::GetDateAgeText(message), text);
    }
}

// The form

class PrizeClaimTest : public InboxTest {
protected:
    void OpenForm() {
        // Already read, so that opening it sends no read request. The draw's id must turn up again
        // in the last field of the ticket.
        InboxMessage message = Message("Prize", false, "prize");
        message.prizeDrawId = "top-10";
        Open({message});
        OpenMessage("Prize");
    }
    // Scrolls the field into view and waits, or the tap could miss it. Selecting the old text
    // first makes the new one replace it. Going to another field also finishes the one before,
    // which is when a wrong address gets its marks.
    void Type(const std::string& field, const std::string& text) {
        const Ref<InputField> input = Part(field + "/Input")->GetComponent<InputField>();
        Part("Form")->GetComponentInChildren<ScrollView>()->Reveal(input->Object());
        Play(0.5);
        finger.Tap(input);
        keyboard.Press({Key::LeftControl, Key('a')});
        keyboard.Type(text);
    }
    /// What the help desk has got.
    std::vector<std::tuple<std::string>> Tickets() const {
        // Reads the server's stored tickets directly from its database, one row for each, so a
        // ticket counts even if its answer never reached the app.
        return Local::Database(host.facts.persistentFolder / "server/vexa.db", Local::Tables)
            .Rows<std::string>("SELECT request FROM tickets");
    }
    /// The marks that show, and whether the form can be sent.
    Words State() const {
        // The order is fixed: the marks of Email, those of PayPal, then Send. Expected lists have
        // to keep to it.
        Words state;
        for (const std::string field : {"Email/", "PayPal/"})
            for (const std::string mark : {"Right", "Stroke", "Wrong"})
                if (Part(field + mark)->IsActive())
                    state.push_back(field + mark);
        if (Part("Send")->IsActive())
            state.push_back("Send");
        return state;
    }
};

TEST_F(PrizeClaimTest, TheHelpDeskGetsTwoAddressesAndAFailureKeepsThem) {
    OpenForm();
    EXPECT_EQ(State(), Words());
    Type("Email", "");
    Type("PayPal", "");
    EXPECT_EQ(State(), Words()) << "nothing is wrong with an empty field";
    Type("Email", "tess@mail");
    EXPECT_EQ(State(), Words()) << "it isn't wrong before it is finished";
    Type("PayPal", "pay@mail.example");
    EXPECT_EQ(State(), (Words{"Email/Stroke", "Email/Wrong", "PayPal/Right"}));
    // Enter in the PayPal field leads back to the unfinished Email field and a second Enter stays
    // there, so both pieces are added to the old text: "tess@mail" becomes "tess@mail-er".
    for (const char* more : {"-", "er"}) {
        keyboard.Press(Key::Enter);
        keyboard.Type(more);
    }
    Play(0.5);
    EXPECT_EQ(Views(), Words{"UIInboxMessageDetailsView"}) << "nothing is sent yet";
    EXPECT_EQ(Part("Email/Input")->GetComponent<InputField>()->Value(), "tess@mail-er") << "which isn't complete yet";
    Type("Email", "tess@mail.example");
    EXPECT_EQ(State(), (Words{"Email/Right", "PayPal/Right", "Send"}));

    // Only the first request fails. The addresses must survive it, and the message must not count
    // as completed, so that the same form can be sent again.
    server.Inject(Fault::Status(503), {helpDeskCall, 1});
    keyboard.Press(Key::Enter); // goes on to the last field
    keyboard.Press(Key::Enter);
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "Trouble Submitting Form"));
    Press("OK");
    PlayUntilOnly("UIInboxMessageDetailsView");
    EXPECT_FALSE(server.Player().inboxMessages[0].formCompleted.value_or(false));
    EXPECT_EQ(State(), (Words{"Email/Right", "PayPal/Right", "Send"}));

    Press("Send");
    PlayUntil([] { return Part("Thanks")->IsActive(); });
    PlayUntilOnly("UIInboxMessageDetailsView");
    EXPECT_FALSE(Part("Form")->IsActive());
    // The thanks may appear before the server has noted the completed form, so this is waited for
    // and not checked at once.
    PlayUntil([&] { return server.Player().inboxMessages[0].formCompleted.value_or(false); });

    const auto tickets = Tickets();
    // The failed attempt has left no ticket. The lines below need the first entry, hence ASSERT.
    ASSERT_EQ(tickets.size(), 1u);
    const auto& [sent] = tickets[0];
    // Compares the raw text, because parsing would lose the order and spacing of the members that
    // are expected here.
    EXPECT_TRUE(sent.starts_with(
        R"({"request": {"requester":{"name":"Tess","email":"tess@mail.example"},"subject":"Cash Prize Form Submission",)"
        R"("type":"task","ticket_form_id":1,"comment":{"body":"Hello, this is the start of my form submission!"},)"
        R"("custom_fields":[{"id":2,"value":")"))
        << sent;
    const nlohmann::json fields = nlohmann::json::parse(sent)["request"]["custom_fields"];
    ASSERT_EQ(fields.size(), 13u);
    EXPECT_EQ(fields[10]["value"], "pay@mail.example");
    EXPECT_TRUE(fields[11]["value"].is_null());
    EXPECT_EQ(fields[12]["value"], "top-10");

    GoBackTo("UIInboxView");
    OpenMessage("Prize");
    EXPECT_TRUE(Part("Thanks")->IsActive());
}

TEST_F(PrizeClaimTest, APrizeIsClaimedOnceThoughAllAnswersAreLate) {
    OpenForm();
    // The call that completes the form stays unanswered until the faults are cleared, but only the
    // first ticket request is held. The second attempt can therefore succeed while the message is
    // still not marked as completed.
    server.Inject(Fault::Stall(), {formCall});
    server.Inject(Fault::Stall(), {helpDeskCall, 1});
    Type("Email", "tess@mail.example");
    Type("PayPal", "tess@mail.example");
    Press("Send");
    PlayUntilShown("UIGenericPopupView", 12);
    EXPECT_TRUE(Has(Texts(), "Trouble Submitting Form"));
    Press("OK");
    PlayUntilOnly("UIInboxMessageDetailsView");
    Press("Send");
    PlayUntil([] { return Part("Thanks")->IsActive(); });
    // A stalled request has been handled already and only its answer is held. The second attempt
    // must not add another ticket.
    EXPECT_EQ(Tickets().size(), 1u) << "the first one has arrived all the same";

    PlayUntilOnly("UIInboxMessageDetailsView");
    GoBackTo("UIInboxView");
    OpenMessage("Prize");
    EXPECT_TRUE(Part("Thanks")->IsActive());
    // Cleared before the release, or a new attempt to complete the form would be stalled again.
    // The last wait looks at the app's own player, not the server's.
    server.ClearFaults();
    server.Release();
    PlayUntil([] { return ProfileManager::Player()->inboxMessages[0].formCompleted.value_or(false); });
}

TEST_F(PrizeClaimTest, WithoutAHelpDeskTheFormSaysThatItCannotBeSent) {
    deployment.helpDesk.POST_URL.clear();
    OpenForm();
    EXPECT_TRUE(Part("NoHelpDesk")->IsActive());
    Type("Email", "tess@mail.example");
    Type("PayPal", "tess@mail.example");
    // Both addresses are right, yet Send is missing: without an address for the help desk the form
    // can't be offered for sending.
    EXPECT_EQ(State(), (Words{"Email/Right", "PayPal/Right"}));
}

TEST_F(PrizeClaimTest, AResetDuringTheRequestLeavesNoPopupBehind) {
    OpenForm();
    Type("Email", "tess@mail.example");
    Type("PayPal", "tess@mail.example");
    server.Inject(Fault::Stall(), {helpDeskCall, 1});
    Press("Send");
    PlayUntilShown("UILoadingPopupView");
    App().ResetApp();
    PlayUntilOnly("UIGameSelectionView");
    // The answer now reaches an app that has been reset since the request. It must open nothing
    // over the home screen.
    server.Release();
    Play(1);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
}

// The functions for texts

TEST(EmailAddress, IsWhatThePatternAccepts) {
    const std::regex pattern(R"(^([a-zA-Z0-9_'+*$%\^&!\.\-])+\@(([a-zA-Z0-9\-])+\.)+([a-zA-Z0-9:]{2,4})+$)");
    // ASSERT leaves only this lambda, so the loops go on to the next text after a mismatch.
    const auto compare = [&](const std::string& text) {
        ASSERT_EQ(IsEmailAddress(text), std::regex_match(text, pattern)) << text;
    };
    // All short texts of these characters, alone and after the beginning of an address.
    constexpr std::string_view characters = "a@.:- ";
    // The list grows while it is read, shortest texts first, and stops at the first one of four
    // characters. With six characters that makes 1 + 6 + 36 + 216 + 1,296 = 1,555 texts.
    std::vector<std::string> texts{""};
    for (std::size_t i = 0; texts[i].size() < 4; ++i)
        for (const char c : characters)
            texts.push_back(texts[i] + c);
    for (const std::string& text : texts)
        for (const char* beginning : {"", "a@a", "a@a.a"})
            compare(beginning + text);
    // Puts each byte except zero into the name, the domain and the ending in turn.
    for (int code = 1; code < 256; ++code)
        for (const char* around : {"a?a@a.aa", "a@a?a.aa", "a@a.a?a"}) {
            std::string text = around;
            text[text.find('?')] = char(code);
            compare(text);
        }
    // Only the final space makes this wrong, so the whole text has to be looked through. It isn't
    // compared with the pattern, as std::regex may run out of stack on two million characters.
    EXPECT_FALSE(IsEmailAddress("a@" + std::string(1'000'000, 'a') + "." + std::string(1'000'000, 'a') + " "));
}

TEST(MessageMarkup, KeepsOnlyItsOwnTagsAndClosesThem) {
    // A "<" that begins no known tag becomes "<lt>", and so does one of a closing tag with nothing
    // to close; ">" stays. Tags still open are closed at the end, the bold one first even if it
    // was opened first.
    const std::pair<const char*, const char*> cases[] = {
        {"a <b>b</b><br>c", "a <b>b</b><br>c"},
        {"<b>a <link=\"x\">b", "<b>a <link=\"x\">b</b></link>"},
        {"</b>a</link>", "<lt>/b>a<lt>/link>"},
        {"<color=sun>a</color> <lt>", "<lt>color=sun>a<lt>/color> <lt>lt>"},
        {"1 < 2 > 1 <", "1 <lt> 2 > 1 <lt>"},
        {"<<b>>", "<lt><b>></b>"},
        {"", ""},
    };
    for (const auto& [body, markup] : cases)
        EXPECT_EQ(MessageMarkup(body), markup) << body;
}

} // namespace
} // namespace Quarrow::Vexa
