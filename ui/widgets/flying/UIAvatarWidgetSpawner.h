// Lets players' portraits fly over its rect, in lanes that take turns, so that nobody hides who comes next:
//
//     <UIAvatarWidgetSpawner avatarTemplate="widgets/FlyingAvatar" lanes="#High, #Low"/>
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
    std::vector<Ref<SceneObject>> lanes; // the next one first; at least one, with the pivot in the lower left corner
};

} // namespace Quarrow::Vexa
