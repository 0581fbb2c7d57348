// Every fault of the network and of the backend: what the player sees, what the server gets, and how the game goes on.
#include "backend/ConfigManager.h"
#include "backend/requests/NetworkStatusManager.h"
#include "protocol/protocol_auth.h"
#include "protocol/protocol_game.h"
#include "runtime/core/Time.h"
#include "runtime/device/Lifecycle.h"
#include "tests/support/game/BackendTest.h"

#include <set>

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Local::Fault;
using Protocol::ErrorButtonAction;
using Protocol::ErrorReason;
using Strings = std::vector<std::string>;

// Title, message and button, in the order in which Texts() gives them. The table's test also
// compares a row's popup with these constants to decide how the game has to go on, so their texts
// must stay different.
const Strings retryPopup{"Trouble Connecting To Server", "The game's server doesn't answer. It may be switched off.",
                         "RETRY"};
const Strings restartPopup{"Oops", "Something went wrong", "Restart"};
const Strings maintenancePopup{"Maintenance Mode", "Server under maintenance. Please come back later.", "Quit"};
// These texts come from the server: Popup() below puts them into the error, and the game has to
// show them unchanged.
const Strings serversPopup{"Too old", "Get the new version.", "Update"};
const Strings noPopup;

// An empty fault stands for a server that doesn't listen at all. Break() understands it so, and
// the server then gets no attempt.
const std::optional<Fault> refusedConnection;

Fault Refusal(ErrorReason reason) {
    return Fault::Refusal(reason, "as the test wants");
}

// Repeats one and the same button as often as asked. The game shows the server's popup with one
// button; with two it falls back to the restart popup.
Fault Popup(int buttons, ErrorButtonAction action = ErrorButtonAction::Retry, const std::string& url = {}) {
    Protocol::ErrorButton button(serversPopup[2], action);
    button.url = url;
    Protocol::Error error(ErrorReason::ErrorPopup, "");
    error.errorPopup.emplace(serversPopup[0], serversPopup[1], std::vector(buttons, button));
    return Fault::Refusal(error);
}

Fault NewConfigWithoutVersion() {
    // Alters a reply that is otherwise sound. The address differs from the one in use, so the
    // version is needed, and "2b" is no number.
    return Fault::Change([](Local::Reply& reply) {
        reply.headers["X-VORN-CURRENT-CONFIG-URL"] = "http://127.0.0.1:1/config.bin";
        reply.headers["X-VORN-CURRENT-CONFIG-VERSION"] = "2b";
    });
}

// The session in this reply can be used, but the player beside it is a default one without
// contents, so the sign-in has to fail.
Fault SessionWithoutProfile() {
    return Fault::Body(Encode(VEXA::Encoding::Tiny, Protocol::Auth::AuthResponse("t", "g1", 0), Profile::Player()));
}

/// The four ways in which calls are queued.
enum Call { Plain, WithErrors, Muted, SignIn };

// One fault, met by one kind of call. The expectations follow from each other: the popup decides
// which button is pressed and whether the call is repeated, dropped or answered with a failure.
struct Row {
    const char* name;
    // Also the index into the fixture's list of paths, so the order of the enumeration matters.
    Call call;
    std::optional<Fault> fault; // until the player has answered
    // 3 if the game tries again by itself, 1 if the answer is final at once, and 0 if the
    // connection is refused, since the server then sees nothing of the three tries.
    std::size_t attempts;       // that the server gets
    Strings popup;
    // Empty if no report is expected, as for maintenance and for faults of the sign-in.
    std::string reason{}; // that analytics hears
    Strings opened{};     // by the popup's button
};

void PrintTo(const Row& row, std::ostream* out) {
    *out << row.name;
}

