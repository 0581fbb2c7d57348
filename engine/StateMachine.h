// A state machine whose states are told apart by the values of an enumeration.
#pragma once

#include "engine/DravixEngineException.h"
#include "engine/Enumerations.h"

#include <functional>
#include <map>
#include <string>
#include <utility>

namespace Quarrow::Vexa::Engine {

/// Changes may be nested: a state is current before its start action runs, which may change the state again.
template <class Label>
class StateMachine {
public:
    using Action = std::function<void()>;

    void AddState(Label label, Action onStart = nullptr, Action onUpdate = nullptr, Action onStop = nullptr) {
        states.insert_or_assign(label, State{label, std::move(onStart), std::move(onUpdate), std::move(onStop)});
    }

    /// Adds a state that runs another machine, from the given start state on.
    template <class SubLabel>
    void AddState(Label label, StateMachine<SubLabel>& subMachine, SubLabel subMachineStartState) {
        AddState(
            label, [&subMachine, subMachineStartState] { subMachine.ChangeState(subMachineStartState); },
            [&subMachine] { subMachine.Update(); });
    }

    void ChangeState(Label label) {
        const auto next = states.find(label);
        if (next == states.end())
            throw DravixEngineException("The state '" + NameOf(label) + "' is not registered.");
        if (currentState)
            Run(currentState->onStop);
        currentState = &next->second;
        Run(currentState->onStart);
    }

    void Update() {
        if (currentState)
            Run(currentState->onUpdate);
    }

    bool HasCurrentState() const { return currentState != nullptr; }
    /// The enumeration's first value if there is no state.
    Label CurrentState() const { return currentState ? currentState->label : Label{}; }
    std::string ToString() const { return NameOf(CurrentState()); }

private:
    struct State {
        Label label;
        Action onStart;
        Action onUpdate;
        Action onStop;
    };

    static void Run(const Action& action) {
        if (action)
            action();
    }

    std::map<Label, State> states;
    const State* currentState = nullptr;
};

} // namespace Quarrow::Vexa::Engine
