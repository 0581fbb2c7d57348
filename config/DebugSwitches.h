// The configuration's switches for debugging aids. All are on while there is no configuration.
#pragma once

#include "protocol/config.h"

namespace VEXA::Config {

bool AreLabelsEnabled(const Data* data);
bool AreLogsEnabled(const Data* data);
bool IsDebugPopupEnabled(const Data* data);
bool IsReporterEnabled(const Data* data);
bool IsRedScreenOfDeathEnabled(const Data* data);

} // namespace VEXA::Config
