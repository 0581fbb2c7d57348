#include "ui/playing/UIGameplayView.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/HitTest.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/Button.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/format/Format.h"
#include "runtime/input/Input.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/text/Text.h"
#include "ui/playing/GameTimersWidget.h"
#include "ui/playing/GameplayUIEffects.h"

namespace Quarrow::Vexa {

namespace {
const Registered<UIGameplayView> registeredUIGameplayView;

bool IsUncovered(const SceneObject& object) {
    const std::vector<Hit> hits = HitTest::At(ScreenRect(object).Center());
    return !hits.empty() && hits.front().object->IsInside(object);
}
} // namespace

void UIGameplayView::Fields(FieldList& f) {
    using Self = UIGameplayView;
    f("toggleUIContainer", &Self::toggleUIContainer)("minigamePanel", &Self::minigamePanel);
    f("gameTimersWidget", &Self::gameTimersWidget)("settingsButton", &Self::settingsButton);
    f("scoreFormat", &Self::scoreFormat)("singlePlayerscoreLabel", &Self::singlePlayerscoreLabel);
    f("countDownAnimation", &Self::countDownAnimation)("visualEffects", &Self::visualEffects);
}

void UIGameplayView::Initialize() {
    visualEffects->Initialize();
    settingsButton->OnClick.Add(this, &UIGameplayView::HandleSettingsClick);
    audioManager = App().Audio();
}

void UIGameplayView::Update() {
    UIView::Update();
    if (Input::WentDown(Key::Escape) && IsUncovered(settingsButton->Object()))
        HandleSettingsClick();
}

void UIGameplayView::Setup() {
    visualEffects->Object().SetActive(true);
    if (singlePlayerscoreLabel)
        singlePlayerscoreLabel->SetContent("0");
}

void UIGameplayView::Dispose() {
    visualEffects->Object().SetActive(false);
    std::exchange(animationTween, {}).Cancel();
    countDownAnimation->Object().SetActive(false);
    UnPauseCountdown();
}

void UIGameplayView::SetScore(int score) {
    if (singlePlayerscoreLabel)
        singlePlayerscoreLabel->SetContent(Format(scoreFormat, score));
}

bool UIGameplayView::UIEnabled() const {
    return toggleUIContainer->alpha > 0.5f;
}

void UIGameplayView::SetUIEnabled(bool value) {
    toggleUIContainer->alpha = value ? 1 : 0;
}

void UIGameplayView::ShowCountDown(Action onFinish) {
    countDownAnimation->Object().SetActive(true);
    countDownAnimation->Play();
    const auto finish = [this, onFinish = std::move(onFinish)] {
        countDownAnimation->Object().SetActive(false);
        if (onFinish)
            onFinish();
    };
    animationTween = Tween::Delay(countDownAnimation->Length(), finish).Keyed(*this, "countdown");
    RunOrHoldCountdown();
}

void UIGameplayView::SetCountdownPaused(bool paused) {
    isCountdownPaused = paused;
    RunOrHoldCountdown();
}

void UIGameplayView::RunOrHoldCountdown() {
    const bool holds = isCountdownPaused || (waitsInBackground && Lifecycle::IsPaused());
    countDownAnimation->speed = holds ? 0 : 1;
    if (holds)
        animationTween.Pause();
    else
        animationTween.Resume();
}

} // namespace Quarrow::Vexa
