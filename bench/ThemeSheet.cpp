// Takes pictures of themes in a solo game, drawn by the real application.
//
//     theme-sheet FILE.png              every theme in the middle of a four-row clear, at both screen shapes
//     theme-sheet FOLDER THEME [WIDTH HEIGHT]
//                                       one theme: its drops, clears and levels, each in several moments, as single
//                                       pictures and together in strip.png
#include "app/profile/ProfileManager.h"
#include "engine/DravixEngine.h"
#include "engine/driver/ScriptedPlayer.h"
#include "runtime/drawing/Surface.h"
#include "runtime/scene/Resources.h"
#include "tests/support/game/ScriptedGame.h"

#include <cstdio>

namespace {

using namespace Quarrow;
using namespace Vexa;
using Runtime::Bitmap;
using Runtime::Vector2;

const std::vector<Vector2> shapes{{480, 1038}, {540, 960}};

/// A solo game on a theme. Somebody who is good at it plays.
class Play : public Trackable {
public:
    Play(const std::string& theme, Vector2 size) : game(size), engine(Start(theme)), player(engine) {}

    /// Plays until the event is raised; the frame in which that happens is the last. False if it doesn't come in time.
    template <class EventType, class Test>
    bool Until(EventType& event, Test test) {
        bool came = false;
        const Subscription watch = event.Add(this, [&](auto&&... facts) { came = came || test(facts...); });
        for (int frame = 0; frame < 60 * 600 && !came && !engine.IsGameOver(); ++frame) {
            if (frame % 2 == 0)
                player.Act();
            game.Frame();
        }
        event.Remove(watch);
        return came;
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

private:
    Engine::DravixEngine& Start(const std::string& theme) {
        game.StartAtHome();
        ProfileManager::Player()->playerPreferences->selectedTheme = theme;
        return game.StartSolo();
    }

    Testing::ScriptedGame game;
    Engine::DravixEngine& engine;
    Engine::ScriptedPlayer player;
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
    const auto catalog = Runtime::Markup::Parse(
        [] {
            Testing::Stage stage;
            return Runtime::Resources::ReadFile("themes/catalog.xml").value();
        }(),
        "catalog");
    for (const Vector2& shape : shapes) {
        std::vector<Bitmap> pictures;
        for (const Runtime::Markup& theme : catalog.children) {
            Play play(std::string(theme.Attribute("id").value()), shape);
            play.Until(play.Bus().OnClearLines, clears(4));
            pictures.push_back(Half(play.After(0.15)));
            play.PrintErrors();
        }
        std::filesystem::path part = file;
        part.replace_filename(file.stem().string() + "-" + std::to_string(int(shape.x)) + ".png");
        Sheet(pictures, 7).Save(part);
        std::printf("%s\n", part.c_str());
    }
}

void ShowOne(const std::filesystem::path& folder, const std::string& theme, Vector2 size) {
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
    const auto always = [](auto&&...) { return true; };
    play.Until(play.Bus().OnHardDropTetromino, always);
    film("drop", {0.03, 0.1, 0.25});
    if (play.Until(play.Bus().OnClearLines, clears(4)))
        film("four", {0.02, 0.07, 0.12, 0.18, 0.25, 0.33, 0.42, 0.55, 0.75, 1, 1.4, 2});
    if (play.Until(play.Bus().OnChangeLevel, always))
        film("level", {0.1, 0.3, 0.6, 1.2});
    if (play.Until(play.Bus().OnClearLines, [](float, auto&&, const auto& lines) { return lines.size() < 4; }))
        film("few", {0.02, 0.1, 0.2, 0.3});
    Sheet(strip, 8).Save(folder / "strip.png");
    play.PrintErrors();
}

} // namespace

int main(int count, char** arguments) {
    if (count == 2)
        ShowAll(arguments[1]);
    else if (count == 3 || count == 5)
        ShowOne(arguments[1], arguments[2],
                count == 5 ? Vector2(std::atoi(arguments[3]), std::atoi(arguments[4])) : shapes.front());
    else {
        std::puts("usage: theme-sheet FILE.png | FOLDER THEME [WIDTH HEIGHT]");
        return 2;
    }
}
