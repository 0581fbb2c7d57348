// All matches of this server. It lets clients in who have a ticket, and passes on what they send.
#pragma once

#include "server/cup/CupSettings.h"
#include "server/match/Match.h"

#include <unordered_map>

namespace Quarrow::Local {

class Matches : public ILinkListener {
public:
    /// The matchmaker must outlive it. Without settings for cups, there are only battles.
    Matches(Matchmaker& matchmaker, MatchSettings settings, std::optional<CupSettings> cupSettings = {});

    void Receive(LinkId link, const RealTime::ClientMessage& message) override;
    void Lose(LinkId link) override;
    void Tick() override;
    std::vector<Outgoing> TakeOutgoing() override { return outbox.Take(); }
    bool IsBusy() const override { return std::ranges::any_of(matches, &Match::IsStoring); }

private:
    void Greet(LinkId link, const RealTime::ClientMessagePayload& first);
    void Connect(LinkId link, const RealTime::PlayerConnectEventPayload& ticket);
    void Reconnect(LinkId link, const std::string& playerSessionId);
    Match* MatchOf(const std::string& playerSessionId) const;
    Match* FindLobby(const std::string& gameSessionId);
    Match* OpenLobby(const std::string& gameSessionId);

    Matchmaker& matchmaker;
    const MatchSettings settings;
    const std::optional<CupSettings> cupSettings;
    Outbox outbox;
    std::vector<std::unique_ptr<Match>> matches;
    std::unordered_map<LinkId, Match*> links; // those that have sent something; null without a match
};

} // namespace Quarrow::Local
