#include "ui/widgets/UIAnimatedCounter.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Readings = std::vector<std::string>;

class Counter : public StageTest {
protected:
    Ref<UIAnimatedCounter> MakeCounter(const std::string& easing = "linear") {
        return Make("<Object template='widgets/UIAnimatedCounter'><UIAnimatedCounter animFunction='" + easing
                    + "'/></Object>")
            ->GetComponent<UIAnimatedCounter>();
    }
    /// After a frame, with "~" for a digit that spins.
    std::string Read(const Ref<UIAnimatedCounter>& counter) {
        Frame();
        std::string text;
        for (const Ref<Image>& image : counter->Object().GetComponentsInChildren<Image>())
            text += image->Sprite()->Name().ends_with("blurred") ? '~' : image->Sprite()->Name().back();
        return text;
    }
    Readings Watch(const Ref<UIAnimatedCounter>& counter, int frames) {
        Readings readings;
        for (int i = 0; i < frames; ++i)
            if (const std::string text = Read(counter); readings.empty() || text != readings.back())
                readings.push_back(text);
        return readings;
    }

    int finished = 0;
    const Action finish = [this] { ++finished; };
};

TEST_F(Counter, DigitsSettleFromTheLeft) {
    const Ref<UIAnimatedCounter> up = MakeCounter(), down = MakeCounter("back-in-out");
    up->PlayCounterAnimation(5, 120, 0.5f, finish);
    down->PlayCounterAnimation(120, 5, 2, finish);
    EXPECT_EQ(Watch(up, 35), (Readings{"~~~", "1~~", "12~", "120"}));
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(Watch(down, 90), (Readings{"~~~", "0~~", "00~", "005"}));
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(up->Object().Size(), Vector2(72, 36));
}

TEST_F(Counter, ASpinningDigitChangesEveryFrame) {
    const Ref<UIAnimatedCounter> counter = MakeCounter();
    counter->PlayCounterAnimation(0, 1, 1);
    const Ref<Image> image = counter->Object().GetComponentInChildren<Image>();
    for (int i = 0; i < 12; ++i, Frame())
        EXPECT_EQ(image->Sprite()->Name(), "digits/" + std::to_string(i % 10) + "-blurred");
}

TEST_F(Counter, ANewNumberEndsTheAnimation) {
    const Ref<UIAnimatedCounter> counter = MakeCounter();
    counter->PlayCounterAnimation(0, 98765, 0.2f, finish);
    counter->SetNumber(7, 3);
    EXPECT_THROW(counter->SetNumber(-1, 0), Exception);
    EXPECT_EQ(Watch(counter, 20), Readings{"007"});
    counter->PlayCounterAnimation(42, 42, 0.2f, finish);
    EXPECT_EQ(Watch(counter, 20), Readings{"42"});
    EXPECT_EQ(finished, 0);
}

TEST_F(Counter, TheDifferenceSaysHowManyDigitsSpin) {
    const Ref<UIAnimatedCounter> counter = MakeCounter();
    counter->SetNumber(0, 4);
    for (const auto& [current, expected] : {std::pair{5, "0~~~"}, {120, "01~~"}, {151, "01~~"}, {150, "0150"}}) {
        counter->EvaluateNumber(current, 150);
        EXPECT_EQ(Read(counter), expected);
    }
}

} // namespace
} // namespace Quarrow::Testing
