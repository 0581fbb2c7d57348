// Counts to a result in a label, with ticks and an animation at the end. An animation clip starts the count:
//
//     <CountUp label="#" pop="animations/pop" tickSound="tick" endSound="item"/>
//     <event at=".8" call="#Score.Count"/>
#pragma once

#include "app/Names.h"
#include "runtime/motion/AnimationClip.h"
#include "runtime/motion/Tween.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class CountUp : public Component {
public:
    static void Fields(FieldList& f);

    using TextOfNumber = std::function<std::string(std::int64_t)>;

    /// Shows the result in the label: at once, or when its CountUp counts, if it has one.
    static void Show(const Ref<Text>& label, std::int64_t result, const TextOfNumber& textOf);

    /// Sets the result, and shows the first number until the count starts.
    void Prepare(std::int64_t result, TextOfNumber textOf);
    void Count();

private:
    void OnDisable() override { counting.Cancel(); }
    void Step(float share);
    void Finish();
    void Write(std::int64_t number);

    Ref<Text> label;
    float seconds = 0.7f;
    int from = 0;
    /// The number of tick sounds. They are spread evenly over the numbers, so they slow down with the count.
    int ticks = 12;
    std::string tickSound, endSound;
    std::shared_ptr<const AnimationClip> pop;

    TextOfNumber textOf;
    std::int64_t target = 0, shown = 0;
    int ticked = 0;
    Tween counting;
};

} // namespace Quarrow::Vexa
