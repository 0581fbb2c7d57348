/*
 * Fills a scrolling list with prize cards, one after another. Show clears the old cards, sets the
 * count that Measure reads, and starts Spawn as a coroutine, which Clear stops before it destroys
 * the cards made so far. As the count is known before the first card exists, the layout doesn't
 * grow with each card.
 */
#include "tournament/prizes/PrizeCards.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<PrizeCards> registeredPrizeCards;

void PrizeCards::Fields(FieldList& f) {
    f("content", &PrizeCards::content)("empty", &PrizeCards::empty)("more", &PrizeCards::more);
    f("cardHeight", &PrizeCards::cardHeight)("mostHeight", &PrizeCards::mostHeight);
}

void PrizeCards::Show(const PrizeDrawBag::PrizeDraws& prizeDraws, const std::string& currencyFormat,
                      const PrizePlace& place, Ref<IAssetLoader> loader, float rate, Action onCard) {
    Clear();
    Change(count, int(prizeDraws.size()));
    empty->SetActive(prizeDraws.empty());
    Object().GetComponent<ScrollView>()->SetNormalizedPosition(Vertical, 1);
    spawning = App().CoroutineManager()->Play(
        Spawn(InSortOrder(prizeDraws), currencyFormat, place, std::move(loader), rate, std::move(onCard)));
}

// The parameters are values because the coroutine outlives the call of Show, where references
// would dangle.
Routine PrizeCards::Spawn(PrizeDrawBag::PrizeDraws prizeDraws, std::string currencyFormat, PrizePlace place,
                          Ref<IAssetLoader> loader, float rate, Action onCard) {
    for (const Config::PrizeDraw& prizeDraw : prizeDraws) {
        if (const auto card = TemplatePrizeDrawView::Create(prizeDraw, place, currencyFormat, loader, content))
            cards.push_back(card);
        // This runs even if no card could be made for the prize.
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

LayoutSizes PrizeCards::Measure(Axis axis) {
    if (axis == Horizontal)
        return {};
    // With a cardHeight of 100 and a mostHeight of 350, 0 or 1 prizes ask for 100, 3 for 300, and
    // 5 for 350.
    return {.preferred = std::min(cardHeight * float(std::max(count, 1)), mostHeight)};
}

void PrizeCards::LateUpdate() {
    more->SetActive(content->RectInParent().min.y < -1);
}

} // namespace Quarrow::Vexa
