// The cards of some prizes, which appear one after another and scroll. UI/parts/PrizePopup has them.
#pragma once

#include "runtime/canvas/LayoutComponent.h"
#include "tournament/PrizeDrawBag.h"
#include "tournament/prizes/TemplatePrizeDrawView.h"

namespace Quarrow::Vexa {

/// In a layout, it asks from the start for the room that all of its cards will need.
class PrizeCards : public LayoutComponent, public ILayoutElement {
public:
    static void Fields(FieldList& f);

    /// Shows the prizes in their sort order, one every `rate` seconds, in place of those before. `onCard` runs for
    /// each.
    void Show(const PrizeDrawBag::PrizeDraws& prizeDraws, const std::string& currencyFormat, const PrizePlace& place,
              Ref<IAssetLoader> loader, float rate, Action onCard = {});
    void Clear();

    LayoutSizes Measure(Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    void LateUpdate() override;
    Routine Spawn(PrizeDrawBag::PrizeDraws prizeDraws, std::string currencyFormat, PrizePlace place,
                  Ref<IAssetLoader> loader, float rate, Action onCard);

    Ref<SceneObject> content; // the parent of the cards
    Ref<SceneObject> empty;   // shown when there are no prizes
    Ref<SceneObject> more;    // shown while there is more to scroll to
    float cardHeight = 0;     // with the space below it
    float mostHeight = 0;
    int count = 0;
    std::vector<Ref<TemplatePrizeDrawView>> cards;
    RoutineHandle spawning;
};

} // namespace Quarrow::Vexa
