// The content bundles as the build has packed them. Their assets can be loaded for as long as this lives.
#pragma once

#include "runtime/content/AssetBundle.h"

#include <string>
#include <vector>

namespace Quarrow::Gallery {

class BuiltBundles {
public:
    BuiltBundles();
    BuiltBundles(const BuiltBundles&) = delete;
    ~BuiltBundles();

    /// The paths inside their bundles of the sprites that only bundles have.
    static std::vector<std::string> Sprites();

private:
    std::vector<std::shared_ptr<const Runtime::AssetBundle>> bundles;
};

} // namespace Quarrow::Gallery
