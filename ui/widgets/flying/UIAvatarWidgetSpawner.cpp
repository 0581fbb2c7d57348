/*
 * Sends each portrait through the next lane, and takes the widget back when it lands.
 */
#include "ui/widgets/flying/UIAvatarWidgetSpawner.h"

namespace Quarrow::Vexa {

const Registered<UIAvatarWidgetSpawner> registeredUIAvatarWidgetSpawner;

void UIAvatarWidgetSpawner::Fields(FieldList& f) {
    f("avatarTemplate", &UIAvatarWidgetSpawner::avatarTemplate)("lanes", &UIAvatarWidgetSpawner::lanes);
}

void UIAvatarWidgetSpawner::SpawnAvatar(const Protocol::Common::LobbySocialInfo& player, float animationTime) {
    const Ref<FlyngAvatarWidget> widget = Take(avatarTemplate);
    widget->ShowPlayerAvatar(player, /*showLocation*/ true);
    // The first lane moves to the back and is used from there: lanes A, B, C are flown in the
    // order A, B, C, A.
    std::ranges::rotate(lanes, lanes.begin() + 1);
    widget->PlayAnimation(lanes.back(), animationTime, std::bind_front(&UIAvatarWidgetSpawner::RemoveWidget, this));
}

} // namespace Quarrow::Vexa
