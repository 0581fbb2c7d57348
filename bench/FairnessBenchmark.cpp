// Prints how simulated people of four skills fare against the bots of the local server, in its own battles and cups.
// They should be strong enough for an expert, and leave some matches to everybody who plays well.
//
//     fairness-bench [GAMES]
#include "tests/server/CupTest.h"

#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <thread>

namespace {

using namespace Quarrow::Local;
using namespace std::chrono_literals;
using Quarrow::Vexa::Engine::DravixEngine;
using Quarrow::Vexa::Engine::DravixEventType;
using Quarrow::Vexa::Engine::ScriptedPlayer;

/// Times are medians in seconds, and the other figures shares of all pieces or places.
struct Skill {
    const char* name;
    double thinks;    // from the sight of a new piece to the first key
    double presses;   // from one key to the next
    double slips;     // how often a piece ends up beside the place that was meant
    double overlooks; // how many of the places for a piece are not seen
};

constexpr std::array people{
    Skill{"no key", 100'000},
    // In the first games, a choice among so many places takes a second, half of them escape notice, and the eyes have
    // to look for the keys.
    Skill{"beginner", 1.0, 0.30, 0.10, 0.50},
    // Who plays now and then knows the keys, but decides anew about each piece, as long as people take for a choice.
    Skill{"casual", 0.6, 0.20, 0.06, 0.25},
    // Who plays every day recognises most situations, and has seen the piece coming in the queue.
    Skill{"good", 0.35, 0.14, 0.03, 0.10},
    // After years, the place is known before the piece appears: what remains is the time of a reaction and quick hands.
    Skill{"expert", 0.15, 0.09, 0.01, 0.00},
};

/// Outlasts every bot, and so sees a battle to its end.
constexpr Skill tireless{"tireless"};

/// One who sits before the screen, and looks at each piece, decides, and presses one key after the other.
class Person : public Quarrow::Trackable {
public:
    Person(DravixEngine& engine, const Skill& skill, unsigned seed)
        : engine(engine), skill(skill), player(engine), random(seed) {
        player.overlooks = [this] { return Happens(this->skill.overlooks); };
        engine.Observables().OnSpawnTetromino.Add(this, [this](auto&&...) { // after the player, who has chosen a place
            nextKey = this->engine.Step() + StepsFor(this->skill.thinks);
            if (Happens(this->skill.slips))
                player.Miss(Happens(0.5) ? -1 : 1);
        });
    }

    /// To be called after each step.
    void Play() {
        if (engine.Step() < nextKey)
            return;
        const auto key = player.NextInput();
        player.Act();
        nextKey = engine.Step() + StepsFor(skill.presses);
        // An arrow that is held repeats itself, so that nobody has to press it for each column.
        const bool isHeld =
            key == player.NextInput() && (key == DravixEventType::MoveLeft || key == DravixEventType::MoveRight);
        repeats = isHeld ? repeats + 1 : 0;
        if (isHeld)
            nextKey = std::min(nextKey, engine.Step() + (repeats == 1 ? stepsToFirstRepeat : stepsToRepeat));
    }

private:
    // As the game's keyboard has them.
    static constexpr int stepsToFirstRepeat = 10, stepsToRepeat = 2;

    bool Happens(double share) { return std::bernoulli_distribution(share)(random); }
    /// People's times scatter by a third, and more upwards than downwards.
    int StepsFor(double seconds) {
        return int(std::lround(60 * seconds * std::lognormal_distribution(0.0, 0.3)(random)));
    }

    DravixEngine& engine;
    const Skill& skill;
    ScriptedPlayer player;
    std::mt19937 random;
    int nextKey = 0, repeats = 0;
};

struct Outcome {
    int place = 0;       // from 1
    double seconds = 0;  // that the person's own game has lasted
    double firstOut = 0; // when the first player of a battle was out, in seconds
    int mostOut = 0;     // of the battle's players, within ten seconds
};

/// One person among bots.
class Game final : CupTest {
public:
    Game(const Skill& skill, int number) {
        settings.seed = [number] { return number; };
        sitDown = [&skill, number](DravixEngine& engine) {
            return [person = std::make_shared<Person>(engine, skill, number)] { person->Play(); };
        };
    }

    Outcome PlayBattle() {
        BattleClient& client = Join("Ada");
        client.makeHands = sitDown;
        PassUntil([&] { return client.Has(ServerEventType::PlayerLost) || !client.result.empty(); });
        const double firstOut = client.engine->Step() / 60.0;
        std::vector<int> left; // the number of players, after each second
        for (; client.result.empty(); Pass(1s))
            left.push_back(int(client.players.size()));
        int mostOut = 0;
        for (std::size_t second = 10; second < left.size(); ++second)
            mostOut = std::max(mostOut, left[second - 10] - left[second]);
        return {int(client.result.at(0)) + 1, client.engine->Step() / 60.0, firstOut, mostOut};
    }

    Outcome PlayCup() {
        BattleClient& client = Enter("Ada");
        client.makeHands = sitDown;
        PassUntil([&] { return !ranking.empty(); });
        const auto own =
            std::ranges::find(ranking, client.playerId, [](const auto& row) { return row.player->gamerId; });
        return {own->position + 1, client.engine->Step() / 60.0};
    }

private:
    void TestBody() override {}

    std::function<std::function<void()>(DravixEngine&)> sitDown;
};

using Outcomes = std::vector<Outcome>;

/// Plays matches on all processors.
Outcomes PlayAll(const Skill& skill, Outcome (Game::*play)(), int games) {
    Outcomes outcomes(games);
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            for (int game = next++; game < games; game = next++)
                outcomes[game] = (Game(skill, game + 1).*play)();
        });
    threads.clear();
    return outcomes;
}

template <class Value>
Value Median(Outcomes& outcomes, Value Outcome::* value) {
    const auto middle = outcomes.begin() + std::ptrdiff_t(outcomes.size() / 2);
    std::ranges::nth_element(outcomes, middle, {}, value);
    return (*middle).*value;
}

double PercentWon(const Outcomes& outcomes) {
    return 100.0 * double(std::ranges::count(outcomes, 1, &Outcome::place)) / double(outcomes.size());
}

void PrintTable(const char* title, Outcome (Game::*play)(), int games) {
    std::printf("%-10s median place      won  own game\n", title);
    for (const Skill& skill : people) {
        Outcomes outcomes = PlayAll(skill, play, games);
        std::printf("%-10s %12d  %5.1f %%  %6.0f s\n", skill.name, Median(outcomes, &Outcome::place),
                    PercentWon(outcomes), Median(outcomes, &Outcome::seconds));
        std::fflush(stdout);
    }
}

} // namespace

int main(int count, char** arguments) {
    alarm(1800); // whatever happens
    const int games = std::clamp(count > 1 ? std::atoi(arguments[1]) : 200, 1, 10'000);
    PrintTable("battle", &Game::PlayBattle, games);
    Outcomes whole = PlayAll(tireless, &Game::PlayBattle, games);
    std::printf("A battle lasts %.0f s. Its first player is out after %.0f s, and at most %d within ten seconds.\n\n",
                Median(whole, &Outcome::seconds), Median(whole, &Outcome::firstOut), Median(whole, &Outcome::mostOut));
    PrintTable("cup", &Game::PlayCup, games);
}
