// The faults and the other switches.
#include "base/Exception.h"
#include "runtime/stage/Eventually.h"
#include "server/links/GameServer.h"
#include "tests/server/ServerTest.h"

#include <future>

namespace Quarrow::Local {

using Testing::Eventually;
using VEXA::Encoding;

namespace {

class Switches : public ServerTest {
protected:
    Switches() { SignIn(); }
    std::string PollUrl() const { return server->ServerUrl() + "player/poll"; }
    std::future<std::optional<Reply>> BeginPoll(const Headers& headers) {
        return std::async(std::launch::async, Exchange, PollUrl(), headers, VEXA::Encode(Encoding::Tiny, Poll()));
    }
};

} // namespace

TEST_F(Switches, FaultsStrikeInTheirOrderAsOftenAsAskedAndOnlyTheirPath) {
    server->Inject(Fault::Status(502), {"player/poll", 2});
    server->Inject(Fault::Refusal(ErrorReason::RefreshSession), {.times = 1});
    server->Inject(Fault::Maintenance("{}"));
    EXPECT_EQ(Exchange(server->ConfigUrl()).value().status, 200);
    EXPECT_EQ(ReasonOf(Send("authenticate/whoami", Poll())), ErrorReason::RefreshSession);
    for (const int status : {502, 502, 418, 418})
        EXPECT_EQ(Send("player/poll", Poll()).status, status);
    server->ClearFaults();
    EXPECT_EQ(Send("player/poll", Poll()).status, 200);

    server->Inject(Fault::Status(404), {ConfigPath});
    EXPECT_EQ(Exchange(server->ConfigUrl()).value().status, 404);
}

TEST_F(Switches, ARefusedCallHasNoEffectButOneWhoseReplySuffersHas) {
    server->Inject(Fault::Refusal(ErrorReason::Recoverable), {.times = 1});
    server->Inject(Fault::BrokenBody(), {.times = 1});
    EXPECT_ANY_THROW(PlaySolo("refused", 1));
    EXPECT_ANY_THROW(PlaySolo("broken", 2));
    EXPECT_EQ(server->Player().analyticsInfo->soloGameCount, 1);

    server->Inject(Fault::Header("content-type", "text/html"), {.times = 1});
    server->Inject(Fault::Header("X-VORN-CURRENT-TIME", std::nullopt), {.times = 1});
    server->Inject(Fault::CutOff(), {.times = 1});
    EXPECT_EQ(Send("player/poll", Poll()).headers.at("Content-Type"), "text/html");
    EXPECT_FALSE(Send("player/poll", Poll()).headers.contains("X-VORN-CURRENT-TIME"));
    EXPECT_FALSE(BeginPoll(CallHeaders()).get());
}

TEST_F(Switches, HeldRepliesAreKnownByTheirAttemptAndHoldUpNoOthers) {
    constexpr int attempts = 12;
    server->Inject(Fault::Stall(), {"player/poll", attempts});
    Headers headers = CallHeaders();
    std::vector<std::future<std::optional<Reply>>> replies;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        headers["X-VORN-RETRY"] = std::to_string(attempt);
        EXPECT_FALSE(server->Holds(PollUrl(), headers));
        replies.push_back(BeginPoll(headers));
        EXPECT_TRUE(Eventually([&] { return server->Holds(PollUrl(), headers); }));
    }
    EXPECT_EQ(Send("player/poll", Poll()).status, 200);
    EXPECT_EQ(server->HeldReplies(), attempts);

    server->Release();
    EXPECT_FALSE(server->Holds(PollUrl(), headers));
    for (auto& reply : replies)
        EXPECT_EQ(reply.get().value().status, 200);
}

TEST_F(Switches, ItStopsListeningInTheMiddleOfACallAndComesBackWithItsSessions) {
    server->Inject(Fault::Stall(), {.times = 1});
    auto held = BeginPoll(CallHeaders());
    EXPECT_TRUE(Eventually([&] { return server->HeldReplies() == 1; }));
    const std::string url = server->ConfigUrl();
    server->SetListening(false);
    EXPECT_FALSE(held.get());
    EXPECT_FALSE(Exchange(url));

    server->SetListening(true);
    EXPECT_TRUE(Exchange(url));
    EXPECT_EQ(ReasonOf(Send("player/poll", Poll())), std::nullopt);
}