// To read a row, take "Stall": the server gets the call three times, analytics hears "Timeout"
// once, and the retry popup appears. After RETRY the fourth attempt succeeds. The same fault on a
// muted call shows no popup, and its caller hears of the failure instead. A fault that is fatal
// for the session, such as RefreshSession, shows the restart popup even for a muted call.
const Row rows[] = {
    {"RefusedConnection", Plain, refusedConnection, 0, retryPopup, "NetworkCommunication"},
    {"Stall", Plain, Fault::Stall(), 3, retryPopup, "Timeout"},
    {"CutOff", Plain, Fault::CutOff(), 3, retryPopup, "NetworkCommunication"},
    {"BadGateway", Plain, Fault::Status(502, "<html>"), 3, retryPopup, "NetworkCommunication"},
    {"PageOfAHotspot", Plain, Fault::Status(200, "<html>"), 3, retryPopup, "NetworkCommunication"},
    {"BrokenBody", Plain, Fault::BrokenBody(), 3, restartPopup, "Unknown"},
    {"UnknownContentType", Plain, Fault::Header("Content-Type", "text/html"), 3, restartPopup, "Unknown"},
    {"UnreadableConfigVersion", Plain, NewConfigWithoutVersion(), 3, restartPopup, "Unknown"},

    {"Unknown", Plain, Refusal(ErrorReason::Unknown), 3, restartPopup, "Unknown"},
    {"Recoverable", Plain, Refusal(ErrorReason::Recoverable), 3, retryPopup, "Recoverable"},
    {"NetworkCommunication", Plain, Refusal(ErrorReason::NetworkCommunication), 3, retryPopup, "NetworkCommunication"},
    {"Timeout", Plain, Refusal(ErrorReason::Timeout), 3, retryPopup, "Timeout"},
    {"ReasonWithoutName", Plain, Refusal(ErrorReason{999}), 3, retryPopup, "999"},
    {"RefreshSession", Plain, Refusal(ErrorReason::RefreshSession), 1, restartPopup, "RefreshSession"},
    {"RequestSpecific", Plain, Refusal(ErrorReason::RequestSpecific), 3, restartPopup, "RequestSpecific"},
    {"PlayerBanned", Plain, Refusal(ErrorReason::PlayerBanned), 1, restartPopup, "PlayerBanned"},

    {"PopupWithRetryButton", Plain, Popup(1, ErrorButtonAction::Retry, "https://vexa.example"), 1, serversPopup,
     "ErrorPopup"},
    {"PopupWithUrl", Plain, Popup(1, ErrorButtonAction::OpenUrl, "https://vexa.example/new"), 1, serversPopup,
     "ErrorPopup", Strings{"OpenUrl|https://vexa.example/new"}},
    {"PopupWithFileUrl", Plain, Popup(1, ErrorButtonAction::OpenUrl, "file:///bin/sh"), 1, serversPopup, "ErrorPopup"},
    {"PopupWithTwoButtons", Plain, Popup(2), 1, restartPopup, "ErrorPopup"},
    {"PopupMissing", Plain, Refusal(ErrorReason::ErrorPopup), 1, restartPopup, "ErrorPopup"},

    {"Maintenance", Plain, Fault::Maintenance(R"({"title":"Closed","description":"Back at six.","action":"Bye"})"), 1,
     Strings{"Closed", "Back at six.", "Bye"}},
    {"MaintenanceWithoutBody", Plain, Fault::Maintenance(""), 1, maintenancePopup},

    {"RecoverableWithErrors", WithErrors, Refusal(ErrorReason::Recoverable), 3, retryPopup, "Recoverable"},
    {"RequestSpecificWithErrors", WithErrors, Refusal(ErrorReason::RequestSpecific), 3, noPopup, "RequestSpecific"},
    {"PlayerBannedWithErrors", WithErrors, Refusal(ErrorReason::PlayerBanned), 1, noPopup, "PlayerBanned"},

    {"MutedRefusedConnection", Muted, refusedConnection, 0, noPopup, "NetworkCommunication"},
    {"MutedStall", Muted, Fault::Stall(), 3, noPopup, "Timeout"},
    {"MutedBrokenBody", Muted, Fault::BrokenBody(), 3, noPopup, "Unknown"},
    {"MutedPopup", Muted, Popup(1), 1, noPopup, "ErrorPopup"},
    {"MutedRefreshSession", Muted, Refusal(ErrorReason::RefreshSession), 1, restartPopup, "RefreshSession"},
    {"MutedPlayerBanned", Muted, Refusal(ErrorReason::PlayerBanned), 1, restartPopup, "PlayerBanned"},
    {"MutedMaintenance", Muted, Fault::Maintenance("{}"), 1, maintenancePopup},

    {"SignInRefusedConnection", SignIn, refusedConnection, 0, retryPopup},
    {"SignInStall", SignIn, Fault::Stall(), 3, retryPopup},
    {"SignInBrokenBody", SignIn, Fault::BrokenBody(), 3, restartPopup},
    {"SignInWithoutConfig", SignIn, Fault::Header("X-VORN-CURRENT-CONFIG-URL", std::nullopt), 3, restartPopup},
    {"SignInWithoutProfile", SignIn, SessionWithoutProfile(), 3, restartPopup},
    {"SignInRefreshSession", SignIn, Refusal(ErrorReason::RefreshSession), 1, retryPopup},
    {"SignInRenewSessionToken", SignIn, Refusal(ErrorReason::RenewSessionToken), 1, retryPopup},
    {"SignInPlayerBanned", SignIn, Refusal(ErrorReason::PlayerBanned), 1, restartPopup},
    {"SignInPopup", SignIn, Popup(1), 1, serversPopup},
    {"SignInMaintenance", SignIn, Fault::Maintenance("<html>"), 1, maintenancePopup},
};

