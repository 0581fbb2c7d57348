/*
 * Keeps the latest cups in memory and turns what their matches report into news for the lobby and
 * into leaderboards. Open finds or makes a run, and Enter gives the player a key to its channel.
 * Reactions and arrivals gather in the run's next bulletin until PushStats completes and numbers
 * it, and News then hands it to readers by their cursors. Close ranks the results and keeps the
 * winners, from which BoardFor builds its boards. The public methods take the one mutex, and the
 * private helpers rely on their caller holding it.
 */
#include "server/cup/Cups.h"

#include "base/Base64.h"
#include "config/DateTimes.h"
#include "protocol/Encodings.h"
#include "server/Secrets.h"
#include "server/match/BotNames.h"

#include <ranges>

namespace Quarrow::Local {

using namespace Protocol::Common;
using namespace Protocol::Leaderboard;
using namespace Protocol::RealTime;

namespace {

constexpr std::size_t mostRuns = 8, leaderCount = 3;
/// After a gap, a client lets all bursts fly at once that it gets. Those from long ago are no news any more.
constexpr std::size_t mostBulletins = 3;
// A board's id is the game session followed by one of these, and the city's name comes after the
// second. Enter puts the ids together and BoardFor takes them apart, so both must use the same
// endings.
constexpr std::string_view worldBoard = "/world", cityBoard = "/city/";

LobbySocialInfo SocialInfoOf(const Cups::Row& card) {
    return {card.player->name, card.player->cityName, card.player->avatarID};
}

} // namespace

// Null when the session is unknown or its run has been dropped. The pointer stays good while runs
// are added at the end, until Open removes that run from the front, so it must not outlive the
// lock.
Cups::Run* Cups::RunOf(const std::string& gameSessionId) {
    const auto found =
        std::ranges::find_if(runs, [&](const Run& run) { return run.cup.gameSessionId == gameSessionId; });
    return found == runs.end() ? nullptr : &*found;
}

Cup Cups::Open(std::shared_ptr<const Config::Data> config, const Config::ZentideEvent& event, std::int32_t repetition,
               Instant lobbyOpens) {
    const std::lock_guard lock(mutex);
    // Configurations are compared by pointer, so one that is loaded again opens another run even
    // if its contents are equal.
    for (const Run& run : runs)
        if (!run.hasStarted && run.cup.config == config && run.cup.event.zentideEventId == event.zentideEventId
            && run.cup.repetition == repetition)
            return run.cup;
    // The oldest run makes room for the ninth. Its keys, cards and boards go with it.
    if (runs.size() == mostRuns)
        runs.pop_front();
    // The game starts when the lobby has been open for its duration: with a lobbyDuration of 300,
    // five minutes after lobbyOpens.
    return runs
        .emplace_back(Run{.cup = {"vexa/cup/" + RandomHex(4) + "-" + RandomHex(8), std::move(config), event, repetition,
                                  lobbyOpens, lobbyOpens + std::chrono::seconds(event.lobbyDuration)}})
        .cup;
}

std::optional<Cup> Cups::FindLobby(const std::string& gameSessionId) {
    const std::lock_guard lock(mutex);
    const Run* run = RunOf(gameSessionId);
    return run && !run->hasStarted ? std::optional(run->cup) : std::nullopt;
}

Protocol::MatchMaker::MatchMakerZentideInfo Cups::Enter(const Cup& cup, const Row& card) {
    const std::lock_guard lock(mutex);
    Run& run = *RunOf(cup.gameSessionId);
    const std::string key = RandomHex(16);
    const Reader reader{card.player->gamerId, card.player->cityName};
    // This must come before the card is stored, because an empty set of cards is how the first
    // player is known. CardOf later gives this city to BotCity.
    if (run.cards.empty())
        run.home = reader.city;
    // A player who enters again gets a new key and the old one stops working. Otherwise the same
    // player could count twice among the readers.
    std::erase_if(run.readers, [&](const auto& one) { return one.second.gamerId == reader.gamerId; });
    run.readers[key] = reader;
    // Entering again replaces the card, but isn't announced as another arrival.
    if (run.cards.insert_or_assign(reader.gamerId, card).second)
        run.next.arrivals.push_back(SocialInfoOf(card));
    // Before the first bulletin, the unfinished one stands in for it. Its counts are still zero,
    // and its bursts are left out of the message.
    const Bulletin& latest = run.bulletins.empty() ? run.next : run.bulletins.back();
    // The digest of the session names the channel, and News compares against the same digest. The
    // message is decoded again because the ticket carries it as an object, while MessageFor builds
    // the text for the channel.
    return {cup.gameSessionId + std::string(worldBoard), cup.gameSessionId + std::string(cityBoard) + reader.city,
            DigestOf(cup.gameSessionId), key,
            VEXA::Decode<ZentidePubSubMessage>(VEXA::Encoding::Compact,
                                               FromBase64(MessageFor(reader, latest, /*withBursts*/ false)))};
}

// The channel

std::string Cups::MessageFor(const Reader& reader, const Bulletin& bulletin, bool withBursts) {
    // A city that the bulletin doesn't list has nobody in it, so its counts are zero.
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
    // The constructor needs a first player, so the whole part is left out while there are no
    // leaders. The second and third are set if there are that many.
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
    for (Run& run : runs) {
        const auto reader = run.readers.find(key);
        // The key alone isn't enough: it must belong to a reader of the run whose channel is asked
        // for.
        if (reader == run.readers.end() || channel != DigestOf(run.cup.gameSessionId))
            continue;
        // Asking is what makes a reader present. CountReaders compares this number with the run's
        // latest.
        reader->second.latest = run.lastBulletin;
        // The reply opens with the number of the latest bulletin, which the reader can send as its
        // next cursor.
        std::string reply = std::to_string(run.lastBulletin) + "\n";
        // Whoever has just come learns how things stand, and isn't told what has happened.
        if (cursor == 0)
            return reply + MessageFor(reader->second, run.bulletins.empty() ? run.next : run.bulletins.back(), false)
                   + "\n";
        // The number of the oldest bulletin that is still kept: with 10 as the last and three
        // kept, it is 8.
        const std::int64_t first = run.lastBulletin - std::ssize(run.bulletins) + 1;
        // With bulletins 8 to 10 kept, a cursor of 9 yields 10, and a cursor of 5 starts at 8,
        // since 6 and 7 are gone. A cursor of 10 or beyond yields just the first line of the
        // reply. Both bounds keep the index inside the deque.
        for (std::int64_t number = std::max(first, std::min(cursor, run.lastBulletin) + 1); number <= run.lastBulletin;
             ++number) {
            const Bulletin& bulletin = run.bulletins[std::size_t(number - first)];
            reply += bulletin.presence + MessageFor(reader->second, bulletin, true) + "\n";
        }
        return reply;
    }
    return std::nullopt;
}

/// Returns the line that tells of a change. Whoever has missed some bulletins has left.
std::string Cups::CountReaders(Run& run) {
    // A reader who last asked at bulletin 5 is present while the last number is 5 to 7, and gone
    // at 8. One who has entered but not yet asked doesn't count.
    const std::ptrdiff_t present = std::ranges::count_if(run.readers, [&](const auto& one) {
        const std::optional<std::int64_t>& latest = one.second.latest;
        return latest && *latest + std::int64_t(mostBulletins) > run.lastBulletin;
    });
    const std::ptrdiff_t before = std::exchange(run.presentReaders, present);
    return present == before ? "" : (present > before ? "join " : "leave ") + std::to_string(present) + "\n";
}

void Cups::React(const std::string& gamerId, const std::string& eventId, const Reactions& reactions) {
    const std::lock_guard lock(mutex);
    // The search runs from the latest run backwards, since a player may hold cards in several
    // repetitions of the same tournament.
    const auto run = std::ranges::find_if(runs.rbegin(), runs.rend(), [&](const Run& one) {
        return one.cup.event.zentideEventId == eventId && one.cards.contains(gamerId);
    });
    if (run != runs.rend())
        Add(reactions, /*arePersons*/ true, *run);
}

void Cups::ReactInLobby(const std::string& gameSessionId, const Reactions& reactions) {
    const std::lock_guard lock(mutex);
    if (Run* const run = RunOf(gameSessionId))
        Add(reactions, /*arePersons*/ false, *run);
}

/// Clients show only the first kind of reaction in a message, so those of persons come before those of bots.
void Cups::Add(const Reactions& reactions, bool arePersons, Run& run) {
    const Config::Data& config = *run.cup.config;
    const std::int32_t most = config.zentLobbySettings->emoticonsListLimit;
    Reactions& burst = run.next.reactions;
    for (const EmoticonMessage& reaction : reactions) {
        // Emoticons that the configuration doesn't know are skipped. So are counts of zero or
        // less, which would lower the totals.
        if (!config.emoticons.contains(reaction.emoticonID) || reaction.count <= 0)
            continue;
        auto known = std::ranges::find(burst, reaction.emoticonID, &EmoticonMessage::emoticonID);
        if (known == burst.end())
            known = burst.insert(arePersons ? burst.begin() : burst.end(), EmoticonMessage(reaction.emoticonID, 0));
        // The limit holds for one emoticon in one bulletin. With a limit of 50 and 45 already
        // there, a reaction of 10 adds 5. The lobby's total grows by the same 5, so it agrees with
        // what is shown.
        const std::int32_t added = std::min<std::int32_t>(reaction.count, most - known->count);
        known->count += added;
        run.reactions += added;
    }
    // The total is that of the whole lobby, so entries from earlier calls need the new value too.
    for (EmoticonMessage& reaction : burst)
        reaction.total = run.reactions;
}

const Cups::Row& Cups::CardOf(const std::string& playerId, Run& run) {
    // An empty card goes in first, so that one lookup both finds and adds. For a known player it
    // changes nothing. References to cards stay good when others are added, because a map doesn't
    // move its entries.
    const auto [known, isNew] = run.cards.try_emplace(playerId, 0, Profile::SocialBasicInfo(), 0);
    if (isNew) { // Persons have shown theirs when they entered.
        Profile::SocialBasicInfo& card = *known->second.player;
        if (const std::optional<int> bot = BotNumberOf(playerId)) {
            card = BotCard(*bot, *run.cup.config);
            card.cityName = BotCity(*bot, run.home);
        }
        // This has to follow the bot's card, which replaces everything that was in its place.
        card.gamerId = playerId;
        card.lastActivity = Config::FromDateTime(run.cup.lobbyOpens);
        known->second.eligible = true;
        // This is how bots are announced: the first report that names them makes their card.
        run.next.arrivals.push_back(SocialInfoOf(known->second));
    }
    return known->second;
}

void Cups::Start(const std::string& gameSessionId) {
    const std::lock_guard lock(mutex);
    if (Run* const run = RunOf(gameSessionId))
        run->hasStarted = true;
}

ZentidePushStatsResponse Cups::PushStats(const ZentidePushStatsRequest& stats) {
    const std::lock_guard lock(mutex);
    Run* const run = RunOf(stats.gameSessionID);
    if (!run)
        return {0, 0};
    Counts world;
    std::map<std::string, Counts> cities;
    // Counting comes before the bulletin is taken, because CardOf may add arrivals to the run's
    // next one. The other way round, new bots would be announced one bulletin late.
    for (const std::string& id : stats.totalPlayers) {
        ++world.initial;
        ++cities[CardOf(id, *run).player->cityName].initial;
    }
    std::vector<ZentideActivePlayer> leaders = stats.currentPlayers;
    for (const ZentideActivePlayer& player : leaders) {
        ++world.active;
        ++cities[CardOf(player.playerID, *run).player->cityName].active;
    }
    // Takes what has gathered and leaves an empty bulletin for what comes next.
    Bulletin bulletin = std::exchange(run->next, {});
    bulletin.world = world;
    bulletin.cities = std::move(cities);
    // Readers are counted before the number goes up, so nobody is late for a bulletin that isn't
    // out yet.
    bulletin.presence = CountReaders(*run);
    // A negative limit would turn into a huge size, so it counts as 0. Arrivals beyond the limit
    // are dropped, not kept for the next bulletin.
    const auto most = std::size_t(std::max(0, run->cup.config->zentLobbySettings->portraitListLimit));
    if (bulletin.arrivals.size() > most)
        bulletin.arrivals.resize(most);
    if (run->hasStarted) {
        // Equal scores keep the order of the report. The cards are sure to exist, since the loop
        // above has asked for one for every current player.
        std::ranges::stable_sort(leaders, std::greater(), &ZentideActivePlayer::score);
        for (const ZentideActivePlayer& leader : leaders | std::views::take(leaderCount))
            bulletin.leaders.push_back(SocialInfoOf(run->cards.at(leader.playerID)));
    }
    run->bulletins.push_back(std::move(bulletin));
    // The number must rise by one with each bulletin added, because News derives the number of the
    // oldest from the last and the size of the deque.
    ++run->lastBulletin;
    if (run->bulletins.size() > mostBulletins)
        run->bulletins.pop_front();
    return {world.active, world.initial};
}

// The leaderboards

Cups::Rows Cups::Close(const UpdatePlayerResultRequest& results) {
    const std::lock_guard lock(mutex);
    Rows rows;
    Run* const run = RunOf(results.gameSessionID);
    if (!run)
        return rows;
    for (const UpdatePlayerResultPayload& player : results.updatePlayerResultPayloads) {
        const UpdatePlayerResultZentidePayload& result = *player.updatePlayerResultZentidePayload;
        Row& row = rows.emplace_back(CardOf(player.playerID, *run));
        row.score = result.score;
        row.winner = result.winner;
        row.lastStep = result.lastEngineStep;
        row.lastTrialGate = result.lastTrialGate;
    }
    // Winners come first and are ordered by score alone, so their gate is replaced by 0. The
    // others are ordered by gate, then by score: gate 5 with score 10 comes before gate 4 with
    // score 900. Ties keep the order of the report.
    std::ranges::stable_sort(rows, std::greater(), [](const Row& row) {
        return std::tuple(row.winner.value(), row.winner.value() ? 0 : row.lastTrialGate.value(), row.score);
    });
    // The position is the index in the sorted vector, so the best has 0. ProfileEntryOf relies on
    // that.
    for (Row& row : rows)
        row.position = std::int32_t(&row - rows.data());
    // The run keeps just the winners for its boards, already in order, while the caller gets
    // everyone.
    std::ranges::copy_if(rows, std::back_inserter(run->winners), [](const Row& row) { return row.winner.value(); });
    run->isClosed = true;
    return rows;
}

std::optional<Cups::Board> Cups::BoardFor(const std::string& gamerId, const std::string& boardId) {
    const std::lock_guard lock(mutex);
    for (const Run& run : runs) {
        const std::string& session = run.cup.gameSessionId;
        // For a session followed by "/city/Oslo", the place is "/city/Oslo" and the city "Oslo".
        // An id of another session leaves it empty, which fits neither kind of board.
        const std::string place = boardId.starts_with(session) ? boardId.substr(session.size()) : "";
        const bool isCity = place.starts_with(cityBoard);
        if (!isCity && place != worldBoard)
            continue;
        Board board =
            BoardOf(run.winners, gamerId, isCity ? std::optional(place.substr(cityBoard.size())) : std::nullopt);
        board.leaderboardEventId = boardId;
        // Until Close has run there are no winners, so an open board comes without players.
        board.leaderboardStatus = run.isClosed ? LeaderboardStatus::Closed : LeaderboardStatus::Open;
        return board;
    }
    return std::nullopt;
}

Cups::Board BoardOf(const Cups::Rows& winners, const std::string& gamerId, const std::optional<std::string>& city) {
    Cups::Board board(0, {}, LeaderboardStatus::Closed, "");
    // Rows are copied because each board numbers its own. Of winners from A, B and A, the board of
    // A has positions 0 and 1 and a total of 2.
    for (Cups::Row row : winners) {
        if (city && row.player->cityName != *city)
            continue;
        row.position = board.totalPlayers++;
        // This copy must be made before the row is moved into the list.
        if (row.player->gamerId == gamerId)
            board.requestedPlayerInfo = row;
        board.positions.push_back(std::move(row));
    }
    return board;
}

} // namespace Quarrow::Local
