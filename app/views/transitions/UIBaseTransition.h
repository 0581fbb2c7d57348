// Decides how long the object that it is on takes to come and to go.
#pragma once

#include "app/views/IView.h"
#include "runtime/scene/Component.h"

#include <optional>

namespace Quarrow::Vexa {

struct TransitionOverrideSettings {
    /// In seconds. It changes what GetTransitionTime tells, not how the transition plays.
    float animationLenght = 0;
};

class UIBaseTransition : public Component {
public:
    using Override = std::optional<TransitionOverrideSettings>;

    virtual void Initialize() = 0;
    /// The completion takes the place of one that is pending, which then never runs.
    virtual void PlayTransition(TransitionType, Action completion, Override = {}) { onFinish = std::move(completion); }
    virtual float GetTransitionTime(TransitionType) const { return 0; }

protected:
    friend class UIView;

    void TransitionFinish() {
        if (const Action completion = std::exchange(onFinish, {}))
            completion();
    }

private:
    Action onFinish;
};

} // namespace Quarrow::Vexa
