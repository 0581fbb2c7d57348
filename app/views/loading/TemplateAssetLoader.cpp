/*
 * Queues the given templates and prefetches while the loader is being built, so that its owner can
 * go straight on to WaitForLoad. Template ids are queued as scene objects, and prefetches
 * according to their symbol type. An asset named in both lists is requested once, because queuing
 * skips a path that is already held.
 */
#include "app/views/loading/TemplateAssetLoader.h"

#include "app/core/VexaException.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Vexa {

// It delegates, so that the destructor runs when it throws.
TemplateAssetLoader::TemplateAssetLoader(const std::vector<std::string>& templateAssetIds, const Prefetches& prefetches)
    : TemplateAssetLoader() {
    for (const std::string& id : templateAssetIds)
        if (!id.empty())
            QueueAsset<SceneObject>(id);
    for (const Config::TemplatePrefetch& prefetch : prefetches)
        Prefetch(prefetch);
}

void TemplateAssetLoader::Prefetch(const Config::TemplatePrefetch& prefetch) {
    if (prefetch.type == Config::TemplateSymbolType::Prefab)
        QueueAsset<SceneObject>(prefetch.id);
    else if (prefetch.type == Config::TemplateSymbolType::Sprite)
        QueueAsset<Sprite>(prefetch.id);
    else
        throw VexaException("Unsupported TemplateSymbol type in Prefetch: " + VEXA::NameOf(prefetch.type));
}

} // namespace Quarrow::Vexa
