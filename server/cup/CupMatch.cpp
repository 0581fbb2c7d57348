#include "server/cup/CupMatch.h"

#include "server/cup/CupGame.h"

namespace Quarrow::Local {

using namespace std::chrono_literals;

namespace {

/// For so long, clients let the reactions and the portraits of one message fly.
constexpr auto newsPeriod = 2s;
constexpr int reactingInHundred = 6; // of the bots, in that time

} // namespace

CupMatch::CupMatch(Cup ownCup, const MatchSettings& settings, const CupSettings& cupSettings, Outbox& outbox)
    : Match(ownCup.gameSessionId, ownCup.config, ownCup.event.dravixDataId, settings, outbox),
      cupSettings(cupSettings),
      cup(std::move(ownCup)),
      lobbyCloses(settings.elapsed() + TimeLeft()) {
    const Ticks lobbyTime = cup.gameStarts - cup.lobbyOpens;
    InviteBots(lobbyTime);
    LetBotsIn(lobbyTime - TimeLeft());
}

Ticks CupMatch::TimeLeft() const {
    return cup.gameStarts - cupSettings.serverTime();
}

void CupMatch::TickLobby() {
    FollowServerTime();
    LetBotsIn(cup.gameStarts - cup.lobbyOpens - TimeLeft());
    PushNews();
    if (TimeLeft() > Ticks(0) || room.Persons().empty())
        return;
    const CupGame::Rules rules{seed, config->dravixDatas.at(ruleSetId).stepGranulation};
    contest = std::make_unique<CupGame>(room, replays, settings, cupSettings, cup, rules);
}

/// The server may travel in time, and the start of the game with it.
void CupMatch::FollowServerTime() {
    const Ticks closes = settings.elapsed() + TimeLeft();
    if (std::chrono::abs(closes - lobbyCloses) < 1s)
        return;
    lobbyCloses = closes;
    for (const Seat& seat : room.Persons())
        TellCountdown(seat);
}

void CupMatch::PushNews() {
    if (settings.elapsed() < nextNews)
        return;
    nextNews = settings.elapsed() + newsPeriod;
    LetBotsReact();
    cupSettings.cups.PushStats(StatsOf(room, cup));
}

/// They are all in the same mood, because clients show one kind of reaction at a time.
void CupMatch::LetBotsReact() {
    std::int32_t count = 0;
    for (const Seat& seat : room.Seats())
        count += seat.bot && random.Next(0, 100) < reactingInHundred;
    if (const auto& emoticons = config->emoticons; count > 0 && !emoticons.empty())
        cupSettings.cups.ReactInLobby(
            cup.gameSessionId, {{emoticons.begin()[random.Next(0, std::int32_t(emoticons.size()))].first, count}});
}

} // namespace Quarrow::Local
