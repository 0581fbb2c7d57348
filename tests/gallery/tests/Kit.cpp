/*
 * Compares the controls of the kit with the colours expected at chosen points. Most tests open a
 * sheet, which leaves a screenshot in the fixture, and all later checks of the sheet read that one
 * picture. A test that changes the controls must therefore take the picture again. The test of the
 * buttons has no sheet: it builds a canvas of its own and takes a new screenshot for each check.
 */
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class KitTest : public GalleryTest {
protected:
    /// At two pixels a unit. Points count from its upper left corner.
    void OpenSheet(const std::string& name) {
        const Ref<SceneObject> root = Resources::LoadTemplate("sheets/" + name)->Instantiate();
        // The screen becomes twice the size of the sheet, which gives the two pixels a unit that
        // SheetShows counts on. The frames after it let the layout follow before the picture is
        // taken.
        Resize(root->Size() * 2.0f);
        Frames(2);
        sheet = root->Find("Canvas");
        picture = Screenshot();
    }
    testing::AssertionResult SheetShows(Vector2 point, std::string_view color) const {
        // Points count down from the top, but the picture's rows count up from the bottom. On a
        // sheet 640 units high, the point (50, 78) is the pixel (100, 1124).
        return Shows(picture, Vector2(point.x, sheet->Size().y - point.y) * 2.0f, color)
               << " at " << point.x << " " << point.y;
    }

    Ref<SceneObject> sheet;
    // The sheet as it was at the last Screenshot, not as it is now.
    Bitmap picture;
};

TEST_F(KitTest, TheSheetOfControlsHasItsColours) {
    OpenSheet("Kit");
    const std::pair<Vector2, std::string_view> places[] = {
        {{162, 70}, "night"},     {{50, 78}, "sun"},         {{90, 88}, "sun-lip"},
        {{90, 48.2}, "#FFF3C8"},  {{25, 47}, "night"},       {{200, 48}, "night"},
        {{200, 88}, "#F0B833"},   {{50, 134}, "off"},        {{234, 114.5}, "sun-text"},
        {{40, 220}, "milk"},      {{90, 230}, "#B9B49F"},    {{185, 220}, "#235F70"},
        {{50, 276}, "coral"},     {{214, 274.5}, "#123C49"}, {{225, 333}, "coral"},
        {{68, 412.7}, "edge"},    {{160, 412.7}, "sun"},     {{260, 412.7}, "coral-light"},
        {{68, 420}, "trough"},    {{129, 537}, "milk"},      {{346, 61}, "jade"},
        {{377, 60}, "milk"},      {{423, 60}, "milk"},       {{440, 52}, "trough"},
        {{500, 60.5}, "piece-t"}, {{490, 133}, "sun"},       {{508, 130}, "milk"},
        {{526, 133}, "trough"},   {{474, 205}, "milk"},      {{482, 205}, "trough"},
        {{520, 291}, "row"},      {{520, 393}, "row-top"},   {{353, 392}, "sun"},
        {{387, 393}, "piece-z"},  {{350, 500}, "milk"},      {{478, 569}, "#B9B49F"},
    };
    for (const auto& [point, color] : places)
        EXPECT_TRUE(SheetShows(point, color));
}

TEST_F(KitTest, TheSheetOfCellsHasItsColours) {
    OpenSheet("Cells");
    const std::pair<std::string_view, std::string_view> facesAndLips[] = {
        {"piece-i", "#B92A25"}, {"piece-o", "#1E7D5F"}, {"piece-s", "#C24A90"},
        {"piece-z", "#0F3BA8"}, {"piece-l", "#5E2650"}, {"piece-j", "#BFB59C"},
        {"piece-t", "#C98A12"}, {"piece-g", "#4A5356"}, {"piece-u", "#0F2228"},
    };
    // The middle of the first column is at 134, and each further piece stands 103 to the right, so
    // the ninth column starts at 910.
    Vector2 column(86, 0);
    for (const auto& [face, lip] : facesAndLips) {
        // Each piece is drawn at three scales, and the points inside it are given for scale 1. At
        // scale 4 the first face is checked at (86 + 12 * 4, 74 + 19.6 * 4), which is (134,
        // 152.4), and its lip at (134, 163.6). The last check finds the ground in the corner,
        // which the cell leaves free.
        for (const auto& [corner, scale] : {std::pair(Vector2(0, 74), 4.0f), {{6, 178}, 2}, {{64, 202}, 1}}) {
            EXPECT_TRUE(SheetShows(column + corner + Vector2(12, 19.6) * scale, face));
            EXPECT_TRUE(SheetShows(column + corner + Vector2(12, 22.4) * scale, lip));
            EXPECT_TRUE(SheetShows(column + corner + Vector2(0.7) * scale, "well"));
        }
        EXPECT_TRUE(SheetShows(column + Vector2(48, 514), "white"));
        column.x += 103;
    }
    EXPECT_TRUE(SheetShows({134, 117}, "#C9332B")); // a stamp
    EXPECT_TRUE(SheetShows({134, 318}, "#282226")); // a ghost, and its edge
    EXPECT_TRUE(SheetShows({134, 274.6}, "#DA4C3E"));
}

