// Times every frame of the home screen with a video, of a cup's lobby in a storm of reactions and arrivals, of a whole
// cup, of a scripted solo game, of a lobby that fills, and of a battle against the local server's bots. The real
// application draws them to the end in a window that nobody sees. The game's clock is scripted, so that each frame has
// a sixtieth of a second to deal with. On a busy machine, let it go first: chrt -r 20 play-bench. Only the frames with
// a video need an idle machine, because its decoding would go first too.
//
//     play-bench [MINUTES OF SOLO [WIDTH [VIDEO FILE]]]
//
// Otherwise the video is the first that the local server offers.
//
//     play-bench --theme THEME|all
//
// plays a minute on a theme, with garbage, and tells whether its frames keep to their limits.
#include "app/views/UIManager.h"
#include "backend/video/VideoManager.h"
#include "bench/FrameTimes.h"
#include "bench/ThemedGame.h"
#include "engine/DravixEngine.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "runtime/device/Files.h"
#include "runtime/window/Window.h"
#include "tests/support/game/CupLobby.h"
#include "tournament/ZentideManager.h"

#include <nlohmann/json.hpp>

#include <ranges>
#include <thread>

namespace {

using namespace Quarrow;
using namespace Vexa;
using Engine::ScriptedPlayer;
using Testing::ScriptedGame;

constexpr int framesPerSecond = FrameTimes::framesPerSecond;

/// Like a person, the player is the quicker the quicker the pieces fall.
int InputsIn(std::size_t frame, int level) {
    return level > 12 ? level - 11 : frame % std::size_t(13 - level) == 0;
}

bool IsPlaying() {
    return App().MinigameManager()->IsPlayerPlaying();
}

/// Plays the game and times its frames. Whatever a frame waits for comes before it, and doesn't count.
class Frames {
public:
    explicit Frames(ScriptedGame& game) : game(game) { game.settlesBeforeFrames = false; }

    void Press(std::string_view label) {
        Time([&] { game.Press(label); });
    }
    void Watch(double seconds) {
        for (int frame = 0; frame < seconds * framesPerSecond; ++frame)
            Time([&] { game.DrawnFrame(); });
    }
    /// Frames come as often as on a real screen, and wait for nothing, so that jobs run beside them.
    void WatchLive(double seconds) {
        auto next = std::chrono::steady_clock::now();
        for (int frame = 0; frame < seconds * framesPerSecond; ++frame) {
            std::this_thread::sleep_until(next += std::chrono::microseconds(1'000'000 / framesPerSecond));
            times.Measure([&] { game.DrawnFrame(); });
        }
    }
    void Tap(Testing::Spot spot) {
        Time([&] { game.finger.Tap(spot); });
    }
    void WatchUntil(const std::function<bool()>& condition) {
        while (!condition())
            Watch(0.1);
    }
    void WaitForStart() { WatchUntil(IsPlaying); }
    /// Returns when the player is out or has won, or after so many seconds.
    void Play(double mostSeconds) {
        Engine::DravixEngine& engine = App().MinigameManager()->MainPlayerEngine();
        ScriptedPlayer player(engine);
        for (std::size_t frame = 0; IsPlaying() && double(frame) < mostSeconds * framesPerSecond; ++frame)
            Time([&] {
                for (int inputs = InputsIn(frame, engine.CurrentLevel()); inputs > 0; --inputs)
                    player.Act();
                game.DrawnFrame();
            });
        std::printf("level %d, score %d; clears of 1 to 4 rows: %d, %d, %d, %d\n", engine.CurrentLevel(),
                    engine.CurrentScore(), player.ClearsOf(1), player.ClearsOf(2), player.ClearsOf(3),
                    player.ClearsOf(4));
    }

    /// What was timed since the last call.
    void Print(const char* title) { times.Print(title); }

private:
    template <class Work>
    void Time(Work work) {
        game.Settle();
        times.Measure(work);
    }

    ScriptedGame& game;
    FrameTimes times;
};

std::filesystem::path FirstVideo() {
    std::error_code missing;
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator(CONTENT "/videos", missing))
        files.push_back(file.path());
    return files.empty() ? std::filesystem::path() : std::ranges::min(files);
}

