/*
 * Builds a scratch mesh from the shown sprite, or from a plain rectangle, cuts it to the rect and
 * the partial fill, and paints it. Both sprite setters end in NoteSprite, which compares the
 * native size with the one last measured.
 */
#include "runtime/canvas/Image.h"

#include "runtime/drawing/SmoothShapes.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

const Registered<Image> registeredImage;

void Image::Fields(FieldList& f) {
    Graphic::Fields(f);
    f("sprite", &Image::sprite)("fit", &Image::fit)("borderScale", &Image::borderScale);
    PartialFill::Fields(f);
}

void Image::SetSprite(std::shared_ptr<Runtime::Sprite> value) {
    sprite = std::move(value);
    NoteSprite();
}

void Image::SetOverrideSprite(std::shared_ptr<Runtime::Sprite> value) {
    overrideSprite = std::move(value);
    NoteSprite();
}

Vector2 Image::NativeSize() const {
    return ShownSprite() ? ShownSprite()->Size() : Vector2();
}

LayoutSizes Image::Measure(Axis axis) {
    measuredSize = NativeSize();
    return {.preferred = measuredSize[axis]};
}

void Image::Draw(DrawList& list, const Matrix4& toWorld, float alpha) {
    const Rect rect = Object().LocalRect();
    if (rect.IsEmpty() || ShowsNothing())
        return;
    const Rect picture = PictureRect(rect);
    const Vector2 pixel = 1.0f / list.PixelsPerUnitByAxis(toWorld);
    Mesh& mesh = list.Scratch();
    const Texture* texture = nullptr;
    if (ShownSprite())
        texture = ShownSprite()->AddTo(mesh, picture, 1.0f / pixel, borderScale);
    else
        AddSmoothQuad(mesh, rect, {{}, Vector2(1)}, pixel);
    // Cover is the fit that makes the picture larger than the rect.
    if (fit == ImageFit::Cover && picture != rect)
        CutTo(mesh, rect, pixel);
    // The fill counts over the visible picture, so the empty margins that Contain leaves take up
    // none of it.
    CutToFill(mesh, rect.Intersection(picture), pixel);
    Paint(list, mesh, toWorld, alpha, texture);
}

Rect Image::PictureRect(const Rect& rect) const {
    if (fit == ImageFit::Stretch || !ShownSprite())
        return rect;
    // A 50 by 50 sprite in a 200 by 100 rect has zooms of 4 and 2: Contain takes 2 and gives 100
    // by 100, Cover takes 4 and gives 200 by 200.
    const Vector2 zoom = rect.size / NativeSize();
    const Vector2 size =
        NativeSize() * (fit == ImageFit::Contain ? std::min(zoom.x, zoom.y) : std::max(zoom.x, zoom.y));
    return {rect.min + (rect.size - size) * Object().Pivot(), size};
}

} // namespace Quarrow::Runtime
