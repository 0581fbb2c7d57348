// Loads assets from the resources that come with the game. An asset id stands for the path "UI/" and that id.
#pragma once

#include "app/views/loading/IAssetLoader.h"

namespace Quarrow::Vexa {

/// An asset that wasn't queued is loaded when it is got. An asset that doesn't exist gives null.
class FakeBundleAssetLoader : public IAssetLoader {
public:
    static constexpr std::string_view ViewsPath = "UI/";

    explicit FakeBundleAssetLoader(const std::vector<std::string>& templateAssetIds = {});

    /// Throws when the id is queued already.
    template <class T>
    void QueueAsset(const std::string& assetId) {
        Queue(AssetKind::Of<T>(), assetId);
    }
    Routine WaitForLoad() override;

private:
    void Queue(const AssetKind& kind, const std::string& assetId);
    std::any Find(const AssetKind& kind, const std::string& path) override;
    std::any FindById(const AssetKind& kind, const VEXA::Text& assetId) override;

    std::map<std::string, AssetLoad> resourceRequests;
};

} // namespace Quarrow::Vexa
