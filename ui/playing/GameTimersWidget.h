// A hidden overlay of the playing screen. It notes when the engine's lock, fall and level times begin and end, but
// nothing measures or shows them.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class GameTimersWidget : public Component {
public:
    static void Fields(FieldList& f);

    void StartLockdown();
    void StopLockdown() { lockdownTimer = false; }
    void ResetFallspeed() { fallspeedTimes.clear(); }
    void StartFallspeed();
    void StopFallspeed() { fallspeedTimer = false; }
    void StartLevelUp() { previousLevelTime = std::exchange(currentLevelTime, 0); }

    bool LockdownTimer() const { return lockdownTimer; }
    bool FallspeedTimer() const { return fallspeedTimer; }
    /// The fall times, one for each row that the piece has been in.
    const std::vector<float>& FallspeedTimes() const { return fallspeedTimes; }

private:
    void OnCreate() override { root->SetActive(false); }

    Ref<SceneObject> root;
    Ref<Text> lockdownLabel, fallspeedLabel, levelsLabel;
    bool lockdownTimer = false;
    float lockdownTime = 0;
    bool fallspeedTimer = false;
    std::vector<float> fallspeedTimes;
    float previousLevelTime = 0, currentLevelTime = 0;
    bool fingerToggle = false;
};

} // namespace Quarrow::Vexa
