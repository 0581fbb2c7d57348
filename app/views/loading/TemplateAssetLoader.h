// Loads the bundle templates that a view builds its content from, and the templates and sprites that these use in turn.
#pragma once

#include "app/views/loading/BundleAssetLoader.h"

namespace Quarrow::Vexa {

class TemplateAssetLoader : public BundleAssetLoader {
public:
    using Prefetches = std::vector<Config::TemplatePrefetch>;

    /// Skips empty template ids. Throws for an id that the configuration lacks, and for a prefetch that is neither a
    /// Prefab nor a Sprite.
    TemplateAssetLoader(const std::vector<std::string>& templateAssetIds, const Prefetches& prefetches);
    TemplateAssetLoader(const std::string& templateAssetId, const Prefetches& prefetches)
        : TemplateAssetLoader(std::vector{templateAssetId}, prefetches) {}
    ~TemplateAssetLoader() override { ReleaseAll(); }

private:
    TemplateAssetLoader() = default;

    void Prefetch(const Config::TemplatePrefetch& prefetch);
};

} // namespace Quarrow::Vexa
