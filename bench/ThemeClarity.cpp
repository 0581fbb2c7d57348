/*
 * Measures how well a theme lets the player see the cells, and prints the results. It lets a
 * scripted player play real games and compares screenshots pixel by pixel, with the cells moved to
 * a render layer of their own to picture them apart from the rest. One measurement films the
 * moments after rows are cleared and finds how much of the lowest rows is covered; the other holds
 * each letter at several heights and finds its least distance in colour from the ground. Camera,
 * layers and positions are shared with the running game, so whatever a picture changes is put back
 * afterwards.
 */
#include "bench/ThemeClarity.h"

#include "bench/ThemedGame.h"
#include "engine/DravixEngine.h"
#include "engine/ScriptedPlayer.h"
#include "game/board/DravixHub.h"
#include "game/board/MatrixView.h"
#include "game/board/MonominoObject.h"
#include "game/board/TetrominoObject.h"
#include "game/session/MinigameManager.h"
#include "runtime/drawing/Camera.h"

#include <cstdio>
#include <map>

namespace Quarrow::Vexa {
namespace {

using Engine::DravixEventType;
using Runtime::Bitmap;
using Runtime::Camera;
using Runtime::Layer;
using Runtime::Rect;
using Runtime::SceneObject;
using Runtime::Vector2;

/// Where the main camera stands and how far it sees. It shakes and zooms while a theme celebrates, so that pictures can
/// be compared only if all are taken from one view.
class View {
public:
    // Notes the main camera as it is now, so when it is made decides what Restore brings back.
    View() : camera(Camera::Main()), position(camera->Object().Position()), size(camera->orthographicSize) {}

    void Restore() const {
        camera->Object().SetPosition(position);
        camera->orthographicSize = size;
    }

private:
    Ref<Camera> camera;
    Vector3 position;
    float size;
};

/// A solo game without garbage, in which somebody clears as many rows at once as are asked for.
class ClearingGame : public Trackable {
public:
    explicit ClearingGame(const std::string& theme)
        : game(theme, {480, 1038}, /*hasGates*/ false), engine(game.StartSolo()), player(engine) {
        Engine::DravixEngineObservables& bus = engine.Observables();
        // The piece is only borrowed from the engine. It is null from the moment it locks until
        // the next one spawns, and that is how AwaitPiece knows that a new one has come.
        bus.OnSpawnTetromino.Add(this, [this](const Engine::Tetromino& spawned) { piece = &spawned; });
        bus.OnLockTetromino.Add(this, [this](auto&&...) { piece = nullptr; });
        bus.OnClearLines.Add(this, [this](float, auto&&, const auto& rows) { cleared = int(rows.size()); });
        game.Play(1.5);
        // Replaces the view from construction with the one after 1.5 s of play. All pictures and
        // pixel positions refer to this one.
        rest = View();
    }

    /// False if it doesn't come to that within a quarter of an hour.
    bool Clear(int rows) {
        // Otherwise a second call for the same number of rows would end at once with the earlier
        // clear.
        cleared = 0;
        // At 60 frames a second, 900 seconds are 54,000 frames. The player acts in every other
        // one.
        for (int frame = 0; frame < 60 * 900 && !engine.IsGameOver(); ++frame) {
            if (frame % 2 == 0)
                Act(rows);
            // A clear of another number of rows only overwrites the count, and the game goes on.
            if (cleared == rows)
                return true;
            game.Frame();
        }
        return false;
    }
    /// The next piece, which then stays where it is.
    const Engine::Tetromino& AwaitPiece() {
        // Returns at once if the piece hasn't locked yet, so a caller who wants another one has to
        // call Drop first.
        game.PlayUntil([this] { return piece != nullptr; });
        engine.SetGravity(false);
        return *piece;
    }
    void Drop() { engine.ApplyEvent(DravixEventType::HardDrop); }
    void Play(double seconds) { game.Play(seconds); }

