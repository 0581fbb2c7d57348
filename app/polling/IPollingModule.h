// A task that the PollingManager updates once a frame, from the first session on.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

#include <string_view>

namespace Quarrow::Vexa {

/// `source` runs the module's routines.
class IPollingModule : public Trackable {
public:
    virtual ~IPollingModule() = default;

    virtual void Initialize() = 0;
    /// `scene` is the asset id of the current screen, or empty.
    virtual void Update(Component& source, std::string_view scene) = 0;
    virtual void Reset(Component& source) = 0;
    virtual void ForcePoll() = 0;
    virtual void ConfigChanged() = 0;
};

} // namespace Quarrow::Vexa
