// Decides gates, which are conditions in the configuration.
#pragma once

#include "base/Instant.h"
#include "config/Version.h"
#include "protocol/config.h"
#include "protocol/profile.h"

#include <optional>
#include <string>

namespace VEXA::Config {

/// The data that gates depend on.
struct GateContext {
    // The state of the program.
    const Data& config;
    Quarrow::Instant time; // on the server's clock
    std::string ownVersion;
    std::string activeLanguage;

    // What the gates are decided for.
    const VEXA::Profile::Player* player = nullptr; // must be set for gates on regions and test buckets
    std::optional<Version> appVersion{};           // the app's own if empty
    std::optional<std::string> language{};         // the active one if empty
    bool forUnlock = false;                        // no gate reads it
    bool unionPhases = false;                      // passed on to GetConfigEventInfo by event gates
};

/// Whether the condition holds. Operands that can't change the result aren't evaluated. Throws when the gate can't be
/// decided.
namespace GateGeneratedHandlers {
bool HandleGate(const Gate&, const GateContext&);
}

namespace GateHandlers {
bool HandleGate(const ClientVersionGate&, const GateContext&);
bool HandleGate(const DisabledGate&, const GateContext&);
bool HandleGate(const EventGate&, const GateContext&);
bool HandleGate(const LanguageGate&, const GateContext&);
bool HandleGate(const NoOpGate&, const GateContext&);
bool HandleGate(const OperatorGate&, const GateContext&);
bool HandleGate(const RegionGate&, const GateContext&);
bool HandleGate(const RegionDefinitionGate&, const GateContext&);
bool HandleGate(const TestBucketGate&, const GateContext&);
} // namespace GateHandlers

} // namespace VEXA::Config
