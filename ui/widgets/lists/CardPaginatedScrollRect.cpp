/*
 * Keeps objects only for the cards in a window around one index and lets two spacers take up the
 * width of the others. A turn of the page reaches LockToPage, which puts off the exchange of cards
 * until the carousel has slowed down. RefreshAtIndex then decides whether the window has to
 * change, and ShowCardsAround changes it. Setup has to come before SetupAtIndex, which already
 * asks the data source for cards.
 */
#include "ui/widgets/lists/CardPaginatedScrollRect.h"

#include "runtime/canvas/LayoutElement.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "ui/widgets/layout/LayoutFittingGuide.h"
#include "ui/widgets/layout/RectTransformExtensions.h"

namespace Quarrow::Vexa {

namespace {

const Registered<CardPaginatedScrollRect> registeredCardPaginatedScrollRect;

/// Seconds until the cards are exchanged, even if the carousel still moves.
constexpr float longestWait = 0.6f;
/// Canvas units per second, at which the exchange of cards isn't noticed.
constexpr float settledSpeed = 50;

} // namespace

void CardPaginatedScrollRect::Setup(Ref<SimpleScrollDataSource> scrollDataSource, int bufferWidth) {
    // The old cards go back to the source that made them, so this comes before the new source is
    // stored.
    Recycle();
    dataSource = scrollDataSource;
    focusBufferWidth = bufferWidth;
    numItems = dataSource->NumberOfItems(Object());
}

void CardPaginatedScrollRect::SetupAtIndex(int index) {
    Layout::RebuildNow(*ScrollContents()); // for the guide
    ShowCardsAround(index);
    setupDone = true;
    Layout::RebuildNow(*ScrollContents());
    GoToPage(index, true);
}

void CardPaginatedScrollRect::LockToPage(int target) {
    PaginatedScrollRect::LockToPage(target);
    if (!setupDone)
        return;
    willGotoPageDelegates(*this, LockedPage());
    // Someone who turns page after page leaves no time to settle.
    const bool isHurried = refreshTask.IsRunning();
    // Whether the routine runs has to be read before this stop. If page 5 follows page 4 before
    // the routine for 4 has ended, the cards around 5 are shown at once.
    refreshTask.Stop();
    if (Object().IsActive() && !isHurried)
        refreshTask = StartRoutine(RefreshIfSettled(LockedPage(), longestWait));
    else
        RefreshAtIndex(LockedPage());
}

void CardPaginatedScrollRect::OnEnable() {
    if (setupDone)
        RefreshAtIndex(LockedPage()); // a routine that was to do so has ended with the object's deactivation
}

void CardPaginatedScrollRect::Update() {
    // Repeated on each update, so that the spacers follow a change in the guide's fitted size.
    if (setupDone)
        AdjustSpacers();
    PaginatedScrollRect::Update();
}

Routine CardPaginatedScrollRect::RefreshIfSettled(int index, float timeout) {
    co_await EndOfFrame();
    const double end = Time::UnscaledNow() + timeout;
    co_await Until([this, end] {
        return Time::UnscaledNow() >= end || std::abs(ScrollRect()->Velocity().x) <= settledSpeed || !IsLocked();
    });
    RefreshAtIndex(index);
}

void CardPaginatedScrollRect::RefreshAtIndex(int index) {
    if (!dataSource)
        return;
    // With 10 cards and a buffer of 2, index 0 gives 0 to 2 and index 9 gives 7 to 9.
    const int first = std::max(index - focusBufferWidth, 0), last = std::min(index + focusBufferWidth, numItems - 1);
    // As the map has no gap, finding both ends means that the whole window is there. With 3 cards
    // and a buffer of 2, each page needs 0 to 2, and nothing is exchanged.
    if (index != focusIndex && !(cards.contains(first) && cards.contains(last)))
        ShowCardsAround(index);
}

void CardPaginatedScrollRect::ShowCardsAround(int index) {
    focusIndex = index;
    // Going from 5 to 6 with a buffer of 2 gives back card 3 here, and the loop below makes card
    // 8.
    std::erase_if(cards, [&](const auto& card) {
        const bool isFar = std::abs(card.first - index) > focusBufferWidth;
        if (isFar)
            GiveBack(card.first, card.second);
        return isFar;
    });
    const int end = std::min(index + focusBufferWidth + 1, numItems);
    for (int i = std::max(index - focusBufferWidth, 0); i < end; ++i) {
        Ref<SceneObject>& card = cards[i];
        if (!card)
            card = MakeCard(i);
        // Moving each card to the end in ascending order sorts the children by index, even if a
        // new card belongs on the left.
        card->MoveToLast();
    }
    // Creates the spacers on first use, so it has to precede the two moves that put them outside
    // the cards.
    AdjustSpacers();
    leftLayoutGuide->MoveToFirst();
    rightLayoutGuide->MoveToLast();
}

Ref<SceneObject> CardPaginatedScrollRect::MakeCard(int index) {
    Ref<SceneObject> card;
    Guarded("a carousel's data source", [&] { card = dataSource->Item(Object(), index); });
    if (!card) // An empty card keeps the others in their places.
        card = SceneObject::Create("Missing", ScrollContents());
    RectTransformExtensions::SetParentAndFill(*card, ScrollContents());
    card->GetOrAddComponent<LayoutElement>()->SetPreferredSize(dataSource->SizeForItem(Object(), index));
    return card;
}

void CardPaginatedScrollRect::GiveBack(int index, const Ref<SceneObject>& card) {
    if (!card)
        return;
    card->SetParent(nullptr);
    if (dataSource)
        dataSource->RecycleItem(Object(), index, card);
    else
        card->Destroy();
}

void CardPaginatedScrollRect::Recycle() {
    // The map is emptied before the first card is given back, so code called from GiveBack finds
    // no cards in it.
    for (const auto& [index, card] : std::exchange(cards, {}))
        GiveBack(index, card);
    focusIndex = -1;
}

void CardPaginatedScrollRect::AdjustSpacers() {
    // If 3 to 7 of 10 cards have objects, the left spacer stands for 3 cards and the right one for
    // 2. Without objects, the right one stands for all.
    const int first = cards.empty() ? 0 : cards.begin()->first, end = cards.empty() ? 0 : cards.rbegin()->first + 1;
    AdjustSpacer(leftLayoutGuide, "LeftLayoutGuide", first);
    AdjustSpacer(rightLayoutGuide, "RightLayoutGuide", std::max(numItems - end, 0));
}

void CardPaginatedScrollRect::AdjustSpacer(Ref<SceneObject>& spacer, const char* name, int cardCount) {
    if (!spacer)
        spacer = SceneObject::Create(name, ScrollContents());
    const Ref<LayoutFittingGuide> guide = ScrollContents()->GetComponent<LayoutFittingGuide>();
    const Ref<LayoutElement> element = spacer->GetOrAddComponent<LayoutElement>();
    element->SetMinSize({0, guide->FittedHeight()});
    element->SetPreferredSize({guide->FittedWidth() * float(cardCount), guide->FittedHeight()});
}

} // namespace Quarrow::Vexa
