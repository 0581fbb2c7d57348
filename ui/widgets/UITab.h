// A row of tabs, of which one is chosen:  <UITab tabButtons="#Battle, #Cup" plate="#Plate"/>
#pragma once

#include "runtime/controls/SlidingPlate.h"
#include "ui/widgets/UITabButton.h"

namespace Quarrow::Vexa {

/// A tab's id is its place in the list, from 0.
class UITab : public Component {
public:
    static void Fields(FieldList& f);

    /// The callback hears when the player chooses another tab, and of nothing else.
    void Setup(std::function<void(int)> onClickTabId, int defaultSelectedTabIndex);
    /// False for the current tab. With an id that no tab has, none looks chosen, and the current one stays that.
    bool TrySetTabButtonActive(int id);
    /// Does nothing when there is no such tab.
    void SetButtonText(int index, std::string_view text);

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
