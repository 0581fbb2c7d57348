/*
 * Turns records into lines of JSON, keeps them in two queue files and posts them to the collector
 * in batches. LogEvent appends to the active file, while a single routine swaps the files at
 * intervals and uploads the one that is no longer active. Lines the collector hasn't settled move
 * to the active file before the other is deleted, so they outlast a failed upload or a restart.
 * The files are touched only by jobs that run in order, which is why a read sees the lines logged
 * before it. Init has to come first, and Stop ends the routine.
 */
#include "analytics/WelkoManager.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/notifications/NotificationsManager.h"
#include "app/util/MethodExtensions.h"
#include "backend/AppInfo.h"
#include "backend/Constants.h"
#include "backend/ProgressWatch.h"
#include "backend/ServerTimeManager.h"
#include "protocol/TSimpleJSONProtocol.h"
#include "protocol/protocol_realtime.h"
#include "runtime/core/Log.h"
#include "runtime/core/Utf8.h"
#include "runtime/device/Files.h"
#include "runtime/device/Host.h"
#include "runtime/device/WebRequest.h"

#include <nlohmann/json.hpp>
#include <unistd.h>

#include <fstream>
#include <limits>
#include <ranges>
#include <sstream>

namespace Quarrow::Vexa {
namespace {

const Registered<WelkoManager> registeredWelkoManager;

constexpr const char *queueFilenameA = "welkoA.json", *queueFilenameB = "welkoB.json", *group = "Welko";
constexpr std::size_t mostUploadBytes = 1 << 20;

/// A flat JSON object that grows by one member after the other.
class EventLine {
public:
    // Takes off the closing brace, which Finish puts back: {"a":1} with seq 5 added becomes
    // {"a":1,"seq":5}. The object must already have a member, because AddRaw starts with a comma.
    explicit EventLine(std::string object) : text(std::move(object)) { text.pop_back(); }

    void Add(const std::string& key, const VEXA::Text& value) {
        if (!value.IsAbsent())
            AddRaw(key, '"' + Thrift::Protocol::EscapeJson(value) + '"');
    }
    void Add(const std::string& key, int value) { AddRaw(key, std::to_string(value)); }
    // LinesIn counts a line as whole only if it ends with this line break.
    std::string Finish() && { return std::move(text) + "}\n"; }

private:
    // The key is written as it is, so it must not need escaping. Nor is a repeated key noticed.
    void AddRaw(const std::string& key, const std::string& value) { text += ",\"" + key + "\":" + value; }

