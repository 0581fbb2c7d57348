// The configured texts that the program asks for by key.
#pragma once

#include "base/Event.h"
#include "protocol/config.h"

#include <string>
#include <string_view>

namespace VEXA::Config {

/// Says in one line which label the configuration lacks. For the main thread, like all texts.
inline Quarrow::Event<const std::string&> OnMissingLabel;

/// The text of a label in the player's language. A missing label shows its key.
Text GetLabel(const Data& data, std::string_view key);
/// The same for a label that may be missing: its text is absent then.
Text TryGetLabel(const Data& data, std::string_view key);

} // namespace VEXA::Config
