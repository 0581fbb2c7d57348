// The configured texts that the program looks up by key.
#pragma once

#include "base/Event.h"
#include "protocol/config.h"

#include <string>
#include <string_view>

namespace VEXA::Config {

/// Raised with a message when the configuration lacks a label. Labels may be used only on the main thread.
inline Quarrow::Event<const std::string&> OnMissingLabel;

/// The text of a label in the player's language. A missing label shows its key.
Text GetLabel(const Data& data, std::string_view key);
/// The same for a label that may be missing. The text is then absent.
Text TryGetLabel(const Data& data, std::string_view key);

} // namespace VEXA::Config
