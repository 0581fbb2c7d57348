// Gives the sprite on its object the colour of the piece that it joins. This is for a cell that all pieces can use,
// such as a ghost's.
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

class LetterTint : public Component {
public:
    /// Template fields: colors (for I O S Z L J T)
    static void Fields(FieldList& f);

private:
    void OnParentChanged() override;

    std::vector<Color> colors;
};

} // namespace Quarrow::Vexa::Theme
