/*
 * Writes the upper-case title and switches the tile between its two looks. The two setters share
 * no state, so they may be called in either order.
 */
#include "ui/video/GridVideoTitleItem.h"

#include "config/LocalizedText.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<GridVideoTitleItem> registeredGridVideoTitleItem;

void GridVideoTitleItem::Fields(FieldList& f) {
    f("activeBackgroundColor", &GridVideoTitleItem::activeBackgroundColor);
    f("inactiveBackgroundColor", &GridVideoTitleItem::inactiveBackgroundColor);
    f("background", &GridVideoTitleItem::background)("titleText", &GridVideoTitleItem::titleText);
    f("activeContainer", &GridVideoTitleItem::activeContainer);
}

// Without a titleText the call has no effect.
void GridVideoTitleItem::SetTitle(const std::string& title) {
    if (titleText)
        titleText->SetContent(Config::ToUpper(Config::Create("", title)));
}

// activeContainer and background are used unchecked, so a template must supply both.
void GridVideoTitleItem::SetTitleActive(bool active) {
    activeContainer->SetActive(active);
    background->color = active ? activeBackgroundColor : inactiveBackgroundColor;
}

} // namespace Quarrow::Vexa
