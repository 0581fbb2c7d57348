/*
 * Keeps one tab of a row selected and tells the owner when the player changes it. Setup must run
 * first, since it hands out the ids that Select compares and routes each press to OnTabPressed.
 * Selecting from code takes the same path through Select but doesn't run the callback.
 */
#include "ui/widgets/UITab.h"

namespace Quarrow::Vexa {

const Registered<UITab> registeredUITab;

void UITab::Fields(FieldList& f) {
    f("tabButtons", &UITab::tabButtons)("plate", &UITab::plate);
}

void UITab::Setup(std::function<void(int)> onClickTabId, int defaultSelectedTabIndex) {
    onChangeTabId = std::move(onClickTabId);
    int id = 0;
    for (const Ref<UITabButton>& tab : tabButtons)
        tab->Setup(id++, [self = Ref(this)](UITabButton& pressed) { self->OnTabPressed(pressed); });
    Select(defaultSelectedTabIndex);
}

bool UITab::TrySetTabButtonActive(int id) {
    if (currentTab && currentTab->Id() == id)
        return false;
    Select(id);
    return true;
}

void UITab::SetButtonText(int index, std::string_view text) {
    if (index >= 0 && index < numTabs())
        tabButtons[std::size_t(index)]->SetButtonText(text);
}

void UITab::ShowButtons(int count) {
    // With a count of 2 and four tabs, indexes 0 and 1 are shown. Zero or less hides all tabs, and
    // the selection doesn't change.
    for (int index = 0; index < numTabs(); ++index)
        tabButtons[std::size_t(index)]->Object().SetActive(index < count);
}

void UITab::OnTabPressed(UITabButton& button) {
    // The selection happens before the callback, so CurrentTabIndex already gives the new tab
    // inside it.
    if (TrySetTabButtonActive(button.Id()) && onChangeTabId)
        onChangeTabId(button.Id());
}

void UITab::Select(int id) {
    Ref<SceneObject> chosen;
    for (const Ref<UITabButton>& tab : tabButtons) {
        tab->SetStatus(tab->Id() == id);
        if (tab->Id() == id) {
            currentTab = tab;
            chosen = tab->Object();
        }
    }
    if (plate)
        plate->MoveUnder(chosen);
}

} // namespace Quarrow::Vexa
