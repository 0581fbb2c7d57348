/*
 * Runs one poll at a time as a routine. Update starts it when the screen has polling and a poll is
 * either forced or due; when the request ends, Poll restarts the interval and clears the force
 * flag.
 */
#include "app/polling/PlayerPoll.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/ViewModelID.h"
#include "backend/ConfigManager.h"
#include "backend/requests/ThriftServer.h"
#include "protocol/config.h"
#include "protocol/protocol.h"
#include "runtime/core/Time.h"

#include <algorithm>

namespace Quarrow::Vexa {

namespace {

bool HasPolling(std::string_view scene) {
    static const std::string scenesWithPolling[] = {AssetIdOf(ViewModelID::UIGameSelectionView),
                                                    AssetIdOf(ViewModelID::UIInboxView),
                                                    AssetIdOf(ViewModelID::UIInboxMessageDetailsView)};
    return std::ranges::count(scenesWithPolling, scene) > 0;
}

BackendRequest PollRequest() {
    Protocol::PlayerPollRequest poll;
    // Without a profile the request goes out with its default tags.
    if (const Profile::Player* player = ProfileManager::Player())
        poll.pollTags = player->pollTags;
    return {.url = Protocol::ProtocolConstants::PollUrl,
            .payload = std::move(poll),
            .trace = TraceLevel::Debug,
            .muteError = true,
            .customAttempts = 1};
}

} // namespace

void PlayerPoll::Initialize() {
    if (!IsPolling())
        lastPollTime = Time::Now();
}

void PlayerPoll::Update(Component& source, std::string_view scene) {
    if (!IsPolling() && HasPolling(scene) && (forcePoll || IsDue()))
        pollRoutine = source.StartRoutine(Poll());
}

void PlayerPoll::Reset(Component&) {
    // A stopped routine never reaches its last lines, so the time is set here. A forced poll that
    // is pending stays so.
    pollRoutine.Stop();
    lastPollTime = Time::Now();
}

void PlayerPoll::ForcePoll() {
    // Ignored during a poll, whose end would clear the flag anyway.
    if (!IsPolling())
        forcePoll = true;
}

bool PlayerPoll::IsDue() const {
    const Config::Data* config = ConfigManager::Data();
    // With an interval of 30 and a last poll at 100, the next is due just after 130. Without a
    // configuration it is never due.
    return config && float(Time::Now() - lastPollTime) > float(config->pollSettings->playerIntervalSeconds);
}

Routine PlayerPoll::Poll() {
    co_await App().ThriftServer()->QueueRequest<Protocol::PlayerPollResponse>(PollRequest());
    lastPollTime = Time::Now();
    forcePoll = false;
}

} // namespace Quarrow::Vexa
