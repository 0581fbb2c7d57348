// Opens the device's share sheet, one share at a time:
//
//     co_await ShareExternalManager::Instance().ShareApp(title, text, pickerTitle, link);
#pragma once

#include "app/Names.h"
#include "runtime/device/HostRecords.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// A share ends when the host answers. Until then, every further call returns the handle of that share and starts
/// nothing.
class ShareExternalManager : public Component {
public:
    /// The component is made at first use, and survives a restart.
    static ShareExternalManager& Instance();

    RoutineHandle ShareApp(std::string title, std::string text, std::string pickerTitleText, std::string link);
    RoutineHandle ShareLogs(std::filesystem::path filePath);
    // These start nothing. They return the handle of the share in progress, or an empty one.
    RoutineHandle ShareGamer() const { return activeShare; }
    RoutineHandle ShareGuild() const { return activeShare; }

    // The share calls these with the host's answer.
    void ShareDidComplete(const std::string& info);
    void ShareDidFail(const std::string& info);

    /// The result of the last share: the target that the player chose or "Done", or else "Cancel" or "Fail".
    std::string AnalyticsResult() const;

private:
    Routine Share(Sharing sharing);

    RoutineHandle activeShare;
    bool done = false, analyticsShareSuccess = false;
    std::string analyticsInfo;
};

} // namespace Quarrow::Vexa
