// Takes pictures of themes in a solo game, drawn by the real application.
//
//     theme-sheet FILE.png              every theme at both screen shapes, in the middle of a four-row clear and while
//                                       garbage pushes the stack over the well's upper edge
//     theme-sheet FOLDER THEME [WIDTH HEIGHT]
//                                       one theme: its drops, clears, levels and garbage, each in several moments, as
//                                       single pictures and together in strip.png
//     theme-sheet --measure [THEME...]  how clearly the pieces are seen on these themes or all: see ThemeClarity.h
//
// It also tells which texts have too little contrast with what is behind them.
#include "app/views/UIManager.h"
#include "bench/ThemeClarity.h"
#include "bench/ThemedGame.h"
#include "engine/DravixEngine.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/DravixHub.h"
#include "game/session/MinigameManager.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/drawing/Surface.h"
#include "runtime/text/Text.h"
#include "themes/framework/ThemeLook.h"

#include <cstdio>
#include <functional>
#include <random>

namespace {

using namespace Quarrow;
using namespace Vexa;
using Runtime::Bitmap;
using Runtime::Vector2;

const std::vector<Vector2> shapes{{480, 1038}, {540, 960}};

/// A solo game on a theme. Somebody who is good at it plays.
class Play : public Trackable {
public:
    Play(const std::string& theme, Vector2 size) : game(theme, size), engine(game.StartSolo()), player(engine) {}

    /// Plays until the event is raised; the frame in which that happens is the last. False if it doesn't come in time.
    template <class EventType, class Test>
    bool Until(EventType& event, Test test) {
        bool came = false;
        const Subscription watch = event.Add(this, [&](auto&&... facts) { came = came || test(facts...); });
        for (int frame = 0; frame < 60 * 600 && !came && !engine.IsGameOver(); ++frame) {
            if (frame % pace == 0)
                player.Act();
            game.Frame();
        }
        event.Remove(watch);
        return came;
    }
    /// Plays slowly and badly until garbage pushes the stack over the well's upper edge.
    void UntilStackOverflows() {
        constexpr int wellHeight = Engine::GridHeight - Engine::BufferHeight, careful = wellHeight - 4;
        std::minstd_rand random;
        pace = 10;
        player.overlooks = [&] { return StackHeight() < careful && random() % 8 != 0; };
        Until(Bus().OnFinishGate, [this](auto&&...) { return StackHeight() > wellHeight; });
    }
    Bitmap After(double seconds) {
        game.Play(seconds);
        return game.Screenshot();
    }
    Engine::DravixEngineObservables& Bus() { return engine.Observables(); }
    void PrintErrors() {
        for (const std::string& error : game.TakeErrors())
            std::printf("error: %s\n", error.c_str());
    }
    /// The picture has to show the present frame.
    void PrintFaintTexts(const Bitmap& picture) const {
        constexpr double least = 4.5;
        for (const auto& part : Runtime::Scene::FindComponents<Theme::ThemedPart>())
            if (const Ref<Runtime::Text> text = part->Object().GetComponent<Runtime::Text>())
                if (const double contrast = ContrastIn(picture, Runtime::ScreenRect(text->Object())); contrast < least)
                    std::printf("\"%s\" has a contrast of %.1f\n", text->Content().c_str(), contrast);
    }
    /// Shows the garbage that is coming, as in a cup.
    void AddMarker() { App().MinigameManager()->MainPlayerHub()->SetupZentide(); }
    /// Writes on the upper edge of the screen.
    void Label(const std::string& name) {
        game.Make("<Object anchors='top-fill' size='0 36'><Image sprite='ui/panel-16' color='night'/>"
                  "<Object anchors='fill'><Text role='popup-title' color='milk' align='center'>"
                      + name + "</Text></Object></Object>",
                  App().UIManager()->Object());
    }

private:
    int StackHeight() const {
        int height = 0;
        for (const Engine::Monomino* cell : engine.GetBoardMonominos())
            height = std::max(height, cell->Point().y + 1);
        return height;
    }
    /// Between the middle shade of a part, which is behind its text, and the one that differs most.
    static double ContrastIn(const Bitmap& picture, const Runtime::Rect& part) {
        std::vector<double> shades;
        for (int y = std::max(0, int(part.min.y)); y < std::min(picture.height, int(part.Max().y)); ++y)
            for (int x = std::max(0, int(part.min.x)); x < std::min(picture.width, int(part.Max().x)); ++x) {
                const auto light = [&](int channel) {
                    const double value = picture.Pixel(x, y)[channel] / 255.0;
                    return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
                };
                shades.push_back(0.2126 * light(0) + 0.7152 * light(1) + 0.0722 * light(2) + 0.05);
            }
        if (shades.empty())
            return 21;
        std::ranges::sort(shades);
        const double behind = shades[shades.size() / 2];
        return std::max(shades.back() / behind, behind / shades.front());
    }

