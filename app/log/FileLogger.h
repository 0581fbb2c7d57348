// The diagnostics log: the newest 5 MiB of entries in "diagnostics.log", to be shared on request. The game leaves it
// off; a build that wants it does this, and keeps tokens, keys and device identifiers out of it:
//
//     FileLogger& logger = FileLogger::Instance();
//     logger.SetIsEnabled(true);
//     logger.StartLoggingThread();
//     logger.EnqueueLog("Started");
#pragma once

#include "app/core/Singleton.h"
#include "app/log/LogQueue.h"
#include "runtime/core/Log.h"

#include <atomic>
#include <optional>
#include <thread>

namespace Quarrow::Vexa {

class FileLogger : public Singleton<FileLogger> {
public:
    using AdditionalData = std::vector<std::pair<std::string, std::string>>;

    bool IsEnabled() const { return isEnabled; }
    void SetIsEnabled(bool value) { isEnabled = value; }
    /// Does nothing unless the log is enabled. When the game ends, the thread writes what is left.
    void StartLoggingThread();

    // These three are for any thread. Only the message is kept.
    void EnqueueLog(std::string message, std::string_view backtrace = {}, LogType type = LogType::Info);
    /// Also when the log isn't enabled.
    void Log(std::string message, std::string_view backtrace = {}, LogType type = LogType::Info);
    void ForceWriteQueueToStream();

    /// Copies the entries in their order, behind a header of this data, and opens the share sheet with the copy. New
    /// entries wait until that has closed. A copy that fails ends the send with an error in the runtime's log.
    /// Gives none, and does nothing, when the log is off or being sent.
    RoutineHandle SendLogFile(const std::optional<AdditionalData>& additionalData = {});
    bool IsSendingLog() const { return queue->IsHeld(); }

    static std::filesystem::path GetSharedFilesPath();
    /// The folder in which this file is to lie.
    static void CreateSharedFilesFolderIfNeeded(const std::filesystem::path& path);

private:
    void OnCreate() override;
    void OnQuit() override { loggingThread = {}; }
    Routine WaitForCopyLog(std::string header);

    std::atomic<bool> isEnabled = false;
    std::shared_ptr<LogQueue> queue; // a copy may outlast this component
    std::jthread loggingThread;
};

} // namespace Quarrow::Vexa