/// The home screen and the cup's lobby will play this file and nothing else.
void Feature(const std::filesystem::path& video, Local::LocalServer& server) {
    const std::string folder = server.ServerUrl().substr(0, server.ServerUrl().rfind("api/")) + "videos/";
    const nlohmann::json item{{"type", 2}, {"id", "film"}, {"baseUrl", folder}, {"assets", {{{"url", "bench.mp4"}}}}};
    const std::string feed = nlohmann::json{{"storyMedias", {item}}}.dump();
    for (const char* path : {"/videos/home.json", "/videos/first-game.json", "/videos/cup-lobby.json"})
        server.Inject(Local::Fault::Status(200, feed), {path});
    server.Inject(Local::Fault::Status(200, ReadFile(video).value()), {"/videos/bench.mp4"});
}

void WatchHome(ScriptedGame& game, Frames& frames) {
    const Ref<VideoPlayer> player = App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer);
    frames.WatchLive(1);
    frames.Print("home while a video begins");
    game.PlayUntil([&] { return player->IsPlaying(); });
    frames.WatchLive(20);
    frames.Print("home with a video");
}

/// Every second, the channel tells of thirty reactions and twenty arrivals.
void WatchCupLobby(ScriptedGame& game, Frames& frames) {
    constexpr int seconds = 40, reactions = 30, arrivals = 20;
    game.settlesBeforeFrames = true;
    game.PlayUntil([] { return App().ZentideManager()->ZentEventInfo()->phase == EventPhase::Main; }, 300);
    Testing::CupLobby lobby(game);
    game.PlayUntilShown("UIZentLobbyView");
    game.settlesBeforeFrames = false;
    frames.WatchLive(1);
    frames.Print("a cup's lobby");
    for (int second = 1; second <= seconds; ++second) {
        Testing::CupLobby::Send(reactions, second * reactions, std::vector<std::string>(arrivals, "Someone"));
        frames.WatchLive(1);
    }
    frames.Print("a cup's lobby in a storm");
    frames.Press("Leave");
    frames.Watch(3);
    frames.Print("the way home");
}

/// Enters the next cup by the banner, plays it to its end, and goes home through the popups behind it. As each gate's
/// goal is met, the last one shows the win.
void PlayACup(ScriptedGame& game, Frames& frames) {
    const auto shows = [&](std::string_view view) { return std::ranges::count(game.Views(), view) > 0; };
    game.PlayUntil([] { return App().ZentideManager()->ZentEventInfo()->phase == EventPhase::Preview; }, 300);
    frames.Watch(1);
    frames.Tap(App().UIManager()->CurrentScreenView()->Object().Find("Cup"));
    frames.WatchUntil([&] { return shows("UIZentideLocationPopupView"); });
    frames.Watch(1);
    frames.Press("Not now");
    frames.WatchUntil([&] { return shows("UIZentideLegalPopupView"); });
    frames.Watch(1);
    frames.Press("Accept");
    frames.WatchUntil([&] { return shows("UIZentLobbyView"); });
    frames.Print("the way into a cup");
    frames.WatchUntil([&] { return shows("UIZentideView"); });
    frames.Print("a cup's lobby");
    frames.WaitForStart();
    frames.Print("the start of a cup");
    frames.Play(300);
    frames.Print("a cup");
    while (!shows("UIGameSelectionView")) {
        frames.Watch(4);
        for (const char* label : {"Continue", "Home"})
            if (std::ranges::count(game.Texts(), label) > 0) {
                frames.Press(label);
                break;
            }
    }
    frames.Watch(3);
    frames.Print("prizes, winners and the way home");
}

