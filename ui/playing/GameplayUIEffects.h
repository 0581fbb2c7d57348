// The alerts over the board: level up, spins, back to back, all clear, and frenzy.
#pragma once

#include "app/Names.h"
#include "engine/Enumerations.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa {
class UIGameplayView;
}

namespace Quarrow::Vexa::VisualEffects {

/// An alert is an animator that leaves its first state at the trigger "Alert", and returns to it at the end. Alerts are
/// shown one at a time, in the order in which they were fired.
class GameplayUIEffects : public Component {
public:
    static void Fields(FieldList& f);

    void Initialize() { ToggleAlerts(true); }
    /// Switches the alerts on or off. An alert that is fired while they are off is never shown.
    void ToggleAlerts(bool isEnabled);
    void SubscribeEvents(UIGameplayView& gameplayView);
    void UnsubscribeEvents(UIGameplayView& gameplayView);

    void ChangeLevelHandler(int level);
    void TSpinHandler(Engine::TSpinType tSpinType, int lines);
    void BackToBackHandler(int /*score*/) { Fire(backToBackAlertAnim); }
    void AllClearHandler() { Fire(allClearAlertAnim); }
    void StartFrenzyTimeHandler() { Fire(frenzyAlertAnim); }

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
};

} // namespace Quarrow::Vexa::VisualEffects
