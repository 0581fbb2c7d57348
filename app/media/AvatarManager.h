// Joins the configured avatars with their portraits, which assets/Managers/AvatarManager.xml lists.
#pragma once

#include "app/core/BaseManager.h"
#include "protocol/config.h"

namespace Quarrow::Runtime {
class Sprite;
}

namespace Quarrow::Vexa {

struct AvatarManagerData : ManagerData {
    decltype(Config::Data::avatars) avatarsConfig;
};

struct AvatarItem {
    std::string avatarId;
    int sortOrder = 0;
    std::shared_ptr<Sprite> avatarSprite;
    bool isActive = false;
};

/// An avatar without a portrait is left out. When two have the same id, the first one counts.
class AvatarManager : public BaseManager<AvatarManagerData> {
public:
    static void Fields(FieldList& f);

    void Initialize(const AvatarManagerData& settings) override;

    /// The portrait of this avatar, or that of the first avatar if the id is unknown. Null only when there are no
    /// avatars.
    std::shared_ptr<Sprite> GetSpriteFromId(std::string_view avatarId) const;
    /// The avatars that the player can choose, by their sort order.
    std::vector<AvatarItem> GetAllAvatarItems() const;

private:
    std::vector<std::shared_ptr<Sprite>> sprites;
    VEXA::OrderedMap<std::string, AvatarItem> avatarDirectory;
};

} // namespace Quarrow::Vexa
