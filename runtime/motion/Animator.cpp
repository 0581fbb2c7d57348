/*
 * Runs a state machine on the object. Each animation step tells the behaviours of a newly entered
 * state, advances its clip, takes the first exit that fits and tells of that change too. Play,
 * Take and OnEnable all lead to Enter, which starts the clip at once but leaves the hooks to
 * TellOfChange, by way of `entered`. Parameters are kept under the indices that the machine gave
 * to their names.
 */
#include "runtime/motion/Animator.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/motion/Playback.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

const Registered<Animator> registeredAnimator;

void Tell(Animator& animator, const StateMachine::State* state, void (StateBehaviour::*hook)(Animator&)) {
    if (!state)
        return;
    // IsRunning is asked just before each call, as the hook of an earlier behaviour may have
    // changed it.
    for (const Ref<StateBehaviour>& behaviour : animator.Object().GetComponents<StateBehaviour>())
        if (behaviour->IsRunning() && (behaviour->states.empty() || std::ranges::count(behaviour->states, state->name)))
            Guarded("A state behaviour", [&] { (*behaviour.*hook)(animator); });
}

} // namespace

void Animator::Fields(FieldList& f) {
    Animation::Fields(f);
    f("machine", &Animator::machine).Operation("Play", &Animator::PlayNamed);
    f.Operation("SetTrigger", &Animator::SetTriggerNamed).Operation("Toggle", &Animator::ToggleNamed);
}

const StateMachine& Animator::Machine() const {
    if (!machine)
        throw Exception("The animator of \"" + Object().Path() + "\" has no machine");
    return *machine;
}

std::size_t Animator::IndexOf(std::string_view parameter) const {
    // An unknown name gives the size of the machine's list, which Set and GetInt take as "not
    // used".
    return std::size_t(std::ranges::find(Machine().parameters, parameter) - Machine().parameters.begin());
}

void Animator::Set(std::string_view name, int value, bool isTrigger) {
    // Parameters may be set before OnEnable ran. Resizing keeps the values that are already there.
    parameters.resize(Machine().parameters.size());
    if (const std::size_t index = IndexOf(name); index < parameters.size())
        parameters[index] = {value, isTrigger, Time::FrameCount()};
}

int Animator::GetInt(std::string_view name) const {
    const std::size_t index = IndexOf(name);
    return index < parameters.size() ? parameters[index].value : 0;
}

void Animator::Play(std::string_view stateName) {
    Enter(Machine().states[Machine().IndexOf(stateName)]);
}

void Animator::Enter(const StateMachine::State& next) {
    state = &next;
    entered = true;
    Start(next.clip);
}

void Animator::OnEnable() {
    parameters.resize(Machine().parameters.size());
    // Drops triggers left from an earlier frame while the object was hidden; bools and numbers
    // stay.
    for (Parameter& parameter : parameters)
        if (parameter.isTrigger && parameter.setInFrame != Time::FrameCount())
            parameter.value = 0;
    Animation::OnEnable();
    // A state that Play entered beforehand is kept. `machine` can't be null here, since Machine()
    // above would have thrown.
    if (!state)
        Enter(machine->states.front());
}

void Animator::OnDisable() {
    // A pool hides its new objects before they ever ran: what their creation set is still to come.
    if (toldState)
        std::ranges::fill(parameters, Parameter());
    // Animate takes a null `state` as the sign that a hook or an event hid the object.
    state = toldState = nullptr;
}

void Animator::Animate() {
    // A state that was entered since the last step gets its OnStateEnter here, and no update in
    // the same frame.
    if (!TellOfChange())
        Tell(*this, state, &StateBehaviour::OnStateUpdate);
    if (!state)
        return;
    const double lapsBefore = Current()->Laps();
    Advance(state->speed);
    if (!state) // an event hid the object
        return;

    const auto exit = std::ranges::find_if(state->exits, [&](const auto& each) { return Fits(each, lapsBefore); });
    // If a hook or an event has just called Play, that state stands. `lapsBefore` may also belong
    // to the clip before it.
    if (exit != state->exits.end() && !entered)
        Take(*exit);
    TellOfChange();
}

bool Animator::Fits(const StateMachine::Transition& transition, double lapsBefore) const {
    bool triggered = false;
    for (const StateMachine::Condition& condition : transition.when) {
        const Parameter& parameter = parameters[condition.parameter];
        if (!condition.Holds(parameter.value))
            return false;
        triggered |= parameter.isTrigger && parameter.value;
    }
    // Otherwise a transition from any state, whose bool stays true, would enter its own target
    // again in each frame.
    if (transition.from.empty() && &machine->states[transition.target] == state && !triggered)
        return false;
    if (!transition.after)
        return true;

    const double past = Current()->Laps() - *transition.after;
    const bool loops = state->clip && state->clip->Loops();
    // On a looping clip this fits only in the frame that passes the point within a lap. With
    // `after` at .25, going from 1.2 to 1.3 laps gives floor(1.05) = 1 against floor(.95) = 0,
    // which fits; from 1.3 to 1.4 both are 1. Without a loop it fits from that point on.
    return past >= 0 && (!loops || std::floor(past) > std::floor(lapsBefore - *transition.after));
}

void Animator::Take(const StateMachine::Transition& transition) {
    // Uses up only the triggers that this transition names. Others stay set for a later one.
    for (const StateMachine::Condition& condition : transition.when)
        if (Parameter& parameter = parameters[condition.parameter]; parameter.isTrigger)
            parameter.value = 0;
    Enter(machine->states[transition.target]);
    Advance(); // by no time: for the events at its start
}

bool Animator::TellOfChange() {
    // Cleared before the hooks run, so that a hook that calls Play sets it again and the next
    // TellOfChange reports that state.
    if (!std::exchange(entered, false))
        return false;
    // A copy, because the exit hooks may change `state`.
    const StateMachine::State* next = state;
    Tell(*this, std::exchange(toldState, next), &StateBehaviour::OnStateExit);
    Tell(*this, next, &StateBehaviour::OnStateEnter);
    return true;
}

void StateBehaviour::Fields(FieldList& f) {
    f("state", &StateBehaviour::states);
}

} // namespace Quarrow::Runtime
