// Counts up to a result in a label, with ticks and an animation at the end. An animation clip starts the count:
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

    /// Sets the result, and shows 0 until the count starts. {0} stands for the number in the format.
    void Prepare(int result, std::string numberFormat);
    void Count();

private:
    void OnDisable() override { counting.Cancel(); }
    void Step(float share);
    void Finish();
    void Write(int number);

    Ref<Text> label;
    float seconds = 0.7f;
    /// The number of tick sounds. They are spread evenly over the numbers, so they slow down with the count.
    int ticks = 12;
    std::string tickSound, endSound;
    std::shared_ptr<const AnimationClip> pop;

    std::string format = "{0}";
    int target = 0, shown = 0, ticked = 0;
    Tween counting;
};

} // namespace Quarrow::Vexa
