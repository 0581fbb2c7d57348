// Plays the lobby's video in step with the event's clock, so that all players see the same at the same time.
#pragma once

#include "base/Instant.h"
#include "ui/video/VideoBehaviour.h"

namespace Quarrow::Vexa {

class LobbyVideoBehaviour : public VideoBehaviour {
public:
    static void Fields(FieldList& f);

    using VideoBehaviour::Play;
    void Play(const std::string& url) override;
    void PauseVideo() override;
    void Stop() override;

protected:
    void Setup() override;
    float GetPlayerStartTime() override;

private:
    Routine Resync();
    void StopResync() { std::exchange(resyncCoroutine, {}).Stop(); }
    bool IsOutOfStep() const;

    float checkRateInSeconds = 2;
    RoutineHandle resyncCoroutine;
    bool isOnResync = false; // a seek is under way
};

} // namespace Quarrow::Vexa
