// The base of touch controls: their gestures, the track of the finger, and the samples that lead to the next input.
#pragma once

#include "game/input/GestureEvents.h"
#include "game/input/GestureState.h"
#include "protocol/dravixgesture.h"
#include "runtime/scene/Component.h"

#include <span>

namespace Quarrow::Vexa {

class BaseGestureControl : public Component, public GestureEvents {
public:
    static void Fields(FieldList& f);
    /// The key of its templates in the configuration.
    const std::string& ControlName() const { return controlName; }

    virtual void Setup(std::span<const Config::GestureControlTemplate> gestureControlTemplates,
                       Engine::DravixEngine& engine, Ref<MatrixView> view, Ref<Theme::DravixTheme> theme) = 0;
    virtual void Disable() = 0;
    virtual void UpdateControl() = 0;
    /// Called before the frame is drawn, also while gestures are switched off.
    virtual void UpdateGUI() {}
    void TearDown() { DropSubscribers(); }

    /// Raises OnDravixEvent for an input that the engine has accepted, with the samples since the last one.
    void DravixEventHandler(const Engine::DravixEvent& dravixEvent);
    void CreateNewMetadata();

    void CallRotateLeft() { OnRotateLeft(); }
    void CallRotateRight() { OnRotateRight(); }
    void CallHardDrop() { OnHardDrop(); }
    void CallHold() { OnHold(); }
    void CallMoveToColumn(int column) { OnMoveToColumn(column); }
    // These begin a new record of samples, even if the engine refuses the input.
    void CallMoveLeft() { CallAndBeginAnew(OnMoveLeft); }
    void CallMoveRight() { CallAndBeginAnew(OnMoveRight); }
    void CallSoftDropStart() { CallAndBeginAnew(OnSoftDropStart); }
    void CallSoftDropEnd() { CallAndBeginAnew(OnSoftDropEnd); }

protected:
    GestureState state;
    GestureMetadata currentMetadata;

private:
    void CallAndBeginAnew(const Event<>& gesture);

    std::string controlName;
};

} // namespace Quarrow::Vexa
