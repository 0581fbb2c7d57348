// A test of the whole game that looks at its calls to the backend from both ends, client and server.
#pragma once

#include "analytics/AnalyticsManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"
#include "backend/requests/ThriftServer.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Testing {

class BackendTest : public GameTest {
protected:
    using Strings = std::vector<std::string>;

    static constexpr const char *signInPath = "authenticate/auth", *pollPath = "player/poll",
                                *formPath = "inbox/completeform", *namePath = "player/display/change",
                                *soloPath = "game/solo/addGameResult";

    /// Starts the game, and waits at the home screen until the queue is idle. The records of requests and of network
    /// errors are empty then.
    void StartIdle() {
        StartAtHome();
        PlayUntilIdleAtHome();
        server.RecordRequests();
        Vexa::App().Analytics()->AddModule(std::make_unique<ErrorListener>(networkErrors));
    }
    void PlayUntilIdleAtHome() {
        PlayUntilShown("UIGameSelectionView");
        PlayUntilDone(Poll());
    }

    static Vexa::ThriftServer& Queue() { return *Vexa::App().ThriftServer(); }
    static Vexa::Server::IServerConnection& Connection() { return *Vexa::App().ServerConnection(); }
    static Vexa::Profile::Player& Player() { return *Vexa::ProfileManager::Player(); }

    /// Queues a poll with the options of this request.
    static Vexa::BaseResponse Poll(Vexa::BackendRequest request = {}) {
        request.url = pollPath;
        request.payload = Vexa::Protocol::PlayerPollRequest();
        return Queue().QueueRequest<Vexa::Protocol::PlayerPollResponse>(request);
    }
    void PlayUntilDone(const Vexa::BaseResponse& response) {
        PlayUntil([&] { return response.IsDone(); });
    }
    /// Plays long frames, for waits in which nothing is animated.
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.125)
            Frame(0.125);
    }

    /// The paths of the calls that the server has received.
    Strings Paths() const {
        Strings paths;
        for (const Local::Request& request : server.Requests())
            if (request.IsCall())
                paths.push_back(request.path);
        return paths;
    }
    /// The header's value in each request for the path.
    Strings Sent(const std::string& header, const std::string& path) const {
        Strings values;
        for (const Local::Request& request : server.Requests(path))
            values.push_back(request.Header(header));
        return values;
    }

    /// The errors that were reported to analytics, as "url|reason|details".
    Strings networkErrors;

private:
    struct ErrorListener : Analytics::IAnalyticsModule {
        explicit ErrorListener(Strings& errors) : errors(errors) {}
        bool IsThirdParty() const override { return false; }
        void SendNetworkError(const std::string& url, const std::string& reason, const std::string& details) override {
            errors.push_back(url + "|" + reason + "|" + details);
        }
        Strings& errors;
    };
};

} // namespace Quarrow::Testing
