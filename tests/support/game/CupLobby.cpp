/*
 * Takes the game into a cup's lobby by a match request to the server, but puts a BattleLink in
 * place of the connection that the game creates. After that, channel messages are handed straight
 * to the manager.
 */
#include "tests/support/game/CupLobby.h"

#include "app/views/UIManager.h"
#include "tournament/ZentideManager.h"
#include "tournament/lobby/UIZentLobbyController.h"

namespace Quarrow::Testing {

using namespace Vexa;
using namespace VEXA::Protocol::Common;

CupLobby::CupLobby(ScriptedGame& game) {
    struct : Trackable {
    } owner;
    MultiplayerManager& matches = *App().MultiplayerManager();
    matches.OnRealtimeServerCreated.Add(&owner, [this](Ref<IRealTimeServerConnection> created) {
        // Leaves a BattleLink alone, such as the one that Join gives to the game: it would
        // otherwise be destroyed and joined again.
        if (created.As<BattleLink>())
            return;
        created->Destroy();
        link = BattleLink::Join(notices, 1);
    });
    App().ZentideManager()->EnterZentide(*App().ZentideManager()->EventToEnter());
    matches.RequestZentideMatch(
        "quick-cup", {},
        [](auto&&) { App().UIManager()->ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView); },
        [](auto error) { throw Exception("No match: " + std::to_string(int(error))); });
    // The constructor returns only with a link, since this wait throws when its time is up.
    game.PlayUntil([&] { return bool(link); });
}

void CupLobby::Send(int hearts, int total, const std::vector<std::string>& arrivals) {
    constexpr const char* portraits[] = {"owl", "robot", "rabbit", "frog", "penguin", "koala", "bear", "cat"};
    ZentidePubSubMessage message(ZentideCounters(80, 80, 12, 12));
    LobbyMessage& lobby = message.lobbyMessage.emplace();
    if (hearts > 0)
        lobby.emoticonMessages.emplace_back("heart", hearts).total = total;
    // The portrait follows from the messages already added: the first arrival gets "owl", and so
    // does the ninth.
    for (const std::string& name : arrivals)
        lobby.playerConnectMessages.emplace_back(
            LobbySocialInfo(name, "Auckland", portraits[lobby.playerConnectMessages.size() % std::size(portraits)]));
    App().ZentideManager()->ProcessPubSubMessage(message);
}

} // namespace Quarrow::Testing
