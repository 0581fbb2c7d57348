// The cards of some prizes, which appear one after another. The component's object becomes their parent:
//
//     <Object name="Cards"> <VerticalLayoutGroup spacing="8"/> <PrizeCards empty="#Empty"/> </Object>
#pragma once

#include "tournament/PrizeDrawBag.h"
#include "tournament/prizes/TemplatePrizeDrawView.h"

namespace Quarrow::Vexa {

class PrizeCards : public Component {
public:
    /// Which of a prize's templates make its card.
    struct Kind {
        VEXA::Text Config::PrizeDraw::* assetId;
        VEXA::List<std::string> Config::PrizeDraw::* templateIds;
    };
    static const Kind list, summary;

    static void Fields(FieldList& f);

    /// Shows the prizes in their sort order, one every `rate` seconds, in place of those before. `onCard` runs for
    /// each.
    void Show(const PrizeDrawBag::PrizeDraws& prizeDraws, const std::string& currencyFormat, const Kind& kind,
              Ref<IAssetLoader> loader, float rate, Action onCard = {});
    void Clear();

private:
    Routine Spawn(PrizeDrawBag::PrizeDraws prizeDraws, std::string currencyFormat, Kind kind, Ref<IAssetLoader> loader,
                  float rate, Action onCard);

    Ref<SceneObject> empty; // shown when there are no prizes
    std::vector<Ref<TemplatePrizeDrawView>> cards;
    RoutineHandle spawning;
};

} // namespace Quarrow::Vexa
