// For a cell that serves all letters, as a ghost's does: gives the sprite of its object the colour of the piece it
// joins.
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

class LetterTint : public Component {
public:
    /// colors (for I O S Z L J T)
    static void Fields(FieldList& f);

private:
    void OnParentChanged() override;

    std::vector<Color> colors;
};

} // namespace Quarrow::Vexa::Theme
