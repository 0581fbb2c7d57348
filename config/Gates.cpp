/*
 * Evaluates a tree of conditions by recursion. GateGeneratedHandlers::HandleGate picks the
 * overload for the kind of gate in the variant, and the overload for OperatorGate calls back into
 * it for the operands. The same GateContext is passed down unchanged to all of them. A gate that
 * can't be decided throws instead of returning false, because NOT would turn that false into true.
 */
#include "config/Gates.h"

#include "base/Exception.h"
#include "config/EventWindows.h"

#include <algorithm>
#include <type_traits>

namespace VEXA::Config {

using Quarrow::Exception;

bool GateGeneratedHandlers::HandleGate(const Gate& gate, const GateContext& context) {
    // std::visit compiles this for every kind of gate, so a new kind needs an overload in
    // GateHandlers that is declared before this point.
    const auto handle = [&]<class Member>(const Member& member) -> bool {
        if constexpr (std::is_same_v<Member, std::monostate>)
            throw Exception("empty or too-new gate: " + gate.ToString());
        else
            return GateHandlers::HandleGate(member, context);
    };
    return std::visit(handle, gate.member);
}

namespace {

bool Contains(const List<std::string>& texts, const std::string& text) {
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

const VEXA::Profile::Player& PlayerOf(const GateContext& context) {
    if (!context.player)
        throw Exception("A gate for regions or test buckets can't be decided without a player.");
    return *context.player;
}

} // namespace

namespace GateHandlers {

bool HandleGate(const ClientVersionGate& gate, const GateContext& context) {
    // The bound lt is exclusive and gte inclusive: from 2.0 to 3.0, version 2.0 passes and 3.0
    // doesn't. An absent bound sets no limit.
    const Version version = context.appVersion ? *context.appVersion : Version::Parse(context.ownVersion);
    return (gate.lt.IsAbsent() || version < Version::Parse(gate.lt))
           && (gate.gte.IsAbsent() || version >= Version::Parse(gate.gte));
}

bool HandleGate(const DisabledGate&, const GateContext&) {
    return false;
}

bool HandleGate(const EventGate& gate, const GateContext& context) {
    // Only the existence of a window counts. unionPhases changes its extent, but not whether there
    // is one.
    return GetConfigEventInfo(context.config, context.time, gate.id, gate.phases, context.unionPhases).has_value();
}

bool HandleGate(const LanguageGate& gate, const GateContext& context) {
    return Contains(gate.lang, context.language.value_or(context.activeLanguage));
}

bool HandleGate(const NoOpGate&, const GateContext&) {
    return true;
}

bool HandleGate(const OperatorGate& gate, const GateContext& context) {
    const auto holds = [&](const Gate& operand) { return GateGeneratedHandlers::HandleGate(operand, context); };
    const auto holdsAt = [&](std::size_t position) {
        if (position >= gate.gates.size())
            throw Exception("The gate operator " + NameOf(gate.op) + " has no gate " + std::to_string(position + 1)
                            + ".");
        return holds(gate.gates[position]);
    };
    // Without operands, AND holds and OR doesn't. NOT ignores gates after the first.
    switch (gate.op) {
    case GateOp::AND:
        return std::all_of(gate.gates.begin(), gate.gates.end(), holds);
    case GateOp::OR:
        return std::any_of(gate.gates.begin(), gate.gates.end(), holds);
    case GateOp::NOT:
        return !holdsAt(0);
    case GateOp::IF:
        if (holdsAt(0))
            return holdsAt(1);
        // With two gates, a false condition makes the whole IF hold, as in a logical implication.
        return gate.gates.size() != 3 || holdsAt(2); // there is an alternative only among exactly three gates
    }
    throw Exception("unknown gate operator: " + NameOf(gate.op));
}

bool HandleGate(const RegionGate& gate, const GateContext& context) {
    const auto& info = PlayerOf(context).zentideInfo;
    // A player without this info matches no region, while a missing player throws.
    return info && Contains(gate.regionId, info->regionId);
}

bool HandleGate(const RegionDefinitionGate& gate, const GateContext& context) {
    const auto& info = PlayerOf(context).zentideInfo;
    return info && Contains(gate.regionDefinitionId, info->regionDefinitionId);
}

bool HandleGate(const TestBucketGate& gate, const GateContext& context) {
    const auto& buckets = PlayerOf(context).testBuckets;
    // One shared bucket is enough, and an empty list never matches.
    return std::any_of(gate.id.begin(), gate.id.end(), [&](const std::string& id) { return buckets.contains(id); });
}

} // namespace GateHandlers

} // namespace VEXA::Config
