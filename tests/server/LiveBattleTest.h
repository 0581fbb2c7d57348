// Battles against the whole server, over its real sockets and with all of its threads at work.
#pragma once

#include "protocol/protocol_matchmaker.h"
#include "tests/server/BattleTest.h"
#include "tests/server/ServerTest.h"
#include "tests/support/LinkClient.h"

namespace Quarrow::Local {

/// Its clock moves only when a test says so.
class LiveBattleTest : public ServerTest {
protected:
    struct Player {
        Player(const Device& device, std::shared_ptr<const Engine::DravixData> rules, int port)
            : device(device), game(device.gamerId, std::move(rules)), link(port) {}

        Device device;
        BattleClient game;
        Testing::LinkClient link;
    };

    explicit LiveBattleTest(int bots = 0);

    /// Searches and connects.
    Player& Join(const std::string& name);
    Player& Connect(const Protocol::MatchMaker::MatchMakerInfo& info, std::string_view ruleSet);
    void Listen();
    /// The clock stands still until the server has answered everybody.
    void Pass();
    void PassUntil(const std::function<bool()>& condition);

    const Config::Data config;
    std::vector<std::unique_ptr<Player>> players;
};

} // namespace Quarrow::Local
