/*
 * Queues alerts and plays them one after another. The view's events lead to handlers that pick an
 * animator and pass it to Fire, which puts it in the queue. CallNextAlert runs at once and again
 * in each Update, and starts the next alert when the current one has returned to its first state.
 * Switching the alerts off or disabling the component empties the queue.
 */
#include "ui/playing/GameplayUIEffects.h"

#include "ui/playing/UIGameplayView.h"

namespace Quarrow::Vexa::VisualEffects {

namespace {
const Registered<GameplayUIEffects> registeredGameplayUIEffects;

constexpr std::string_view alertTrigger = "Alert";
/// The speed of an alert while others are waiting.
constexpr float hurriedSpeed = 1.5f;

std::size_t TSpinAlertIndex(Engine::TSpinType type, int lines) {
    // The position is the number of cleared rows. One row gives alert 2 for a full spin and 3 for
    // a mini one; from two rows on, both kinds share 4 and 5.
    constexpr std::array<std::size_t, 4> full{0, 2, 4, 5}, mini{1, 3, 4, 5};
    if (lines < 0 || lines >= std::ssize(full))
        return 0;
    return (type == Engine::TSpinType::MiniTSpin ? mini : full)[std::size_t(lines)];
}

bool IsCalling(const Ref<Animator>& alert) {
    // A trigger that is still set means that the alert has been called but hasn't left its first
    // state yet. Without this test, the next alert could start in that gap. A null or stopped
    // animator isn't calling, so it can't block the queue.
    return alert && alert->IsRunning()
           && (alert->GetBool(alertTrigger) || alert->State() != alert->machine->states.front().name);
}
} // namespace

void GameplayUIEffects::Fields(FieldList& f) {
    using Self = GameplayUIEffects;
    f("levelAlertAnim", &Self::levelAlertAnim)("tSpinAlertAnims", &Self::tSpinAlertAnims);
    f("backToBackAlertAnim", &Self::backToBackAlertAnim)("allClearAlertAnim", &Self::allClearAlertAnim);
    f("frenzyAlertAnim", &Self::frenzyAlertAnim);
}

void GameplayUIEffects::ToggleAlerts(bool isEnabled) {
    for (const Ref<Animator>& alert : {levelAlertAnim, backToBackAlertAnim, allClearAlertAnim, frenzyAlertAnim})
        alert->Object().SetActive(isEnabled);
    for (const Ref<Animator>& alert : tSpinAlertAnims)
        alert->Object().SetActive(isEnabled);
    if (!isEnabled)
        waitingAlerts.clear();
}

void GameplayUIEffects::SubscribeEvents(UIGameplayView& gameplayView) {
    gameplayView.OnChangeLevel.Add(this, &GameplayUIEffects::ChangeLevelHandler);
    gameplayView.OnTSpin.Add(this, &GameplayUIEffects::TSpinHandler);
    gameplayView.OnBacktoBack.Add(this, &GameplayUIEffects::BackToBackHandler);
    gameplayView.OnAllClear.Add(this, &GameplayUIEffects::AllClearHandler);
}

void GameplayUIEffects::UnsubscribeEvents(UIGameplayView& gameplayView) {
    gameplayView.OnChangeLevel.Remove(this, &GameplayUIEffects::ChangeLevelHandler);
    gameplayView.OnTSpin.Remove(this, &GameplayUIEffects::TSpinHandler);
    gameplayView.OnBacktoBack.Remove(this, &GameplayUIEffects::BackToBackHandler);
    gameplayView.OnAllClear.Remove(this, &GameplayUIEffects::AllClearHandler);
}

void GameplayUIEffects::ChangeLevelHandler(int level) {
    // Level 1 is where a game can begin, so it gets no alert.
    if (level > 1)
        Fire(levelAlertAnim);
}

void GameplayUIEffects::TSpinHandler(Engine::TSpinType tSpinType, int lines) {
    // The view also reports locks without a spin, which must not call an alert. The scene has to
    // provide six animators for the indices 0 to 5, or at throws.
    if (tSpinType != Engine::TSpinType::NoTSpin)
        Fire(tSpinAlertAnims.at(TSpinAlertIndex(tSpinType, lines)));
}

void GameplayUIEffects::Fire(const Ref<Animator>& alert) {
    // An alert that already waits keeps its place. The one being shown is no longer in the queue,
    // so it can be queued once more.
    if (alert->IsRunning() && std::ranges::count(waitingAlerts, alert) == 0)
        waitingAlerts.push_back(alert);
    CallNextAlert();
}

void GameplayUIEffects::CallNextAlert() {
    if (waitingAlerts.empty())
        return;
    if (!IsCalling(currentAlert)) {
        currentAlert = waitingAlerts.front();
        waitingAlerts.erase(waitingAlerts.begin());
        currentAlert->SetTrigger(alertTrigger);
    }
    // If two alerts are waiting, the first runs at 1.5 because one remains, and the second at
    // normal speed. An alert already on screen also speeds up when another joins the queue.
    currentAlert->speed = waitingAlerts.empty() ? 1 : hurriedSpeed;
}

} // namespace Quarrow::Vexa::VisualEffects
