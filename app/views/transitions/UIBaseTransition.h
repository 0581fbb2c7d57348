// The base of the components that bring a view in and out.
#pragma once

#include "app/views/IView.h"
#include "runtime/scene/Component.h"

#include <optional>

namespace Quarrow::Vexa {

struct TransitionOverrideSettings {
    /// The seconds that GetTransitionTime tells. The transition itself plays at its own length.
    float animationLenght = 0;
};

class UIBaseTransition : public Component {
public:
    using Override = std::optional<TransitionOverrideSettings>;

    virtual void Initialize() = 0;
    /// The completion replaces one that is still pending, which then never runs.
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
