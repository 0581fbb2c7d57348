/*
 * Runs a battle by the clock that its caller passes in. HandleKey starts, stops and restarts play,
 * and its number keys advance at once and set the speed; Update applies the editor's input and
 * advances by that speed when a step is due.
 */
#include "engine/driver/TestBattleEngine.h"

namespace Quarrow::Vexa::Engine {

TestBattleEngine::TestBattleEngine() {
    StartGame();
}

void TestBattleEngine::StartGame() {
    constexpr std::int32_t seed = 1;
    // The watchers refer to players of the old battle, so they go before it is replaced.
    players.clear();
    appliedEvents.clear();
    editorInput = {};
    battleEngine = std::make_shared<BattleEngine>(PlayerCount, seed,
                                                  std::make_shared<const DravixData>(DravixData::CreateDefault()),
                                                  DravixEngineOptions::SafeMode);
    battleEngine->OnApplyDravixEvent.Add(
        this, [this](const DravixEvent& dravixEvent) { appliedEvents.push_back(dravixEvent); });
    // The watchers' handlers capture their address, and a deque doesn't move its elements when it
    // grows at the end.
    for (const DravixPlayer& player : battleEngine->Players())
        players.emplace_back(player);
    playSpeed = 1;
}

void TestBattleEngine::HandleKey(const KeyEvent& event, double time) {
    editorInput.HandleKey(event, time);
    if (!event.IsPress())
        return;
    for (const StepButton& button : StepButtons) {
        if (event.key != button.key)
            continue;
        Advance(button.steps);
        playSpeed = button.steps;
    }
    const bool isPlayButton = event.key == Key::P || event.key == Key::Enter;
    if (IsGameOver() && (isPlayButton || event.key == Key::R)) {
        StartGame();
        Play(time);
    } else if (isPlayButton && isPlaying) {
        Stop();
    } else if (isPlayButton) {
        Play(time);
    }
}

void TestBattleEngine::Update(double time) {
    editorInput.ParseEditorInput(*battleEngine, time);
    if (!isPlaying || time < nextStepTime)
        return;
    // Counts from the time the step was due, not from now, so a late frame is made up for by the
    // next calls.
    nextStepTime += StepTime;
    Advance(playSpeed);
}

void TestBattleEngine::Play(double time) {
    isPlaying = true;
    nextStepTime = time + StepTime;
}

void TestBattleEngine::Advance(std::int32_t steps) {
    for (std::int32_t i = 0; i < steps; ++i)
        battleEngine->AdvanceStep();
}

} // namespace Quarrow::Vexa::Engine
