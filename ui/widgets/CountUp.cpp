#include "ui/widgets/CountUp.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/motion/AnimationPlayer.h"

namespace Quarrow::Vexa {

namespace {
const Registered<CountUp> registeredCountUp;
}

void CountUp::Fields(FieldList& f) {
    f("label", &CountUp::label)("seconds", &CountUp::seconds)("ticks", &CountUp::ticks)("pop", &CountUp::pop);
    f("tickSound", &CountUp::tickSound)("endSound", &CountUp::endSound).Operation("Count", &CountUp::Count);
}

void CountUp::Show(const Ref<Text>& label, std::int64_t result, const TextOfNumber& textOf) {
    if (const Ref<CountUp> counter = label->Object().GetComponent<CountUp>())
        counter->Prepare(result, textOf);
    else
        label->SetContent(textOf(result));
}

void CountUp::Prepare(std::int64_t result, TextOfNumber newTextOf) {
    counting.Cancel();
    target = result;
    textOf = std::move(newTextOf);
    Write(0);
}

void CountUp::Count() {
    ticked = 0;
    counting = Tween::Progress(seconds, [this](float share) { Step(share); });
    counting.Eased(Ease::CubicOut).Keyed(*this).Then([this] { Finish(); });
}

void CountUp::Step(float share) {
    const std::int64_t number = share < 1 ? std::int64_t(double(target) * share) : target;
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

void CountUp::Write(std::int64_t number) {
    shown = number;
    label->SetContent(textOf(number));
}

} // namespace Quarrow::Vexa
