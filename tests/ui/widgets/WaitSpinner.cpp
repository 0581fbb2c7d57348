#include "ui/widgets/WaitSpinner.h"

#include "runtime/canvas/CanvasGroup.h"
#include "runtime/controls/Button.h"
#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Vexa {
namespace {

class WaitSpinnerTest : public Testing::ControlsTest {
protected:
    WaitSpinnerTest() {
        Show(
            R"(<Object name="Below" rect="0 0 99 99"> <Image/> <Button/> </Object> <Object template="widgets/WaitSpinner"/>)");
        spinner = Get<WaitSpinner>("WaitSpinner");
        Get<Button>("Below")->OnClick.Add([this] { Note("click"); });
    }
    bool Blocks() {
        finger.Tap(Find("Below"));
        return Heard().empty();
    }
    /// Of the scrim and of what is on it.
    Vector2 Alphas() const { return {Get<Image>("Scrim")->color.a, Get<CanvasGroup>("Sheet")->alpha}; }
    std::string Info() const { return Get<Text>("Info")->Content(); }

    Ref<WaitSpinner> spinner;
};

TEST_F(WaitSpinnerTest, AShortWaitShowsNothingAndHoldsNobodyUp) {
    const auto request = spinner->RequestSpinner(2, "Loading");
    const RoutineHandle waiting = spinner->StartRoutine(spinner->WaitForSpinnerAppear());
    Play(1.5);
    EXPECT_FALSE(Blocks());
    spinner->FinishRequest(request);
    Play(1);
    EXPECT_FALSE(spinner->IsSpinning() || waiting.IsRunning());
}

TEST_F(WaitSpinnerTest, FadesInBlocksAndGoesWithTheLastRequest) {
    const auto first = spinner->RequestSpinner(0, "One"), second = spinner->RequestSpinner(9, "Two");
    const RoutineHandle waiting = spinner->StartRoutine(spinner->WaitForSpinnerAppear());
    Frame();
    Frame(0.2);
    EXPECT_TRUE(Testing::Near(Alphas(), {0.125, 0.25}));
    EXPECT_TRUE(waiting.IsRunning());
    Play(0.3);
    EXPECT_FALSE(waiting.IsRunning());

    spinner->FinishRequest(first);
    spinner->FinishRequest(first);
    spinner->OnButtonPressed();
    Play(0.5);
    EXPECT_EQ(Alphas(), Vector2(0.5, 1));
    EXPECT_TRUE(Blocks());
    spinner->FinishRequest(second);
    Play(0.5);
    EXPECT_FALSE(Blocks());
}

TEST_F(WaitSpinnerTest, ShowsTheNewestTextThatIsDueButChangesItOnlyEveryFourSeconds) {
    spinner->RequestSpinner(0, "Old");
    spinner->RequestSpinner(0, "New");
    spinner->RequestSpinner(1, "Later");
    Play(3.9);
    EXPECT_EQ(Info(), "New");
    Play(0.2);
    EXPECT_EQ(Info(), "Later");
    spinner->ClearAll();
    spinner->RequestSpinner(0, "Next");
    Play(0.5);
    EXPECT_EQ(Info(), "Next");
}

TEST_F(WaitSpinnerTest, AStopWhileItFadesInEndsItAndItsOverrides) {
    spinner->RequestSpinner(0, "", 0.8f, 0.4f);
    Frame();
    Frame(0.2);
    EXPECT_TRUE(Testing::Near(Alphas(), {0.2, 0.1}));
    spinner->ClearAll();
    Play(0.5);
    EXPECT_EQ(Alphas(), Vector2());
    EXPECT_FALSE(spinner->IsFading() || Blocks());
    spinner->RequestSpinner(0, "");
    Play(0.5);
    EXPECT_EQ(Alphas(), Vector2(0.5, 1));
}

TEST_F(WaitSpinnerTest, DoesNotComeBackAfterItWasStoppedWhileHidden) {
    spinner->RequestSpinner(0, "");
    Frames(3);
    spinner->Object().SetActive(false);
    spinner->ClearAll();
    spinner->Object().SetActive(true);
    EXPECT_FALSE(spinner->IsSpinning() || spinner->IsFading() || Blocks());
}

} // namespace
} // namespace Quarrow::Vexa