    Bitmap Picture(const std::vector<Layer>& layers = {Layer::Default, Layer::UI}) {
        // The game may be in the middle of a shake or zoom, so its own view is kept and put back
        // after the picture.
        const View now;
        rest.Restore();
        const auto usual = std::exchange(Camera::Main()->layers, layers);
        Bitmap picture = game.Screenshot();
        Camera::Main()->layers = usual;
        now.Restore();
        return picture;
    }
    /// What the board's cells, the piece and the ghost hide. Cells that are being cleared are a part of it.
    Bitmap Ground() {
        // Snapshot isn't among the layers that Picture shows by default, so cells that are moved
        // there vanish from it.
        ShowCellsOn(Layer::Snapshot);
        Bitmap picture = Picture();
        ShowCellsOn(Layer::Default);
        return picture;
    }
    /// Only the board's cells, the piece and the ghost.
    Bitmap CellsOn(Color ground) {
        ShowCellsOn(Layer::Snapshot);
        // With the cells' layer alone in view, this colour is all that lies behind them. Pictures
        // on black and on white together tell how much each pixel lets through.
        const Color usual = std::exchange(Camera::Main()->clearColor, ground);
        Bitmap picture = Picture({Layer::Snapshot});
        Camera::Main()->clearColor = usual;
        ShowCellsOn(Layer::Default);
        return picture;
    }
    void ShowCellsOn(Layer layer) const {
        const Engine::Monominos board = engine.GetBoardMonominos();
        // Takes cells without a monomino and those whose monomino is on the board. A cell whose
        // monomino has left the board, as in a row being cleared, keeps its layer and so counts as
        // part of the celebration.
        for (const Ref<MonominoObject>& cell : Runtime::Scene::FindComponents<MonominoObject>())
            if (!cell->Monomino() || std::ranges::count(board, cell->Monomino()) > 0)
                ShowOn(layer, cell->Object());
    }
    static void ShowOn(Layer layer, SceneObject& object) {
        object.SetRenderLayer(layer);
        for (const Ref<SceneObject>& child : object.Children())
            ShowOn(layer, *child);
    }

    /// The pixels of so many cells from the one whose centre is at this point of the world.
    Rect PixelsOf(Vector3 cell, Vector2 cells = {1, 1}) const {
        const View now;
        // Pixels have to be worked out in the view in which Picture takes its pictures, or they
        // would miss the cells while the camera shakes.
        rest.Restore();
        const auto pixel = [&](float x, float y) {
            // The point given is a cell's centre, so its corner is half a cell away. One cell goes
            // from -0.5 to 0.5, and four rows from -0.5 to 3.5.
            const Vector3 point = Camera::Main()->WorldToScreen(cell + Vector3(x - 0.5f, y - 0.5f, 0));
            return Vector2(point.x, point.y);
        };
        const Vector2 from = pixel(0, 0);
        const Rect pixels{from, pixel(cells.x, cells.y) - from};
        now.Restore();
        return pixels;
    }
    static Vector3 PlaceOf(int x, int y) {
        return App().MinigameManager()->MainPlayerHub()->MatrixView()->MapGridToWorld(x, y);
    }

private:
    void Act(int rows) {
        if (rows == 4 || !piece || piece->Letter() != Engine::TetrominoLetter::I || WaitingRows() != rows)
            return player.Act();
        // One turn for each call; the drop follows in a later call, once the piece faces East.
        if (piece->Facing() != Engine::Facing::East)
            return engine.ApplyEvent(DravixEventType::RotateClockwise);
        // As many moves as the grid is wide reach the right wall from any column.
        for (int i = 0; i < Engine::GridWidth; ++i)
            engine.ApplyEvent(DravixEventType::MoveRight);
        Drop();
    }
    /// How many of the lowest rows lack only their last cell.
    int WaitingRows() const {
        std::array<int, Engine::GridHeight> cells{};
        // A cell in the last column weighs as much as a whole row, so the sum is GridWidth - 1
        // only if that column is empty and all others are full. In a grid 10 wide, nine cells give
        // 9, but a single one in the last column already gives 10.
        for (const Engine::Monomino* cell : engine.GetBoardMonominos())
            cells.at(std::size_t(cell->Point().y)) += cell->Point().x < Engine::GridWidth - 1 ? 1 : Engine::GridWidth;
        // The index of the first row that isn't waiting is the number of waiting rows beneath it.
        return int(std::ranges::find_if(cells, [](int count) { return count != Engine::GridWidth - 1; })
                   - cells.begin());
    }

    ThemedGame game;
    Engine::DravixEngine& engine;
    Engine::ScriptedPlayer player;
    // Made from the main camera, so it has to be declared after the game.
    View rest;
    const Engine::Tetromino* piece = nullptr;
    int cleared = 0;
};

template <class Visit>
void ForEachPixel(const Rect& part, Visit visit) {
    // Both ends are cut to whole pixels and the upper one is left out, so parts that touch don't
    // share pixels.
    for (int y = int(part.min.y); y < int(part.Max().y); ++y)
        for (int x = int(part.min.x); x < int(part.Max().x); ++x)
            visit(x, y);
}

/// Shares of the lowest rows, in percent.
struct Cover {
    // Both are shares of all pixels of the part, so for a single moment they add up to the whole
    // covered share.
    double ofCells = 0, ofGround = 0;
};

class Moment {
public:
    // The three pictures are taken without playing on between them, so that they show the same
    // cells.
    explicit Moment(ClearingGame& game)
        : picture(game.Picture()), onBlack(game.CellsOn(Color::Black())), onWhite(game.CellsOn(Color::White())) {}

