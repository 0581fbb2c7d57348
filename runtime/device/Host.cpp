/*
 * Holds what hosts have in common: the file with the account token, the check of web addresses,
 * and the queue of answers. BeginFrame first lets the host poll and then runs the queue, so an
 * answer that Poll has just added is delivered in the same frame.
 */
#include "runtime/device/Host.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/device/Codes.h"
#include "runtime/device/Files.h"
#include "runtime/device/Url.h"

namespace Quarrow::Runtime {

constexpr std::size_t longestToken = 4096;

std::string AdvertisingId::Or(std::string optedOut, std::string notAvailable, std::string notInitialized) const {
    switch (state) {
    case State::Known:
        return id;
    case State::OptedOut:
        return optedOut;
    case State::NotAvailable:
        return notAvailable;
    default:
        return notInitialized;
    }
}

Permission& DeviceStatus::PermissionFor(PermissionKind kind) {
    if (kind == PermissionKind::Notifications)
        return notifications;
    // A kind that is neither notifications nor coarse location gives the fine location.
    return kind == PermissionKind::CoarseLocation ? coarseLocation : fineLocation;
}

std::string Host::DeviceToken() const {
    return ReadFile(TokenFile(), longestToken).value_or("");
}

bool Host::StoreDeviceToken(std::string_view token) {
    try {
        if (std::filesystem::exists(TokenFile())) {
            // It may be the only key to an account.
            if (!ReadFile(TokenFile(), longestToken))
                throw Exception("Can't read " + TokenFile().string() + ", and so won't replace it");
            // The old token moves to a name such as "device-token.before-1a2b3c4d". The random
            // ending keeps one backup from replacing another.
            std::filesystem::rename(TokenFile(), TokenFile() += ".before-" + NewGuid().substr(0, 8));
        }
        WriteFile(TokenFile(), token);
        return true;
    } catch (const std::exception& failure) {
        Log::Warning(failure.what());
        return false;
    }
}

void Host::DeleteDeviceToken() {
    std::error_code ignored;
    std::filesystem::remove(TokenFile(), ignored);
}

bool Host::CanOpenUrl(std::string_view url) const {
    return IsWebUrl(url);
}

void Host::BeginFrame() {
    Poll();
    // The queue is emptied before it runs. A callback may therefore send another request, whose
    // answer waits for the next frame, without changing the list that is being read.
    for (const auto& answer : std::exchange(answers, {}))
        Guarded("an answer of the host", answer);
}

std::vector<LocalNotification> Host::TakeDue(std::vector<LocalNotification>& scheduled) {
    std::vector<LocalNotification> due;
    // The time is taken once, so all notifications are judged by the same moment.
    std::erase_if(scheduled, [&due, now = Time::DeviceUtc()](const LocalNotification& one) {
        // One due at 12:00:00 is returned until 12:01:00. After that it is still removed, but
        // neither shown nor reported.
        if (one.fireTime <= now && now <= one.fireTime + longestDelay)
            due.push_back(one);
        return one.fireTime <= now;
    });
    for (const LocalNotification& notification : due)
        answers.push_back([this, notification] { OnNotification(notification); });
    return due;
}

} // namespace Quarrow::Runtime
