/*
 * Runs a label from a first number to a result by a tween. Prepare must come before Count, since
 * it supplies the target and the function that makes a text of a number. Each step writes a number
 * and may play a tick; the end writes the target and plays the clip.
 */
#include "ui/widgets/CountUp.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/motion/AnimationPlayer.h"

namespace Quarrow::Vexa {

namespace {
const Registered<CountUp> registeredCountUp;
}

void CountUp::Fields(FieldList& f) {
    f("label", &CountUp::label)("seconds", &CountUp::seconds)("from", &CountUp::from)("ticks", &CountUp::ticks);
    f("tickSound", &CountUp::tickSound)("endSound", &CountUp::endSound)("pop", &CountUp::pop);
    f.Operation("Count", &CountUp::Count);
}

void CountUp::Show(const Ref<Text>& label, std::int64_t result, const TextOfNumber& textOf) {
    if (const Ref<CountUp> counter = label->Object().GetComponent<CountUp>())
        counter->Prepare(result, textOf);
    else
        label->SetContent(textOf(result));
}

void CountUp::Prepare(std::int64_t result, TextOfNumber newTextOf) {
    // A count that is still running would overwrite the first number.
    counting.Cancel();
    target = result;
    textOf = std::move(newTextOf);
    Write(from);
}

void CountUp::Count() {
    ticked = 0;
    counting = Tween::Progress(seconds, [this](float share) { Step(share); });
    counting.Eased(Ease::CubicOut).Keyed(*this).Then([this] { Finish(); });
}

void CountUp::Step(float share) {
    const auto way = double(target) - double(from);
    // The last step takes the target itself, so the rounding of doubles can't falsify a large
    // result.
    const std::int64_t number = share < 1 ? from + std::int64_t(way * share) : target;
    if (number == shown)
        return;
    Write(number);
    const auto due = int(share * float(ticks));
    // With 12 ticks, a share of 0.25 makes 3 due. A step that passes several ticks plays one
    // sound, and at a share of 1 there is none, since Finish follows.
    if (std::exchange(ticked, due) < due && due < ticks)
        App().Audio()->PlaySound(tickSound);
}

void CountUp::Finish() {
    Write(target);
    if (!endSound.empty())
        App().Audio()->PlaySound(endSound);
    Object().GetOrAddComponent<AnimationPlayer>()->PlayClip(pop);
}

void CountUp::Write(std::int64_t number) {
    shown = number;
    label->SetContent(textOf(number));
}

} // namespace Quarrow::Vexa
