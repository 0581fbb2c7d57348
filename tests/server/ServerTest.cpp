#include "tests/server/ServerTest.h"

#include "config/BuildNumber.h"

#include <httplib.h>

namespace Quarrow::Local {

using VEXA::Encoding;

std::optional<Reply> Exchange(const std::string& url, const Headers& headers, const std::optional<std::string>& body) {
    const std::size_t path = url.find('/', std::string_view("http://").size());
    httplib::Client client(url.substr(0, path));
    client.set_tcp_nodelay(true);
    client.set_read_timeout(120);
    httplib::Request request;
    request.method = body ? "POST" : "GET";
    request.path = url.substr(path);
    request.headers.insert(headers.begin(), headers.end());
    request.body = body.value_or("");
    const httplib::Result result = client.send(request);
    if (!result)
        return std::nullopt;
    return Reply{result->status, Headers(result->headers.begin(), result->headers.end()), result->body};
}

void ServerTest::Restart() {
    server.emplace(LocalServer::Settings{
        .folder = folder.Path(), .content = CONTENT, .now = [this] { return clock.Utc(); }, .subscribeKey = "vx-ch-1"});
}

Headers ServerTest::CallHeaders() {
    return {{"RequestID", "request-" + std::to_string(++requests)},
            {"Client-Version", "1.0"},
            {"Client-Build", std::to_string(Config::BuildNumber())},
            {"Client-Platform", "Android"},
            {"X-VORN-LANG", "English"},
            {"X-VORN-RETRY", "0"},
            {"Content-Type", "application/x-thrift-tiny"},
            {"Accept", "application/x-thrift-tiny"},
            {"Authorization", "Bearer " + device.sessionToken},
            {"X-VORN-PROFILE-REVISION", std::to_string(device.revision)},
            {"X-VORN-CONFIG-VERSION", "1"}};
}

Protocol::Auth::AuthRequest ServerTest::AuthRequest() const {
    return {device.token, "VEXA", "dat", Protocol::Auth::DeviceInfo("Desk", "cpu", "gpu", 1024)};
}

void ServerTest::SignIn() {
    const auto response = Call<Protocol::Auth::AuthResponse>("authenticate/auth", AuthRequest());
    device.sessionToken = response.sessionToken;
    device.gamerId = response.gamerId;
}

bool ServerTest::PlaySolo(const std::string& gameId, int score) {
    using namespace Protocol::Game;
    const GameSoloAddResultRequest result(gameId, score, 3, Config::DateTimeUTC(0));
    return Call<GameSoloAddResultResponse>("game/solo/addGameResult", result).success;
}

void ServerTest::Take(const Reply& reply, VEXA::RecordToRead response) {
    if (ReasonOf(reply))
        throw std::runtime_error(VEXA::Decode<Protocol::Error>(Encoding::Tiny, reply.body).ToString());
    device.delta = {};
    VEXA::Decode(Encoding::Tiny, reply.body, {response, {Profile::Player::Type, &device.delta}});
    if (device.delta.basicInfo)
        device.revision = device.delta.basicInfo->revision;
}

std::optional<ErrorReason> ServerTest::ReasonOf(const Reply& reply) {
    if (reply.headers.contains("X-VORN-SUCCESS"))
        return std::nullopt;
    return VEXA::Decode<Protocol::Error>(Encoding::Tiny, reply.body).errorReason;
}

} // namespace Quarrow::Local
