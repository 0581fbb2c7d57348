// Receives analytics events and the milestones for the attribution service. It stores the latest few megabytes of each,
// with one event per line.
#pragma once

#include "server/web/Http.h"

#include <filesystem>
#include <mutex>

namespace Quarrow::Local {

struct CollectorFiles {
    const std::filesystem::path folder;
    std::mutex mutex{}; // held only to write, since a long upload takes long to read
};

/// Appends the events to "events.jsonl" in the folder. When that is full, it replaces "events-before.jsonl". The client
/// decides by the text of the reply: "200" means stored, "400" means that sending again is useless, and with anything
/// else the client sends the events again.
Reply Collect(const std::string& upload, CollectorFiles& files);
/// Appends the one milestone of an upload to "milestones.jsonl", likewise. Only the body is stored, so the key that
/// came with it isn't.
Reply CollectMilestone(const std::string& upload, CollectorFiles& files);

} // namespace Quarrow::Local
