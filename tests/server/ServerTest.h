// A local server in a folder of its own, and a client that speaks to it as the game does.
#pragma once

#include "protocol/protocol_auth.h"
#include "protocol/protocol_game.h"
#include "runtime/stage/ScriptedClock.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/LocalServer.h"
#include "server/web/Envelope.h"

#include <gtest/gtest.h>

namespace Quarrow::Local {

/// None when no whole reply came.
std::optional<Reply> Exchange(const std::string& url, const Headers& headers = {},
                              const std::optional<std::string>& body = {});

struct Device {
    std::string token = "0f8fad5b-d9cb-469f-a165-70867728950e";
    std::string sessionToken{}, gamerId{};
    std::int64_t revision = 0;
    /// What the latest reply brought.
    Profile::Player delta{};
};

class ServerTest : public testing::Test {
protected:
    using Poll = Protocol::PlayerPollRequest;
    using Nothing = Protocol::PlayerPollResponse;

    ServerTest() { Restart(); }
    void Restart();

    /// With a new request id.
    Headers CallHeaders();
    Protocol::Auth::AuthRequest AuthRequest() const;
    void SignIn();
    bool PlaySolo(const std::string& gameId, int score);

    template <class In>
    Reply Send(const std::string& path, const In& request, const Headers& headers) {
        return Exchange(server->ServerUrl() + path, headers, VEXA::Encode(VEXA::Encoding::Tiny, request)).value();
    }
    template <class In>
    Reply Send(const std::string& path, const In& request) {
        return Send(path, request, CallHeaders());
    }
    /// Throws unless it succeeds.
    template <class Out = Nothing, class In>
    Out Call(const std::string& path, const In& request) {
        Out response;
        Take(Send(path, request), {Out::Type, &response});
        return response;
    }
    void Take(const Reply& reply, VEXA::RecordToRead response);
    /// None for a success.
    static std::optional<ErrorReason> ReasonOf(const Reply& reply);

    Testing::TemporaryFolder folder;
    Testing::ScriptedClock clock;
    std::optional<LocalServer> server;
    Device device;

private:
    int requests = 0;
};

} // namespace Quarrow::Local
