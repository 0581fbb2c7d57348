// The solo game: it can be paused, and at its end the result goes to the backend.
#pragma once

#include "base/Instant.h"
#include "game/session/BaseGameController.h"

namespace Quarrow::Vexa {

class MarathonGameController : public BaseGameController {
public:
    void Initialize() override;

protected:
    std::int32_t GetEngineSeed() const override;
    virtual void ClickQuitHandler();

private:
    void ShowScreen();
    void SubscribeToEngine();
    void SetupAnalytics();

    void OnCountdownFinish();
    void PauseGame();
    void UnPauseGame();
    void SinglePlayerGameOverHandler(Engine::GameOverReason reason);

    Instant startDate;
};

} // namespace Quarrow::Vexa
