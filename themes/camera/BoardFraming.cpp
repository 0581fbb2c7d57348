#include "themes/camera/BoardFraming.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/core/Screen.h"
#include "runtime/drawing/Sprite.h"
#include "themes/camera/CameraVisualEffects.h"

#include <cmath>

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<BoardFraming, BoardAligned> registeredBoardFraming;

// In units of the reference screen, from its top: where the room that holds nothing ends, and where the well's lip
// does.
constexpr float freeTop = 34, wellBottom = 599;
constexpr float leastFooter = 12;
/// In the world, the middle of the reference screen's upper edge.
constexpr Vector2 referenceTop{137 / Sprite::unitsPerWorldUnit, 580 / Sprite::unitsPerWorldUnit};

/// In pixels.
struct BoardPlace {
    float canvasUnit, cell;
    /// How far a notch that is deeper than the free room moves it all down.
    float drop;
};

BoardPlace PlaceBoard() {
    const Vector2 screen = Screen::Size();
    const float unit = screen.x / Canvas::standardWidth;
    const float drop = std::max(0.0f, screen.y - Screen::SafeArea().Max().y - freeTop * unit);
    const float footer = std::max(leastFooter * unit, Screen::SafeArea().min.y);

    const float fullCell = Sprite::unitsPerWorldUnit * unit;
    const float fittingCell = Sprite::unitsPerWorldUnit * (screen.y - drop - footer) / wellBottom;
    // At whole pixels all cells look alike.
    return {unit, fittingCell >= fullCell ? fullCell : std::max(1.0f, std::floor(fittingCell)), drop};
}

} // namespace

void ScreenFitted::OnCreate() {
    Fit();
    Screen::Current().OnResized.Add(this, &ScreenFitted::Fit);
}

void BoardFraming::Fit() {
    const BoardPlace place = PlaceBoard();
    const float halfHeight = Screen::Size().y / 2 / place.cell;
    const Vector2 middle = referenceTop + Vector2(0, place.drop / place.cell - halfHeight);
    Object().GetComponent<VisualEffects::CameraVisualEffects>()->SetRest(Vector3(middle, Object().LocalPosition().z),
                                                                         halfHeight);
}

void BoardAligned::Fit() {
    const BoardPlace place = PlaceBoard();
    const float scale = place.cell / place.canvasUnit / Sprite::unitsPerWorldUnit;
    Object().SetLocalScale({scale, scale, 1});
    Object().SetAnchoredPosition({0, -place.drop / place.canvasUnit});
}

} // namespace Quarrow::Vexa::Theme
