/*
 * Requests a sprite, waits for it and fades it in, or shows it at once if it is already loaded. A
 * non-empty lastAssetPath means that a request is held, and isLoading that its sprite isn't fully
 * shown yet. Work that can't run on an inactive object is kept in delayedSetup or isLoading and
 * taken up by OnEnable.
 */
#include "ui/widgets/AsyncImage.h"

#include "backend/content/BundleManager.h"
#include "protocol/config.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

const Registered<AsyncImage> registeredAsyncImage;

static constexpr Color clearWhite = Color::White().WithAlpha(0);

void AsyncImage::OnEnable() {
    if (!std::exchange(hasEnabled, true)) {
        image = Object().GetComponent<Image>();
        // A colour set before the first activation takes precedence over the image's own.
        startingColor = startingColor.value_or(image->color);
    }
    if (const auto setup = std::exchange(delayedSetup, std::nullopt))
        Setup(setup->bundleId, setup->assetPath, setup->assetType);
    else if (isLoading)
        StartLoading();
}

void AsyncImage::Setup(const Config::Asset* asset) {
    if (asset)
        Setup(asset->bundleId, asset->assetPath, asset->assetType);
    else
        Setup("", "", Config::AssetType::Unique);
}

void AsyncImage::Setup(const std::string& bundleId, const std::string& assetPath, Config::AssetType assetType) {
    // The old sprite goes at once. A later Setup replaces the waiting one, so only the last is
    // carried out.
    if (!hasEnabled || !Object().IsActive()) {
        Reset();
        delayedSetup = {bundleId, assetPath, assetType};
        return;
    }
    if (assetPath.empty())
        return Reset();
    if (assetPath == lastAssetPath) {
        // While the sprite is loading, the colour is left to the fade.
        if (!isLoading)
            image->color = *startingColor;
        return;
    }
    Reset();
    assetRequest = BundleManager::Instance().GetAsset<Sprite>(bundleId, assetPath, assetType);
    // Stored after GetAsset, so if that throws, the path stays empty and the same Setup can be
    // tried again.
    lastAssetPath = assetPath;
    if (assetRequest->Done())
        Show(assetRequest->Asset(), *startingColor);
    else
        StartLoading();
}

void AsyncImage::Reset() {
    // Before the first activation there is no image to clear.
    if (!hasEnabled)
        return;
    loading.Stop();
    isLoading = false;
    lastAssetPath.clear();
    if (const auto request = std::exchange(assetRequest, nullptr))
        request->Release(true);
    Show(nullptr, clearWhite);
}

void AsyncImage::SetStartingColor(Color color) {
    startingColor = color;
    // A running fade reads startingColor in each frame and picks the change up by itself.
    if (!lastAssetPath.empty() && !isLoading)
        image->color = color;
}

void AsyncImage::Show(std::shared_ptr<Sprite> sprite, Color color) {
    image->SetSprite(std::move(sprite));
    image->color = color;
}

void AsyncImage::StartLoading() {
    loading.Stop();
    isLoading = true;
    loading = StartRoutine(FadeInWhenLoaded());
}

Routine AsyncImage::FadeInWhenLoaded() {
    // Read before the wait: a sprite that finished loading while the object was inactive appears
    // without a fade.
    const bool skipFade = assetRequest->Done();
    co_await Until([this] { return assetRequest->Done(); });
    image->SetSprite(assetRequest->Asset());
    const Color from = image->color;
    for (float progress = 0; !skipFade && progress < 1;) {
        co_await NextFrame();
        // With frames of 0.06 s, progress runs 0.3, 0.6, 0.9, 1.2. The overshoot is never seen, as
        // the exact colour is set straight after the loop.
        progress += Time::Delta() / IMAGE_FADE_DURATION;
        image->color = *startingColor * progress + from * (1 - progress);
    }
    image->color = *startingColor;
    isLoading = false;
}

} // namespace Quarrow::Vexa