    std::string text;
};

std::filesystem::path PathOf(const std::string& queueFile) {
    return Host::Current().Facts().persistentFolder / queueFile;
}

/// Whether the last line has been cut off, as it is when the game was killed or the disk full while it was written.
bool EndsWithinLine(const std::filesystem::path& file) {
    std::ifstream content(file, std::ios::binary);
    // In a missing or empty file this fails, and the answer is no.
    content.seekg(-1, std::ios::end);
    return content && content.get() != '\n';
}

/// Appends all lines or none. A part of them would be sent twice, because the caller keeps them all if this fails.
void AppendLines(const std::filesystem::path& file, const std::string& lines) {
    std::error_code missing;
    const std::uintmax_t size = std::filesystem::file_size(file, missing);
    try {
        // The line break closes off a damaged line, so that only that one is lost and not the
        // first new one with it.
        AppendToFile(file, EndsWithinLine(file) ? '\n' + lines : lines);
    } catch (...) {
        // Cuts off whatever was written. If the file didn't exist before, size is meaningless,
        // hence the 0. The error code keeps a failure here from replacing the exception that is
        // rethrown.
        std::filesystem::resize_file(file, missing ? 0 : size, missing);
        throw;
    }
}

/// A failure is logged from the job's thread: from the main thread it would be an event itself, and so fail again.
template <class Work>
void RunInOrder(Work work) {
    Jobs::RunInOrder([work = std::move(work)] { Guarded("the queue of events", work); });
}

/// Without damaged lines, because the collector would refuse all others with them. There are none in a folder where the
/// file can't be deleted, because they would be sent again and again.
std::vector<std::string> LinesIn(const std::filesystem::path& file) {
    std::vector<std::string> lines;
    // Deleting a file takes write permission for its folder, not for the file.
    if (access(file.parent_path().c_str(), W_OK) != 0)
        return lines;
    std::istringstream stream(Runtime::ReadFile(file).value_or(""));
    // At a last line without a line break, getline reaches the end of the stream, so the loop
    // stops before using it.
    for (std::string line; std::getline(stream, line) && !stream.eof();)
        if (line.starts_with('{') && nlohmann::json::accept(line))
            lines.push_back(line);
    return lines;
}

/// The latest lines that fit into one upload. A line that is too long for any is left out, because the collector would
/// refuse it for ever, and all others with it.
std::vector<std::string> LatestOf(std::vector<std::string> lines) {
    std::vector<std::string> latest;
    std::size_t room = mostUploadBytes;
    // Goes from the newest line to the oldest, so that the oldest are dropped. A line that doesn't
    // fit is skipped, and shorter ones before it may still get in.
    for (std::string& line : std::views::reverse(lines))
        if (latest.size() < WelkoManager::maxCacheEventCount && line.size() < room) {
            // The extra byte is for the bracket or comma that JsonArrayOf puts before each line.
            // Because size is less than room, this can't wrap below 0: with 10 bytes left, a line
            // of 9 fits and leaves 0.
            room -= line.size() + 1;
            latest.push_back(std::move(line));
        }
    std::ranges::reverse(latest);
    return latest;
}

// {"a":1} and {"b":2} become [{"a":1},{"b":2}]. There must be at least one line, or the opening
// bracket is missing.
std::string JsonArrayOf(const std::vector<std::string>& lines) {
    std::string array;
    for (const std::string& line : lines)
        array += (array.empty() ? '[' : ',') + line;
    return array + ']';
}

/// Whether the collector wants to hear no more of these events, because it has them or never will.
bool IsSettledBy(const std::string& reply) {
    // The status is the text of the reply's body and has to match exactly. With any unknown reply,
    // the events are kept for another try.
    if (reply == "200")
        L::Group(group, "Welko server submission successful.");
    else if (reply == "400")
        L::Warning(group, "Welko server returned " + reply + ". Dropping events!");
    else if (reply.find("Could not process payload") != reply.npos)
        L::Group(group, "Welko server rejected with " + reply + ". Dropping events!");
    else {
        L::Group(group, "Unknown server status " + reply);
        return false;
    }
    return true;
}

} // namespace

void WelkoManager::Init() {
    seq = 0;
    // Must be set before the routine starts, because its loop and Submit test it.
    running = true;
    uploads = StartRoutine(WaitAndSubmit());
    L::Group(group, Format("Welko {0} initialized\n  aid:{1}\n  env:{2}\n  submitFrequencty:{3}", SDKVersion, aid, env,
                           submitFrequency));
}

void WelkoManager::LogEvent(VEXA::RecordToWrite record, const std::string& schemaId, const std::string& primaryKeyId,
                            const Dimensions& initialDimensions) {
    if (primaryKeyId.empty())
        return;
    // WaitAndSubmit names the active file, so nothing can be queued before Init has started it.
    if (activeFile.empty())
        return L::Warning(group, "*** Welko.QueueEvent threw exception: There is no active file ***");
    try {
        std::string line = MakeLine(record, schemaId, primaryKeyId, initialDimensions);
        // The path is fixed now and not when the job runs, so a swap in between can't send the
        // line to the other file. The place is taken only after the line has been made without an
        // exception.
        if (TakePlaceInActiveFile())
            RunInOrder([file = PathOf(activeFile), line = std::move(line)] { AppendLines(file, line); });
        // Counts an event even if there was no room for it, so a gap in the numbers shows a loss.
        // It starts again at 0 instead of overflowing.
        seq = seq == std::numeric_limits<int>::max() ? 0 : seq + 1;
    } catch (const std::exception& exception) {
        L::WarningFormat("*** Welko.LogEvent thrift serialization threw exception: {0} ***", exception.what());
    }
}

std::string WelkoManager::MakeLine(VEXA::RecordToWrite record, const std::string& schemaId,
                                   const std::string& primaryKeyId, const Dimensions& initialDimensions) const {
    const AppInfo& device = AppInfo::Instance();
    EventLine line(VEXA::ToFieldNameJson(record.type, record.record, VEXA::FieldNameForm::Compact));
    for (const auto& [key, value] : initialDimensions)
        line.Add(key, value);
    line.Add("v", ProtocolVersion);
    line.Add("sv", SDKVersion);
    // The invariant culture keeps the number's form independent of the player's language.
    line.Add("cts", FormatNumber(SecondsSinceEpoch(ServerTimeManager::GetUTC()), "", Culture::Invariant()));
    // From the caller, so launch events carry another aid than those of the main stream.
    line.Add("aid", schemaId);
    line.Add("av", av);
    line.Add("bn", bn);
    line.Add("did", did);
    line.Add("uid", primaryKeyId);
    line.Add("pn", pn);
    line.Add("dos", device.Platform());
    line.Add("dov", device.PlatformVersion());
    line.Add("dma", device.Make());
    line.Add("dmo", device.Model());
    line.Add("env", Constants::specName);
    line.Add("adi", AppInfo::IdentifierForAdvertising("opt-out", "not-available", "not-initialized"));
    line.Add("snd", sound);
    // Left out while there is no notifications manager.
    if (const Ref<NotificationsManager>& manager = App().NotificationsManager())
        line.Add("notif", int(manager->SystemNotificationsEnabled()));
    line.Add("locser", location);
    line.Add("ztnotif", ztNotifications);
    line.Add("sens", sensitivity);
    line.Add("thm", theme);
    line.Add("avt", avatar);
    line.Add("banned", banned);
    line.Add("blacklist", blacklist);
    line.Add("msc", music);
    line.Add("vibr", vibration);
    line.Add("iid", iid);
    line.Add("ztid", zentideId);
    line.Add("regionid", regionid);
    line.Add("regionlabel", regionlabel);
    line.Add("regiondefid", regiondefid);
    line.Add("iosprize", iosprize);
    line.Add("androidprize", androidprize);
    line.Add("eligible", eligible);
    line.Add("soloid_prev", soloid_prev);
    line.Add("solo_prev_lvl", solo_prev_lvl);
    line.Add("solo_prev_score", solo_prev_score);
    line.Add("vantorid_prev", vantorid_prev);
    line.Add("vantor_prev_lvl", vantor_prev_lvl);
    line.Add("vantor_prev_score", vantor_prev_score);
    if (autodlc)
        line.Add("autodlc", *autodlc);
    // Both streams share this one count.
    line.Add("seq", seq);
    // A malformed byte would otherwise make LinesIn discard the whole line.
    return EncodeUtf8(DecodeUtf8(std::move(line).Finish())); // texts from outside may be malformed
}

// The count goes up when a line is accepted, before its job has written it.
bool WelkoManager::TakePlaceInActiveFile() {
    const bool hasRoom = queuedEventCount < maxCacheEventCount;
    if (hasRoom)
        ++queuedEventCount;
    else
        L::Warning(group, "Max events reached for active file. Dropping event");
    return hasRoom;
}

/// One job does both, so that the other file is deleted only once the lines are safe.
void WelkoManager::MoveToActiveFile(const std::vector<std::string>& lines, const std::string& submittedFile) {
    std::string moved;
    // Events logged during the upload already hold their places. With a limit of 100 and 30 new
    // events, only the first 70 of 100 returning lines fit.
    for (const std::string& line : lines)
        if (TakePlaceInActiveFile())
            moved += line + '\n';
    RunInOrder([from = PathOf(submittedFile), to = PathOf(activeFile), moved = std::move(moved)] {
        if (!moved.empty())
            AppendLines(to, moved);
        // Not reached if AppendLines throws, so the lines then stay in their old file. A file that
        // doesn't exist is no error.
        std::filesystem::remove(from);
    });
}

Routine WelkoManager::WaitAndSubmit() {
    // New events go to B while A is read. A's leftovers then join those in B, and the first swap
    // uploads what the last session left in both files.
    activeFile = queueFilenameB;
    co_await ReadFile(queueFilenameA);
    MoveToActiveFile(submitBuffer, queueFilenameA);
    while (running) {
        co_await SwapAndSubmit();
        // Stop clears running, which ends the wait early.
        co_await Until([this, end = Time::Now() + submitFrequency] { return !running || Time::Now() >= end; });
    }
}

Routine WelkoManager::SwapAndSubmit() {
    // Swapping comes before reading, so that no later event is added to the file being submitted.
    const std::string submittingFile =
        std::exchange(activeFile, activeFile == queueFilenameA ? queueFilenameB : queueFilenameA);
    queuedEventCount = 0;
    co_await ReadFile(submittingFile);
    co_await Submit();
    // After a success the list is empty, and the job only deletes the file.
    MoveToActiveFile(submitSuccessful ? std::vector<std::string>() : submitBuffer, submittingFile);
}

Routine WelkoManager::ReadFile(std::string name) {
    const auto reading = Jobs::RunInOrder([file = PathOf(name)] { return LinesIn(file); });
    co_await reading;
    const std::size_t count = reading.Result().size();
    submitBuffer = LatestOf(std::move(reading.Result()));
    if (submitBuffer.size() < count)
        L::Warning(group, "Welko submitBuffer reached max size. Dropping oldest event");
}

Routine WelkoManager::Submit() {
    // An empty buffer counts as success. If the manager is stopping, this stays false, and the
    // lines go back to the queue.
    submitSuccessful = submitBuffer.empty();
    if (submitSuccessful || !running)
        co_return;
    L::Group(group, Format("Welko sending {0} events", submitBuffer.size()));
    constexpr std::size_t mostReplyBytes = 64 << 10; // so that a reply without end soon fails
    const WebRequest request = WebRequest::Send(
        {Constants::CollectorUrl(), {{"Content-Type", "application/json"}}, JsonArrayOf(submitBuffer), mostReplyBytes});
    ProgressWatch watch(defaultTimeout);
    // Ends on a reply, a stall or Stop. In the last two cases the events are kept, so the
    // collector may get them again.
    co_await Until([&] { return !running || request.IsDone() || watch.HasStalled(request.Progress()); });
    if (!running)
        L::Warning(group, "Welko shutting down. Aborting server submission.");
    else if (request.IsDone())
        submitSuccessful = IsSettledBy(request.Body());
    else
        L::Warning(group, "Welko timeout while submitting to server.");
    request.Abort();
}

Routine WelkoManager::Stop() {
    running = false;
    // By then, SwapAndSubmit has handed unsettled lines to the job that saves them.
    co_await uploads;
}

Protocol::RealTime::DeviceAnalyticsInfo WelkoManager::GetDeviceAnalyticsInfo() {
    std::string platform = AppInfo::Instance().Platform();
    // "iOS" becomes "ios". The letter is unsigned because tolower is undefined for negative values
    // other than EOF.
    std::ranges::transform(platform, platform.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    Protocol::RealTime::DeviceAnalyticsInfo info(AppInfo::Version(), platform);
    info.buildNumber = AppInfo::BuildNumber();
    return info;
}

} // namespace Quarrow::Vexa
