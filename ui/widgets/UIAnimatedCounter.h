// Shows a number as a row of digit sprites, which spin and then settle from left to right.
//
//     <Object template="widgets/UIAnimatedCounter"> <UIAnimatedCounter animFunction="sine-in-out"/> </Object>
#pragma once

#include "runtime/motion/Tween.h"
#include "ui/widgets/UICounterNumber.h"

namespace Quarrow::Vexa {

/// Negative numbers throw. A new number stops a running animation, whose callback then never runs.
class UIAnimatedCounter : public Component {
public:
    static void Fields(FieldList& f);

    /// Shows the number at once, with leading zeros up to this length.
    void SetNumber(int number, int counterLength);
    /// Spins as many digits as the larger number has, until they settle on `to`. Equal numbers are shown at once,
    /// without a callback.
    void PlayCounterAnimation(int from, int to, float seconds, Action onFinish = {});
    /// Shows a step of a count that the caller runs. The last digits spin, as many as the difference of the two numbers
    /// has.
    void EvaluateNumber(int currentValue, int finalValue);

private:
    void MakeDigits(int count);
    /// Shows the first digits of the number, as many as are settled, and spins the others.
    void Show(const std::string& number, int settled);

    Ref<UICounterNumber> digitTemplate;
    Ref<SceneObject> numbersContainer;
    Easing animFunction = Ease::CubicOut;

    std::vector<Ref<UICounterNumber>> uICounterNumbers;
    Tween counterAnim;
};

} // namespace Quarrow::Vexa
