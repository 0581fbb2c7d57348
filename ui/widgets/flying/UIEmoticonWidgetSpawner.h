// Lets reactions rise through its rect: those of others anywhere, and the player's own from one place.
//
//     <UIEmoticonWidgetSpawner emoticonTemplate="widgets/FlyingEmoticon" reactionTemplate="widgets/FlyingReaction"
//                              reactionOriginTransform="#React"/>
#pragma once

#include "ui/widgets/flying/Flight.h"
#include "ui/widgets/flying/FlyngEmoticonWidget.h"

namespace Quarrow::Vexa {

/// Nothing flies for an emoticon that isn't configured.
class UIEmoticonWidgetSpawner : public FlyingWidgetSpawner<FlyngEmoticonWidget> {
public:
    static void Fields(FieldList& f);

    void SpawnEmoticon(const std::string& emoticonId);
    void SpawnReaction(const std::string& emoticonId);

private:
    void SpawnWidget(const Ref<FlyngEmoticonWidget>& original, const std::string& emoticonId, Vector3 from, Vector3 to,
                     float animationTime);

    /// They must have different names, which are those of their pools.
    Ref<FlyngEmoticonWidget> emoticonTemplate, reactionTemplate;
    Ref<SceneObject> reactionOriginTransform;
};

} // namespace Quarrow::Vexa
