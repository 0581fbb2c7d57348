// A hard drop: its sound, the trail behind the piece, its impact, and the beam over its columns.
#include "app/pools/VexaPoolManager.h"
#include "game/board/MatrixView.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/effects/LineMinoTrail.h"
#include "themes/framework/DravixThemeAudio.h"
#include "themes/framework/recipe/RecipeBoardObject.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {

namespace {

/// A trail begins above the top row of a block, a bar and a standing hook that hangs from its head, and above the
/// bottom row of all else.
bool TrailStartsAtTop(const Engine::Tetromino& piece) {
    using enum Engine::TetrominoLetter;
    if (piece.Letter() != L && piece.Letter() != J)
        return piece.Letter() == I || piece.Letter() == O;
    const Engine::PointList& cells = piece.MonominosPoints();
    const auto [bottom, top] = std::ranges::minmax(cells, {}, &Engine::Point2Int::y);
    const bool stands = top.y - bottom.y == 2;
    // Two cells in the top row mean that the hook's head is up there. Heights of 0, 1, 2 and 2
    // give true; 0, 0, 1 and 2 stand as well but have their foot at the bottom, and give false.
    return stands && std::ranges::count(cells, top.y, &Engine::Point2Int::y) == 2;
}

} // namespace

// Turns the piece's cells at the drop point into the world measures that the trail, the impact and
// the beam share.
struct RecipeThemeBehaviour::Fall {
    Fall(const Vexa::MatrixView& matrix, const Engine::Tetromino& piece, Point2Int startPoint, Point2Int dropPoint)
        : letter(piece.Letter()) {
        const auto [left, right] = std::ranges::minmax(piece.MonominosPoints(), {}, &Point2Int::x);
        const auto [bottom, top] = std::ranges::minmax(piece.MonominosPoints(), {}, &Point2Int::y);
        // These two are corners of the box around the piece. They join the outermost column with
        // the outermost row, so there need not be a cell at either.
        const Vector3 low = matrix.MapGridToWorld(dropPoint + Point2Int{left.x, bottom.y});
        const Vector3 high = matrix.MapGridToWorld(dropPoint + Point2Int{right.x, top.y});
        middle = (low.x + high.x) / 2;
        // Positions are the middles of cells, so one cell is added: columns 3 to 5 lie 2 apart but
        // are 3 wide. For the same reason the foot and the start of the trail are half a cell off.
        width = high.x - low.x + 1;
        foot = low.y - 0.5f;
        trailStart = (TrailStartsAtTop(piece) ? high.y : low.y) + 0.5f;
        trailEnd = matrix.MapGridToWorld(startPoint + top).y;
    }

    Engine::TetrominoLetter letter;
    float middle, width;
    float foot, trailStart, trailEnd;
};

void RecipeThemeBehaviour::HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino, Point2Int startPoint,
                                                    Point2Int dropPoint, bool createsFullLines) {
    if (HasEnded())
        return;
    // The base handler is called only for themes that bounce the camera. The others get just the
    // sound here.
    if (bouncesCamera)
        SharedThemeBehaviour::HardDropTetrominoHandler(duration, tetromino, startPoint, dropPoint, createsFullLines);
    else
        PlaySound(Sounds().hardDropAudio);
    if (board)
        board->OnHardDrop();

    const Fall fall(*MatrixView(), tetromino, startPoint, dropPoint);
    if (minoTrailPrefab)
        DrawTrail(fall);
    if (hardDropEffectPrefab)
        PlayBeam(fall);
}

Gradient RecipeThemeBehaviour::GetTrailGradient(Engine::TetrominoLetter letter) const {
    // Indexed by the letter's value, so the order here must match that of the TetrominoLetter
    // enum.
    const std::array byLetter{&iTrailGradient, &oTrailGradient, &sTrailGradient, &zTrailGradient,
                              &lTrailGradient, &jTrailGradient, &tTrailGradient};
    // The argument of value_or is evaluated even if trailGradient is set, so the letter has to be
    // checked before the array is read. Other letters get an empty gradient.
    return Engine::IsTetromino(letter) ? trailGradient.value_or(*byLetter[std::size_t(letter)]) : Gradient();
}

// The gradient, the width and the points are set before the trail starts to shrink or fade.
void RecipeThemeBehaviour::DrawTrail(const Fall& fall) {
    const Ref<LineMinoTrail> trail = PoolManager()->Get(minoTrailPrefab);
    trail->Setup(GetTrailGradient(fall.letter), trailAnimDuration);
    trail->SetWidth(fall.width);
    trail->SetPoints({fall.middle, fall.trailStart}, {fall.middle, fall.trailEnd});

    // Captures the pools and the trail but not this, because the behaviour may be gone when the
    // trail ends. If the pools are gone too, there is nothing to give back to.
    const auto giveBack = [pools = PoolManager(), trail] { // perhaps after the game
        if (pools)
            pools->Push(trail);
    };
    if (trailEnd == TrailEnd::Shrink)
        trail->ShrinkTrail(giveBack);
    else
        trail->FadeTrail(giveBack);
    if (hardDropImpactPrefab)
        PlayImpact(fall, *trail);
}

void RecipeThemeBehaviour::PlayImpact(const Fall& fall, const LineMinoTrail& trail) {
    ParticleSystem& impact = TakeEffect(hardDropImpactPrefab, {fall.middle, fall.foot, 0});
    // Only an impact at the foot is spread over the piece's width and played here. For the other
    // places the trail takes it over, and is told whether the middle is meant.
    if (impactPlace != ImpactPlace::Foot)
        return trail.HardDropImpactVFX(impact, impactPlace == ImpactPlace::Middle);
    impact.shapeScale.x = fall.width;
    impact.Play();
}

void RecipeThemeBehaviour::PlayBeam(const Fall& fall) {
    constexpr float rowsOfBeam = 18;
    const float halfWayUp = MatrixView()->MapGridToWorld(0, Vexa::MatrixView::HighestVisualRow / 2).y;
    ParticleSystem& beam = TakeEffect(hardDropEffectPrefab, {fall.middle, halfWayUp, 0});
    // The width of the piece goes into the y of the beam's size, but into the x of the second
    // system's shape below.
    beam.sizeScale.y = fall.width;
    if (beamInLetterColor)
        beam.SetStartColor(GetMinoColor(fall.letter));
    // A beam prefab may consist of a single system, so the second one is touched only if it
    // exists.
    if (const auto systems = beam.Object().GetComponentsInChildren<ParticleSystem>(); systems.size() > 1)
        systems[1]->shapeScale = {fall.width, rowsOfBeam, 0};
    beam.Play();
}

} // namespace Quarrow::Vexa::Theme
