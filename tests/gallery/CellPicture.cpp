/*
 * Turns lines of letters into child objects, one cell for each letter but '.', and clears away the
 * earlier children at each Show.
 */
#include "tests/gallery/CellPicture.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Gallery {

using namespace Runtime;

namespace {
const Registered<CellPicture> registeredCellPicture;
}

void CellPicture::Fields(FieldList& f) {
    f("text", &CellPicture::picture)("centred", &CellPicture::centred);
}

void CellPicture::Show(std::string_view letters) {
    for (const Ref<SceneObject>& cell : Object().Children())
        cell->Destroy();
    const std::vector<std::string_view> rows = Split(letters);
    for (std::size_t y = 0; y < rows.size(); ++y) {
        // The text begins with the top row while y grows upwards, so y = 0 takes the last row.
        const std::string_view row = rows[rows.size() - 1 - y];
        // Three letters in two rows give (1, 0.5), so x runs from -1 to 1 and y from -0.5 to 0.5.
        const Vector2 origin = centred ? Vector2(row.size() - 1, rows.size() - 1) / 2.0f : Vector2();
        for (std::size_t x = 0; x < row.size(); ++x)
            if (row[x] != '.')
                Add(row[x], Vector2(x, y) - origin);
    }
}

SceneObject& CellPicture::Add(char letter, Vector2 place) {
    SceneObject& cell = *Resources::LoadTemplate("gallery/Cell")->Instantiate(Object());
    cell.SetAnchoredPosition(place);
    cell.GetComponent<SpriteRenderer>()->sprite =
        Resources::Require<Sprite>(std::string("cells/base/") + char(std::tolower(letter)));
    return cell;
}

} // namespace Quarrow::Gallery
