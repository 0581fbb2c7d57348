#include "themes/camera/BoardFraming.h"

#include "runtime/core/Screen.h"
#include "runtime/drawing/Sprite.h"
#include "themes/camera/CameraVisualEffects.h"
#include "ui/widgets/SafeAreaUtil.h"

#include <cmath>

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<BoardFraming, BoardAligned> registeredBoardFraming;

// In units of the reference screen: the room above the well, the well with its frame and lip, the least room below it.
constexpr float referenceHeader = 109, wellHeight = 490, leastFooter = 12;
/// So much of the room above the well holds nothing: only a deeper notch moves it all down.
constexpr float freeTop = 34;
/// In the world, the point of the well's upper edge that lies in the middle of the screen's width.
constexpr Vector2 wellTop{137 / Sprite::unitsPerWorldUnit, 471 / Sprite::unitsPerWorldUnit};

/// In pixels.
struct BoardPlace {
    float canvasUnit, header, cell;
};

BoardPlace PlaceBoard() {
    constexpr float largestHeaderShare = 0.3f; // matters only on a screen that is wider than high
    const Vector2 screen = Screen::Size();
    const float unit = screen.x / SafeAreaUtil::kReferenceWidth;
    const float notch = std::max(0.0f, screen.y - Screen::SafeArea().Max().y - freeTop * unit);
    const float header = std::min(referenceHeader * unit, largestHeaderShare * screen.y) + notch;
    const float footer = std::max(leastFooter * unit, Screen::SafeArea().min.y);

    const float fullCell = Sprite::unitsPerWorldUnit * unit;
    const float fittingCell = Sprite::unitsPerWorldUnit * (screen.y - header - footer) / wellHeight;
    // At whole pixels all cells look alike.
    return {unit, header, fittingCell >= fullCell ? fullCell : std::max(1.0f, std::floor(fittingCell))};
}

} // namespace

void ScreenFitted::OnCreate() {
    Fit();
    Screen::Current().OnResized.Add(this, &ScreenFitted::Fit);
}

void BoardFraming::Fit() {
    const BoardPlace place = PlaceBoard();
    const float halfHeight = Screen::Size().y / 2 / place.cell;
    const Vector2 middle = wellTop + Vector2(0, place.header / place.cell - halfHeight);
    Object().GetComponent<VisualEffects::CameraVisualEffects>()->SetRest(Vector3(middle, Object().LocalPosition().z),
                                                                         halfHeight);
}

void BoardAligned::Fit() {
    const BoardPlace place = PlaceBoard();
    const float scale = place.cell / place.canvasUnit / Sprite::unitsPerWorldUnit;
    Object().SetLocalScale({scale, scale, 1});
    Object().SetAnchoredPosition({0, referenceHeader * scale - place.header / place.canvasUnit});
}

} // namespace Quarrow::Vexa::Theme