/// Prints a line. Returns whether all limits were kept.
bool MeasureTheme(const std::string& theme) {
    constexpr int seconds = 60, framesPerInput = 4;
    constexpr double wanted = 6, stall = 50; // milliseconds
    constexpr std::int64_t mostDrawCalls = 40;

    int garbageRows = 0;
    ThemedGame game(theme, {480, 1038});
    game.OpenWindow();
    game.DrawnFrame();
    Engine::DravixEngine& engine = game.StartSolo();
    ScriptedPlayer player(engine);
    engine.Observables().OnFinishGate.Add([&](int, int, auto, int rows, bool) { garbageRows += rows; });
    game.settlesBeforeFrames = false;
    FrameTimes times;
    std::int64_t drawCalls = 0;
    for (int frame = 0; frame < seconds * framesPerSecond && IsPlaying(); ++frame) {
        game.Settle();
        if (frame % framesPerInput == 0)
            player.Act();
        times.Measure([&] { drawCalls = std::max(drawCalls, game.DrawnFrame().drawCalls); });
    }

    std::vector<double> sorted = times.Take();
    const std::size_t played = sorted.size();
    const double longest = std::ranges::max(sorted | std::views::drop(framesPerSecond));
    std::ranges::sort(sorted);
    const double most = sorted[played * 99 / 100];
    std::printf("%-16s 99 %% within %5.2f ms, longest %5.1f ms, %lld draw calls; %zu s, level %d, clears %d %d %d %d, "
                "%d rows of garbage\n",
                theme.c_str(), most, longest, static_cast<long long>(drawCalls), played / framesPerSecond,
                engine.CurrentLevel(), player.ClearsOf(1), player.ClearsOf(2), player.ClearsOf(3), player.ClearsOf(4),
                garbageRows);
    const std::pair<bool, const char*> faults[] = {
        {most > wanted, "more than 1 % of the frames take over 6 ms"},
        {longest > stall, "a frame takes over 50 ms"},
        {drawCalls > mostDrawCalls, "a frame has more than 40 draw calls"},
        {player.ClearsOf(4) == 0 || garbageRows == 0 || engine.CurrentLevel() < 2, "the game was over too soon"}};
    for (const auto& [isBroken, what] : faults)
        if (isBroken)
            std::printf("  %s\n", what);
    const std::vector<std::string> errors = game.TakeErrors();
    for (const std::string& error : errors)
        std::printf("  error: %s\n", error.c_str());
    return errors.empty() && std::ranges::none_of(faults, &std::pair<bool, const char*>::first);
}

} // namespace

int main(int count, char** arguments) {
    if (count == 3 && std::string_view(arguments[1]) == "--theme") {
        const std::string theme = arguments[2];
        bool isFine = true;
        for (const std::string& each : theme == "all" ? ThemedGame::AllThemes() : std::vector{theme})
            isFine = MeasureTheme(each) && isFine;
        return isFine ? 0 : 1;
    }
    const double minutes = std::max(0.25, count > 1 ? std::atof(arguments[1]) : 10);
    const float width = count > 2 ? float(std::atoi(arguments[2])) : 480;
    const std::filesystem::path video = count > 3 ? arguments[3] : FirstVideo();
    ScriptedGame game({width, std::round(width * 692 / 320)});
    if (!video.empty())
        Feature(video, game.server);
    game.OpenWindow();
    game.StartAtHome();
    game.DrawnFrame();
    std::printf("%s, %.0f wide\n", Window::Current().GraphicsName().c_str(), double(width));

    Frames frames(game);
    if (!video.empty())
        WatchHome(game, frames);
    WatchCupLobby(game, frames);
    PlayACup(game, frames);
    frames.Press("Solo");
    frames.WaitForStart();
    frames.Play(minutes * 60);
    frames.Print("solo game");
    if (IsPlaying()) {
        game.keyboard.Press(Key::Escape);
        frames.Watch(1);
        frames.Press("Quit");
    } else {
        frames.Watch(10);
        frames.Press("Done");
    }
    frames.Watch(3);
    frames.Print("the way home");

    frames.Press("Battle");
    frames.WaitForStart();
    frames.Print("lobby");
    frames.Play(600);
    frames.Print("battle");
    frames.Watch(10);
    frames.Press("Done");
    frames.Watch(3);
    frames.Print("result and the way home");
    for (const std::string& error : game.TakeErrors())
        std::printf("error: %s\n", error.c_str());
}