class FaultTest : public BackendTest {
protected:
    // A fault meets just the calls to this path, again and again until Mend(). A refused
    // connection meets each path, since the server stops listening as a whole.
    void Break(const std::optional<Fault>& fault, const char* path) {
        if (fault)
            server.Inject(*fault, {path});
        else
            server.SetListening(false);
    }
    // Undoes both kinds of Break(). The faults go first, so that no new request stalls, and then
    // the replies that are still held are let go.
    void Mend() {
        server.ClearFaults();
        server.Release();
        server.SetListening(true);
    }

    // The kinds differ in what the caller can hear. Plain has a callback for success alone,
    // WithErrors has another one for failure, Muted gets a null reply on failure, and SignIn
    // starts the game and hears nothing.
    void Make(Call call) {
        if (call == Plain)
            Connection().RequestCompleteInboxForm("news", [this] { Hear("success"); });
        else if (call == WithErrors)
            Connection().RequestChangeName(
                "Mo", [this] { Hear("success"); }, {}, [this](ErrorReason) { Hear("failure"); });
        else if (call == Muted)
            Connection().RequestAddSoloGameResult("game-1", 700, 2, Time::ServerUtc(),
                                                  [this](auto* reply) { Hear(reply ? "success" : "failure"); });
        else
            Launch();
    }
    void Hear(const char* answer) { answers.emplace_back(answer); }

    /// It stays the only one, however long the player looks at it.
    void ExpectPopup(const Strings& texts) {
        // Plays on after the popup has come, so that a second one from another failed attempt
        // would be counted. The comparison of the texts is exact, so no other view may show a
        // text.
        PlayUntilShown("UIGenericPopupView");
        Wait(8);
        EXPECT_EQ(std::ranges::count(Views(), "UIGenericPopupView"), 1);
        EXPECT_EQ(Texts(), texts);
    }
    void ExpectHome() {
        PlayUntilIdleAtHome();
        Wait(1);
        EXPECT_EQ(Views(), Strings{"UIGameSelectionView"});
    }
    void ExpectRestartToHome(const std::function<void()>& cause) {
        // The reference turns false once the old manager is destroyed. It has to be taken before
        // the cause, and waited for before the home screen is checked, or the home screen of the
        // old game could pass for that of the new one.
        const Ref<AppManager> old = AppManager::Instance();
        cause();
        PlayUntil([&] { return !old; });
        ExpectHome();
    }

    /// The server can tell that they are one call.
    void ExpectAttemptsOfOneCall(const char* path, std::size_t count) {
        // Attempts of one call share their RequestID. At most one different id is allowed rather
        // than exactly one, because a refused connection leaves none.
        const Strings ids = Sent("RequestID", path);
        EXPECT_EQ(ids.size(), count);
        EXPECT_LE(std::set(ids.begin(), ids.end()).size(), 1u);
    }

    Strings answers; // that the caller has heard
};

// Runs one row: SetUp brings the game to the point where the fault can strike, and the test then
// ends in one of the expectations below, according to the row's popup.
class FaultTable : public FaultTest, public testing::WithParamInterface<Row> {
protected:
    void SetUp() override {
        // A sign-in must fail during the start itself, so the game isn't started here; Make() does
        // that. The new player gets a name and a preference beforehand, since ExpectHome() allows
        // no view beside the home screen.
        if (row.call == SignIn) {
            server.EditNewPlayers([](Profile::Player& player) {
                player.basicInfo->name = "Tess";
                player.playerPreferences->enabledZTNotifications = true;
            });
            // Has to come before the launch, so that the first sign-in is counted.
            server.RecordRequests();
        } else {
            StartIdle();
        }
    }

