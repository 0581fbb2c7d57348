/*
 * Builds a directory of avatars from the configuration and answers from it. Initialize matches
 * each configured path with the name of a sprite, and the two getters only read the result.
 * Inactive avatars stay in the directory, so their portraits can still be shown, but they aren't
 * offered for choice.
 */
#include "app/media/AvatarManager.h"

#include "runtime/drawing/Sprite.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<AvatarManager> registeredAvatarManager;
}

void AvatarManager::Fields(FieldList& f) {
    f("sprites", &AvatarManager::sprites);
}

void AvatarManager::Initialize(const AvatarManagerData& settings) {
    BaseManager::Initialize(settings);
    avatarDirectory.clear();
    for (const auto& [key, avatar] : settings.avatarsConfig) {
        const auto sprite = std::ranges::find(sprites, std::string_view(avatar.path), &Sprite::Name);
        // An avatar without a sprite doesn't claim its id, so a later one with the same id and a
        // sprite can still take it.
        if (sprite != sprites.end() && !avatarDirectory.contains(avatar.avatarID))
            avatarDirectory[avatar.avatarID] = {avatar.avatarID, avatar.sortOrder, *sprite, avatar.active};
    }
}

std::shared_ptr<Sprite> AvatarManager::GetSpriteFromId(std::string_view avatarId) const {
    if (const AvatarItem* item = avatarDirectory.Find(avatarId))
        return item->avatarSprite;
    // The first avatar is taken in the directory's order, not by sortOrder, and it may be an
    // inactive one.
    return avatarDirectory.empty() ? nullptr : avatarDirectory.begin()->second.avatarSprite;
}

std::vector<AvatarItem> AvatarManager::GetAllAvatarItems() const {
    std::vector<AvatarItem> items;
    for (const auto& [id, item] : avatarDirectory)
        if (item.isActive)
            items.push_back(item);
    // Avatars with equal sortOrder keep the order of the directory.
    std::ranges::stable_sort(items, {}, &AvatarItem::sortOrder);
    return items;
}

} // namespace Quarrow::Vexa
