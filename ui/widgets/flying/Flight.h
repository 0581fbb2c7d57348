// What flying widgets and their spawners have in common.
#pragma once

#include "app/core/AppManager.h"
#include "app/pools/VexaPoolManager.h"
#include "runtime/core/Random.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

/// Calls `pose` once a frame with the elapsed seconds, until so many have passed, and then `onLanded`.
Routine Fly(float seconds, std::function<void(float elapsed)> pose, Action onLanded);

/// Owns the widgets that fly over its rect. Each returns to its pool when it lands.
template <class Widget>
class FlyingWidgetSpawner : public Component {
public:
    /// Ends all flights.
    void TearDown() {
        for (const Ref<Widget>& widget : std::exchange(activeWidgets, {})) {
            widget->StopAnimation();
            App().PoolManager()->Push(widget);
        }
    }

protected:
    /// The flights are measured from the lower left corner.
    void OnCreate() override { Object().SetPivot({0, 0}); }
    /// The flights have ended with the object's deactivation, wherever the widgets were.
    void OnEnable() override { TearDown(); }

    /// The widget may land within its first step, so it must be listed before its flight starts.
    Ref<Widget> Take(const Ref<Widget>& original) {
        return activeWidgets.emplace_back(App().PoolManager()->Get(original));
    }
    void RemoveWidget(Widget& widget) {
        std::erase(activeWidgets, Ref(widget));
        App().PoolManager()->Push(widget);
    }

private:
    std::vector<Ref<Widget>> activeWidgets;
};

} // namespace Quarrow::Vexa
