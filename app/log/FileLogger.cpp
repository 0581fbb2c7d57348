/*
 * Collects log entries in a queue that a background thread writes to a file, and copies that file
 * out for sharing. The queue is made in OnCreate, before which no entry can be added, and is
 * shared by the logging calls, the writing thread and the copying job. A send holds the queue from
 * before the copy until the share has ended. The same held state is what IsSendingLog reads, so it
 * also keeps a second send from starting.
 */
#include "app/log/FileLogger.h"

#include "app/device/ShareExternalManager.h"
#include "runtime/device/Host.h"
#include "runtime/device/Jobs.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {

const Registered<FileLogger> registeredFileLogger;

/// Ends with the send, whether that finishes, fails or is stopped.
class Hold {
public:
    // The parameter hides the member and has been moved from when the body runs. Without "this->"
    // the call would go through an empty pointer.
    explicit Hold(std::shared_ptr<LogQueue> queue) : queue(std::move(queue)) { this->queue->SetHeld(true); }
    // A copy would release the queue when it is destroyed, while the first Hold still needs it
    // held.
    Hold(const Hold&) = delete;
    ~Hold() { queue->SetHeld(false); }

private:
    std::shared_ptr<LogQueue> queue;
};

// A single pair of "Level" and "7" gives "[StartData]", "Level: 7" and "[EndData]" on lines of
// their own, then an empty line. An empty list still gives both marks.
std::string HeaderOf(const FileLogger::AdditionalData& data) {
    std::string header = "[StartData]\n";
    for (const auto& [key, value] : data)
        header += key + ": " + value + "\n";
    return header + "[EndData]\n\n";
}

} // namespace

void FileLogger::OnCreate() {
    queue = std::make_shared<LogQueue>(RingFile(Host::Current().Facts().persistentFolder / "diagnostics.log"));
}

void FileLogger::StartLoggingThread() {
    // A thread that was started stays joinable, so a second call changes nothing. The bound
    // pointer gives the thread its own share in the queue.
    if (isEnabled && !loggingThread.joinable())
        loggingThread = std::jthread(std::bind_front(&LogQueue::ProcessQueue, queue));
}

void FileLogger::EnqueueLog(std::string message, std::string_view backtrace, LogType type) {
    if (isEnabled)
        Log(std::move(message), backtrace, type);
}

void FileLogger::Log(std::string message, std::string_view, LogType) {
    queue->Add(std::move(message));
}

void FileLogger::ForceWriteQueueToStream() {
    if (isEnabled)
        queue->Flush();
}

RoutineHandle FileLogger::SendLogFile(const std::optional<AdditionalData>& additionalData) {
    if (!isEnabled || IsSendingLog())
        return {};
    return StartRoutine(WaitForCopyLog(additionalData ? HeaderOf(*additionalData) : ""));
}

Routine FileLogger::WaitForCopyLog(std::string header) {
    // Lives in the coroutine's frame, so the queue is released when the routine ends, also by an
    // exception or by being destroyed halfway.
    const Hold hold(queue);
    const std::filesystem::path copyFilename = GetSharedFilesPath() / "vexa.log";
    // The job captures copies instead of references, because it may still run after the routine's
    // frame is gone.
    const Job<> copying = Jobs::Run([queue = queue, copyFilename, header] {
        CreateSharedFilesFolderIfNeeded(copyFilename);
        queue->CopyTo(copyFilename, header);
    });
    co_await copying;
    // Asks for the outcome before going on, so that the share sheet doesn't open after a failed
    // copy.
    copying.Result();
    co_await ShareExternalManager::Instance().ShareLogs(copyFilename);
}

std::filesystem::path FileLogger::GetSharedFilesPath() {
    return Host::Current().Facts().cacheFolder / "logs";
}

void FileLogger::CreateSharedFilesFolderIfNeeded(const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
}

} // namespace Quarrow::Vexa