    void ExpectReport() {
        // One report for the whole call, not one for each attempt. It begins with address and
        // reason, as in "<server><path>|Timeout|".
        ASSERT_EQ(networkErrors.size(), row.reason.empty() ? 0u : 1u);
        for (const std::string& error : networkErrors)
            EXPECT_TRUE(error.starts_with(server.ServerUrl() + path + "|" + row.reason + "|")) << error;
    }

    // The player's retry continues the same call: it keeps the RequestID and adds one attempt.
    void ExpectRetry() {
        Press("RETRY");
        ExpectHome();
        ExpectAttemptsOfOneCall(path, row.attempts + 1);
        // The header counts from 0, so after three attempts the fourth says 3. With a refused
        // connection the server has seen none of them, but the game has counted its three tries,
        // so it says 3 as well. A sign-in refused at once says 1.
        EXPECT_EQ(Sent("X-VORN-RETRY", path).back(), std::to_string(row.fault ? row.attempts : 3));
        // A sign-in has no callback, so reaching the home screen is its only sign of success.
        EXPECT_EQ(answers, row.call == SignIn ? Strings() : Strings{"success"});
    }

    void ExpectRestart() {
        EXPECT_TRUE(Queue().HasFatalError());
        ExpectRestartToHome([&] { Press("Restart"); });
        // The failed call isn't sent again after the restart. A sign-in is the exception, as the
        // new start makes one of its own.
        EXPECT_EQ(server.Requests(path).size(), row.attempts + (row.call == SignIn));
        EXPECT_EQ(answers, Strings());
    }

    void ExpectQuit() {
        // Empties the record, so that only calls made after the button is pressed are compared.
        host.TakeCalls();
        Press(row.popup.back());
        PlayUntil(Lifecycle::HasQuit);
        Strings calls = host.TakeCalls();
        // What is left are the addresses that were opened. A "file:" address isn't, nor is one on
        // a Retry button: in both cases the game just quits.
        std::erase_if(calls, [](const std::string& call) { return !call.starts_with("OpenUrl"); });
        EXPECT_EQ(calls, row.opened);
        EXPECT_EQ(answers, Strings());
    }

    const Row& row = GetParam();
    // In the order of Call. It reads row, so it has to be declared after it.
    const char* path = std::array{formPath, namePath, soloPath, signInPath}[row.call];
};

TEST_P(FaultTable, ShowsItsPopupAndLeadsOn) {
    // The fault is in place before the call is made and stays until the popup has been checked.
    // The game can therefore only go on after Mend(), through the player's answer.
    Break(row.fault, path);
    Make(row.call);
    if (row.popup == noPopup) {
        PlayUntil([&] { return !answers.empty(); });
    } else {
        // Queues another call behind the failed one. If it didn't wait, its path would turn up in
        // the comparison of Paths() below.
        if (row.call != SignIn)
            Poll(); // it has to wait
        ExpectPopup(row.popup);
    }
    EXPECT_EQ(Paths(), Strings(row.attempts, path));
    ExpectAttemptsOfOneCall(path, row.attempts);
    ExpectReport();

    Mend();
    if (row.popup == noPopup) {
        ExpectHome();
        EXPECT_EQ(answers, Strings{"failure"});
        // The caller has been told of the failure, so the call is over and isn't sent again now
        // that the server is well.
        EXPECT_EQ(server.Requests(path).size(), row.attempts);
    } else if (row.popup == retryPopup) {
        ExpectRetry();
    } else if (row.popup == restartPopup) {
        ExpectRestart();
    } else {
        ExpectQuit();
    }
}

// The names of the tests come from PrintTo, so each row needs a name of its own, made of letters
// and digits.
INSTANTIATE_TEST_SUITE_P(, FaultTable, testing::ValuesIn(rows), testing::PrintToStringParamName());

TEST_F(FaultTest, AGameOfAnotherVersionIsToldWhatToDo) {
    server.RecordRequests();
    // Makes the game differ from the server by one build. This has to happen before the launch, as
    // the sign-in is where the server can refuse it. One request is enough, because trying again
    // wouldn't change the versions.
    ++host.facts.app.buildNumber;
    Launch();
    ExpectPopup(
        {"Different versions",
         "This server and your game are of different versions. Get the newest Vexa on both machines, and start the "
         "server again.",
         "Quit"});
    EXPECT_EQ(Paths(), Strings{signInPath});
    Press("Quit");
    PlayUntil(Lifecycle::HasQuit);
}

