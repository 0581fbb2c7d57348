// Makes cells in the world from a picture in letters, with a space after each row: <CellPicture>.T. TTT</CellPicture>
#pragma once

#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Gallery {

/// Each cell is a child of the component's object. The lower left one is at the origin, unless the picture is centred.
class CellPicture : public Runtime::Component {
public:
    static void Fields(Runtime::FieldList& f);

    void Show(std::string_view letters);
    /// Goes back to the picture of the template.
    void Reset() { Show(picture); }
    /// Adds a cell and returns its object.
    Runtime::SceneObject& Add(char letter, Runtime::Vector2 place);

private:
    void OnCreate() override { Reset(); }

    std::string picture;
    bool centred = false;
};

} // namespace Quarrow::Gallery
