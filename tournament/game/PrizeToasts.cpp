/*
 * Turns prize draws into toasts under this object. Setup must come first, since Announce builds
 * each view with the stored pattern and loader. A toast is shown at once or, for a Round prize,
 * waits inactive in heldBack for ShowHeldBack; both ways end in Show.
 */
#include "tournament/game/PrizeToasts.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Tween.h"
#include "tournament/prizes/TemplatePrizeDrawView.h"

namespace Quarrow::Vexa {

namespace {
const Registered<PrizeToasts> registeredPrizeToasts;
} // namespace

void PrizeToasts::Setup(std::string pattern, Ref<IAssetLoader> loader) {
    currencyFormat = std::move(pattern);
    assetLoader = loader;
}

void PrizeToasts::Announce(const Config::PrizeDraw& prizeDraw) {
    using enum Config::PrizeDrawType;
    if (prizeDraw.type == Winner || prizeDraw.type == Top)
        return;
    const auto view =
        TemplatePrizeDrawView::Create(prizeDraw, PrizePlace::toast, currencyFormat, assetLoader, Object());
    if (!view)
        return;
    if (prizeDraw.type != Round)
        return Show(view->Object());
    heldBack = view->Object();
    heldBack->SetActive(false);
}

void PrizeToasts::ShowHeldBack() {
    // Taking the toast out of heldBack first makes a second call do nothing.
    if (const Ref<SceneObject> toast = std::exchange(heldBack, nullptr))
        Show(toast);
}

void PrizeToasts::Show(const Ref<SceneObject>& toast) {
    toast->SetActive(true);
    const Ref<AnimationPlayer> animation = toast->GetComponent<AnimationPlayer>();
    animation->Play();
    AudioManager& audio = *App().Audio();
    audio.PlaySound(audio.Constants().zentidePrizeDrawNotification, 1);
    // The delay is tied to the toast, because Clear may destroy it before its animation ends.
    Tween::Delay(animation->Length(), [toast] { toast->Destroy(); }).OwnedBy(*toast);
}

void PrizeToasts::Clear() {
    for (const Ref<SceneObject>& toast : Object().Children())
        toast->Destroy();
}

} // namespace Quarrow::Vexa
