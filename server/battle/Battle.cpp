#include "server/battle/Battle.h"

#include "config/DateTimes.h"

#include <iostream>

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;

namespace {

constexpr auto scoresPeriod = 1s, reportPeriod = 1s;
constexpr int othersInScores = 4, mostFailedReports = 30;

/// The later last step counts more, then the higher score, then the lower seat.
auto Merit(const Seat& seat) {
    return std::tuple(seat.step, seat.score, -seat.player.battlePosition);
}

/// Whether the game of `a` counts more than that of `b`. Unknown while that depends on how either goes on.
std::optional<bool> Outlasts(const Seat& a, const Seat& b) {
    if (a.isOut && b.isOut)
        return Merit(a) > Merit(b);
    if (b.isOut && a.step > b.step)
        return true;
    if (a.isOut && b.step > a.step)
        return false;
    return std::nullopt;
}

/// Also true for work that waits to be done by whoever gets its result.
template <class Result>
bool IsReady(const std::future<Result>& work) {
    return work.wait_for(0s) != std::future_status::timeout;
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

Battle::Battle(Room& room, ReplayService& replays, const BattleSettings& settings, Game ownGame)
    : Contest(room, replays, settings, ownGame.stepsPerSecond, countdown),
      game(std::move(ownGame)),
      players(room.PlayersLeft()) {
    for (Seat& seat : room.Persons())
        seat.person->scoresAt = start + seat.player.battlePosition * Ticks(scoresPeriod) / Room::capacity;
    room.SendAll([this](const Seat& reader) { return CountdownFor(reader); });
}

void Battle::Brief(const Seat& seat) const {
    Contest::Brief(seat);
    if (seat.person->isReported)
        room.Send(seat, ResultOf(seat));
}

void Battle::Tick() {
    if (isOver)
        return DropBot();
    PlayBots();
    TakeOutTheLate();
    Judge();
    SendScores();
    if (std::ranges::all_of(room.Persons(), [](const Seat& seat) { return seat.person->isReported; }))
        Finish();
}

// The scores

/// Those who are still in come first.
std::vector<const Seat*> Battle::Ranking() const {
    std::vector<const Seat*> ranking;
    for (const Seat& seat : room.Seats())
        ranking.push_back(&seat);
    std::ranges::sort(ranking, {}, [](const Seat* seat) {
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
        if (ranking.empty())
            ranking = Ranking();

        std::vector<RealTimePlayer> shown;
        int others = 0;
        for (std::size_t place = 0; place < ranking.size(); ++place) {
            const Seat& seat = *ranking[place];
            if (&seat != &reader && ++others > othersInScores)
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
        place.outlastedBy += outlasts.value_or(false);
        place.isCertain &= outlasts.has_value();
    }
    return place;
}

void Battle::Judge() {
    const bool hasSurvivor = room.PlayersLeft() == 1;
    std::vector<Ranked> results;
    for (Seat& seat : room.Persons()) {
        if (seat.person->isReported || (!seat.isOut && !hasSurvivor))
            continue;
        const Place place = PlaceOf(seat);
        if (place.outlastedBy > 0)
            Decide(seat, ServerEventType::YouLost);
        else if (place.isCertain)
            Decide(seat, ServerEventType::YouWin);
        if (place.isCertain)
            results.push_back({&seat, place.outlastedBy});
    }
    if (!report && !results.empty() && settings.elapsed() >= nextReport)
        report.emplace(results, Store(results));
    if (report && IsReady(report->reply))
        TakeReply();
}

std::future<UpdatePlayerResultResponse> Battle::Store(const std::vector<Ranked>& results) const {
    UpdatePlayerResultRequest request(game.sessionId, Config::GameMode::Vantor, startTime,
                                      std::string(Engine::DravixEngine::Hash), {});
    for (const auto& [seat, rank] : results) {
        UpdatePlayerResultPayload& player = request.updatePlayerResultPayloads.emplace_back(seat->player.playerID, "");
        player.updatePlayerResultVantorPayload =
            UpdatePlayerResultVantorPayload(rank, seat->score, replays.StatisticsOf(seat->clientId));
        player.updatePlayerResultVantorPayload->lastEngineStep = seat->step;
    }
    return std::async(settings.storing, [this, request = std::move(request)] {
        try {
            return settings.storePlayerResults(request, players);
        } catch (const std::exception& error) {
            UpdatePlayerResultResponse failure(false);
            failure.message = error.what();
            return failure;
        }
    });
}

void Battle::TakeReply() {
    const UpdatePlayerResultResponse reply = report->reply.get();
    const std::vector<Ranked> results = std::move(report->results);
    report.reset();
    if (reply.success) {
        failedReports = 0;
    } else {
        if (failedReports++ == 0)
            std::cerr << "Results of a battle can't be stored yet: " << reply.message << "\n";
        nextReport = settings.elapsed() + reportPeriod;
        if (failedReports < mostFailedReports)
            return;
    }
    for (const auto& [seat, rank] : results) {
        seat->person->isReported = true;
        replays.EndSession(seat->clientId);
        if (reply.success)
            seat->person->result = ResultWith(rank, reply.leaderboardInfo.Find(seat->player.playerID));
        room.Send(*seat, ResultOf(*seat));
    }
}

void Battle::Finish() {
    if (!ending.valid())
        ending = std::async(settings.storing, [this, end = Config::FromDateTime(settings.now())] {
            try {
                settings.storeGameResult({game.sessionId, Config::GameMode::Vantor, game.seed, startTime, end});
            } catch (const std::exception& error) {
                std::cerr << "The end of a battle can't be stored: " << error.what() << "\n";
            }
        });
    if (!IsReady(ending))
        return;
    ending.get();
    isOver = true;
}

} // namespace Quarrow::Local
