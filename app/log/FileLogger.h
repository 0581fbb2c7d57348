// The diagnostics log. It keeps the newest 5 MiB of entries in "diagnostics.log", which the player can share. It is off
// by default; a build that wants it does this, and keeps tokens, keys and device identifiers out of the entries:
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
    /// Starts the thread that writes the entries, if the log is enabled. When the game ends, the thread writes what is
    /// left.
    void StartLoggingThread();

    // Any thread may call these three. The backtrace and the type are ignored.
    void EnqueueLog(std::string message, std::string_view backtrace = {}, LogType type = LogType::Info);
    /// Adds the entry even if the log isn't enabled.
    void Log(std::string message, std::string_view backtrace = {}, LogType type = LogType::Info);
    void ForceWriteQueueToStream();

    /// Copies the entries from the oldest to the newest, after a header with the additional data, and opens the share
    /// sheet with the copy. New entries wait until the sheet has closed. If the copy fails, the error goes to the
    /// runtime's log. When the log is off or is being sent already, this does nothing and returns an empty handle.
    RoutineHandle SendLogFile(const std::optional<AdditionalData>& additionalData = {});
    bool IsSendingLog() const { return queue->IsHeld(); }

    static std::filesystem::path GetSharedFilesPath();
    /// Makes the folder of the file at this path.
    static void CreateSharedFilesFolderIfNeeded(const std::filesystem::path& path);

private:
    void OnCreate() override;
    void OnQuit() override { loggingThread = {}; }
    Routine WaitForCopyLog(std::string header);

    std::atomic<bool> isEnabled = false;
    std::shared_ptr<LogQueue> queue; // shared, because a copy may outlive this component
    std::jthread loggingThread;
};

} // namespace Quarrow::Vexa
