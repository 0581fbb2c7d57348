/*
 * Weighs two dotted versions as single numbers and compares them to decide whether the children
 * are active. This happens once, when the component is created.
 */
#include "ui/widgets/VersionEnable.h"

#include "backend/AppInfo.h"
#include "runtime/scene/FieldList.h"

#include <ranges>

namespace Quarrow::Vexa {

namespace {

const Registered<VersionEnable> registeredVersionEnable;

/// Throws if one of the first three parts isn't a whole number.
std::int64_t WeighVersion(std::string_view version) {
    // The weights are 100000, 1000 and 1, so "1.4" and "1.4.0" both give 104000, and "1.4.12"
    // gives 104012. The order holds while the second part stays below 100 and the third below
    // 1000.
    std::int64_t sum = 0, weight = 100'000;
    for (const auto part : version | std::views::split('.') | std::views::take(3)) {
        sum += weight * ParseNumber<int>(std::string_view(part.begin(), part.end()));
        weight = weight == 100'000 ? 1000 : 1;
    }
    return sum;
}

bool Holds(VersionEnable::Operation operation, std::int64_t version, std::int64_t appVersion) {
    switch (operation) {
    case VersionEnable::Operation::None:
        return false;
    case VersionEnable::Operation::GreaterThan:
        return version > appVersion;
    case VersionEnable::Operation::GreaterThanEqual:
        return version >= appVersion;
    case VersionEnable::Operation::Equal:
        return version == appVersion;
    case VersionEnable::Operation::LessThanEqual:
        return version <= appVersion;
    case VersionEnable::Operation::LessThan:
        return version < appVersion;
    }
    return false;
}

} // namespace

void VersionEnable::Fields(FieldList& f) {
    f("version", &VersionEnable::version)("operation", &VersionEnable::operation);
}

void VersionEnable::OnCreate() {
    if (version.empty())
        return;
    const bool shows = Holds(operation, WeighVersion(version), WeighVersion(AppInfo::Version()));
    // Direct children are set either way, so one that is inactive in the template is switched on
    // when the comparison holds.
    for (const Ref<SceneObject>& child : Object().Children())
        child->SetActive(shows);
}

} // namespace Quarrow::Vexa
