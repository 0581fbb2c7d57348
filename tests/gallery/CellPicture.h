// Cells in the world, from a picture in letters with blanks between its rows:  <CellPicture>.T. TTT</CellPicture>
#pragma once

#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Gallery {

/// Each cell is a child of its object. The lower left one stands at the origin, unless the picture is centred.
class CellPicture : public Runtime::Component {
public:
    static void Fields(Runtime::FieldList& f);

    void Show(std::string_view letters);
    /// Back to the picture that it was made with.
    void Reset() { Show(picture); }
    /// Puts a cell in, and gives its object.
    Runtime::SceneObject& Add(char letter, Runtime::Vector2 place);

private:
    void OnCreate() override { Reset(); }

    std::string picture;
    bool centred = false;
};

} // namespace Quarrow::Gallery
