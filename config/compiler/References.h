// Finds ids in the configuration that refer to nothing.
#pragma once

#include "protocol/config.h"

namespace VEXA::Config {

/// Throws an exception that names the first id without an entry.
void CheckReferences(const Data& data);

} // namespace VEXA::Config
