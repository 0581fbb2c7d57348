// The states of an Animator and the transitions between them: a resource (`path`.xml), or written in place.
//
//     <StateMachine>
//       <state name="Idle"/>
//       <state name="Show" clip="animations/call" then="Idle"/>
//       <state name="Blink" speed="2"> <clip loop="true"> ... </clip> </state>
//       <transition to="Show" when="Alert"/>
//       <transition from="Idle, Show" to="Blink" when="blink, Players=2" after="1"/>
//       <transition from="Blink" to="Idle" when="!blink"/>
//     </StateMachine>
//
// The machine begins in its first state. It takes the first transition that is possible or, if there is none, the one
// to the state's `then` once its clip is over.
//
//     from    by default, any state; but from a state to itself only by a trigger
//     when    all of these must hold: "name" (a trigger or a bool), "!name", "name=2", "name!=2", "name>2", "name&lt;2"
//     after   the share of the clip that must have played; in a clip that loops, only the moment when it has counts
#pragma once

#include "runtime/motion/AnimationClip.h"

namespace Quarrow::Runtime {

struct StateMachine {
    struct Condition {
        enum class Test { Equal, Unequal, Above, Below };
        static Condition Parse(std::string_view text);
        bool Holds(int value) const;

        std::string name;
        Test test = Test::Unequal;
        int operand = 0;
        std::size_t parameter = 0;
    };

    struct Transition {
        static void Fields(FieldList& f);

        std::vector<std::string> from;
        std::string to;
        std::vector<Condition> when;
        std::optional<float> after;
        std::size_t target = 0;
    };

    struct State {
        static void Fields(FieldList& f);

        std::string name, then;
        std::shared_ptr<const AnimationClip> clip;
        float speed = 1;
        std::vector<Transition> exits;
    };

    static std::shared_ptr<StateMachine> Load(const std::string& path) { return LoadRecord<StateMachine>(path); }
    static void Fields(FieldList& f);
    void Finish();

    /// Throws if there is no such state.
    std::size_t IndexOf(std::string_view state) const;

    std::vector<State> states;
    std::vector<Transition> transitions;
    /// The names that the conditions use.
    std::vector<std::string> parameters;
};

} // namespace Quarrow::Runtime
