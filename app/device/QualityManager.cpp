/*
 * Takes the screen's size once at creation and shrinks the picture from it. The high-resolution
 * setting runs apart from that: a change of it is flagged and written to the preferences.
 */
#include "app/device/QualityManager.h"

#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Host.h"
#include "runtime/device/Preferences.h"
#include "runtime/format/Format.h"
#include "runtime/scene/FieldList.h"
#include "runtime/window/Window.h"

#include <cmath>

namespace Quarrow::Vexa {

namespace {
const Registered<QualityManager> registeredQualityManager;
}

void QualityManager::Fields(FieldList& f) {
    f("allowDOF", &QualityManager::allowDOF)("renderTextureHack", &QualityManager::renderTextureHack);
    f("combatAmbientFX", &QualityManager::combatAmbientFX);
    f("sceneTransitionUnloadAssetThreshold", &QualityManager::sceneTransitionUnloadAssetThreshold);
}

void QualityManager::OnCreate() {
    // Must be read before the first resize, so that every later adjustment starts from the real
    // screen and not from a picture that is already reduced.
    physicalScreenX = Screen::Width();
    physicalScreenY = Screen::Height();
    const DeviceFacts& device = Host::Current().Facts();
    Log::Info(Format("QualityManager identifier 'device: {0} os: {1} graphics: {2} graphics-version: {3} memory: {4}'",
                     device.model, device.system, device.graphicsName, device.graphicsVersion, device.memoryMegabytes));
    AdjustScreenResolution();
}

void QualityManager::SetHighResolution(bool value) {
    if (std::exchange(highResolution, value) == value)
        return;
    pendingAdjustScreenResolution = true;
    Preferences::SetInt(HIGH_RESOLUTION_KEY, value);
}

void QualityManager::AdjustScreenResolution() {
    // A screen 720 pixels wide gives 720 / 6 + 360 = 480. From 1080 on, the limit of 540 holds.
    const int width = std::min(physicalScreenX / 6 + 360, 540);
    // For a screen of 1080x2400 the height becomes 540 / 1080 * 2400 = 1200.
    const Vector2 size(width, std::nearbyint(float(width) / float(physicalScreenX) * float(physicalScreenY)));
    Window::Exists() ? Window::Current().SetResolution(size) : Screen::Current().Resize(size);
    Log::Info(Format("QualityManager: reduced screen resolution to {0}x{1}", width, int(size.y)));
}

} // namespace Quarrow::Vexa
