// Lets players' portraits fly over its rect:  <UIAvatarWidgetSpawner avatarTemplate="widgets/FlyingAvatar"/>
#pragma once

#include "ui/widgets/flying/Flight.h"
#include "ui/widgets/flying/FlyngAvatarWidget.h"

namespace Quarrow::Vexa {

class UIAvatarWidgetSpawner : public FlyingWidgetSpawner<FlyngAvatarWidget> {
public:
    static void Fields(FieldList& f);

    void SpawnAvatar(const Protocol::Common::LobbySocialInfo& player, float animationTime);

private:
    Ref<FlyngAvatarWidget> avatarTemplate;
};

} // namespace Quarrow::Vexa
