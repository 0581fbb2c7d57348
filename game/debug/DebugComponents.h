// Components that a developer may put into a scene. The game itself uses none of them.
#pragma once

#include "app/core/BaseManager.h"
#include "runtime/controls/Button.h"
#include "runtime/device/HostRecords.h"

namespace Quarrow::Vexa {

/// Empty hooks for a developer who looks for a fault.
class DebugInputInterface : public Component {
public:
    bool DravixBoard = false;

    static void Fields(FieldList& f) { f("DravixBoard", &DebugInputInterface::DravixBoard); }

    void UpdateBoard() {}

private:
    void Update() override {}
};

class DebugManager : public BaseManager<> {};

/// Fills a container with buttons to feel the device's vibrations: its plain one, then each kind of haptic.
class TestVibration : public Component {
public:
    static void Fields(FieldList& f);

private:
    void OnCreate() override;
    void AddButton(std::string_view name, Haptic haptic);

    Ref<Button> buttonTemplate;
    Ref<SceneObject> container;
};

} // namespace Quarrow::Vexa
