// Stands in for the matches of a game server: answers each message with a Pong that has the same number.
#pragma once

#include "server/links/Links.h"

#include <map>
#include <mutex>
#include <utility>

namespace Quarrow::Testing {

class LinkEcho : public Local::ILinkListener {
public:
    using LinkId = Local::LinkId;
    using Outgoing = Local::Outgoing;

    static Outgoing Pong(std::vector<LinkId> links, std::optional<std::int32_t> number, bool closes = false) {
        using namespace VEXA::Protocol::RealTime;
        ServerMessage pong(ServerEventType::Pong, VEXA::Config::DateTimeUTC(0));
        pong.correlativeId = number;
        return {std::move(links), std::move(pong), closes};
    }

    void Receive(LinkId link, const VEXA::Protocol::RealTime::ClientMessage& message) override {
        const std::lock_guard lock(mutex);
        received.emplace_back(link, message.correlativeId.value_or(-1));
        outgoing.push_back(Pong({link}, message.correlativeId));
    }
    void Lose(LinkId link) override {
        const std::lock_guard lock(mutex);
        ++lost[link];
    }
    void Tick() override {}
    std::vector<Outgoing> TakeOutgoing() override {
        const std::lock_guard lock(mutex);
        return std::exchange(outgoing, {});
    }

    // For the test's thread

    void Say(Outgoing out) {
        const std::lock_guard lock(mutex);
        outgoing.push_back(std::move(out));
    }
    /// The links and the numbers of all messages.
    std::vector<std::pair<LinkId, std::int32_t>> Received() const {
        const std::lock_guard lock(mutex);
        return received;
    }
    /// How often each link was lost.
    std::map<LinkId, int> Lost() const {
        const std::lock_guard lock(mutex);
        return lost;
    }

private:
    mutable std::mutex mutex;
    std::vector<std::pair<LinkId, std::int32_t>> received;
    std::map<LinkId, int> lost;
    std::vector<Outgoing> outgoing;
};

} // namespace Quarrow::Testing
