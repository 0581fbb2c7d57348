/*
 * Shows the score and the countdown, and raises events for the settings button, level changes and
 * alerts. Setup and Dispose frame each showing, while Initialize connects the button and switches
 * the alerts on. The countdown consists of an animation for the eye and a delayed tween that ends
 * it. Both are held and released together in RunOrHoldCountdown, which every change of pause or
 * focus goes through.
 */
#include "ui/playing/UIGameplayView.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/HitTest.h"
#include "runtime/controls/Button.h"
#include "runtime/core/Screen.h"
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
} // namespace

void UIGameplayView::Fields(FieldList& f) {
    using Self = UIGameplayView;
    f("toggleUIContainer", &Self::toggleUIContainer)("minigamePanel", &Self::minigamePanel);
    f("gameTimersWidget", &Self::gameTimersWidget)("settingsButton", &Self::settingsButton);
    f("scoreFormat", &Self::scoreFormat)("singlePlayerscoreLabel", &Self::singlePlayerscoreLabel);
    f("countDownAnimation", &Self::countDownAnimation)("controls", &Self::controls);
    f("visualEffects", &Self::visualEffects);
}

void UIGameplayView::Initialize() {
    visualEffects->Initialize();
    settingsButton->OnClick.Add(this, &UIGameplayView::HandleSettingsClick);
    audioManager = App().Audio();
}

void UIGameplayView::Update() {
    UIView::Update();
    // The board takes no touches, so whatever is found there covers it.
    if (Input::WentDown(Key::Escape) && HitTest::At(Screen::Size() / 2.0f).empty())
        HandleBackKey();
}

void UIGameplayView::Setup() {
    visualEffects->Object().SetActive(true);
    // Views without a score label are allowed. The first 0 is written directly and doesn't use
    // scoreFormat.
    if (singlePlayerscoreLabel)
        singlePlayerscoreLabel->SetContent("0");
}

void UIGameplayView::Dispose() {
    visualEffects->Object().SetActive(false);
    // The member is emptied as the tween is cancelled, so the UnPauseCountdown below, which
    // resumes animationTween, can't reach the cancelled one. That call clears the pause flag for
    // the next showing.
    std::exchange(animationTween, {}).Cancel();
    countDownAnimation->Object().SetActive(false);
    controls->Object().SetActive(false);
    UnPauseCountdown();
}

void UIGameplayView::SetScore(int score) {
    if (singlePlayerscoreLabel)
        singlePlayerscoreLabel->SetContent(Format(scoreFormat, score));
}

bool UIGameplayView::UIEnabled() const {
    // SetUIEnabled writes only 0 or 1, so the threshold lies halfway between the two.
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
    // The tween lasts as long as the animation and alone decides when the game's callback runs.
    animationTween = Tween::Delay(countDownAnimation->Length(), finish).Keyed(*this, "countdown");
    // A pause or a loss of focus may have come before the start, in which case the countdown
    // begins on hold.
    RunOrHoldCountdown();
}

void UIGameplayView::ShowControls() {
    controls->Object().SetActive(true);
    controls->Play("Show");
}

void UIGameplayView::HideControls() {
    // This is called at each lock of a piece, so without the test "Leave" would play again and
    // again.
    if (controls->IsPlaying("Show"))
        controls->Play("Leave");
}

void UIGameplayView::SetCountdownPaused(bool paused) {
    isCountdownPaused = paused;
    RunOrHoldCountdown();
}

void UIGameplayView::RunOrHoldCountdown() {
    // Either reason is enough to hold. Regaining the focus therefore doesn't release a countdown
    // that was paused explicitly.
    const bool holds = isCountdownPaused || (waitsForFocus && !Lifecycle::IsFocused());
    countDownAnimation->speed = controls->speed = holds ? 0 : 1;
    if (holds)
        animationTween.Pause();
    else
        animationTween.Resume();
}

} // namespace Quarrow::Vexa
