/*
 * Goes through the views of one page as a user would, and reads from the page's labels what each
 * of them answered. Both tests rely on the fixture to open the page and to find things by their
 * paths.
 */
#include "app/views/UIView.h"
#include "runtime/controls/Slider.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class UnusedScreensTest : public GalleryTest {
protected:
    void Tap(std::string_view path) {
        finger.Tap(page.Find(path));
        // Gives a view time to open or close before the next path is looked up.
        Play(0.5);
    }
    std::string TextOf(std::string_view path) { return page.Find(path)->GetComponent<Text>()->Content(); }

    // Opened while the fixture is made, after the finger of the base class, so each test starts
    // with a new page.
    SceneObject& page = Open("Unused");
};

TEST_F(UnusedScreensTest, ItsViewsOpenAnswerAndClose) {
    Tap("Question");
    Tap("Later");
    EXPECT_EQ(TextOf("Answer"), "Not now.");

    Tap("Debug");
    Tap("ActionButton (Clone) Action");
    EXPECT_EQ(TextOf("Answer"), "Action was pressed.");
    Tap("GenericButton (Clone) Count");
    EXPECT_EQ(TextOf("GenericButton (Clone) Count/Label"), "Count: 1");
    Tap("GenericButton (Clone) Pick a file");
    // Looked up in the whole scene, not under the page.
    finger.Tap(Scene::Find("FilePicker/Close"));
    Tap("Sheet/Close");
    // Finds nothing once all the views have closed.
    EXPECT_FALSE(Scene::FindComponent<Vexa::UIView>());
}

TEST_F(UnusedScreensTest, TheSliderTellsOfEachPartOfItsDrag) {
    const Ref<SceneObject> knob = page.Find("Volume/Knob");
    finger.Down(knob);
    // A press alone must not count as a drag, so the text is still the first one.
    EXPECT_EQ(TextOf("Told"), "Drag its knob.");
    finger.MoveBy({200, 0}, 0.2);
    EXPECT_TRUE(TextOf("Told").starts_with("At "));
    finger.Up();
    EXPECT_EQ(TextOf("Told"), Format("Left at {0:P0}", page.Find("Volume")->GetComponent<Slider>()->Value()));
}

} // namespace
} // namespace Quarrow::Gallery
