// The client of a tournament's channel, against the local server and its faults.
#include "app/log/L.h"
#include "base/Base64.h"
#include "base/Enumeration.h"
#include "protocol/Encodings.h"
#include "realtime/channel/PubNubClient.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Log.h"
#include "tests/support/game/BackendTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using namespace Protocol::Common;
using Local::Fault;
using Words = std::vector<std::string>;

// Tests script the server with Answer, which queues replies for the one path, then let time pass
// and look at what arrived. Asked counts the requests for that path since the start of the test,
// so later checks include earlier requests.
class ChannelTest : public BackendTest {
protected:
    // The cursor stays 0, so that all requests have one path.
    static constexpr const char *room = "room", *path = "/channels/room/0", *ownKey = "0123456789abcdef";

    // The listener is added after StartIdle, so log holds no lines from before that.
    void SetUp() override {
        StartIdle();
        Log::Current().OnLine.Add([this](const LogLine& line) { log += line.message + "\n"; });
    }
    // The flag is static and would otherwise stay on for the tests that follow.
    ~ChannelTest() override { L::enabled = false; }

    static std::string Message(int players) {
        return ToBase64(VEXA::Encode(VEXA::Encoding::Compact, ZentidePubSubMessage(ZentideCounters(players, 9, 1, 9))));
    }
    /// The replies to the next requests. The local server knows no such room.
    void Answer(const Words& bodies, int times = 1) {
        // Each body is a fault of its own that serves the given number of requests, so several
        // bodies answer successive requests in order. The first line of a body is the cursor and
        // each further line is a message: "0\na\nb" delivers a and b.
        for (const std::string& body : bodies)
            server.Inject(Fault::Change([body](Local::Reply& reply) { reply = {200, {}, body}; }), {path, times});
    }
    std::size_t Asked() const { return server.Requests(path).size(); }

    std::string log;
};

class ServiceTest : public ChannelTest {
protected:
    void SetUp() override {
        ChannelTest::SetUp();
        // Reconnects at once after the two statuses that can be recovered from.
        // ReconnectionAttemptsExhausted is noted but not answered, so the service stays stopped
        // after it.
        service->OnStatus = [this](ChannelStatus status) {
            heard.push_back(NameOf(status));
            if (status == ChannelStatus::TimedOut || status == ChannelStatus::UnexpectedDisconnect)
                service->Reconnect();
        };
        HearMessages([] {});
    }
    // The action runs inside the callback, which lets a test unsubscribe or destroy the service in
    // the middle of a delivery.
    void HearMessages(Action then) {
        service->OnMessage = [this, then](const std::string& channel, const std::string& message) {
            heard.push_back(channel + " " + message);
            then();
        };
    }

    std::unique_ptr<ChannelService> service = std::make_unique<ChannelService>("vx-ch-1", ownKey);
    Words heard;
};

TEST_F(ServiceTest, RecoversWithinSecondsOfACutOrSilentServer) {
    Answer({"0\na\nb", "0\n"});
    service->Subscribe(room);
    Wait(1.5);
    EXPECT_EQ(std::exchange(heard, {}), (Words{"room a", "room b"}));

    // Set before the server goes deaf, so that the first request after its return already finds
    // this reply.
    Answer({"0\nc"}, Local::Target::untilCleared);
    server.SetListening(false);
    Wait(6);
    EXPECT_GT(heard.size(), 3u);
    // The count equals the size, so nothing but disconnects was heard, and in particular no giving
    // up.
    EXPECT_EQ(std::ranges::count(heard, "UnexpectedDisconnect"), std::ssize(heard));
    heard.clear();
    server.SetListening(true);
    Wait(2.5);
    EXPECT_EQ(heard.at(0), "Reconnected");
    EXPECT_EQ(heard.at(1), "room c");

    server.ClearFaults();
    server.Inject(Fault::Stall(), {path, 1});
    Answer({"0\nd"}, Local::Target::untilCleared);
    heard.clear();
    PlayUntil([&] { return std::ranges::count(heard, "TimedOut") == 1; });
    server.Release(); // otherwise the next request would be taken for the held one, and nobody would wait for it
    Wait(2);
    EXPECT_EQ(std::ranges::count(heard, "TimedOut"), 1);
    EXPECT_EQ(std::ranges::count(heard, "Reconnected"), 1);
    EXPECT_EQ(heard.back(), "room d");

    // The last body has a cursor of 10^20 - 1, beyond 64 bits. Each body must cost exactly one
    // disconnect, after which the next reply is taken as usual.
    for (const std::string body : {"<html>", "", "99999999999999999999"}) { // from something on the way
        server.ClearFaults();
        Answer({body});
        Answer({"0\ne"}, Local::Target::untilCleared);
        heard.clear();
        Wait(3.5);
        EXPECT_EQ(std::ranges::count(heard, "UnexpectedDisconnect"), 1) << body;
        EXPECT_EQ(heard.back(), "room e");
    }
}

