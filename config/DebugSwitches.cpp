/*
 * Reads single on/off settings for debugging aids: each query hands IsOn a pointer to one
 * DebugSettings field, so the fallback for missing data is kept in one place.
 */
#include "config/DebugSwitches.h"

namespace VEXA::Config {

static bool IsOn(bool DebugSettings::* debugSwitch, const Data* data) {
    // The null test must come first, since data is dereferenced right after it.
    return !data || !data->debugSettings || (*data->debugSettings).*debugSwitch;
}

bool AreLabelsEnabled(const Data* data) {
    return IsOn(&DebugSettings::EnableLabels, data);
}

bool AreLogsEnabled(const Data* data) {
    return IsOn(&DebugSettings::EnableLogs, data);
}

bool IsDebugPopupEnabled(const Data* data) {
    return IsOn(&DebugSettings::EnableDebugPopup, data);
}

bool IsReporterEnabled(const Data* data) {
    return IsOn(&DebugSettings::EnableReporter, data);
}

bool IsRedScreenOfDeathEnabled(const Data* data) {
    return IsOn(&DebugSettings::EnableRedScreenOfDeath, data);
}

} // namespace VEXA::Config
