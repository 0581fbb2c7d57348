// A service of the application object: made at its start, and gone with a restart.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// The settings of a manager that has none, and the base of all others.
struct ManagerData {};

template <std::derived_from<ManagerData> TData = ManagerData>
class BaseManager : public Component {
public:
    /// An override calls this first.
    virtual void Initialize(const TData& settings) { data = settings; }
    /// Only for the managers that tell so.
    bool Initialized() const { return initialized; }

protected:
    TData data{};
    bool initialized = false;
};

} // namespace Quarrow::Vexa
