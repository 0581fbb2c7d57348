// Plays clips as a state machine says, controlled by named parameters. See StateMachine.h.
//
//     <Animator machine="animations/alert"/>
#pragma once

#include "runtime/motion/Animation.h"
#include "runtime/motion/StateMachine.h"

namespace Quarrow::Runtime {

/// An animator makes at most one transition in a frame, in the animation step, so a parameter that is set before that
/// takes effect in the same frame. Hiding the object resets the state and the parameters: it is shown in its first
/// state again. A trigger that is set while the object is hidden counts only if it is shown in the same frame.
///
/// Operations: SetTrigger(name), Toggle(name of a bool), Play(state).
class Animator : public Animation {
public:
    /// Must not be changed once the animator runs.
    std::shared_ptr<const StateMachine> machine;

    static void Fields(FieldList& f);

    // A parameter that the machine doesn't use is ignored, and reads as 0.
    /// The trigger stays set until a transition uses it.
    void SetTrigger(std::string_view name) { Set(name, 1, true); }
    void SetBool(std::string_view name, bool value) { Set(name, value, false); }
    void SetInt(std::string_view name, int value) { Set(name, value, false); }
    bool GetBool(std::string_view name) const { return GetInt(name) != 0; }
    int GetInt(std::string_view name) const;

    /// Enters a state at once, from its start. Throws if there is no state of this name.
    void Play(std::string_view stateName);
    /// The name of the present state, or empty while the object is hidden.
    std::string_view State() const { return state ? std::string_view(state->name) : ""; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Parameter {
        int value = 0;
        bool isTrigger = false;
        std::int64_t setInFrame = 0;
    };

    void Animate() override;
    const StateMachine& Machine() const;
    std::size_t IndexOf(std::string_view parameter) const;
    void Set(std::string_view name, int value, bool isTrigger);
    void Enter(const StateMachine::State& next);
    bool Fits(const StateMachine::Transition& transition, double lapsBefore) const;
    void Take(const StateMachine::Transition& transition);
    bool TellOfChange();

    void SetTriggerNamed(const std::string& name) { SetTrigger(name); }
    void ToggleNamed(const std::string& name) { SetBool(name, !GetBool(name)); }
    void PlayNamed(const std::string& name) { Play(name); }

    std::vector<Parameter> parameters;
    const StateMachine::State *state = nullptr, *toldState = nullptr;
    bool entered = false; // a state that the behaviours haven't been told of
};

/// The base of components that act while the Animator of their object is in certain states. Their hooks are called in
/// the animation step, and may control the animator.
class StateBehaviour : public Component {
public:
    /// The field "state". If it is empty, the component acts in every state.
    std::vector<std::string> states;

    static void Fields(FieldList& f);

    virtual void OnStateEnter(Animator&) {}
    /// Called in each frame after the one in which the state was entered.
    virtual void OnStateUpdate(Animator&) {}
    /// Not called when the object is hidden.
    virtual void OnStateExit(Animator&) {}
};

} // namespace Quarrow::Runtime
