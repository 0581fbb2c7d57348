#include "ui/playing/GameplayUIEffects.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/motion/AnimationPlayer.h"
#include "tournament/PrizeDrawBag.h"
#include "tournament/game/UIZentideView.h"
#include "tournament/prizes/TemplatePrizeDrawView.h"

namespace Quarrow::Vexa::VisualEffects {

namespace {
const Registered<GameplayUIEffects> registeredGameplayUIEffects;

constexpr std::string_view alertTrigger = "Alert";
/// The speed of an alert while others are waiting.
constexpr float hurriedSpeed = 1.5f;

std::size_t TSpinAlertIndex(Engine::TSpinType type, int lines) {
    constexpr std::array<std::size_t, 4> full{0, 2, 4, 5}, mini{1, 3, 4, 5};
    if (lines < 0 || lines >= std::ssize(full))
        return 0;
    return (type == Engine::TSpinType::MiniTSpin ? mini : full)[std::size_t(lines)];
}

bool IsCalling(const Ref<Animator>& alert) {
    return alert && alert->IsRunning()
           && (alert->GetBool(alertTrigger) || alert->State() != alert->machine->states.front().name);
}
} // namespace

void GameplayUIEffects::Fields(FieldList& f) {
    using Self = GameplayUIEffects;
    f("levelAlertAnim", &Self::levelAlertAnim)("tSpinAlertAnims", &Self::tSpinAlertAnims);
    f("backToBackAlertAnim", &Self::backToBackAlertAnim)("allClearAlertAnim", &Self::allClearAlertAnim);
    f("frenzyAlertAnim", &Self::frenzyAlertAnim)("toastTarget", &Self::toastTarget);
}

void GameplayUIEffects::Initialize() {
    audioManager = App().Audio();
    ToggleAlerts(true);
}

// Alerts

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
    if (level > 1)
        Fire(levelAlertAnim);
}

void GameplayUIEffects::TSpinHandler(Engine::TSpinType tSpinType, int lines) {
    if (tSpinType != Engine::TSpinType::NoTSpin)
        Fire(tSpinAlertAnims.at(TSpinAlertIndex(tSpinType, lines)));
}

void GameplayUIEffects::Fire(const Ref<Animator>& alert) {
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
    currentAlert->speed = waitingAlerts.empty() ? 1 : hurriedSpeed;
}

// Toasts

void GameplayUIEffects::SubscribeZentideEvents(UIZentideView& view, std::shared_ptr<PrizeDrawBag> prizes,
                                               Ref<IAssetLoader> loader) {
    UnsubscribeZentideEvents(view);
    prizeDrawBag = std::move(prizes);
    assetLoader = loader;
    prizeDrawNotificationSFX = audioManager->Constants().zentidePrizeDrawNotification;
    view.OnStartFrenzyTime.Add(this, &GameplayUIEffects::StartFrenzyTimeHandler);
    if (prizeDrawBag)
        prizeDrawBag->OnPrizeDrawAchieved.Add(this, &GameplayUIEffects::PrizeDrawAchievedHandler);
}

void GameplayUIEffects::UnsubscribeZentideEvents(UIZentideView& view) {
    view.OnStartFrenzyTime.Remove(this, &GameplayUIEffects::StartFrenzyTimeHandler);
    if (const auto prizes = std::exchange(prizeDrawBag, nullptr))
        prizes->OnPrizeDrawAchieved.Remove(this, &GameplayUIEffects::PrizeDrawAchievedHandler);
    ReleaseAssets();
}

void GameplayUIEffects::PrizeDrawAchievedHandler(const Config::PrizeDraw& prizeDraw) {
    using enum Config::PrizeDrawType;
    if (!prizeDrawBag || prizeDraw.type == Winner || prizeDraw.type == Top)
        return;
    const Ref<SceneObject> note = GetNotificationAsset(prizeDraw);
    if (!note)
        return;
    if (prizeDraw.type != Round)
        return DisplayNotification(note);
    note->SetActive(false);
    delayedNotification = note;
}

Ref<SceneObject> GameplayUIEffects::GetNotificationAsset(const Config::PrizeDraw& prizeDraw) {
    const auto view = TemplatePrizeDrawView::Create(prizeDraw, PrizePlace::toast, prizeDrawBag->CurrencyFormat(),
                                                    assetLoader, toastTarget);
    if (!view)
        return nullptr;
    prizeDrawItems.push_back(view);
    return view->Object();
}

void GameplayUIEffects::DisplayNotification(Ref<SceneObject> note) {
    note->SetActive(true);
    const Ref<AnimationPlayer> animation = note->GetComponent<AnimationPlayer>();
    animation->Play();
    audioManager->PlaySound(prizeDrawNotificationSFX, 1);
    Tween::Delay(animation->Length(), [note] { note->Destroy(); }).OwnedBy(*note);
}

void GameplayUIEffects::DelayedNotificationHandler() {
    if (const Ref<SceneObject> note = std::exchange(delayedNotification, nullptr))
        DisplayNotification(note);
}

void GameplayUIEffects::ReleaseAssets() {
    delayedNotification = nullptr;
    for (const Ref<TemplatePrizeDrawView>& note : std::exchange(prizeDrawItems, {}))
        if (note)
            note->Object().Destroy();
}

} // namespace Quarrow::Vexa::VisualEffects
