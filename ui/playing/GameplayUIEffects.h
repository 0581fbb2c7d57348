// The calls over the well (level up, spins, back to back, all clear, frenzy), and the toasts of a tournament's prizes.
#pragma once

#include "app/Names.h"
#include "engine/Enumerations.h"
#include "runtime/motion/Animator.h"

namespace VEXA::Config {
struct PrizeDraw;
}

namespace Quarrow::Vexa {
class AudioManager;
class IAssetLoader;
class UIGameplayView;
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::VisualEffects {

/// An alert is an animator that the trigger "Alert" calls out of its first state, to which it returns. Alerts show one
/// at a time, in the order in which they were fired.
class GameplayUIEffects : public Component {
public:
    static void Fields(FieldList& f);

    void Initialize();
    /// What is fired while they are off never shows.
    void ToggleAlerts(bool isEnabled);
    void SubscribeEvents(UIGameplayView& gameplayView);
    void UnsubscribeEvents(UIGameplayView& gameplayView);

    void ChangeLevelHandler(int level);
    void TSpinHandler(Engine::TSpinType tSpinType, int lines);
    void BackToBackHandler(int /*score*/) { Fire(backToBackAlertAnim); }
    void AllClearHandler() { Fire(allClearAlertAnim); }
    void StartFrenzyTimeHandler() { Fire(frenzyAlertAnim); }

    /// Begins a tournament's toasts, whose templates the loader holds. ReleaseAssets ends them.
    void PrepareToasts(Ref<IAssetLoader> loader);
    /// The toast of a round's prize is held back, in the place of the one before. Winner and Top have none.
    void PrizeDrawAchievedHandler(const Config::PrizeDraw& prizeDraw);
    /// Shows the toast that is held back.
    void DelayedNotificationHandler();
    /// A new toast. None when the draw names no asset, or one that is missing, which is logged.
    Ref<SceneObject> GetNotificationAsset(const Config::PrizeDraw& prizeDraw);
    /// Plays its animation with the sound, and then destroys it.
    void DisplayNotification(Ref<SceneObject> note);
    void ReleaseAssets();

private:
    void Update() override { CallNextAlert(); }
    void OnDisable() override { waitingAlerts.clear(); }

    void Fire(const Ref<Animator>& alert);
    void CallNextAlert();

    Ref<Animator> levelAlertAnim;
    std::vector<Ref<Animator>> tSpinAlertAnims;
    Ref<Animator> backToBackAlertAnim, allClearAlertAnim, frenzyAlertAnim;
    /// The speed of an alert for which others are waiting.
    float hurriedSpeed = 1.5f;
    Ref<Animator> currentAlert;
    std::vector<Ref<Animator>> waitingAlerts; // none of them twice

    Ref<SceneObject> toastTarget;
    Ref<IAssetLoader> assetLoader;
    std::vector<Ref<SceneObject>> prizeDrawItems;
    Ref<SceneObject> delayedNotification;
    Ref<AudioManager> audioManager;
    std::string prizeDrawNotificationSFX;
};

} // namespace Quarrow::Vexa::VisualEffects
