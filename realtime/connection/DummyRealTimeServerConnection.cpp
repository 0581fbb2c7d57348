/*
 * Plays the part of a game server by raising its events from timers, key presses and the local
 * game. ConnectToServer leads after a delay to FakeJoin, which fills the lobby and starts to watch
 * for the game controller; once that exists, the finish gates decide between victory and defeat.
 * The list of players is the shared state: adding or removing one also raises the matching lobby
 * event. Setup must run before a join, since it empties that list and reads the name used as the
 * local player's id.
 */
#include "realtime/connection/DummyRealTimeServerConnection.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/util/CollectionExtensions.h"
#include "backend/ConfigManager.h"
#include "engine/DravixEngine.h"
#include "game/session/MinigameManager.h"
#include "protocol/dravixgesture.h"
#include "runtime/core/Random.h"
#include "runtime/input/Input.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/FieldList.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/SceneObject.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

namespace {

const Registered<DummyRealTimeServerConnection> registeredDummyRealTimeServerConnection;

constexpr float secondsUntilJoined = 1, secondsUntilResult = 5, secondsUntilVerdict = 1;
constexpr std::size_t leaderboardSize = 5;

std::string RandomAvatar() {
    const auto& avatars = ConfigManager::Active().avatars;
    // Range has to exclude its upper bound here: with 3 avatars the iterator moves 0 to 2 steps.
    // Without any avatars the id is empty.
    return avatars.empty() ? "" : std::next(avatars.begin(), Random::Range(0, int(avatars.size())))->first;
}

} // namespace

void DummyRealTimeServerConnection::Fields(FieldList& f) {
    f("fakePlayersQuantity", &DummyRealTimeServerConnection::fakePlayersQuantity);
    f("ghostLoseRateSeconds", &DummyRealTimeServerConnection::ghostLoseRateSeconds);
}

void DummyRealTimeServerConnection::OnCreate() {
    Object().SetSurvivesLoads(true);
    Resources::LoadTemplate("widgets/DebugConnectionKeys")->Instantiate(Object());
}

void DummyRealTimeServerConnection::Setup() {
    players.clear();
    currentPlayerName = ProfileManager::Player()->basicInfo->name;
}

void DummyRealTimeServerConnection::Destroy() {
    StopRoutines();
    Object().Destroy();
}

void DummyRealTimeServerConnection::ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo&,
                                                    const PlayerAnalyticsInfo&, std::int32_t, Action successCallback,
                                                    Action) {
    // The flag stays set until FakeJoin has built the lobby, so a second call in between changes
    // nothing.
    if (std::exchange(isRequesting, true))
        return;
    Tween::Delay(secondsUntilJoined, [this, successCallback] { FakeJoin(successCallback); }).OwnedBy(*this);
    // These two events go out at once, about a second before FakeJoin reports the connection.
    OnClosingLobbyStart(10);
    OnBattleStart(15);
}

