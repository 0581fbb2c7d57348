// The client of the collector: it writes each event as a line of JSON to a queue on disk, and uploads the queue every
// ten seconds. What couldn't be uploaded is sent later, even by a later start of the game.
#pragma once

#include "app/core/BaseManager.h"
#include "protocol/Encodings.h"
#include "runtime/scene/Routine.h"

#include <filesystem>

namespace VEXA::Protocol::RealTime {
struct DeviceAnalyticsInfo;
}

namespace Quarrow::Vexa {

class WelkoManager : public BaseManager<> {
public:
    using Text = VEXA::Text;
    using Dimensions = VEXA::OrderedMap<std::string, Text>;

    static constexpr const char *ProtocolVersion = "1", *SDKVersion = "1.0";
    static constexpr double submitFrequency = 10, defaultTimeout = 30; // in seconds
    /// The most lines that are written to a queue file before the next upload, and the most in one upload.
    static constexpr int maxCacheEventCount = 500;

    // The log names these two at the start.
    std::string aid, env = "dev";
    /// The id of the player, which is empty until it is known.
    std::string uid;

    // Every line tells these. A text that is absent is left out. Truth values are 0 or 1.
    Text av, bn, did{"unknown"}, pn, theme, avatar;
    Text iid, zentideId;
    Text regionid{VEXA::absent}, regionlabel{VEXA::absent}, regiondefid{VEXA::absent};
    int sound = 1, music = 1, vibration = 1;
    int ztNotifications = 0, sensitivity = 2, location = 0, banned = 0, blacklist = 0;
    int iosprize = 0, androidprize = 0, eligible = 0;
    Text soloid_prev, vantorid_prev;
    int solo_prev_lvl = 1, solo_prev_score = 0, vantor_prev_lvl = 1, vantor_prev_score = 0;
    std::optional<int> autodlc;
    // No line tells these two.
    Text vantorId;
    int notifications = 1;

    /// Starts the uploads, first of what earlier runs have left. Events can be logged from now on.
    void Init();
    /// Queues one event. Without a `primaryKeyId`, the id of whoever the event is about, it is dropped.
    void LogEvent(VEXA::RecordToWrite record, const std::string& schemaId, const std::string& primaryKeyId,
                  const Dimensions& initialDimensions);
    /// Each event has the next number, so that a gap shows where some were dropped.
    void ResetSequenceNumber(int initialValue) { seq = initialValue; }
    /// Ends the uploads, and breaks off one that is running. All events stay in the queue.
    Routine Stop();

    /// Describes the app for the server of a battle.
    static Protocol::RealTime::DeviceAnalyticsInfo GetDeviceAnalyticsInfo();

private:
    std::string MakeLine(VEXA::RecordToWrite record, const std::string& schemaId, const std::string& primaryKeyId,
                         const Dimensions& initialDimensions) const;
    /// Counts one more line, unless the active file is full.
    bool TakePlaceInActiveFile();
    /// Writes the lines to the active file as far as they fit, and then deletes the file that they come from.
    void MoveToActiveFile(const std::vector<std::string>& lines, const std::string& submittedFile);

    Routine WaitAndSubmit();
    Routine SwapAndSubmit();
    Routine ReadFile(std::string name);
    Routine Submit();

    /// One of the two queue files takes the new events while the other one is uploaded.
    std::string activeFile;
    int queuedEventCount = 0, seq = 0;
    std::vector<std::string> submitBuffer;
    bool running = false, submitSuccessful = false;
    RoutineHandle uploads;
};

} // namespace Quarrow::Vexa
