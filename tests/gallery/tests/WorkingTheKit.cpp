/*
 * Goes through the controls of two pages by Tab and by mouse, and expects both to select the same
 * one.
 */
#include "runtime/controls/Button.h"
#include "runtime/controls/EventSystem.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Testing;

class WorkingTheKit : public GalleryTest {
protected:
    Finger mouse{*this, Finger::mouse};
    Keyboard keyboard{*this};
};

TEST_F(WorkingTheKit, TabBringsEveryControlIntoViewWhereAPressSelectsIt) {
    for (const char* name : {"Kit", "Lists"}) {
        SceneObject& page = Open(name);
        // Without their actions, the buttons can be pressed without changing the page under the
        // test.
        for (const Ref<Button>& button : page.GetComponentsInChildren<Button>())
            button->OnClick.Clear();
        for (const Ref<Control>& control : page.GetComponentsInChildren<Control>()) {
            if (!control->IsUsable())
                continue;
            keyboard.Press(Key::Tab);
            ASSERT_EQ(EventSystem::Selected(), control) << control->Object().Path();
            // Time for the page to scroll, as the mouse can only press what is in view.
            Frame(0.25);
            // Cleared so that the press has to select the control by itself. The next Tab then
            // goes on from there.
            EventSystem::Select(nullptr);
            mouse.Down(control);
            ASSERT_EQ(EventSystem::Selected(), control) << control->Object().Path();
            // Lets go without a click.
            mouse.Cancel();
        }
    }
}

} // namespace
} // namespace Quarrow::Gallery