TEST_F(Switches, ASecondServerCannotTakeThePort) {
    const std::string url = server->ServerUrl();
    const int port = std::stoi(url.substr(url.rfind(':') + 1));
    EXPECT_THROW(LocalServer({folder.Path() / "second", CONTENT, [] { return Instant(); }, port}), Exception);
}

TEST_F(Switches, AfterARestartItsMatchesHaveTheSamePort) {
    const auto settings = [this](const char* subfolder, int port) {
        return LocalServer::Settings{folder.Path() / subfolder, CONTENT, [] { return Instant(); }, port,
                                     "127.0.0.3"}; // which no other test uses
    };
    for (int start = 0; start < 2; ++start) {
        server.reset();
        server.emplace(settings("first", 8080));
        EXPECT_EQ(server->GameServer().Port(), 18080);
    }
    server.reset();
    const LocalServer other(settings("second", 18080));
    server.emplace(settings("first", 8080));
    EXPECT_NE(server->GameServer().Port(), 18080) << "somebody else has it";
}

TEST_F(Switches, OnAnotherAddressItNamesThatOneAndTakesNoDebugCalls) {
    server.emplace(LocalServer::Settings{
        .folder = folder.Path(), .content = CONTENT, .now = [this] { return clock.Utc(); }, .address = "127.0.0.2"});
    SignIn();
    const std::string origin = "http://127.0.0.2:";
    for (const std::string& url : {server->ServerUrl(), server->CollectorUrl(), server->ConfigUrl()})
        EXPECT_TRUE(url.starts_with(origin)) << url;
    const auto config = VEXA::Decode<Config::Data>(Encoding::Tiny, Exchange(server->ConfigUrl()).value().body);
    EXPECT_TRUE(config.settings->videosUrl.starts_with(origin));
    EXPECT_EQ(ReasonOf(Send("debug/unreadallinboxmessages", Nothing())), ErrorReason::Unknown);
}

TEST_F(Switches, AnotherConfigurationHasAnotherAddress) {
    const std::string before = server->ConfigUrl();
    const int version = server->ConfigVersion();
    server->ChangeConfig([](Config::Data& data) { data.settings->playerNameMaxLength = 3; });
    const Headers headers = Send("player/poll", Poll()).headers;
    const std::string url = headers.at("X-VORN-CURRENT-CONFIG-URL");
    EXPECT_NE(url, before);
    EXPECT_EQ(headers.at("X-VORN-CURRENT-CONFIG-VERSION"), std::to_string(version + 1));
    EXPECT_EQ(VEXA::Decode<Config::Data>(Encoding::Tiny, Exchange(url).value().body).settings->playerNameMaxLength, 3);
}

TEST_F(Switches, NewPlayersCanBeMadeOtherwise) {
    server->EditNewPlayers([](Profile::Player& player) { player.basicInfo->name = "Tess"; });
    device.token += "2";
    SignIn();
    EXPECT_EQ(device.delta.basicInfo->name, "Tess");
}

TEST_F(Switches, TheRecordHoldsTheLatestRequestsSinceItWasAskedFor) {
    EXPECT_TRUE(server->Requests().empty());
    server->RecordRequests();
    server->Inject(Fault::Status(500));
    const Headers headers = CallHeaders();
    Send("player/poll", Poll(), headers);
    Exchange(server->ConfigUrl());
    ASSERT_EQ(server->Requests("player/poll").size(), 1u);
    EXPECT_EQ(server->Requests()[0].Header("requestid"), headers.at("RequestID"));
    EXPECT_EQ(server->Requests()[0].body, VEXA::Encode(Encoding::Tiny, Poll()));

    for (std::size_t more = 1; more < LocalServer::mostRequests; ++more)
        Exchange(PollUrl());
    EXPECT_EQ(server->Requests().size(), LocalServer::mostRequests);
    EXPECT_EQ(server->Requests()[0].path, ConfigPath);
}

} // namespace Quarrow::Local
