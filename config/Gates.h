// Decides the conditions that the configuration calls gates.
#pragma once

#include "base/Instant.h"
#include "config/Version.h"
#include "protocol/config.h"
#include "protocol/profile.h"

#include <optional>
#include <string>

namespace VEXA::Config {

/// What gates are decided by.
struct GateContext {
    // The program around the gates.
    const Data& config;
    Quarrow::Instant time; // of the server's clock
    std::string ownVersion;
    std::string activeLanguage;

    // What the gates are decided for.
    const VEXA::Profile::Player* player = nullptr; // needed by gates for regions and test buckets
    std::optional<Version> appVersion{};           // none: the app's own
    std::optional<std::string> language{};         // none: the active one
    bool forUnlock = false;                        // no gate reads it
    bool unionPhases = false;                      // event gates ask for the whole span of their phases
};

/// Whether the gate holds. Operands that don't matter are not looked at. Throws when the gate can't be decided.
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
