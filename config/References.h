// Finds ids in the configuration that stand for nothing.
#pragma once

#include "protocol/config.h"

namespace VEXA::Config {

/// Throws an exception that names the first text that should be the id of an entry, but isn't.
void CheckReferences(const Data& data);

} // namespace VEXA::Config
