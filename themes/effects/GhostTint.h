// For a ghost's template: gives its cells, which are the same for all letters, the colour of its piece.
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

class GhostTint : public Component {
public:
    /// colors (for I O S Z L J T)
    static void Fields(FieldList& f);

private:
    void LateUpdate() override;

    std::vector<Color> colors;
};

} // namespace Quarrow::Vexa::Theme
