/*
 * Turns changes of a component's switch, its object's state and its end into hook calls.
 * SetEnabled and End both lead to CatchUp, which compares `running` with the state that is due,
 * and RunHook keeps exceptions from reaching the caller.
 */
#include "runtime/scene/Component.h"

#include "runtime/core/Log.h"
#include "runtime/scene/Scene.h"

namespace Quarrow::Runtime {

const std::string& Component::TypeName() const {
    return type->Name();
}

void Component::SetEnabled(bool value) {
    enabled = value;
    if (created)
        CatchUp();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return Routines::Current().Start(*this, std::move(routine));
}

void Component::StopRoutines() {
    if (!routines.empty())
        Routines::Current().StopAllOf(*this);
}

void Component::Remove() {
    Scene::Current().removed.emplace_back(this);
}

template <class... Args>
void Component::RunHook(const char* hookName, void (Component::*hook)(Args...), Args... args) {
    try {
        (this->*hook)(args...);
    } catch (...) {
        Log::Caught(TypeName() + "::" + hookName + " of " + object->Path());
    }
}
// The template's body is visible only here, so each hook signature that other source files use
// needs its own instantiation.
template void Component::RunHook(const char*, void (Component::*)());
template void Component::RunHook(const char*, void (Component::*)(bool), bool);

void Component::NotifyAnimated() {
    if (running)
        RunHook("OnAnimated", &Component::OnAnimated);
}

// Any hook may switch the component or its object again, so the state is looked at anew after each.
void Component::CatchUp() {
    if (!created && object->IsActive() && !ended) {
        // Set before the hook runs, so that a SetEnabled inside OnCreate can't create twice or
        // enable the component too early.
        created = creating = true;
        RunHook("OnCreate", &Component::OnCreate);
        creating = false;
    }
    if (creating || running == (enabled && object->IsActive() && !ended))
        return;
    running = !running;
    if (running) {
        Scene::Current().Enlist(*this);
        RunHook("OnEnable", &Component::OnEnable);
    } else {
        Scene::Current().Dismiss(*this);
        RunHook("OnDisable", &Component::OnDisable);
    }
}

void Component::End() {
    // `ended` is set first: it makes repeated calls harmless and makes CatchUp disable the
    // component even on an active object.
    if (std::exchange(ended, true))
        return;
    StopRoutines();
    CatchUp();
    if (created)
        RunHook("OnDestroy", &Component::OnDestroy);
}

} // namespace Quarrow::Runtime
