// Shows a sprite from a content bundle on its object's image, which is transparent until the sprite has been loaded:
//
//     <Object name="Icon" size="32"> <Image/> <AsyncImage/> </Object>
#pragma once

#include "app/Names.h"
#include "backend/content/AssetRequest.h"
#include "runtime/canvas/Image.h"

namespace VEXA::Config {
struct Asset;
}

namespace Quarrow::Vexa {

class AsyncImage : public Component {
public:
    static constexpr float IMAGE_FADE_DURATION = 0.2f;

    /// Shows a configured sprite, or nothing for null.
    void Setup(const Config::Asset* asset);
    /// Shows a sprite that needn't be configured, or nothing for an empty path. On an inactive object, this waits until
    /// the object is activated. Throws when the configuration has no such bundle.
    void Setup(const std::string& bundleId, const std::string& assetPath, Config::AssetType assetType);
    /// Shows nothing and lets go of the sprite. A Setup that waits for the object's activation still comes.
    void Reset();

    /// The colour of the image once the sprite is there. Unless it is set, it is the one that the image has at first.
    void SetStartingColor(Color color);

private:
    struct DelayedSetup {
        std::string bundleId, assetPath;
        Config::AssetType assetType;
    };

    void OnEnable() override;
    void OnDestroy() override { Reset(); }

    void Show(std::shared_ptr<Sprite> sprite, Color color);
    void StartLoading();
    Routine FadeInWhenLoaded();

    Ref<Image> image;
    std::optional<Color> startingColor;
    bool hasEnabled = false;
    std::string lastAssetPath;
    std::shared_ptr<AssetRequest<Sprite>> assetRequest;
    std::optional<DelayedSetup> delayedSetup;
    RoutineHandle loading;
    bool isLoading = false; // stays set when the object's deactivation ends the routine
};

} // namespace Quarrow::Vexa