void DummyRealTimeServerConnection::FakeJoin(const Action& successCallback) {
    // Set before the callback, so that IsConnected already answers true inside it.
    isConnected = true;
    if (successCallback)
        successCallback();
    PlayerIsConnectedEventPayload joined;
    // The slot becomes an 8-bit key below, so fakePlayersQuantity must not exceed 128. Each player
    // is announced singly first, and OnCurrentPlayerConnected follows with all of them.
    for (std::int32_t slot = 0; slot < fakePlayersQuantity; ++slot) {
        RealTimePlayer player = MakePlayer();
        // Only the first player ever made here takes the local player's id. It goes to the front
        // of an empty list, the place that RemoveGhost spares.
        if (!std::exchange(playerAdded, true))
            player.playerID = currentPlayerName;
        joined.playersInGame[std::int8_t(slot)] = player;
        AddPlayer(player);
    }
    // Without the removal, a second join would leave two handlers, and each finish gate would be
    // handled twice.
    Event<>& onCreated = App().MinigameManager()->OnGameControllerCreated;
    onCreated.Remove(this, &DummyRealTimeServerConnection::OnControllerCreated); // from an earlier join
    onCreated.Add(this, &DummyRealTimeServerConnection::OnControllerCreated);
    isRequesting = false;
    joined.gameSeed = Random::Range(1, 999'999);
    joined.maxPlayers = 1;
    joined.currentNumberPlayers = 100;
    joined.boardPosition = 1;
    OnCurrentPlayerConnected(joined);
}

// The random name also serves as the id. Nothing prevents two players from drawing the same one.
RealTimePlayer DummyRealTimeServerConnection::MakePlayer() {
    const std::string name = "Player" + std::to_string(Random::Range(1000, 9999));
    RealTimePlayer player(name, -1);
    player.name = name;
    player.avatarID = RandomAvatar();
    return player;
}

void DummyRealTimeServerConnection::AddPlayer(const RealTimePlayer& player) {
    players.push_back(player);
    // The count sent along already includes the new player.
    OnLobbyPlayerConnect({player, std::int32_t(players.size())});
}

void DummyRealTimeServerConnection::RemovePlayer(std::size_t index) {
    // The copy is needed because the event still tells of the player after the erasure. An index
    // out of range throws here, before anything has changed.
    const RealTimePlayer player = players.at(index);
    players.erase(players.begin() + std::ptrdiff_t(index));
    OnLobbyPlayerDisconnect({player, std::int32_t(players.size())});
}

void DummyRealTimeServerConnection::RemoveGhost() {
    if (players.size() < 2)
        return;
    // Starting at 1 leaves out the first player: with 7 players the index is 1 to 6. Once a single
    // player remains, that one has won, and the result follows later.
    RemovePlayer(std::size_t(Random::Range(1, int(players.size()))));
    if (players.size() > 1)
        return;
    OnCurrentPlayerWin();
    SendResultSoon();
}

// Runs until it is stopped, as Destroy does. With 7 players and 3 seconds each, the sixth removal
// brings the win after about 18 seconds; later rounds do nothing unless players are added.
Routine DummyRealTimeServerConnection::RemoveGhosts() {
    while (true) {
        co_await Seconds(ghostLoseRateSeconds);
        RemoveGhost();
    }
}

void DummyRealTimeServerConnection::RemoveAnyOther() {
    std::vector<std::size_t> others;
    for (std::size_t i = 0; i < players.size(); ++i)
        if (players[i].name != currentPlayerName)
            others.push_back(i);
    if (!others.empty())
        RemovePlayer(others[std::size_t(Random::Range(0, int(others.size())))]);
}

void DummyRealTimeServerConnection::SendResultSoon() {
    // The numbers of the result are fixed and don't depend on how the game went.
    Tween::Delay(secondsUntilResult, [this] { OnVantorSessionReceived({12, 1568, 100}); }).OwnedBy(*this);
}

void DummyRealTimeServerConnection::AwardPrizeDraw() {
    const std::shared_ptr<PrizeDrawBag> prizes = App().ZentideManager()->PrizeDrawBag();
    if (!prizes)
        return;
    std::vector<std::string> open;
    // A prize is open while its id isn't among the current ones: with A, B and C in all and B
    // current, the draw is between A and C. This method only raises the event and doesn't change
    // the bag itself.
    for (const Config::PrizeDraw& prizeDraw : prizes->AllPrizeDraws())
        if (std::ranges::count(prizes->CurrentPrizeDraws(), prizeDraw.prizeDrawId, &Config::PrizeDraw::prizeDrawId)
            == 0)
            open.push_back(prizeDraw.prizeDrawId);
    if (open.empty())
        return;
    const std::string& id = RandomItem(open);
    L::Class("Achivement! " + id);
    OnPrizeDrawAchieved(id);
}

// A victory raises just its event, whereas a defeat is also followed by the result.
void DummyRealTimeServerConnection::NotifyGameOver(std::int32_t, bool didWin) {
    if (didWin)
        return OnCurrentPlayerWin();
    OnCurrentPlayerLose();
    SendResultSoon();
}

void DummyRealTimeServerConnection::OnControllerCreated() {
    // The engine is asked for only here, when a game controller has been created, and not at the
    // join.
    App().MinigameManager()->MainPlayerEngine().Observables().OnFinishGate.Add(
        this, [this](int gate, int gates, auto, auto, bool willBlockOut) { OnFinishGate(gate, gates, willBlockOut); });
}

void DummyRealTimeServerConnection::OnFinishGate(int gateNumber, int totalGates, bool willBlockOut) {
    L::ClassFormat("OnFinishGate: Gate Number: {0} TotalGates: {1} WillBlockOut: {2}", gateNumber, totalGates,
                   willBlockOut);
    // Gates before the last decide nothing: of 3 gates, only number 3 leads to a verdict.
    if (gateNumber != totalGates)
        return;
    L::Class("OnPlayerWin");
    // willBlockOut is captured by value, since this call has long returned when the delay ends. If
    // it is true, even passing the last gate counts as a defeat.
    Tween::Delay(secondsUntilVerdict, [this, willBlockOut] {
        willBlockOut ? OnCurrentPlayerLose() : OnCurrentPlayerWin();
    }).OwnedBy(*this);
}

void DummyRealTimeServerConnection::UpdateLeaderboard() {
    // Works on a copy, so the random scores don't stay with the players. The smaller of the two
    // sizes keeps the range inside a short list.
    Players best(players.begin(), players.begin() + std::ptrdiff_t(std::min(players.size(), leaderboardSize)));
    for (RealTimePlayer& player : best)
        player.score = Random::Range(1000, 9999);
    // Positions follow from the descending order: scores of 2000, 9000 and 5000 are sent as 9000
    // in position 1, 5000 in 2 and 2000 in 3.
    std::ranges::sort(best, std::greater(), &RealTimePlayer::score);
    for (std::size_t i = 0; i < best.size(); ++i)
        best[i].battlePosition = std::int16_t(i + 1);
    OnBattleLeaderboardUpdate(best);
}

void DummyRealTimeServerConnection::Update() {
    if (!Input::IsHeld(Key::LeftControl))
        return;
    // The cast relies on the values of Key for digits and letters being their character codes.
    const auto pressed = [](char key) { return Input::WentDown(Key(key)); };
    if (pressed('1'))
        AddPlayer(MakePlayer());
    if (pressed('2'))
        RemoveGhost();
    if (pressed('3'))
        OnClosingLobbyStart(2);
    if (pressed('4'))
        OnClosingLobbyCancel();
    if (pressed('5'))
        OnBattleStart(2);
    if (pressed('6')) {
        if (players.size() < 2)
            return;
        RemoveAnyOther();
    }
    if (pressed('9')) {
        // Cleared before the event, so that its handlers already find the link closed.
        isConnected = false;
        OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::Debug));
    }
    if (pressed('0'))
        OnCurrentPlayerWin();
    if (pressed('q'))
        OnCurrentPlayerLose();
    if (pressed('j'))
        AwardPrizeDraw();
}

} // namespace Quarrow::Vexa
