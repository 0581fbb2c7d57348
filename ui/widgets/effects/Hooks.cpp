/*
 * Gives templates operations to call on an object, which send a message upwards, set the drawing
 * order or switch other objects. HangTextureRef has no operation and acts when it is destroyed.
 */
#include "ui/widgets/effects/Hooks.h"

#include "runtime/core/Log.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<AnimatorEventHook, RendererLayer, ScriptEnable, HangTextureRef> registeredHooks;

void AnimatorEventHook::Fields(FieldList& f) {
    f.Operation("AnimatorEvent", &AnimatorEventHook::AnimatorEvent);
}

void AnimatorEventHook::AnimatorEvent(const std::string& param) {
    // An event without a receiver is only logged, with the object's path to find it by.
    if (!Object().SendUpwards("AnimatorEventHook", param))
        Log::Error("Nobody receives the message AnimatorEventHook of " + Object().Path());
}

void RendererLayer::Fields(FieldList& f) {
    f.Operation("SetSortingLayerID", &RendererLayer::SetSortingLayerID);
    f.Operation("SetSortingOrder", &RendererLayer::SetSortingOrder);
}

void ScriptEnable::Fields(FieldList& f) {
    f("objects", &ScriptEnable::objects);
    f.Operation("Enable", &ScriptEnable::Enable).Operation("Disable", &ScriptEnable::Disable);
}

void ScriptEnable::SetAll(bool active) const {
    // An empty entry is skipped, so the remaining objects still switch.
    for (const Ref<SceneObject>& object : objects)
        if (object)
            object->SetActive(active);
}

void HangTextureRef::Fields(FieldList& f) {
    f("textureRef", &HangTextureRef::textureRef);
}

void HangTextureRef::OnDestroy() {
    // The function does nothing; the shared pointer it captures holds the texture until the delay
    // is over.
    if (textureRef)
        Tween::Delay(1, [texture = textureRef] {});
}

} // namespace Quarrow::Vexa
