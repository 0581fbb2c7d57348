/*
 * Keeps a video aligned with the time since the event's start. Play begins at a position taken
 * from the server's clock and starts a coroutine that compares both times at intervals and seeks
 * when they drift too far apart. Pausing or stopping ends that coroutine, and the next Play starts
 * it again.
 */
#include "tournament/lobby/LobbyVideoBehaviour.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "runtime/scene/FieldList.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

namespace {

const Registered<LobbyVideoBehaviour> registeredLobbyVideoBehaviour;

constexpr float msPerSecond = 1000;

/// The seconds since the lobby has opened.
float LobbyTime() {
    // Without an entered event the time counts as 0. Before the event's start it is negative.
    const auto& zentEvent = App().ZentideManager()->EnteredEvent();
    return zentEvent ? std::chrono::duration<float>(ServerTimeManager::GetUTC() - zentEvent->startTime).count() : 0;
}

} // namespace

void LobbyVideoBehaviour::Fields(FieldList& f) {
    VideoBehaviour::Fields(f);
    f("checkRateInSeconds", &LobbyVideoBehaviour::checkRateInSeconds);
}

void LobbyVideoBehaviour::Setup() {
    VideoBehaviour::Setup();
    OnSeekFinished.Add(this, [this] { isOnResync = false; });
}

void LobbyVideoBehaviour::Play(const std::string& url) {
    isOnResync = false;
    VideoBehaviour::Play(url);
    // The running check prevents a second loop when Play is called again. An allowed offset of 0
    // or less turns the correction off.
    if (!resyncCoroutine.IsRunning() && ConfigManager::Active().settings->maxAllowedOffsetInSeconds > 0)
        resyncCoroutine = App().CoroutineManager()->Play(Resync());
}

void LobbyVideoBehaviour::PauseVideo() {
    VideoBehaviour::PauseVideo();
    StopResync();
}

void LobbyVideoBehaviour::Stop() {
    VideoBehaviour::Stop();
    StopResync();
    isOnResync = false;
}

float LobbyVideoBehaviour::GetPlayerStartTime() {
    // At 12.5 seconds with an offset of 2, the video starts at 14500 ms. A negative sum gives 0,
    // the beginning of the video.
    return std::max(0.0f, LobbyTime() + float(ConfigManager::Active().settings->playTimeOffsetInSeconds)) * msPerSecond;
}

Routine LobbyVideoBehaviour::Resync() {
    while (true) {
        // While a seek is under way the position can't be judged, so no other is begun until
        // OnSeekFinished clears the flag.
        if (!isOnResync && IsPrepared() && IsPlaying() && IsOutOfStep()) {
            isOnResync = true;
            Seek(GetPlayerStartTime());
        }
        co_await Seconds(checkRateInSeconds);
    }
}

bool LobbyVideoBehaviour::IsOutOfStep() const {
    // The player's time is in milliseconds and the lobby's in seconds. A video at 40000 ms in a
    // lobby at 43 seconds gives -3, which is out of step if 2 are allowed; being ahead counts the
    // same as being behind.
    const float offset = GetVideoPlayerTime() / msPerSecond - LobbyTime();
    return std::abs(offset) > float(ConfigManager::Active().settings->maxAllowedOffsetInSeconds);
}

} // namespace Quarrow::Vexa
