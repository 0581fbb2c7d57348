// The part of a view that transitions and the screen manager's listeners use.
#pragma once

#include "app/Names.h"

#include <string>

namespace Quarrow::Runtime {
class SceneObject;
}

namespace Quarrow::Vexa {

/// The layers of the canvas, from the back to the front.
enum class ViewLayer { Screen, Overlay, Popup, Alert };
enum class ViewState { Active, Inactive, OnTransition };
enum class TransitionType { In, Out };

class IView {
public:
    virtual void PlayTransition(TransitionType type, Action completion) = 0;
    virtual SceneObject& ViewObject() const = 0;

    virtual void ShowStart() = 0;
    virtual void ShowEnd() = 0;
    virtual void HideStart() = 0;
    virtual void HideEnd() = 0;

    virtual ViewState State() const = 0;
    virtual ViewLayer Layer() const = 0;
    virtual void SetLayer(ViewLayer value) = 0;
    virtual const std::string& AnalyticsId() const = 0;

protected:
    ~IView() = default;
};

} // namespace Quarrow::Vexa
