// A number as a row of pictures of digits, which spin and then settle from the left.
//
//     <Object template="widgets/UIAnimatedCounter"> <UIAnimatedCounter animFunction="sine-in-out"/> </Object>
#pragma once

#include "runtime/motion/Tween.h"
#include "ui/widgets/UICounterNumber.h"

namespace Quarrow::Vexa {

/// A negative number to show throws. A new number ends the animation before it, without its callback.
class UIAnimatedCounter : public Component {
public:
    static void Fields(FieldList& f);

    /// With zeros in front, up to that length.
    void SetNumber(int number, int counterLength);
    /// With as many digits as the larger number has. Equal numbers show at once, and there is no callback.
    void PlayCounterAnimation(int from, int to, float seconds, Action onFinish = {});
    /// For those who count themselves: as many of the last digits spin as the difference is long.
    void EvaluateNumber(int currentValue, int finalValue);

private:
    void MakeDigits(int count);
    /// The first digits show theirs of the number, the others spin.
    void Show(const std::string& number, int settled);

    Ref<UICounterNumber> digitTemplate;
    Ref<SceneObject> numbersContainer;
    Easing animFunction = Ease::CubicOut;

    std::vector<Ref<UICounterNumber>> uICounterNumbers;
    Tween counterAnim;
};

} // namespace Quarrow::Vexa
