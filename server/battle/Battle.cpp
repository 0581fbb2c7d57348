/*
 * Ranks the players of a running game, sends them scores and settles who has won or lost. Each
 * Judge first settles what is certain, then sends scores, then looks whether all persons have been
 * reported. A result goes from DecideWhatIsCertain through Store into the storing queue and comes
 * back through Report, which marks the person as reported. The record of the whole game is queued
 * only after that, so it follows the results of the persons.
 */
#include "server/battle/Battle.h"

#include "config/DateTimes.h"

#include <iostream>

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;

namespace {

constexpr auto scoresPeriod = 1s;
constexpr int othersInScores = 4;

/// The later last step counts more, then the higher score, then the lower seat.
auto Merit(const Seat& seat) {
    // The seat is negated so that a lower one compares as greater: at equal step and score, seat 2
    // gives -2 and beats seat 5 with -5. Different seats thus never tie.
    return std::tuple(seat.step, seat.score, -seat.player.battlePosition);
}

/// Whether the game of `a` counts more than that of `b`. Unknown while that depends on how either goes on.
std::optional<bool> Outlasts(const Seat& a, const Seat& b) {
    if (a.isOut && b.isOut)
        return Merit(a) > Merit(b);
    // A player who is still in can only go on. If b went out at step 500 and a has reached 501,
    // nothing can change the order. At exactly 500 it stays open, since a might go out there too
    // and the score would decide.
    if (b.isOut && a.step > b.step)
        return true;
    if (a.isOut && b.step > a.step)
        return false;
    return std::nullopt;
}

VantorSessionResultEventPayload ResultWith(std::int32_t rank, const UpdatePlayerResultLeaderboardInfo* standing) {
    return standing ? VantorSessionResultEventPayload(rank, standing->leaderboardPoints, standing->leaderboardPosition)
                    : VantorSessionResultEventPayload(rank, 0, 0);
}

/// A client that gets no result would wait for it forever, so it is told that there is none.
ServerMessage ResultOf(const Seat& seat) {
    ServerMessage message(ServerEventType::VantorSessionResult, {});
    message.vantorSessionResultPayload = seat.person->result;
    if (!seat.person->result)
        message.error = RealTimeError(RealTimeErrorReason::Other, "The result can't be stored");
    return message;
}

} // namespace

// The number of players is fixed here, so that those who drop out later don't change what a place
// is worth.
Battle::Battle(Room& room, ReplayService& replays, const MatchSettings& settings, Game ownGame)
    : Contest(room, replays, settings, ownGame.stepsPerSecond, countdown),
      game(std::move(ownGame)),
      players(room.PlayersLeft()) {
    // The first scores are spread over one period by seat, so that they don't all go out in the
    // same tick. A seat at half the capacity starts half a second after seat 0.
    for (Seat& seat : room.Persons())
        seat.person->scoresAt = start + seat.player.battlePosition * Ticks(scoresPeriod) / Room::capacity;
    room.SendAll([this](const Seat& reader) { return CountdownFor(reader); });
}

// Whoever comes back before the report gets the result from Report later; afterwards it has to be
// repeated here.
void Battle::Brief(const Seat& seat) const {
    Contest::Brief(seat);
    if (seat.person->isReported)
        room.Send(seat, ResultOf(seat));
}

// The scores

/// Those who are still in come first.
std::vector<const Seat*> Battle::Ranking() const {
    std::vector<const Seat*> ranking;
    for (const Seat& seat : room.Seats())
        ranking.push_back(&seat);
    std::ranges::sort(ranking, {}, [](const Seat* seat) {
        // Those still in are compared by score alone, so their step is replaced by 0. Those who
        // are out follow, the latest step first.
        return std::tuple(seat->isOut, seat->isOut ? -seat->step : 0, -seat->score, seat->player.battlePosition);
    });
    return ranking;
}