TEST_F(ServiceTest, GivesUpOnlyWhenItIsRefused) {
    // No reply is set for this channel, so the server itself refuses it. The service then gives up
    // after a single request.
    service->Subscribe("another");
    Wait(5);
    EXPECT_EQ(std::exchange(heard, {}), Words{"ReconnectionAttemptsExhausted"});
    EXPECT_EQ(server.Requests("/channels/another/0").size(), 1u);

    // In contrast to the refusal above, a 503 is retried for the whole minute and ends as soon as
    // the fault is cleared.
    server.Inject(Fault::Status(503), {path});
    service->Subscribe(room);
    Wait(60);
    EXPECT_EQ(std::ranges::count(heard, "UnexpectedDisconnect"), std::ssize(heard));
    server.ClearFaults();
    Answer({"0\na"});
    Wait(1.5);
    EXPECT_EQ(heard.at(heard.size() - 2), "Reconnected");
    EXPECT_EQ(heard.back(), "room a");
}

TEST_F(ServiceTest, IsSilentOnceNobodyListens) {
    // The reply stays in force, so a client that went on asking would hear "room a" again.
    // Unsubscribing while a is delivered must also hold back b from the same reply.
    Answer({"0\na\nb"}, Local::Target::untilCleared);
    HearMessages([this] { service->Unsubscribe(room); });
    service->Subscribe(room);
    Wait(5);
    EXPECT_EQ(std::exchange(heard, {}), Words{"room a"});
    EXPECT_EQ(Asked(), 1u);

    // The service is destroyed from within its own callback. The 2 below is the request of the
    // first half plus one of this half.
    HearMessages([this] { service.reset(); });
    service->Subscribe(room);
    Wait(5);
    EXPECT_EQ(heard, Words{"room a"});
    EXPECT_EQ(Asked(), 2u);
}

TEST_F(ChannelTest, TheClientDropsWhatItCannotRead) {
    PubNubClient client;
    std::vector<int> players;
    const auto take = [&](const ZentidePubSubMessage& message) {
        players.push_back(message.zentideCounters->activePlayersGlobal);
        if (players.back() == 3)
            throw Exception("No three");
    };
    client.SubscribeToChannel(room, take);
    client.UnsubscribeFromChannel(room);
    Wait(2);
    EXPECT_EQ(Asked(), 0u) << "it has no keys yet";

    L::enabled = true;
    const std::string half = Message(9).substr(0, 4);
    // Three of these lines cause an error: the one that isn't Base64, the record cut to three
    // bytes, and the 3 that makes the handler throw. The 3 still counts as received, because it is
    // noted before the throw. The join line goes to the log as presence, not to the handler.
    Answer({"0\njoin 12\n" + Message(1) + "\n%%%\n" + half + "\n" + Message(3) + "\n" + Message(4)});
    Answer({"0\n" + Message(5)}, Local::Target::untilCleared);
    client.InitializePubNub("vx-ch-1", ownKey);
    client.SubscribeToChannel(room, take);
    Wait(1.5);
    EXPECT_EQ(players, (std::vector{1, 3, 4, 5}));
    const Words errors = TakeErrors();
    EXPECT_EQ(errors.size(), 3u);
    for (const std::string& error : errors)
        EXPECT_NE(error.find("Error getting pubnub message: "), std::string::npos) << error;
    EXPECT_NE(log.find("PubNub Presence room: 12 join"), std::string::npos);

    // After this the handler gets no more messages, yet they still arrive and are logged. The
    // requests end with UnsubscribeFromChannel.
    client.TearDown();
    log.clear();
    Wait(2);
    EXPECT_EQ(players.size(), 4u);
    EXPECT_NE(log.find("PubNub Message room: " + Message(5)), std::string::npos);
    client.UnsubscribeFromChannel(room);
    const std::size_t asked = Asked();
    Wait(3);
    EXPECT_EQ(Asked(), asked);
}

TEST_F(ChannelTest, TheKeysStandInNoLogAndNoRequestOutlivesTheManagersClient) {
    L::enabled = true;
    // Without a count the fault holds back each request, so the client is destroyed while its
    // second one is still open.
    server.Inject(Fault::Stall(), {path});
    MultiplayerManager& manager = *App().MultiplayerManager();
    manager.CreatePubNubConnection(server.SubscribeKey(), ownKey)->SubscribeToChannel(room, {});
    PlayUntil([&] { return server.HeldReplies() == 2; }); // the first one has timed out
    manager.DestroyPubNubConnection();
    const std::size_t asked = Asked();
    // The held replies are let go after the client is gone; they must not set off another request.
    server.Release();
    Wait(3);
    EXPECT_EQ(Asked(), asked);
    // Shows that the log was recording, without which the two searches for keys below would prove
    // nothing.
    EXPECT_NE(log.find("Subscribed to room"), std::string::npos);
    EXPECT_EQ(log.find(ownKey), std::string::npos);
    EXPECT_EQ(log.find(server.SubscribeKey()), std::string::npos);
}

} // namespace
} // namespace Quarrow::Testing
