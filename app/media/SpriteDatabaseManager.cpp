/*
 * Looks up sprites by name in a map that Initialize fills from the template's list, and turns to
 * the asset loader for all others. Before Initialize, every request goes to the loader.
 */
#include "app/media/SpriteDatabaseManager.h"

#include "app/views/loading/FakeBundleAssetLoader.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<SpriteDatabaseManager> registeredSpriteDatabaseManager;
}

void SpriteDatabaseManager::Fields(FieldList& f) {
    f("spriteList", &SpriteDatabaseManager::spriteList);
}

void SpriteDatabaseManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    // When two sprites share a name, the first in the list counts.
    for (const std::shared_ptr<Sprite>& sprite : spriteList)
        sprites.emplace(sprite->Name(), sprite);
}

std::shared_ptr<Sprite> SpriteDatabaseManager::GetSprite(const std::string& spritePath) const {
    const auto found = sprites.find(spritePath);
    // What the loader finds isn't added to the map, so the next request for the same path asks it
    // again.
    return found != sprites.end() ? found->second : FakeBundleAssetLoader().GetAsset<Sprite>(spritePath);
}

} // namespace Quarrow::Vexa