    ThemedGame game;
    Engine::DravixEngine& engine;
    Engine::ScriptedPlayer player;
    int pace = 2; // frames from one input to the next
};

void Paste(Bitmap& sheet, const Bitmap& picture, int x, int top) {
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(picture.Pixel(0, y), picture.width * Bitmap::channels,
                    sheet.Pixel(x, sheet.height - top - picture.height + y));
}

/// Rows of pictures of one size, on black.
Bitmap Sheet(const std::vector<Bitmap>& pictures, int columns) {
    constexpr int gap = 6;
    const int width = pictures.front().width + gap, height = pictures.front().height + gap;
    const int rows = (int(pictures.size()) + columns - 1) / columns;
    columns = std::min(columns, int(pictures.size()));
    Bitmap sheet(columns * width + gap, rows * height + gap);
    for (std::size_t alpha = 3; alpha < sheet.bytes.size(); alpha += Bitmap::channels)
        sheet.bytes[alpha] = 255;
    for (int i = 0; i < int(pictures.size()); ++i)
        Paste(sheet, pictures[std::size_t(i)], gap + i % columns * width, gap + i / columns * height);
    return sheet;
}

Bitmap Half(const Bitmap& picture) {
    return Runtime::Shrink(picture, picture.width / 2, picture.height / 2);
}

constexpr auto clears(std::size_t rows) {
    return [rows](float, auto&&, const auto& lines) { return lines.size() == rows; };
}

void ShowAll(const std::filesystem::path& file) {
    for (const Vector2& shape : shapes) {
        std::vector<Bitmap> pictures;
        const auto show = [&](const std::string& theme, double seconds, const std::function<void(Play&)>& begin) {
            Play play(theme, shape);
            play.Label(theme);
            begin(play);
            pictures.push_back(Half(play.After(seconds)));
            play.PrintErrors();
        };
        for (const std::string& theme : ThemedGame::AllThemes()) {
            std::printf("%s\n", theme.c_str());
            show(theme, 0.15, [](Play& play) { play.Until(play.Bus().OnClearLines, clears(4)); });
            show(theme, 0.1, &Play::UntilStackOverflows);
        }
        std::filesystem::path part = file;
        part.replace_filename(file.stem().string() + "-" + std::to_string(int(shape.x)) + ".png");
        Sheet(pictures, 8).Save(part);
        std::printf("%s\n", part.c_str());
    }
}

Bitmap MarkerOf(const std::string& theme, Vector2 size) {
    Play play(theme, size);
    play.AddMarker();
    play.Until(play.Bus().OnLockTetromino, [](auto&&...) { return true; });
    return Half(play.After(1));
}

void ShowOne(const std::filesystem::path& folder, const std::string& theme, Vector2 size) {
    const Bitmap marker = MarkerOf(theme, size);
    Play play(theme, size);
    std::vector<Bitmap> strip;
    const auto film = [&](const std::string& name, const std::vector<double>& moments) {
        double now = 0;
        for (const double moment : moments) {
            const Bitmap picture = play.After(moment - std::exchange(now, moment));
            char file[64];
            std::snprintf(file, sizeof file, "%s-%.2f.png", name.c_str(), moment);
            picture.Save(folder / file);
            strip.push_back(Half(picture));
        }
    };
    film("start", {0.5});
    play.PrintFaintTexts(play.After(0));
    const auto always = [](auto&&...) { return true; };
    play.Until(play.Bus().OnHardDropTetromino, always);
    film("drop", {0.03, 0.1, 0.25});
    if (play.Until(play.Bus().OnClearLines, clears(4)))
        film("four", {0.02, 0.07, 0.12, 0.18, 0.25, 0.33, 0.42, 0.55, 0.75, 1, 1.4, 2});
    if (play.Until(play.Bus().OnChangeLevel, always))
        film("level", {0.1, 0.3, 0.6, 1.2});
    if (play.Until(play.Bus().OnClearLines, [](float, auto&&, const auto& lines) { return lines.size() < 4; }))
        film("few", {0.02, 0.1, 0.2, 0.3});
    if (play.Until(play.Bus().OnFinishGate, always))
        film("garbage", {0.05, 0.2, 0.4, 0.8});
    strip.push_back(marker);
    Sheet(strip, 8).Save(folder / "strip.png");
    play.PrintErrors();
}

void Measure(const std::vector<std::string>& themes) {
    for (const std::string& theme : themes) {
        PrintCelebrations(theme);
        PrintContrasts(theme);
    }
}

} // namespace

int main(int count, char** arguments) {
    if (count >= 2 && arguments[1] == std::string_view("--measure"))
        Measure(count > 2 ? std::vector<std::string>(arguments + 2, arguments + count) : ThemedGame::AllThemes());
    else if (count == 2 && std::string_view(arguments[1]).ends_with(".png"))
        ShowAll(arguments[1]);
    else if (count == 3 || count == 5)
        ShowOne(arguments[1], arguments[2],
                count == 5 ? Vector2(std::atoi(arguments[3]), std::atoi(arguments[4])) : shapes.front());
    else {
        std::puts("usage: theme-sheet FILE.png | FOLDER THEME [WIDTH HEIGHT] | --measure [THEME...]");
        return 2;
    }
}
