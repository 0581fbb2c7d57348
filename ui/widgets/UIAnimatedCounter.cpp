/*
 * Turns a number into a string of digits and gives each digit its own child object. MakeDigits
 * builds the row, and Show then splits it into still digits on the left and spinning ones on the
 * right. The three public methods differ in how they choose that split: at once, by a tween's
 * progress, or by the distance to a final value. EvaluateNumber reuses the existing row, so one of
 * the others has to come first.
 */
#include "ui/widgets/UIAnimatedCounter.h"

#include "app/core/VexaException.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIAnimatedCounter> registeredUIAnimatedCounter;

int LengthOf(std::int64_t number) {
    return int(std::to_string(number).size());
}

std::string DigitsOf(int number, int least) {
    if (number < 0)
        throw VexaException("A counter can't show " + std::to_string(number));
    // For example, 42 with a least length of 4 gives "0042". A number that is already longer is
    // never cut.
    return std::string(std::size_t(std::max(0, least - LengthOf(number))), '0') + std::to_string(number);
}

} // namespace

void UIAnimatedCounter::Fields(FieldList& f) {
    f("digitTemplate", &UIAnimatedCounter::digitTemplate)("numbersContainer", &UIAnimatedCounter::numbersContainer);
    f("animFunction", &UIAnimatedCounter::animFunction);
}

void UIAnimatedCounter::SetNumber(int number, int counterLength) {
    const std::string digits = DigitsOf(number, counterLength);
    MakeDigits(int(digits.size()));
    Show(digits, int(digits.size()));
}

void UIAnimatedCounter::PlayCounterAnimation(int from, int to, float seconds, Action onFinish) {
    if (from == to)
        return SetNumber(to, 0);
    // The row fits the longer of the two numbers, so counting from 120 to 95 settles on "095".
    const int count = LengthOf(std::max(from, to));
    const std::string digits = DigitsOf(to, count);
    MakeDigits(count);
    Show(digits, 0);
    // The cast rounds down: with three digits, a progress of 0.5 gives 1.5 and settles one digit.
    // The last digit settles only when the progress reaches 1.
    const auto step = [this, digits, count](float progress) { Show(digits, int(progress * float(count))); };
    counterAnim = Tween::Progress(seconds, step).Eased(animFunction).OwnedBy(*this);
    if (onFinish)
        counterAnim.Then(std::move(onFinish));
}

void UIAnimatedCounter::EvaluateNumber(int currentValue, int finalValue) {
    const int count = int(uICounterNumbers.size());
    // The subtraction is done in 64 bits, since the difference of two ints may not fit in an int.
    // In a row of four, going from 1234 to 1250 leaves 16, so two digits spin and "12" stands
    // still.
    const int spinning = currentValue == finalValue ? 0 : LengthOf(std::int64_t(finalValue) - currentValue);
    Show(DigitsOf(currentValue, count), count - spinning);
}

void UIAnimatedCounter::MakeDigits(int count) {
    // The old animation must stop before the row changes, or its next step would write its own
    // digits into the new one.
    counterAnim.Cancel();
    for (const Ref<UICounterNumber>& digit : std::exchange(uICounterNumbers, {}))
        digit->Object().Destroy();
    for (int i = 0; i < count; ++i)
        uICounterNumbers.push_back(Instantiate(digitTemplate, numbersContainer));
    // The first digit gives the width for all. It exists because the count comes from a printed
    // number, which has at least one digit.
    const float digitWidth = uICounterNumbers.front()->Image()->Object().Size().x;
    numbersContainer->SetSizeDelta({digitWidth * float(count), numbersContainer->SizeDelta().y});
}

void UIAnimatedCounter::Show(const std::string& number, int settled) {
    for (std::size_t i = 0; i < uICounterNumbers.size(); ++i) {
        if (int(i) < settled)
            uICounterNumbers[i]->ShowStaticNumber(number[i] - '0');
        else
            uICounterNumbers[i]->PlayAnimation();
    }
}

} // namespace Quarrow::Vexa
