// A range of integers that includes both ends. As a field: <rankRange minValue="1" maxValue="3"/>
#pragma once

#include "app/util/MethodExtensions.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

struct IntRange {
    int minValue = 0, maxValue = 0;

    static void Fields(FieldList& f) { f("minValue", &IntRange::minValue)("maxValue", &IntRange::maxValue); }
    bool Contains(int value) const { return InRange(value, minValue, maxValue); }
};

} // namespace Quarrow::Vexa