TEST_F(FaultTest, AResultWhoseRepliesAreLostCountsOnce) {
    StartIdle();
    // Each fault is used up by one request: the first reply is cut off, the second is held back,
    // and the third attempt gets through. The common RequestID lets the server see that it is the
    // same result.
    server.Inject(Fault::CutOff(), {soloPath, 1});
    server.Inject(Fault::Stall(), {soloPath, 1});
    Make(Muted);
    PlayUntil([&] { return !answers.empty(); });
    // The held reply comes after the call has been answered, and must not be heard or counted a
    // second time.
    server.Release();
    ExpectHome();
    ExpectAttemptsOfOneCall(soloPath, 3);
    EXPECT_EQ(answers, Strings{"success"});
    EXPECT_EQ(server.Player().analyticsInfo->soloGameCount, 1);
    EXPECT_EQ(Player().analyticsInfo->soloGameCount, 1);
}

TEST_F(FaultTest, AMutedCallDoesNotStandBehindOneThatWaitsForThePlayer) {
    StartIdle();
    Break(Fault::Status(502), formPath);
    Make(Plain);
    // Waits behind the failed call, and so isn't sent before the player has pressed RETRY.
    Make(WithErrors);
    ExpectPopup(retryPopup);
    // The muted call gets past the open popup, in the second round even with a renewal of the
    // session on its way.
    for (const bool isExpired : {false, true}) {
        if (isExpired)
            server.ExpireSessions();
        Make(Muted);
        PlayUntil([&] { return !answers.empty(); });
        EXPECT_EQ(std::exchange(answers, {}), Strings{"success"});
    }
    // Three attempts of the blocked call, one muted call with a good session, then the muted call
    // that is refused, the sign-in, and the muted call again. namePath is missing, since that call
    // still waits.
    EXPECT_EQ(Paths(), (Strings{formPath, formPath, formPath, soloPath, soloPath, signInPath, soloPath}));

    Mend();
    Press("RETRY");
    ExpectHome();
    EXPECT_EQ(answers, (Strings{"success", "success"}));
}

// Sessions

TEST_F(FaultTest, AnExpiredSessionIsRenewedUnseenAndTheOrderOfCallsHolds) {
    StartIdle();
    // The second round shows that a renewed session can be renewed again.
    for (int round = 0; round < 2; ++round) {
        const std::string oldToken = Queue().ActiveSession()->sessionToken;
        server.ExpireSessions();
        server.RecordRequests();
        Make(Plain);
        Make(WithErrors);
        PlayUntil([&] { return answers.size() == 2; });

        const std::string newToken = Queue().ActiveSession()->sessionToken;
        // The call that was refused is repeated before the next one is sent, so the order in which
        // they were made holds.
        EXPECT_EQ(Paths(), (Strings{formPath, signInPath, formPath, namePath}));
        EXPECT_EQ(Sent("Authorization", formPath), (Strings{"Bearer " + oldToken, "Bearer " + newToken}));
        // The repetition after a renewal is a new request with an id of its own, not a further
        // attempt. It therefore starts at 0 again, unlike the attempts after a network fault.
        EXPECT_EQ(Sent("X-VORN-RETRY", formPath), (Strings{"0", "0"}));
        EXPECT_NE(Sent("RequestID", formPath).front(), Sent("RequestID", formPath).back());
        EXPECT_EQ(Queue().PreviousActiveSession()->sessionToken, oldToken);
        EXPECT_EQ(ThriftServer::GetCachedSessionToken(), newToken);
        EXPECT_EQ(std::exchange(answers, {}), (Strings{"success", "success"}));
        EXPECT_EQ(Views(), Strings{"UIGameSelectionView"});
    }
}

TEST_F(FaultTest, ASessionThatIsRefusedAgainAfterItsRenewalLeadsToTheRestart) {
    StartIdle();
    // The sign-in still works, so the renewal succeeds, but the call is refused with the new
    // session too. A second renewal would go round in circles; the game stops after one, and shows
    // the popup though the call is muted.
    Break(Refusal(ErrorReason::RenewSessionToken), soloPath);
    Make(Muted);
    ExpectPopup(restartPopup);
    EXPECT_EQ(Paths(), (Strings{soloPath, signInPath, soloPath}));
    ExpectRestartToHome([&] { Press("Restart"); });
}

