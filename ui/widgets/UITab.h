// A row of tabs, of which one is chosen:  <UITab tabButtons="#Battle, #Cup" plate="#Plate"/>
#pragma once

#include "runtime/controls/SlidingPlate.h"
#include "ui/widgets/UITabButton.h"

namespace Quarrow::Vexa {

/// A tab's id is its index in the list, from 0.
class UITab : public Component {
public:
    static void Fields(FieldList& f);

    /// The callback runs only when the player chooses another tab.
    void Setup(std::function<void(int)> onClickTabId, int defaultSelectedTabIndex);
    /// Selects a tab, and returns false if it is the current one already. With an unknown id, no tab looks selected and
    /// the current one stays the same.
    bool TrySetTabButtonActive(int id);
    /// Does nothing when there is no such tab.
    void SetButtonText(int index, std::string_view text);
    /// Shows only the first tabs.
    void ShowButtons(int count);

    int numTabs() const { return int(tabButtons.size()); }
    /// Throws while no tab has been chosen.
    int CurrentTabIndex() const { return currentTab->Id(); }

private:
    void OnTabPressed(UITabButton& button);
    void Select(int id);

    std::vector<Ref<UITabButton>> tabButtons;
    Ref<SlidingPlate> plate; // optional
    std::function<void(int)> onChangeTabId;
    Ref<UITabButton> currentTab;
};

} // namespace Quarrow::Vexa
