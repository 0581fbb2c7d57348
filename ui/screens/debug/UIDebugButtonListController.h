// Shows the debug popup with a button for each entry of its model. Nothing in the game opens it; a developer may:
//
//     using Entry = UIDebugButtonListModel::DebugButtonModel;
//     App().UIManager()->ShowPopup<UIDebugButtonListController>(std::make_shared<UIDebugButtonListModel>(
//         "UIDebugPopupView", std::vector{Entry("Win", [](UIDebugButton&) { ... })}));
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/debug/UIDebugPopupView.h"

namespace Quarrow::Vexa {

class UIDebugButtonListModel : public UIModel {
public:
    struct DebugButtonModel {
        DebugButtonModel(std::string label, UIDebugPopupView::ButtonCallback onClick)
            : Label(std::move(label)), OnClick(std::move(onClick)) {}

        std::string Label;
        UIDebugPopupView::ButtonCallback OnClick; // may be empty
    };

    UIDebugButtonListModel(std::string id, std::vector<DebugButtonModel> debugButtonModels)
        : UIModel(std::move(id)), DebugButtonModels(std::move(debugButtonModels)) {}

    std::vector<DebugButtonModel> DebugButtonModels;
};

/// Every button closes the popup, after its entry's callback.
class UIDebugButtonListController : public UIController<UIDebugPopupView, UIDebugButtonListModel> {
public:
    Ref<UIDebugButton> AddActionButton(const std::string& label, UIDebugPopupView::ButtonCallback onClick) {
        return View()->AddActionButton(label, std::move(onClick));
    }

private:
    void OnShowStart() override;
    void OnHideStart() override;
};

} // namespace Quarrow::Vexa
