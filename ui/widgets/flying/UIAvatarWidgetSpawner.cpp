#include "ui/widgets/flying/UIAvatarWidgetSpawner.h"

namespace Quarrow::Vexa {

const Registered<UIAvatarWidgetSpawner> registeredUIAvatarWidgetSpawner;

void UIAvatarWidgetSpawner::Fields(FieldList& f) {
    f("avatarTemplate", &UIAvatarWidgetSpawner::avatarTemplate);
}

void UIAvatarWidgetSpawner::SpawnAvatar(const Protocol::Common::LobbySocialInfo& player, float animationTime) {
    const Ref<FlyngAvatarWidget> widget = Take(avatarTemplate);
    widget->ShowPlayerAvatar(player, /*showLocation*/ true);
    widget->PlayAnimation(Object(), animationTime, std::bind_front(&UIAvatarWidgetSpawner::RemoveWidget, this));
}

} // namespace Quarrow::Vexa
