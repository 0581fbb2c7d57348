#include "ui/widgets/CountUp.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/format/Format.h"
#include "runtime/motion/AnimationPlayer.h"

namespace Quarrow::Vexa {

namespace {
const Registered<CountUp> registeredCountUp;
}

void CountUp::Fields(FieldList& f) {
    f("label", &CountUp::label)("seconds", &CountUp::seconds)("ticks", &CountUp::ticks)("pop", &CountUp::pop);
    f("tickSound", &CountUp::tickSound)("endSound", &CountUp::endSound).Operation("Count", &CountUp::Count);
}

void CountUp::Prepare(int result, std::string numberFormat) {
    counting.Cancel();
    target = result;
    format = std::move(numberFormat);
    Write(0);
}

void CountUp::Count() {
    ticked = 0;
    counting = Tween::Progress(seconds, [this](float share) { Step(share); });
    counting.Eased(Ease::CubicOut).Keyed(*this).Then([this] { Finish(); });
}

void CountUp::Step(float share) {
    const auto number = int(double(target) * share);
    if (number == shown)
        return;
    Write(number);
    const auto due = int(share * float(ticks));
    if (std::exchange(ticked, due) < due && due < ticks)
        App().Audio()->PlaySound(tickSound);
}

void CountUp::Finish() {
    Write(target);
    App().Audio()->PlaySound(endSound);
    Object().GetOrAddComponent<AnimationPlayer>()->PlayClip(pop);
}

void CountUp::Write(int number) {
    shown = number;
    label->SetContent(Format(format, number));
}

} // namespace Quarrow::Vexa
