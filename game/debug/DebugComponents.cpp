/*
 * Registers the debugging components and builds the vibration panel. At creation it copies one
 * button template four times into the container, and each copy triggers its own haptic when
 * clicked.
 */
#include "game/debug/DebugComponents.h"

#include "runtime/device/Host.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

const Registered<DebugInputInterface> registeredDebugInputInterface;
const Registered<DebugManager> registeredDebugManager;
const Registered<TestVibration> registeredTestVibration;

void TestVibration::Fields(FieldList& f) {
    f("buttonTemplate", &TestVibration::buttonTemplate)("container", &TestVibration::container);
}

void TestVibration::OnCreate() {
    AddButton(AppIdentity::platform, Haptic::HeavyImpact); // the host has no plainer vibration than its strongest
    AddButton("LightImpact", Haptic::LightImpact);
    AddButton("MediumImpact", Haptic::MediumImpact);
    AddButton("HeavyImpact", Haptic::HeavyImpact);
}

void TestVibration::AddButton(std::string_view name, Haptic haptic) {
    const Ref<Button> button = Instantiate(buttonTemplate, container);
    button->Object().SetName(std::string(name));
    // The template may be inactive in the scene, so the copy is switched on explicitly.
    button->Object().SetActive(true);
    // The template needs a Text on itself or below it, as the result isn't checked.
    button->Object().GetComponentInChildren<Text>()->SetContent(name);
    // Captures the haptic by value, because the handler outlives this call.
    button->OnClick.Add([haptic] { Host::Current().Vibrate(haptic); });
}

} // namespace Quarrow::Vexa
