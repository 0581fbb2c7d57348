// Cups on a scripted clock, with what the players' channel and the backend get to know of them.
#pragma once

#include "base/Base64.h"
#include "config/DateTimes.h"
#include "protocol/Encodings.h"
#include "tests/server/BattleTest.h"

#include <sstream>

namespace Quarrow::Local {

using Words = std::vector<std::string>;

class CupTest : public BattleTest {
protected:
    CupTest() {
        const auto handOutPrizes = [this](const Cup&, const RealTime::ZentideUpdatePrizeDrawPoolRequest& won) {
            for (const auto& [draw, players] : won.prizeDrawNotifications)
                for (const std::string& player : players)
                    prizes[player].push_back(draw);
        };
        const auto storeResults = [this](const Cup&, const RealTime::UpdatePlayerResultRequest& request,
                                         const auto& rows) {
            VEXA::Encode(VEXA::Encoding::Compact, request); // throws when it lacks something
            ranking = rows;
        };
        cupSettings.emplace(
            CupSettings{cups, [this] { return Instant(now) + timeTravel; }, handOutPrizes, storeResults});
    }

    ~CupTest() override { EndServer(); } // which still calls the functions above

    Cup OpenCup() { return cups.Open(config, config->zentideEvents.at("quick-cup"), 0, lobbyOpens); }

    /// Makes a player who has a ticket for the cup, but hasn't shown it.
    std::pair<BattleClient&, RealTime::PlayerConnectEventPayload>
    Prepare(const std::string& name, const std::string& city, bool canWinPrizes = true) {
        BattleClient& client = AddPlayer("id of " + name, "three-gates");
        Cups::Row card(0, Profile::SocialBasicInfo(client.playerId, name, Config::DateTimeUTC(0), "owl", city), 0);
        card.eligible = canWinPrizes;
        const Cup cup = OpenCup();
        tickets[client.playerId] = cups.Enter(cup, card);
        RealTime::PlayerConnectEventPayload shown = Ticket("somebody", name);
        shown.playerID = client.playerId;
        shown.gameSessionID = cup.gameSessionId;
        shown.playerSessionID =
            matchmaker.TicketFor(client.playerId, {name, canWinPrizes, std::string("owl")}, cup.gameSessionId)
                .value()
                .playerSessionId;
        return {client, shown};
    }
    BattleClient& Enter(const std::string& name, const std::string& city = "Wellington", bool canWinPrizes = true) {
        const auto [client, ticket] = Prepare(name, city, canWinPrizes);
        Connect(client, ticket);
        return client;
    }

    Cups::Board BoardFor(const BattleClient& client, bool isLocal = false) {
        const auto& ticket = tickets.at(client.playerId);
        return cups.BoardFor(client.playerId, isLocal ? ticket.localLeaderboardId : ticket.globalLeaderboardId).value();
    }
    /// What the player's channel has since the cursor, which is set to the next one.
    std::vector<Protocol::Common::ZentidePubSubMessage> News(const BattleClient& client, std::int64_t& cursor) {
        const auto& ticket = tickets.at(client.playerId);
        std::istringstream reply(cups.News(ticket.pubNubChannel, ticket.pubNubAuthKey, cursor).value());
        std::vector<Protocol::Common::ZentidePubSubMessage> news;
        reply >> cursor;
        reply.ignore();
        for (std::string line; std::getline(reply, line);)
            if (line.find(' ') != std::string::npos)
                presence.push_back(line);
            else
                news.push_back(
                    VEXA::Decode<Protocol::Common::ZentidePubSubMessage>(VEXA::Encoding::Compact, FromBase64(line)));
        return news;
    }
    /// How many of all players were out in this gate.
    std::ptrdiff_t OutIn(int gate) const {
        return std::ranges::count_if(
            ranking, [gate](const Cups::Row& row) { return !row.winner.value() && row.lastTrialGate == gate; });
    }

    Ticks timeTravel{};
    const Instant lobbyOpens{now};
    Cups cups;
    std::map<std::string, Protocol::MatchMaker::MatchMakerZentideInfo> tickets; // by the player
    std::map<std::string, Words> prizes;                                        // likewise
    Cups::Rows ranking;
    Words presence; // what the channel has told of its readers
};

} // namespace Quarrow::Local
