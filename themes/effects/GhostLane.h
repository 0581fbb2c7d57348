// The lane of light from the falling piece down to its ghost, for a theme's board template.
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class SpriteRenderer;
}

namespace Quarrow::Vexa {
class DravixHub;
namespace Engine {
class Tetromino;
}
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::Theme {

/// The lane follows the engine of the DravixHub above its object. Without a hub it shows nothing.
class GhostLane : public Component {
public:
    /// Template fields: strips (one for each column that a piece can take, with the pivot at the top),
    /// colors (for I O S Z L J T)
    static void Fields(FieldList& f);

private:
    void OnCreate() override;
    void Follow(Engine::Tetromino& piece);
    void Hide();

    std::vector<Ref<SpriteRenderer>> strips;
    std::vector<Color> colors;
    Ref<DravixHub> hub;
};

} // namespace Quarrow::Vexa::Theme
