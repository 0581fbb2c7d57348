/*
 * Reads the states, transitions and conditions of a machine and links them. Fields takes them as
 * written, with names; Finish must follow, to turn the names into indices and to give each state
 * its list of exits. An Animator takes the first exit that fits, so the order in which Finish adds
 * them is their priority.
 */
#include "runtime/motion/StateMachine.h"

#include <algorithm>

namespace Quarrow::Runtime {

StateMachine::Condition StateMachine::Condition::Parse(std::string_view text) {
    if (text.starts_with('!'))
        return {std::string(Trim(text.substr(1))), Test::Equal, 0};
    const std::size_t sign = text.find_first_of("=!><");
    // A name alone means "not 0", and one after "!" means "0", which suits bools and triggers.
    if (sign == text.npos)
        return {std::string(text), Test::Unequal, 0};
    // In "count != 3" the sign runs from 6 to 8, and the rest is the number. The limit keeps
    // substr within the text if nothing follows the sign.
    const std::size_t number = std::min(text.find_first_not_of("=!><", sign), text.size());
    return {std::string(Trim(text.substr(0, sign))), Test(ParseChoice(text.substr(sign, number - sign), "= != > <")),
            ParseNumber<int>(Trim(text.substr(number)))};
}

bool StateMachine::Condition::Holds(int value) const {
    // The order here has to match that of Test and of the choices in Parse.
    return std::array{value == operand, value != operand, value > operand, operand > value}[std::size_t(test)];
}

void StateMachine::Transition::Fields(FieldList& f) {
    f("from", &Transition::from)("to", &Transition::to)("when", &Transition::when)("after", &Transition::after);
}

void StateMachine::State::Fields(FieldList& f) {
    f("name", &State::name)("clip", &State::clip)("speed", &State::speed)("then", &State::then);
}

void StateMachine::Fields(FieldList& f) {
    f("state", &StateMachine::states)("transition", &StateMachine::transitions);
}

void StateMachine::Finish() {
    // Animator::OnEnable enters the first state without looking whether there is one.
    if (states.empty())
        throw Exception("a state machine needs a state");
    // `then` becomes a transition after one lap. It is added behind the written ones, which
    // therefore go first when both fit.
    for (const State& state : states)
        if (!state.then.empty())
            transitions.push_back({.from = {state.name}, .to = state.then, .when = {}, .after = 1});

    for (Transition& transition : transitions) {
        transition.target = IndexOf(transition.to);
        for (Condition& condition : transition.when) {
            // An unknown name gives the size of the list, which is just the index it has once it
            // is added.
            condition.parameter = std::size_t(std::ranges::find(parameters, condition.name) - parameters.begin());
            if (condition.parameter == parameters.size())
                parameters.push_back(condition.name);
        }
        // Target and parameters are filled in by now, as Animator reads them from the exits.
        for (const std::string& name : transition.from)
            states[IndexOf(name)].exits.push_back(transition);
        if (transition.from.empty())
            for (State& state : states)
                state.exits.push_back(transition);
    }
}

std::size_t StateMachine::IndexOf(std::string_view state) const {
    // If two states share a name, the first one counts.
    const auto found = std::ranges::find(states, state, &State::name);
    if (found == states.end())
        throw Exception("There is no state \"" + std::string(state) + "\"");
    return std::size_t(found - states.begin());
}

} // namespace Quarrow::Runtime
