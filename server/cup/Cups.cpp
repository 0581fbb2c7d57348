#include "server/cup/Cups.h"

#include "base/Base64.h"
#include "protocol/Encodings.h"
#include "server/Secrets.h"
#include "server/battle/BotNames.h"

namespace Quarrow::Local {

using namespace Protocol::Common;
using namespace Protocol::Leaderboard;
using namespace Protocol::RealTime;

namespace {

constexpr std::size_t mostRuns = 8, mostBulletins = 20, mostArrivals = 20;
constexpr std::string_view worldBoard = "/world", cityBoard = "/city/";

LobbySocialInfo SocialInfoOf(const Cups::Row& card) {
    return {card.player->name, card.player->cityName, card.player->avatarID};
}

} // namespace

Cups::Run* Cups::RunOf(const std::string& gameSessionId) {
    const auto found = std::ranges::find(runs, gameSessionId, [](const Run& run) { return run.cup.gameSessionId; });
    return found == runs.end() ? nullptr : &*found;
}

Cup Cups::Open(const Config::ZentideEvent& event, std::int32_t repetition, Instant lobbyOpens) {
    const std::lock_guard lock(mutex);
    for (const Run& run : runs)
        if (run.cup.event.zentideEventId == event.zentideEventId && run.cup.repetition == repetition)
            return run.cup;
    if (runs.size() == mostRuns)
        runs.pop_front();
    Run& run = runs.emplace_back();
    run.cup = {"vexa/cup/" + RandomHex(4) + "-" + RandomHex(8), event, repetition, lobbyOpens,
               lobbyOpens + std::chrono::seconds(event.lobbyDuration)};
    return run.cup;
}

std::optional<Cup> Cups::Find(const std::string& gameSessionId) {
    const std::lock_guard lock(mutex);
    const Run* run = RunOf(gameSessionId);
    return run ? std::optional(run->cup) : std::nullopt;
}

Protocol::MatchMaker::MatchMakerZentideInfo Cups::Enter(const Cup& cup, const Row& card) {
    const std::lock_guard lock(mutex);
    Run& run = *RunOf(cup.gameSessionId);
    const std::string key = RandomHex(16);
    const Reader reader{card.player->gamerId, card.player->cityName};
    std::erase_if(run.readers, [&](const auto& one) { return one.second.gamerId == reader.gamerId; });
    run.readers[key] = reader;
    run.cards[reader.gamerId] = card;
    const Bulletin& latest = run.bulletins.empty() ? run.next : run.bulletins.back();
    return {cup.gameSessionId + std::string(worldBoard), cup.gameSessionId + std::string(cityBoard) + reader.city,
            DigestOf(cup.gameSessionId), key,
            VEXA::Decode<ZentidePubSubMessage>(VEXA::Encoding::Compact,
                                               FromBase64(MessageFor(reader, latest, /*withBursts*/ false)))};
}

// The channel

std::string Cups::MessageFor(const Reader& reader, const Bulletin& bulletin, bool withBursts) {
    const auto city = bulletin.cities.find(reader.city);
    const Counts local = city == bulletin.cities.end() ? Counts() : city->second;
    ZentidePubSubMessage message(
        ZentideCounters(bulletin.world.active, bulletin.world.initial, local.active, local.initial));
    LobbyMessage lobby({}, {});
    if (withBursts) {
        for (const EmoticonMessage& reaction : bulletin.reactions)
            lobby.emoticonMessages.push_back(reaction);
        for (const LobbySocialInfo& arrival : bulletin.arrivals)
            lobby.playerConnectMessages.emplace_back(arrival);
    }
    message.lobbyMessage = std::move(lobby);
    if (const auto& leaders = bulletin.leaders; !leaders.empty()) {
        message.miniGameMessage = MiniGameMessage(leaders[0]);
        if (leaders.size() > 1)
            message.miniGameMessage->secondPlayer = leaders[1];
        if (leaders.size() > 2)
            message.miniGameMessage->thirdPlayer = leaders[2];
    }
    return ToBase64(VEXA::Encode(VEXA::Encoding::Compact, message));
}

std::optional<std::string> Cups::News(const std::string& channel, const std::string& key, std::int64_t cursor) {
    const std::lock_guard lock(mutex);
    for (const Run& run : runs) {
        const auto reader = run.readers.find(key);
        if (reader == run.readers.end() || channel != DigestOf(run.cup.gameSessionId))
            continue;
        const std::int64_t first = run.lastBulletin - std::ssize(run.bulletins) + 1;
        std::string reply = std::to_string(run.lastBulletin) + "\n";
        // Whoever has just come learns how things stand, and isn't told what has happened.
        if (cursor == 0 && !run.bulletins.empty())
            return reply + MessageFor(reader->second, run.bulletins.back(), false) + "\n";
        for (std::int64_t number = std::max(first, cursor + 1); number <= run.lastBulletin; ++number)
            reply += MessageFor(reader->second, run.bulletins[std::size_t(number - first)], true) + "\n";
        return reply;
    }
    return std::nullopt;
}

void Cups::React(const std::string& eventId, const std::vector<EmoticonMessage>& reactions, int most) {
    const std::lock_guard lock(mutex);
    const auto run = std::ranges::find(runs.rbegin(), runs.rend(), eventId,
                                       [](const Run& one) { return one.cup.event.zentideEventId; });
    if (run == runs.rend())
        return;
    for (const EmoticonMessage& reaction : reactions) {
        const int count = std::clamp<int>(reaction.count, 0, most);
        run->reactions[reaction.emoticonID] += count;
        auto& burst = run->next.reactions;
        auto known = std::ranges::find(burst, reaction.emoticonID, &EmoticonMessage::emoticonID);
        if (known == burst.end())
            known = burst.insert(burst.end(), EmoticonMessage(reaction.emoticonID, 0));
        known->count = std::min(known->count + count, most);
        known->total = run->reactions[reaction.emoticonID];
    }
}

ZentidePushStatsResponse Cups::PushStats(const ZentidePushStatsRequest& stats, const Config::Data& config,
                                         bool isLobby) {
    const std::lock_guard lock(mutex);
    Run* const run = RunOf(stats.gameSessionID);
    if (!run)
        return {0, 0};
    Bulletin bulletin = std::exchange(run->next, {});
    for (const std::string& id : stats.totalPlayers) {
        if (!run->cards.contains(id)) {
            constexpr std::string_view botPrefix = "bot-";
            Row card(0, Profile::SocialBasicInfo(), 0);
            if (id.starts_with(botPrefix))
                card.player = BotCard(std::stoi(id.substr(botPrefix.size())), config);
            card.eligible = false;
            run->cards[id] = card;
            if (isLobby && bulletin.arrivals.size() < mostArrivals)
                bulletin.arrivals.push_back(SocialInfoOf(card));
        }
        ++bulletin.world.initial;
        ++bulletin.cities[run->cards[id].player->cityName].initial;
    }
    std::vector<ZentideActivePlayer> leaders = stats.currentPlayers;
    for (const ZentideActivePlayer& player : leaders) {
        ++bulletin.world.active;
        ++bulletin.cities[run->cards[player.playerID].player->cityName].active;
    }
    std::ranges::stable_sort(leaders, std::greater(), &ZentideActivePlayer::score);
    for (std::size_t place = 0; !isLobby && place < std::min<std::size_t>(3, leaders.size()); ++place)
        bulletin.leaders.push_back(SocialInfoOf(run->cards[leaders[place].playerID]));

    const ZentidePushStatsResponse response(bulletin.world.active, bulletin.world.initial);
    run->bulletins.push_back(std::move(bulletin));
    ++run->lastBulletin;
    if (run->bulletins.size() > mostBulletins)
        run->bulletins.pop_front();
    return response;
}

// The leaderboards

void Cups::Close(const std::string& gameSessionId, std::vector<Row> rows) {
    const std::lock_guard lock(mutex);
    Run* const run = RunOf(gameSessionId);
    if (!run)
        return;
    for (Row& row : rows) {
        const Row& card = run->cards[row.player->gamerId];
        row.player = card.player;
        row.eligible = card.eligible;
        row.winner = true;
    }
    run->board = std::move(rows);
    run->isClosed = true;
}

Cups::Board Cups::BoardFor(const std::string& gamerId, const std::string& boardId, bool isLocal,
                           const std::string& city) {
    const std::lock_guard lock(mutex);
    const auto isMeant = [&](const Run& run) {
        return boardId.empty() ? run.isClosed : boardId.starts_with(run.cup.gameSessionId);
    };
    const auto run = std::find_if(runs.rbegin(), runs.rend(), isMeant);
    Board board(0, {}, LeaderboardStatus::Closed, boardId);
    if (run == runs.rend())
        return board;
    board.leaderboardStatus = run->isClosed ? LeaderboardStatus::Closed : LeaderboardStatus::Open;
    const bool isOfCity = isLocal || boardId.find(cityBoard) != std::string::npos;
    for (Row row : run->board) {
        if (isOfCity && row.player->cityName != city)
            continue;
        row.position = board.totalPlayers++;
        if (row.player->gamerId == gamerId)
            board.requestedPlayerInfo = row;
        board.positions.push_back(std::move(row));
    }
    return board;
}

} // namespace Quarrow::Local