TEST_F(FaultTest, ARenewalThatIsRefusedAsksThePlayerAndDoesNotHammerTheServer) {
    StartIdle();
    server.ExpireSessions();
    Break(Refusal(ErrorReason::RefreshSession), signInPath);
    Make(Plain);
    ExpectPopup(retryPopup);
    EXPECT_FALSE(Queue().IsAuthenticated());

    Press("RETRY");
    // Waits until the first popup is gone. Otherwise the next check could find that one and prove
    // nothing about the retry.
    PlayUntil([&] { return Views().size() == 1; });
    ExpectPopup(retryPopup);
    // A bound, not an exact number: the refused sign-in may be repeated a few times, but not
    // without end.
    EXPECT_LE(server.Requests(signInPath).size(), 5u);

    Mend();
    Press("RETRY");
    ExpectHome();
    // The call that began all this has waited through both popups and is sent once the sign-in
    // works.
    EXPECT_EQ(answers, Strings{"success"});
}

// Restarts

struct Moment {
    const char* name;
    // Runs in the idle game, before the calls are made.
    std::function<void(Local::LocalServer&)> prepare;
    // Asked again while the game plays, until it is true; then the restart strikes.
    std::function<bool(Local::LocalServer&)> hasCome;
};

void PrintTo(const Moment& moment, std::ostream* out) {
    *out << moment.name;
}

// The points at which a call can be caught by a restart. Stalls hold the game at such a point
// until Mend(), so that the moment doesn't depend on timing. "WhileEncoding" comes at once, before
// the game has had time to play on after the calls.
const Moment moments[] = {
    {"WhileEncoding", [](auto&) {}, [](auto&) { return true; }},
    {"WhileAReplyIsAwaited", [](auto& server) { server.Inject(Fault::Stall()); },
     [](auto& server) { return server.HeldReplies() == 1; }},
    {"BetweenAttempts", [](auto& server) { server.Inject(Fault::Status(500)); },
     [](auto& server) { return server.Requests().size() == 2; }},
    {"BehindTheRetryPopup", [](auto& server) { server.Inject(Fault::Status(500)); },
     [](auto&) { return NetworkStatusManager::Instance().IsDisconnected(); }},
    {"DuringARenewal",
     [](auto& server) {
         // The call is refused for its expired session, and only the sign-in that follows is
         // stalled.
         server.ExpireSessions();
         server.Inject(Fault::Stall(), {"authenticate/auth"});
     },
     [](auto& server) { return server.HeldReplies() == 1; }},
    {"DuringTheDownloadOfAConfiguration",
     [](auto& server) {
         // Makes a new version, so the game has to fetch it; the stall meets just that download.
         server.ChangeConfig();
         server.Inject(Fault::Stall(), {Local::ConfigPath});
     },
     [](auto& server) { return server.HeldReplies() == 1; }},
};

class RestartTable : public FaultTest, public testing::WithParamInterface<Moment> {};

TEST_P(RestartTable, DropsTheCallsAndLeavesOnePopupForTheNextFailure) {
    StartIdle();
    GetParam().prepare(server);
    Make(Plain);
    Make(WithErrors);
    PlayUntil([&] { return GetParam().hasCome(server); });
    // Depends on the moment, from no request to several, so it is counted here and compared after
    // the restart.
    const std::size_t sent = server.Requests(formPath).size();

    // The server is mended only after the restart has begun. Replies held until then arrive for
    // calls that the old game made, and must not reach their callers.
    ExpectRestartToHome([&] {
        App().RestartApp();
        Frame();
        Mend();
    });
    EXPECT_EQ(answers, Strings());
    EXPECT_EQ(server.Requests(formPath).size(), sent);
    // The second call was still behind the first when the restart came, and is dropped unsent.
    EXPECT_EQ(server.Requests(namePath).size(), 0u);
    // Holds even if the restart broke off the download of a configuration: the new start gets the
    // current one.
    EXPECT_EQ(ConfigManager::Version(), server.ConfigVersion());

    // A fresh failure in the new game. ExpectPopup() wants exactly one popup, so anything left
    // over from the old game that still reacted to failures would be noticed.
    Break(refusedConnection, formPath);
    Make(Plain);
    ExpectPopup(retryPopup);
    Mend();
    Press("RETRY");
    ExpectHome();
    EXPECT_EQ(answers, Strings{"success"});
}

INSTANTIATE_TEST_SUITE_P(, RestartTable, testing::ValuesIn(moments), testing::PrintToStringParamName());

} // namespace
} // namespace Quarrow::Testing
