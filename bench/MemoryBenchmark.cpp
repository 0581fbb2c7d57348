// Prints how much memory a local server and its players take together while one battle follows the other. The figures
// must level off, as a server may run for months. The players give up at once, and the clock jumps from step to step.
//
//     memory-bench [BATTLES]
#include "tests/server/LiveBattleTest.h"

#include <malloc.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>

namespace {

using namespace Quarrow::Local;

class Battles final : LiveBattleTest {
public:
    Battles() : LiveBattleTest(LocalServer::Settings{}.bots) {}

    /// Of two players, who come again some battles later.
    void Play(int number) {
        for (const int player : {0, 1})
            Join("Player " + std::to_string((2 * number + player) % regulars)).game.givesUp = true;
        PassUntil([this] {
            return std::ranges::all_of(players, [](const auto& player) { return !player->game.result.empty(); });
        });
        players.clear();
        clock.Advance(60); // by then the server has forgotten the match
    }

private:
    static constexpr int regulars = 20;

    void TestBody() override {}
};

void Print(int battles) {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    const struct mallinfo2 heap = mallinfo2();
    std::printf("after %4d battles: %6ld KB resident, %5zu KB of the heap in use\n", battles,
                resident * sysconf(_SC_PAGESIZE) >> 10, (heap.uordblks + heap.hblkhd) >> 10);
}

} // namespace

int main(int count, char** arguments) {
    alarm(900); // whatever happens
    const int most = count > 1 ? std::atoi(arguments[1]) : 500;
    Battles battles;
    for (int battle = 0; battle < most; ++battle) {
        if (battle % 50 == 0)
            Print(battle);
        battles.Play(battle);
    }
    Print(most);
}
