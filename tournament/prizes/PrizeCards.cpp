#include "tournament/prizes/PrizeCards.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<PrizeCards> registeredPrizeCards;

const PrizeCards::Kind PrizeCards::list{&Config::PrizeDraw::listAssetId, &Config::PrizeDraw::listTemplateIds},
    PrizeCards::summary{&Config::PrizeDraw::summaryAssetId, &Config::PrizeDraw::summaryTemplateIds};

void PrizeCards::Fields(FieldList& f) {
    f("empty", &PrizeCards::empty);
}

void PrizeCards::Show(const PrizeDrawBag::PrizeDraws& prizeDraws, const std::string& currencyFormat, const Kind& kind,
                      Ref<IAssetLoader> loader, float rate, Action onCard) {
    Clear();
    if (empty)
        empty->SetActive(prizeDraws.empty());
    spawning =
        StartRoutine(Spawn(InSortOrder(prizeDraws), currencyFormat, kind, std::move(loader), rate, std::move(onCard)));
}

Routine PrizeCards::Spawn(PrizeDrawBag::PrizeDraws prizeDraws, std::string currencyFormat, Kind kind,
                          Ref<IAssetLoader> loader, float rate, Action onCard) {
    for (const Config::PrizeDraw& prizeDraw : prizeDraws) {
        if (const auto card = TemplatePrizeDrawView::Create(prizeDraw.*kind.assetId, Object(), prizeDraw,
                                                            currencyFormat, loader, prizeDraw.*kind.templateIds))
            cards.push_back(card);
        if (onCard)
            onCard();
        if (rate > 0)
            co_await Seconds(rate);
    }
}

void PrizeCards::Clear() {
    std::exchange(spawning, {}).Stop();
    for (const Ref<TemplatePrizeDrawView>& card : std::exchange(cards, {}))
        if (card)
            card->Object().Destroy();
}

} // namespace Quarrow::Vexa
