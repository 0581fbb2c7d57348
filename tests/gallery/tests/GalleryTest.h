// The base of the gallery's tests. It has a finger, and functions that check the colours on the screen.
#pragma once

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/scene/FieldList.h"
#include "tests/gallery/GalleryStage.h"
#include "tests/gallery/Page.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Gallery {

/// Checks the colour of a pixel, written as in a template. It may be slightly off, because drivers round differently.
inline testing::AssertionResult Shows(const Runtime::Bitmap& picture, Runtime::Vector2 pixel, std::string_view color) {
    const auto bytes = [](Runtime::Color c) { return Runtime::Vector3(c.r, c.g, c.b) * 255.0f; };
    return Testing::Near(bytes(picture.At(pixel)), bytes(Runtime::Parse<Runtime::Color>(color)), 6)
           << ", not " << color;
}

class GalleryTest : public Testing::TestOn<GalleryStage> {
protected:
    using TestOn::TestOn;

    /// Checks the colour at a point of the object, which is in the object's units from its upper left corner.
    testing::AssertionResult ShowsAt(const Ref<Runtime::SceneObject>& object, Runtime::Vector2 point,
                                     std::string_view color) {
        const Runtime::Vector2 local = object->LocalRect().At({0, 1}) + Runtime::Vector2(point.x, -point.y);
        return Shows(Screenshot(), Runtime::LocalToScreen(*object, {local, 0}), color);
    }

    Runtime::SceneObject& Open(std::string_view name) {
        Runtime::SceneObject& page = Page::Open(name)->Object();
        Frames(2);
        return page;
    }

    Testing::Finger finger{*this};
};

} // namespace Quarrow::Gallery
