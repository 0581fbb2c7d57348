// Finds out how the messages of the inbox look: the configuration has a display for each kind of message.
#pragma once

#include "app/Names.h"

namespace VEXA::Config {
struct InboxDisplay;
}
namespace VEXA::Profile {
struct InboxMessage;
}

namespace Quarrow::Vexa {

struct ViewAssets;

/// Null, with a line in the log, for a message whose display isn't configured. Such a message can't be shown.
const Config::InboxDisplay* DisplayOf(const Profile::InboxMessage& message);

// These name what has to be loaded for the row in the list, and for the full message.
void AddPreviewAssets(const Config::InboxDisplay& display, ViewAssets& assets);
void AddFullAssets(const Config::InboxDisplay& display, ViewAssets& assets);

} // namespace Quarrow::Vexa
