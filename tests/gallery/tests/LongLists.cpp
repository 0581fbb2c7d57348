/*
 * Scrolls the lists of three pages by finger and counts what they hold afterwards. The rows in
 * view come from the table itself, and the cost of a long list is measured by the objects in the
 * scene.
 */
#include "tests/gallery/tests/GalleryTest.h"
#include "ui/widgets/lists/PaginatedScrollRect.h"
#include "ui/widgets/lists/TableRect.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class ListPages : public GalleryTest {
protected:
    static std::size_t RowsOf(const SceneObject& page) {
        return page.GetComponentInChildren<Vexa::TableRect>()->VisibleIndexPaths(true).size();
    }
};

TEST_F(ListPages, AHundredThousandRowsTakeFewObjects) {
    SceneObject& page = Open("Tables");
    // Counted with the first rows already in place, so the limit below allows about one more
    // page's worth of objects.
    const int objects = Scene::ObjectCount();
    for (const std::string_view button : {"Middle", "Last", "First"}) {
        finger.Tap(page.Find(button));
        // At its end a list can only go back, so the flick after "Last" goes the other way.
        finger.Flick(page.Find("List"), {0, button == "Last" ? -300 : 300});
        Play(1);
        EXPECT_GE(RowsOf(page), 8u);
    }
    EXPECT_LT(Scene::ObjectCount(), objects * 2);
}

TEST_F(ListPages, GuestsComeAndGo) {
    SceneObject& page = Open("Guests");
    finger.Tap(page.Find("Add"));
    Play(2);
    EXPECT_EQ(RowsOf(page), 6u);
    finger.Tap(page.Find("GuestRow"));
    finger.Tap(page.Find("Shuffle"));
    Play(3);
    // The tap on a row and the shuffle together leave one guest fewer.
    EXPECT_EQ(RowsOf(page), 5u);
}

TEST_F(ListPages, AFlickTurnsThePagesOfBothCarousels) {
    SceneObject& page = Open("Carousels");
    for (const auto& carousel : page.GetComponentsInChildren<Vexa::PaginatedScrollRect>()) {
        // The carousels may start on different pages, so the turn is counted from here.
        const int start = carousel->Page();
        finger.Flick(carousel->Object().Parent(), {-150, 0});
        Play(1);
        EXPECT_EQ(carousel->Page(), start + 1);
        EXPECT_EQ(carousel->Indicator()->SelectedPage(), start + 1);
    }
}

} // namespace
} // namespace Quarrow::Gallery
