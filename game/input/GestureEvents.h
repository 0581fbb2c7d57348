// The events by which a gesture control tells what the player wants, and the types that it is set up with.
#pragma once

#include "app/Names.h"
#include "protocol/Values.h"
#include "runtime/core/Math.h"

namespace VEXA {
namespace Config {
struct GestureControlTemplate;
}
namespace DravixGesture {
struct GestureMetadata;
}
} // namespace VEXA

namespace Quarrow::Vexa {

class MatrixView;
namespace Engine {
class DravixEngine;
struct DravixEvent;
} // namespace Engine
namespace Theme {
class DravixTheme;
}

using VEXA::DravixGesture::GestureMetadata;
/// The configuration's variants of each control, by the control's name.
using GestureControlTemplates = VEXA::Map<std::string, std::vector<Config::GestureControlTemplate>>;
/// An input that the engine has accepted, and the touch that led to it. Both references are valid during the call only.
using AppliedInputEvent = Event<const Engine::DravixEvent&, const GestureMetadata&>;

class GestureEvents {
public:
    AppliedInputEvent OnDravixEvent;
    Event<> OnRotateLeft, OnRotateRight, OnHardDrop, OnMoveLeft, OnMoveRight, OnSoftDropStart, OnSoftDropEnd, OnHold;
    Event<int> OnMoveToColumn;
    Event<> OnSingleBoardView, OnMultiBoardView;
    Event<Vector3> OnMultiBoardDrag;

protected:
    void DropSubscribers();
};

} // namespace Quarrow::Vexa
