// Reads the gesture control and the keys once a frame during a game, and passes their events on.
//
//     App().GestureController()->SetGestureEnabled(false);
#pragma once

#include "app/core/BaseManager.h"
#include "game/input/GestureEvents.h"
#include "game/input/KeyboardControl.h"

namespace Quarrow::Vexa {

class GestureController : public BaseManager<>, public GestureEvents {
public:
    static void Fields(FieldList& f);

    void Setup(const GestureControlTemplates& gestureControlTemplates, Engine::DravixEngine& engine,
               Ref<MatrixView> view, Ref<Theme::DravixTheme> theme);
    /// Drops every subscriber. May be called from inside a gesture, and more than once.
    void TearDown();
    void SetGestureEnabled(bool enabled) { isEnabled = enabled; }

    /// This is always a SwipeGestureControl, also between games.
    const Ref<BaseGestureControl>& GestureControl() const { return swipe; }

private:
    void Update() override;
    void LateUpdate() override;
    void PassOnEventsOf(BaseGestureControl& control);

    Ref<BaseGestureControl> swipe, selectedControl;
    Ref<Engine::DravixEngine> engine;
    KeyboardControl keyboard;
    bool isEnabled = false;
};

} // namespace Quarrow::Vexa
