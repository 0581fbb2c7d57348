/*
 * Reads an asset's path here, where Config::Asset is a complete type, since the header only
 * declares it.
 */
#include "app/views/loading/IAssetLoader.h"

#include "protocol/config.h"

namespace Quarrow::Vexa {

const std::string& IAssetLoader::PathOf(const Config::Asset& asset) {
    return asset.assetPath;
}

} // namespace Quarrow::Vexa