void Battle::SendScores() {
    const Ticks now = settings.elapsed();
    std::vector<const Seat*> ranking;
    for (Seat& reader : room.Persons()) {
        if (reader.person->verdict || now < reader.person->scoresAt)
            continue;
        reader.person->scoresAt = now + scoresPeriod;
        // The ranking is the same for all readers, so it is made once per call, and only if
        // someone is due.
        if (ranking.empty())
            ranking = Ranking();

        std::vector<RealTimePlayer> shown;
        int others = 0;
        for (std::size_t place = 0; place < ranking.size(); ++place) {
            const Seat& seat = *ranking[place];
            // The reader is shown even when out, and doesn't use up one of the four places. A
            // reader at rank 7 behind six who are still in gets the ranks 1 to 4 and 7.
            if (&seat != &reader && (seat.isOut || ++others > othersInScores))
                continue;
            RealTimePlayer& player = shown.emplace_back(room.PlayerFor(reader, seat.player));
            player.score = seat.score;
            player.rank = std::int32_t(place) + 1;
        }
        ServerMessage message(ServerEventType::ScoreUpdate, {});
        message.scoreUpdateEventPayload = ScoreUpdateEventPayload(std::move(shown));
        room.Send(reader, std::move(message));
    }
}

// The end

Battle::Place Battle::PlaceOf(const Seat& seat) const {
    Place place;
    for (const Seat& other : room.Seats()) {
        if (&other == &seat)
            continue;
        const std::optional<bool> outlasts = Outlasts(other, seat);
        // An open comparison adds nothing but makes the place uncertain, so outlastedBy is a lower
        // bound until isCertain holds.
        place.outlastedBy += outlasts.value_or(false);
        place.isCertain &= outlasts.has_value();
    }
    return place;
}

void Battle::Judge() {
    DecideWhatIsCertain();
    SendScores();
    isDecided = std::ranges::all_of(room.Persons(), [](const Seat& seat) { return seat.person->isReported; });
    // The request is built now, so it carries the time of the decision and not that of the
    // writing.
    if (isDecided)
        storing.Add([&store = settings.storeGameResult,
                     result = UpdateGameResultRequest(game.sessionId, Config::GameMode::Vantor, game.seed, startTime,
                                                      Config::FromDateTime(settings.now()))] { store(result); });
}

void Battle::DecideWhatIsCertain() {
    const bool hasSurvivor = room.PlayersLeft() == 1;
    std::vector<Ranked> results;
    for (Seat& seat : room.Persons()) {
        // Someone still in is judged only as the last player left, and isRanked keeps a result
        // from being queued again while it is being stored.
        if (seat.person->isRanked || (!seat.isOut && !hasSurvivor))
            continue;
        const Place place = PlaceOf(seat);
        // One player who outlasts this one is enough for a loss, while a win needs all comparisons
        // to be settled.
        if (place.outlastedBy > 0)
            Decide(seat, ServerEventType::YouLost);
        else if (place.isCertain)
            Decide(seat, ServerEventType::YouWin);
        seat.person->isRanked = place.isCertain;
        if (place.isCertain)
            results.push_back({&seat, place.outlastedBy});
    }
    if (!results.empty())
        Store(results);
}

void Battle::Store(const std::vector<Ranked>& results) {
    UpdatePlayerResultRequest request(game.sessionId, Config::GameMode::Vantor, startTime,
                                      std::string(Engine::DravixEngine::Hash), {});
    for (const auto& [seat, rank] : results) {
        UpdatePlayerResultPayload& player = request.updatePlayerResultPayloads.emplace_back(seat->player.playerID, "");
        player.updatePlayerResultVantorPayload =
            UpdatePlayerResultVantorPayload(rank, seat->score, replays.StatisticsOf(seat->clientId));
        player.updatePlayerResultVantorPayload->lastEngineStep = seat->step;
    }
    // Shared by the work that fills it and the callback that reads it, as both outlive this call.
    const auto response = std::make_shared<UpdatePlayerResultResponse>();
    const auto work = [&store = settings.storePlayerResults, request, players = players, response] {
        *response = store(request, players);
        // An answer without success must not pass for a stored result, so it becomes an exception.
        if (!response->success)
            throw Exception(response->message);
    };
    storing.Add(work, [=, this](bool isStored) { Report(results, isStored ? response.get() : nullptr); });
}

void Battle::Report(const std::vector<Ranked>& results, const UpdatePlayerResultResponse* response) {
    for (const auto& [seat, rank] : results) {
        // This is set even if nothing was stored; otherwise the battle could never be decided. The
        // result then stays empty, and ResultOf sends the error.
        seat->person->isReported = true;
        replays.EndSession(seat->clientId);
        if (response)
            seat->person->result = ResultWith(rank, response->leaderboardInfo.Find(seat->player.playerID));
        room.Send(*seat, ResultOf(*seat));
    }
}

} // namespace Quarrow::Local