TEST_F(KitTest, AButtonOfAnyKindDropsOntoItsLipUnlessItIsOff) {
    const struct {
        std::string name;
        // How far the face sinks under a press, in units.
        float lip;
        std::string_view face, pressed;
    } buttons[] = {
        {"SunButton", 4, "sun", "#F0B833"},
        {"MilkButtonHero", 6, "milk", "#EBE5D5"},
        {"CoralButton", 4, "coral", "#E95140"},
        {"IconButton", 3, "#235F70", "#1E5565"},
    };
    // The camera clears to "night", so that colour appears wherever a button leaves its place
    // free.
    const Ref<SceneObject> canvas = Make(R"(<Object><Object tag="MainCamera" at="0 0 -10"><Camera clearColor="night"/>
                                            </Object><Object name="Canvas"><Canvas/></Object></Object>)")
                                        ->Find("Canvas");
    for (const auto& [name, lip, face, pressed] : buttons) {
        SCOPED_TRACE(name);
        const Ref<SceneObject> button = Resources::LoadTemplate("kit/" + name)->Instantiate(canvas);
        Frames(2);
        // Both are points of the button, which itself stays in place while its face moves. With a
        // height of 60 and a lip of 4, low is at 53, just above the lip.
        const Vector2 top(button->Size().x / 2, 1.5f), low(top.x, button->Size().y - lip - 3);
        const auto faceHeight = [&] { return button->Find("Face")->LocalPosition().y; };
        const float rest = faceHeight();
        EXPECT_TRUE(ShowsAt(button, low, face));

        finger.Down(button);
        Play(0.1);
        // The face has sunk by the lip, so this is the same spot of the face as before. At the
        // top, the ground shows where the face was.
        EXPECT_TRUE(ShowsAt(button, low + Vector2(0, lip), pressed));
        EXPECT_TRUE(ShowsAt(button, top, "night"));
        // Local heights count upwards, so a sunken face has the smaller one.
        EXPECT_FLOAT_EQ(faceHeight(), rest - lip);
        finger.Up();
        Play(0.2);
        EXPECT_TRUE(ShowsAt(button, low, face));

        // A button that is off changes its colour, but a press must not move its face.
        button->GetComponent<Button>()->SetInteractable(false);
        finger.Down(button);
        Play(0.1);
        EXPECT_TRUE(ShowsAt(button, low, "off"));
        EXPECT_FLOAT_EQ(faceHeight(), rest);
        finger.Up();
        // The next button goes onto the same canvas, where this one would still be in the picture.
        button->Destroy();
    }
}

TEST_F(KitTest, ControlsShowWhatTheFingerDid) {
    OpenSheet("Kit");
    finger.Tap(sheet->Find("KitChoices/Off"));
    finger.Tap(sheet->Find("Cup"));
    finger.Drag(sheet->Find("Slider/Knob"), {-200, 0});
    finger.Tap(sheet->Find("Empty"));
    Play(0.3);
    // The picture from OpenSheet still shows the controls untouched. The edge of the field at (68,
    // 412.7), for example, is "edge" there and "sun" after the tap.
    picture = Screenshot();
    const std::pair<Vector2, std::string_view> places[] = {
        {{414, 61}, "jade"},    {{445, 60}, "milk"},    // the switch
        {{350, 205}, "trough"}, {{606, 205}, "milk"},   // the plate of the tabs
        {{408, 130}, "milk"},   {{440, 133}, "trough"}, // the slider
        {{68, 412.7}, "sun"},                           // the edge of the field
    };
    for (const auto& [point, color] : places)
        EXPECT_TRUE(SheetShows(point, color));
}

TEST_F(KitTest, ALongLabelStaysOnItsButton) {
    OpenSheet("Kit");
    const Ref<SceneObject> button = sheet->Find("Milk"), label = button->Find("Label");
    label->GetComponent<Text>()->SetContent("Invite all of your friends");
    // The new text is measured and laid out in a frame, so the size can't be read before it.
    Frame();
    EXPECT_EQ(label->GetComponent<Text>()->DrawnSize(), 10);
    // A long label could leave the button on the right, or push the icon out on the left, so both
    // ends are checked.
    EXPECT_LT(ScreenRect(*label).Max().x, ScreenRect(*button).Max().x);
    EXPECT_GT(ScreenRect(*button->Find("Icon")).min.x, ScreenRect(*button).min.x);
}

} // namespace
} // namespace Quarrow::Gallery
