// A grid whose items glide to their new places. A layout group arranges empty slots, and each item's view follows its
// slot:
//
//     UIGrid<GridItemController<GridItemView>, GridItemView> grid({tile, slots, tiles});
//     auto& fox = grid.AddItemToGrid(std::make_unique<GridItemController<GridItemView>>(), 0, "Fox");
//     fox.SetGridPosition(7);
//     grid.RefreshViewPositions();
#pragma once

#include "ui/widgets/lists/GridItemView.h"

#include <memory>

namespace Quarrow::Vexa {

/// The two containers cover each other. The one for the slots has a layout group.
struct GridData {
    Ref<SceneObject> itemTemplate, gridLogicContainer, itemViewContainer;
};

template <std::derived_from<GridItemView> TGridItemView>
class GridItemController {
public:
    virtual ~GridItemController() = default;

    int GridPosition() const { return gridPosition; }
    const Ref<TGridItemView>& View() const { return gridItemView; }

    void Setup(Ref<TGridItemView> view, int initialPosition) {
        gridItemView = view;
        lastRefreshPosition = initialPosition;
    }
    /// Moves the slot. The view follows at the next refresh.
    virtual void SetGridPosition(int position) {
        gridPosition = position;
        gridItemView->GridTransform()->SetSiblingIndex(position);
    }
    void RefreshViewPosition() {
        gridItemView->UpdateGridPosition(std::abs(gridPosition - lastRefreshPosition));
        lastRefreshPosition = gridPosition;
    }

private:
    int gridPosition = 0, lastRefreshPosition = 0;
    Ref<TGridItemView> gridItemView;
};

template <class TItemController, std::derived_from<GridItemView> TItemView>
class UIGrid {
public:
    explicit UIGrid(GridData gridData) : gridData(std::move(gridData)) {}

    /// In the order in which they were added.
    const std::vector<std::unique_ptr<TItemController>>& Items() const { return itemList; }

    /// Makes a view for the item, and a slot of the same size.
    TItemController& AddItemToGrid(std::unique_ptr<TItemController> controller, int gridIndex, std::string name) {
        const Ref<SceneObject> slot = SceneObject::Create(std::move(name), gridData.gridLogicContainer);
        const Ref<TItemView> view =
            gridData.itemTemplate->Instantiate(gridData.itemViewContainer)->template GetComponent<TItemView>();
        view->Setup(slot);
        slot->SetSizeDelta(view->Object().SizeDelta());
        controller->Setup(view, gridIndex);
        controller->SetGridPosition(gridIndex);
        return *itemList.emplace_back(std::move(controller));
    }

    void RefreshViewPositions() {
        for (const auto& item : itemList)
            item->RefreshViewPosition();
    }

private:
    GridData gridData;
    std::vector<std::unique_ptr<TItemController>> itemList;
};

} // namespace Quarrow::Vexa
