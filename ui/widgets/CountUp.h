// A result that counts up from 0 with ticks, and pops when it is reached. A clip gives the start:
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
    /// Also the operation Count.
    static void Fields(FieldList& f);

    /// Shows 0 until the count starts. The format has the place {0}.
    void Prepare(int result, std::string numberFormat);
    void Count();

private:
    void OnDisable() override { counting.Cancel(); }
    void Step(float share);
    void Finish();
    void Write(int number);

    Ref<Text> label;
    float seconds = 0.7f;
    /// Spread evenly over the numbers, so they slow down with the count.
    int ticks = 12;
    std::string tickSound, endSound;
    std::shared_ptr<const AnimationClip> pop;

    std::string format = "{0}";
    int target = 0, shown = 0, ticked = 0;
    Tween counting;
};

} // namespace Quarrow::Vexa