    /// Compares the picture with the cells of this moment on calm ground.
    Cover CoverIn(const Rect& part, const Bitmap& ground) const {
        constexpr int clearlyOther = 48;
        int cells = 0, empty = 0, all = 0;
        ForEachPixel(part, [&](int x, int y) {
            bool isOther = false;
            int seenGround = 0;
            for (int channel = 0; channel < 3; ++channel) {
                const int own = onBlack.Pixel(x, y)[channel];
                // On black a pixel shows only the cell's own light; what white adds is the share
                // of the ground that shines through. A half transparent cell of 200 gives 100 and
                // 227, so 127. On a ground of 40 it should look like 100 + 127 * 40 / 255 = 119,
                // and a picture with 180 there differs by 61, more than 48.
                seenGround = std::max(0, onWhite.Pixel(x, y)[channel] - own);
                const int calm = own + seenGround * ground.Pixel(x, y)[channel] / 255;
                isOther |= std::abs(picture.Pixel(x, y)[channel] - calm) > clearlyOther;
            }
            // Below 128 less than half of the ground shines through, so the pixel belongs to a
            // cell; otherwise it is ground.
            ++all;
            (seenGround < 128 ? cells : empty) += isOther;
        });
        return {100.0 * cells / all, 100.0 * empty / all};
    }

private:
    Bitmap picture, onBlack, onWhite;
};

Cover MostCover(const std::string& theme, int rows) {
    constexpr int moments = 20;
    constexpr double reaction = 0.1; // seconds
    ClearingGame game(theme);
    if (!game.Clear(rows))
        throw Exception("Nobody cleared " + std::to_string(rows) + " rows at once");
    // Turns gravity off, so the new piece doesn't sink while it is filmed.
    game.AwaitPiece();
    game.Play(reaction);
    std::vector<Moment> film;
    // Twenty moments, 0.05 s apart, cover the time from 0.1 s to 1.05 s after the piece has come.
    for (int i = 0; i < moments; ++i, game.Play(0.05))
        film.emplace_back(game);
    // The ground is taken only after the film, when the celebration has had two more seconds to
    // fade.
    game.Play(2);
    const Bitmap ground = game.Ground();
    Cover most;
    for (const Moment& moment : film) {
        const Cover cover = moment.CoverIn(game.PixelsOf(game.PlaceOf(0, 0), {Engine::GridWidth, 4}), ground);
        // Each maximum stands for itself, so the two may come from different moments.
        most = {std::max(most.ofCells, cover.ofCells), std::max(most.ofGround, cover.ofGround)};
    }
    return most;
}

/// A colour in the OKLab space, in which equal distances look alike.
struct Shade {
    double light = 0, red = 0, yellow = 0;

