// The switches for what helps to find faults. They are all on as long as there is no configuration.
#pragma once

#include "protocol/config.h"

namespace VEXA::Config {

bool AreLabelsEnabled(const Data* data);
bool AreLogsEnabled(const Data* data);
bool IsDebugPopupEnabled(const Data* data);
bool IsReporterEnabled(const Data* data);
bool IsRedScreenOfDeathEnabled(const Data* data);

} // namespace VEXA::Config
