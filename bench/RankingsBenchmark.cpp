// Times every frame while a finger flings through a season's board, and counts the row objects that it takes. The real
// application draws the frames to the end in a window that nobody sees. On a busy machine, let it go first:
// chrt -r 20 rankings-bench.
//
//     rankings-bench [PLAYERS [WIDTH]]
#include "app/views/UIManager.h"
#include "bench/FrameTimes.h"
#include "runtime/window/Window.h"
#include "tests/support/game/LongBoard.h"
#include "tests/support/game/ScriptedGame.h"
#include "ui/screens/rankings/LeaderboardPositionInfoView.h"
#include "ui/screens/rankings/UILeaderboardController.h"

namespace {

using namespace Quarrow;
using namespace Vexa;

constexpr float quickestFling = 4000; // canvas units per second

class Board {
public:
    explicit Board(Testing::ScriptedGame& game) : game(game) { game.settlesBeforeFrames = false; }

    void Open() {
        App().UIManager()->ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
        Watch(1);
        const std::vector<std::string> texts = game.Texts();
        if (std::ranges::count(texts, "Download") > 0)
            game.Press("Download");
        Watch(3);
        times.Print("opening the board");
        table = App().UIManager()->CurrentScreenView()->Object().GetComponentInChildren<TableRect>();
    }
    /// Keeps up the greatest speed that a finger can give, up or down.
    void Fling(float direction, const char* title) {
        Watch(20, [&] { table->SetVelocity({0, direction * quickestFling}); });
        Print(title);
    }
    /// All rows pass, so that each frame shows others.
    void RushThrough() {
        const float seconds = 20;
        table->SetNormalizedPosition(Vertical, 1);
        const float step = 1 / (seconds * FrameTimes::framesPerSecond);
        Watch(seconds, [&] { table->SetNormalizedPosition(Vertical, table->NormalizedPosition(Vertical) - step); });
        Print("the whole board in 20 s");
    }

private:
    template <class Act>
    void Watch(float seconds, Act act) {
        for (float frame = 0; frame < seconds * FrameTimes::framesPerSecond; ++frame) {
            game.Settle();
            times.Measure([&] {
                act();
                game.DrawnFrame();
            });
        }
    }
    void Watch(float seconds) {
        Watch(seconds, [] {});
    }
    void Print(const char* title) {
        times.Print(title);
        const int middle = table->IndexPathForPointInTable(table->Object().Size() / 2.0f, true).index;
        const auto rows = Scene::FindComponents<LeaderboardPositionInfoView>(Inactive::Include);
        std::printf("now at place %d, with %zu row objects\n", middle + 1, rows.size());
    }

    Testing::ScriptedGame& game;
    FrameTimes times;
    Ref<TableRect> table;
};

} // namespace

int main(int count, char** arguments) {
    const int players = count > 1 ? std::atoi(arguments[1]) : 100'000;
    const float width = count > 2 ? float(std::atoi(arguments[2])) : 480;
    Testing::ScriptedGame game({width, std::round(width * 692 / 320)});
    game.OpenWindow();
    game.StartAtHome();
    const Testing::LongBoard served(game.server, players, players / 2);
    game.DrawnFrame();
    std::printf("%s, %.0f wide, %d players\n", Window::Current().GraphicsName().c_str(), double(width), players);

    Board board(game);
    board.Open();
    board.Fling(1, "flinging down");
    board.Fling(-1, "flinging up");
    board.RushThrough();
    for (const std::string& error : game.TakeErrors())
        std::printf("error: %s\n", error.c_str());
}
