// A carousel for any number of cards, of which only those around the present page have objects. Two spacers take the
// place of the others. The content needs a row without spacing, and a guide that knows the width of a card:
//
//     <Object name="Cards" anchors="left-fill">
//       <HorizontalLayoutGroup childWidth="preferred"/> <SizeFitter width="preferred"/>
//       <LayoutFittingGuide fitWidth="false" preferredWidth="240"/>
//     </Object>
//
//     carousel->Setup(Ref(this));     // this is a SimpleScrollDataSource
//     carousel->SetupAtIndex(0);
//
// See PaginatedScrollRect.h for the rest of the template.
#pragma once

#include "ui/widgets/lists/PaginatedScrollRect.h"
#include "ui/widgets/lists/SimpleScrollDataSource.h"

#include <map>

namespace Quarrow::Vexa {

class CardPaginatedScrollRect : public PaginatedScrollRect {
public:
    /// Raised when the carousel begins to move to a page.
    Event<CardPaginatedScrollRect&, int> willGotoPageDelegates;

    /// How many cards have objects on each side of the focused one.
    int FocusBufferWidth() const { return focusBufferWidth; }
    /// Takes the number of cards, and shows none yet.
    void Setup(Ref<SimpleScrollDataSource> scrollDataSource, int bufferWidth = 2);
    /// Shows that card. A finger can't turn the pages before.
    void SetupAtIndex(int index);
    /// Gives all cards back.
    void Recycle();

protected:
    int PageCount() const override { return numItems; }
    bool IsReady() const override { return setupDone; }
    void LockToPage(int target) override;
    void OnEnable() override;
    void Update() override;

private:
    Routine RefreshIfSettled(int index, float timeout);
    void RefreshAtIndex(int index);
    void ShowCardsAround(int index);
    Ref<SceneObject> MakeCard(int index);
    void GiveBack(int index, const Ref<SceneObject>& card);
    void AdjustSpacers();
    void AdjustSpacer(Ref<SceneObject>& spacer, const char* name, int cards);

    int focusBufferWidth = 2, numItems = 1, focusIndex = -1;
    bool setupDone = false;
    Ref<SimpleScrollDataSource> dataSource;
    Ref<SceneObject> leftLayoutGuide, rightLayoutGuide;
    std::map<int, Ref<SceneObject>> cards; // without a gap
    RoutineHandle refreshTask;
};

} // namespace Quarrow::Vexa
