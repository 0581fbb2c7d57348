// Plays clips as a state machine says, steered by named parameters. See StateMachine.h.
//
//     <Animator machine="animations/alert"/>
#pragma once

#include "runtime/motion/Animation.h"
#include "runtime/motion/StateMachine.h"

namespace Quarrow::Runtime {

/// Takes at most one transition a frame, in the animation step: a parameter that is set before it shows in that frame.
/// Hiding the object forgets state and parameters, so it is shown in its first state again. A trigger that is set while
/// it is hidden counts only if it is shown in the same frame.
///
/// Operations: SetTrigger(name), Toggle(name of a bool), Play(state).
class Animator : public Animation {
public:
    /// Not to be changed once it runs.
    std::shared_ptr<const StateMachine> machine;

    static void Fields(FieldList& f);

    // A name that the machine doesn't use is ignored, and reads as 0.
    /// It stays set until a transition uses it.
    void SetTrigger(std::string_view name) { Set(name, 1, true); }
    void ResetTrigger(std::string_view name) { Set(name, 0, true); }
    void SetBool(std::string_view name, bool value) { Set(name, value, false); }
    void SetInt(std::string_view name, int value) { Set(name, value, false); }
    bool GetBool(std::string_view name) const { return GetInt(name) != 0; }
    int GetInt(std::string_view name) const;

    /// Enters a state at once, from its start. Throws when there is none of this name.
    void Play(std::string_view stateName);
    /// Empty while it is hidden.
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
    bool entered = false; // and the behaviours don't know yet
};

/// The base of components that act while the Animator of their object is in certain states. They are told in the
/// animation step, and may steer the animator.
class StateBehaviour : public Component {
public:
    /// The field "state". None stands for all.
    std::vector<std::string> states;

    static void Fields(FieldList& f);

    virtual void OnStateEnter(Animator&) {}
    /// In each frame after that of the entry.
    virtual void OnStateUpdate(Animator&) {}
    /// Not when the object is hidden.
    virtual void OnStateExit(Animator&) {}
};

} // namespace Quarrow::Runtime