    static Shade Of(const std::uint8_t* pixel) {
        const auto linear = [&](int channel) {
            // Undoes the sRGB curve, because the mixing below needs linear light: 255 becomes 1,
            // and 8 lies on the straight part and becomes about 0.0024.
            const double value = pixel[channel] / 255.0;
            return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
        };
        const double r = linear(0), g = linear(1), b = linear(2);
        const double l = std::cbrt(0.41222 * r + 0.53633 * g + 0.05145 * b);
        const double m = std::cbrt(0.2119 * r + 0.6807 * g + 0.1074 * b);
        const double s = std::cbrt(0.0883 * r + 0.28172 * g + 0.62998 * b);
        return {0.21045 * l + 0.79362 * m - 0.00407 * s, 1.978 * l - 2.42859 * m + 0.45059 * s,
                0.0259 * l + 0.78277 * m - 0.80868 * s};
    }
    double DistanceTo(const Shade& other) const {
        // The factor makes the distance from black to white 100.
        return 100 * std::hypot(light - other.light, red - other.red, yellow - other.yellow);
    }
};

/// How one letter is seen.
struct Sight {
    // Start at the distance from black to white, and Look only lowers them.
    double piece = 100, ghost = 100; // their distance from the ground where they differ least
    Shade mean;                      // of the piece's cells
};

/// The distance that a share of the cell's pixels has from the ground.
double DistanceFrom(const Bitmap& ground, const Bitmap& picture, const Rect& cell, double share) {
    std::vector<double> distances;
    ForEachPixel(cell, [&](int x, int y) {
        distances.push_back(Shade::Of(picture.Pixel(x, y)).DistanceTo(Shade::Of(ground.Pixel(x, y))));
    });
    // With the greatest distances first, the one at this place is reached by the given share of
    // pixels. Of 400 pixels and a share of 0.35 it is number 140 counted from 0. The cell needs at
    // least one pixel and the share has to be below 1, or there would be nothing at this place.
    const auto at = distances.begin() + std::ptrdiff_t(double(distances.size()) * share);
    std::ranges::nth_element(distances, at, std::greater());
    return *at;
}

Shade MeanIn(const Bitmap& picture, const Rect& part) {
    Shade sum;
    int count = 0;
    ForEachPixel(part, [&](int x, int y) {
        const Shade shade = Shade::Of(picture.Pixel(x, y));
        sum = {sum.light + shade.light, sum.red + shade.red, sum.yellow + shade.yellow};
        ++count;
    });
    return {sum.light / count, sum.red / count, sum.yellow / count};
}

/// Holds the piece and its ghost before the whole height of the well.
Sight Look(ClearingGame& game, const Engine::Tetromino& piece) {
    // A smaller share asks less of the ghost: a tenth of a cell's pixels has to stand out, against
    // about a third for the piece.
    constexpr double shareOfCell = 0.35, shareOfOutline = 0.1;
    Sight sight;
    // All cells are hidden first, so that the ground is pictured once and then each view is shown
    // alone before it.
    game.ShowCellsOn(Layer::Snapshot);
    const Bitmap ground = game.Picture();
    for (const Ref<TetrominoObject>& view : Runtime::Scene::FindComponents<TetrominoObject>()) {
        const bool isGhost = view->Object().Name().starts_with("Ghost");
        // Views of other tetrominoes are passed over, but a ghost is taken whatever its tetromino
        // is.
        if (!isGhost && view->Tetromino() != &piece)
            continue;
        game.ShowOn(Layer::Default, view->Object());
        const Vector3 place = view->Object().Position();
        // Rows 1, 4, 7, 10, 13 and 16, because the ground can differ from one height to the next.
        for (int row = 1; row < 19; row += 3) {
            view->Object().SetPosition({place.x, game.PlaceOf(0, row).y, place.z});
            const Bitmap picture = game.Picture();
            for (const Ref<MonominoObject>& cell : view->MonominoObjects()) {
                const Rect pixels = game.PixelsOf(cell->Object().Position());
                double& least = isGhost ? sight.ghost : sight.piece;
                least = std::min(least, DistanceFrom(ground, picture, pixels, isGhost ? shareOfOutline : shareOfCell));
                if (!isGhost)
                    sight.mean = MeanIn(picture, pixels);
            }
        }
        // Back to its place, as the game goes on with it, and out of sight again, so that it isn't
        // in the next view's pictures.
        view->Object().SetPosition(place);
        game.ShowOn(Layer::Snapshot, view->Object());
    }
    game.ShowCellsOn(Layer::Default);
    return sight;
}

void PrintSights(const std::map<std::string, Sight>& sights) {
    // The map must not be empty, as the results are used without asking. The letter with the least
    // distance is the hardest to see.
    const auto piece = std::ranges::min_element(sights, {}, [](const auto& entry) { return entry.second.piece; });
    const auto ghost = std::ranges::min_element(sights, {}, [](const auto& entry) { return entry.second.ghost; });
    double least = 100;
    std::string pair;
    // Of each pair only the one in alphabetical order counts, so no letter is compared with itself
    // and no pair twice.
    for (const auto& [letter, sight] : sights)
        for (const auto& [other, otherSight] : sights)
            if (const double distance = sight.mean.DistanceTo(otherSight.mean); letter < other && distance < least) {
                least = distance;
                pair = letter + other;
            }
    std::printf("    piece %s %.0f, ghost %s %.0f, alike %s %.0f\n", piece->first.c_str(), piece->second.piece,
                ghost->first.c_str(), ghost->second.ghost, pair.c_str(), least);
}

} // namespace

void PrintCelebrations(const std::string& theme) {
    std::printf("%s, covered cells + ground:", theme.c_str());
    // Each number of rows gets a game of its own, so that no celebration runs into the next.
    for (const int rows : {1, 2, 3, 4}) {
        const Cover most = MostCover(theme, rows);
        std::printf("  %.0f + %.0f %%", most.ofCells, most.ofGround);
    }
    std::puts("");
}

void PrintContrasts(const std::string& theme) {
    constexpr std::size_t letters = 7;
    for (const bool isAfterFourRows : {false, true}) {
        ClearingGame game(theme);
        if (isAfterFourRows) {
            game.Clear(4);
            game.Play(1.5);
        }
        std::map<std::string, Sight> sights;
        // Goes on until each of the seven letters has been seen. A letter that comes again is
        // dropped without a look.
        while (sights.size() < letters) {
            const Engine::Tetromino& piece = game.AwaitPiece();
            game.Play(0.4); // until what the last piece set off is over
            if (const std::string letter = NameOf(piece.Letter()); !sights.contains(letter))
                sights[letter] = Look(game, piece);
            // Has to come after the look, which needs the piece in the air. Once it locks,
            // AwaitPiece can wait for the next one.
            game.Drop();
        }
        PrintSights(sights);
    }
}

} // namespace Quarrow::Vexa
