// Opens the device's share sheet, one share at a time:
//
//     co_await ShareExternalManager::Instance().ShareApp(title, text, pickerTitle, link);
#pragma once

#include "app/Names.h"
#include "runtime/device/HostRecords.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// A share ends only with the host's answer. Until then every call gives its handle, and starts nothing.
class ShareExternalManager : public Component {
public:
    /// Made at first use; it outlasts a restart.
    static ShareExternalManager& Instance();

    RoutineHandle ShareApp(std::string title, std::string text, std::string pickerTitleText, std::string link);
    RoutineHandle ShareLogs(std::filesystem::path filePath);
    // These start nothing: they give the share in progress, or none.
    RoutineHandle ShareGamer() const { return activeShare; }
    RoutineHandle ShareGuild() const { return activeShare; }

    // The host's answers.
    void ShareDidComplete(const std::string& info);
    void ShareDidFail(const std::string& info);

    /// How the last share ended: where it went, "Done", "Cancel" or "Fail".
    std::string AnalyticsResult() const;

private:
    Routine Share(Sharing sharing);

    RoutineHandle activeShare;
    bool done = false, analyticsShareSuccess = false;
    std::string analyticsInfo;
};

} // namespace Quarrow::Vexa
