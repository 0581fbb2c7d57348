// The base of the managers: services that the application object makes when it starts, and that a restart replaces.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// The base of all managers' settings, and the settings of a manager that needs none.
struct ManagerData {};

template <std::derived_from<ManagerData> TData = ManagerData>
class BaseManager : public Component {
public:
    /// Keeps the settings. An override calls this first.
    virtual void Initialize(const TData& settings) { data = settings; }
    /// Whether the manager has said that it is ready. Most managers never say so.
    bool Initialized() const { return initialized; }

protected:
    TData data{};
    bool initialized = false;
};

} // namespace Quarrow::Vexa
