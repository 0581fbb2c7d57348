// The alerts over the board (level up, spins, back to back, all clear, frenzy), and the toasts for a tournament's
// prizes.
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
class PrizeDrawBag;
class TemplatePrizeDrawView;
class UIGameplayView;
class UIZentideView;
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::VisualEffects {

/// An alert is an animator that leaves its first state at the trigger "Alert", and returns to it at the end. Alerts are
/// shown one at a time, in the order in which they were fired.
class GameplayUIEffects : public Component {
public:
    static void Fields(FieldList& f);

    void Initialize();
    /// Switches the alerts on or off. An alert that is fired while they are off is never shown.
    void ToggleAlerts(bool isEnabled);
    void SubscribeEvents(UIGameplayView& gameplayView);
    void UnsubscribeEvents(UIGameplayView& gameplayView);

    void ChangeLevelHandler(int level);
    void TSpinHandler(Engine::TSpinType tSpinType, int lines);
    void BackToBackHandler(int /*score*/) { Fire(backToBackAlertAnim); }
    void AllClearHandler() { Fire(allClearAlertAnim); }
    void StartFrenzyTimeHandler() { Fire(frenzyAlertAnim); }

    // These are for a tournament's game. The loader must hold the templates of the toasts. There may be no prizes.
    void SubscribeZentideEvents(UIZentideView& view, std::shared_ptr<PrizeDrawBag> prizes, Ref<IAssetLoader> loader);
    /// Also destroys the toasts.
    void UnsubscribeZentideEvents(UIZentideView& view);

    /// Shows the toast for a prize. That of a Round prize is held back, and replaces an earlier one that is still held
    /// back. Winner and Top prizes have no toast.
    void PrizeDrawAchievedHandler(const Config::PrizeDraw& prizeDraw);
    /// Shows the toast that is held back.
    void DelayedNotificationHandler();
    /// Makes a toast. Null when the draw names no asset, or a missing one, which is logged.
    Ref<SceneObject> GetNotificationAsset(const Config::PrizeDraw& prizeDraw);
    /// Plays the animation and the sound of a toast, and then destroys it.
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
    Ref<Animator> currentAlert;
    std::vector<Ref<Animator>> waitingAlerts; // without duplicates

    Ref<SceneObject> toastTarget;
    std::shared_ptr<PrizeDrawBag> prizeDrawBag;
    Ref<IAssetLoader> assetLoader;
    std::vector<Ref<TemplatePrizeDrawView>> prizeDrawItems;
    Ref<SceneObject> delayedNotification;
    Ref<AudioManager> audioManager;
    std::string prizeDrawNotificationSFX;
};

} // namespace Quarrow::Vexa::VisualEffects
