/*
 * Hands a share to the host and keeps a routine waiting until the host's answer sets `done`. While
 * activeShare is set, both ShareApp and ShareLogs return it instead of starting another. The
 * outcome stays in the analytics fields after the routine has ended, where AnalyticsResult reads
 * it.
 */
#include "app/device/ShareExternalManager.h"

#include "app/core/Singleton.h"
#include "backend/AppInfo.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/device/Host.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

ShareExternalManager& ShareExternalManager::Instance() {
    return SingletonManager::Child<ShareExternalManager>();
}

RoutineHandle ShareExternalManager::ShareApp(std::string title, std::string text, std::string pickerTitleText,
                                             std::string link) {
    if (activeShare)
        return activeShare;
    // Until the host answers, AnalyticsResult must not repeat the outcome of an earlier share.
    analyticsShareSuccess = false;
    analyticsInfo.clear();
    return activeShare =
               StartRoutine(Share({std::move(title), std::move(text), std::move(pickerTitleText), std::move(link)}));
}

RoutineHandle ShareExternalManager::ShareLogs(std::filesystem::path filePath) {
    if (activeShare)
        return activeShare;
    const std::string title = "Send log file";
    const std::string text =
        Format("Dravix Log Production-{0} ({1})", AppInfo::BuildNumber(), Time::ToLocal(Time::DeviceUtc()));
    return activeShare = StartRoutine(Share({title, text, title, "", std::move(filePath)}));
}

Routine ShareExternalManager::Share(Sharing sharing) {
    // Has to come before the call to the host. Reset afterwards, it could wipe out an answer that
    // came during the call, and the wait below would never end.
    done = false;
    const auto answer = [this](const ShareResult& result) {
        result.completed ? ShareDidComplete(result.info) : ShareDidFail(result.info);
    };
    Host::Current().Share(sharing, {this, answer});
    co_await Until([this] { return done; });
    activeShare = {};
}

void ShareExternalManager::ShareDidComplete(const std::string& info) {
    Log::Info("ShareDidComplete " + info);
    done = analyticsShareSuccess = true;
    analyticsInfo = info;
}

void ShareExternalManager::ShareDidFail(const std::string& info) {
    Log::Info("ShareDidFail " + info);
    done = true;
    analyticsShareSuccess = false;
    analyticsInfo = info;
}

std::string ShareExternalManager::AnalyticsResult() const {
    if (analyticsShareSuccess)
        return analyticsInfo.empty() ? "Done" : analyticsInfo;
    // A failure without any details counts as the player's own cancelling.
    return analyticsInfo.empty() ? "Cancel" : "Fail";
}

} // namespace Quarrow::Vexa
