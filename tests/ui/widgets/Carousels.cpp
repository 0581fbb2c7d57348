/*
 * Drives paged scroll views with a finger, a wheel and keys, and checks which page comes to rest
 * and where. The fixture puts a carousel into a clipped frame inside a vertical list, with the
 * pager's type and the pages given as markup. Tests turn pages, let time pass, and read the
 * current page and the place of a page's object. For pagers that build their cards on demand, a
 * data source logs each card it makes or takes back, so that a test can compare the order. The
 * paging indicator is also tested alone.
 */
#include "ui/widgets/lists/CardPaginatedScrollRect.h"
#include "ui/widgets/lists/HorizontalPaginatedScrollRect.h"

#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "ui/widgets/layout/QWScrollRect.h"

namespace Quarrow::Vexa {
namespace {

/// In a vertical list. Its pages are 240 wide, in a frame of 320, so a page that rests has its middle at 160.
class CarouselTest : public Testing::ControlsTest {
protected:
    // The pager is the tag of a component, which must be a PaginatedScrollRect for the lookup at
    // the end to find it. The pages go inside the content object, behind its layout components; a
    // pager that makes its own cards gets none.
    void ShowCarousel(const std::string& pager, const std::string& pages) {
        Show(R"(<Object name="List" rect="0 100 320 400"> <ScrollView content="#Around" horizontal="false"/>
                <Object name="Around" anchors="top-fill" size="0 800">
                <Object name="Frame" rect="0 0 320 200"> <RectClip/>
                  <Object name="Carousel" size="320 200">
                    <Image/> <)"
             + pager + R"( pagingIndicator="#Dots"/>
                    <QWScrollRect content="#Pages" vertical="false" enableSendEventsToParent="true"/>
                    <Object name="Pages" anchors="left-fill">
                      <HorizontalLayoutGroup childWidth="preferred" childHeight="expand"/> <SizeFitter width="preferred"/>
                      <LayoutFittingGuide fitWidth="false" preferredWidth="240"/>)"
             + pages + R"(</Object> </Object> </Object> </Object> </Object>
                <Object name="Dots"> <PagingIndicator dot="ui/disc"/> </Object>)");
        carousel = Get<PaginatedScrollRect>("Carousel");
    }
    // Pages are named from 0. A name stays with its object when others are destroyed, whereas the
    // page number counts only those that are left.
    void ShowPages(int count) {
        std::string pages;
        for (int i = 0; i < count; ++i)
            pages +=
                "<Object name='" + std::to_string(i) + "'> <Image/> <LayoutElement preferredWidth='240'/> </Object>";
        ShowCarousel("HorizontalPaginatedScrollRect", pages);
    }
    /// Where the middle of the page is, in canvas units from the left.
    float PlaceOf(int number) const { return Testing::Spot(Find(std::to_string(number))).pixel.x / pixelsPerUnit; }
    // Tests think in canvas units, but the finger moves in pixels.
    static Vector2 Sideways(float units) { return {units * pixelsPerUnit, 0}; }

    Ref<PaginatedScrollRect> carousel;
};

TEST_F(CarouselTest, ADragTurnsOnePageAtMostAndThePageRestsInTheMiddle) {
    // Distances are in canvas units, and a negative one leads to later pages. Half a page is 120,
    // so a slow drag of 60 falls back and one of 150 turns. In 0.08 s, 60 is enough, yet 300,
    // which is more than a whole page, still turns only one. At the ends there is nowhere to go,
    // and the page returns to the middle.
    const struct {
        const char* what;
        int pages, start;
        float distance;
        double seconds;
        int end;
    } drags[] = {
        {"a short slow drag", 5, 2, -60, 0.5, 2},
        {"a long slow drag", 5, 2, -150, 0.5, 3},
        {"a flick", 5, 2, -60, 0.08, 3},
        {"a hard flick", 5, 2, -300, 0.08, 3},
        {"a flick back", 5, 2, 60, 0.08, 1},
        {"a flick from the first page", 5, 0, -60, 0.08, 1},
        {"beyond the first page", 5, 0, 200, 0.08, 0},
        {"beyond the last page", 5, 4, -200, 0.08, 4},
        {"two pages", 2, 0, -60, 0.08, 1},
        {"one page", 1, 0, -150, 0.08, 0},
    };
    for (const auto& [what, pages, start, distance, seconds, end] : drags) {
        SCOPED_TRACE(what);
        ShowPages(pages);
        // With true the page is in place by the next frame, without the usual glide.
        carousel->GoToPage(start, true);
        Frame();
        EXPECT_NEAR(PlaceOf(start), 160, 0.1f);
        seconds < 0.1 ? finger.Flick({320, 800}, Sideways(distance), seconds)
                      : finger.Drag({320, 800}, Sideways(distance), seconds);
        Play(1);
        EXPECT_EQ(carousel->Page(), end);
        EXPECT_NEAR(PlaceOf(end), 160, 0.1f);
        // The next case uses the same object names, so the whole canvas goes first.
        canvas->Destroy();
        Frame();
    }
}

TEST_F(CarouselTest, NothingJumpsAndNothingSwingsBeyondItsPage) {
    ShowPages(5);
    for (const int start : {0, 2, 4}) {
        SCOPED_TRACE(start);
        carousel->GoToPage(start, true);
        Frame();
        finger.Down({320, 800});
        // The last page is dragged the other way, as no page follows it.
        finger.MoveBy(Sideways(start == 4 ? 8 : -8)); // begins the drag
        EXPECT_NEAR(PlaceOf(start), 160, 10);
        finger.MoveBy(Sideways(start == 4 ? 100 : -100), 0.1);
        float place = PlaceOf(start);
        // The drag was 108 units in all. The tolerance leaves room for the few that are needed to
        // begin it.
        EXPECT_NEAR(std::abs(place - 160), 100, 10);
        finger.Up();
        const int end = start == 4 ? 3 : start + 1;
        for (int frame = 0; frame < 40; ++frame) {
            // Takes the last place and stores the new one in a single step. The first round runs
            // before any frame, so it catches a jump made by the release itself.
            const float before = std::exchange(place, PlaceOf(start));
            EXPECT_LT(std::abs(place - before), 40) << frame;
            // The factor makes movement along the drag positive, so a swing back of more than 0.1
            // units fails.
            EXPECT_GE((place - before) * (start == 4 ? 1 : -1), -0.1f) << frame;
            Frame();
        }
        EXPECT_NEAR(PlaceOf(end), 160, 0.5f);
    }
    carousel->GoToPage(0, true);
    // Starts a glide and catches it after 0.08 s. Page 0 is then between its resting place at 160
    // and its goal at -80, and a finger put down must hold it there rather than let it snap to
    // either.
    carousel->GoToPage(1);
    Play(0.08);
    const float caught = PlaceOf(0);
    EXPECT_NEAR(caught, 80, 70);
    finger.Down({320, 800});
    finger.MoveBy(Sideways(8));
    EXPECT_NEAR(PlaceOf(0), caught, 10);
}

TEST_F(CarouselTest, AVerticalDragIsForTheListAround) {
    ShowPages(3);
    // Mostly upright, so the pages must stay while the list around them takes the movement.
    finger.Drag({320, 800}, {-20, 60});
    Play(1);
    EXPECT_EQ(carousel->Page(), 0);
    EXPECT_NEAR(PlaceOf(0), 160, 0.1f);
    EXPECT_LT(Get<ScrollView>("List")->NormalizedPosition(Vertical), 0.98f);
}

TEST_F(CarouselTest, KeysWheelAndDotsFollowThePages) {
    ShowPages(3);
    const Ref<PagingIndicator> dots = Get<PagingIndicator>("Dots");
    // Added once the pages are shown, so page 0 is not among the notes.
    dots->Observers.Add([this](PagingIndicator&, int page) { Note(std::to_string(page)); });
    keyboard.Press(Key::Right);
    Play(1);
    finger.Wheel({320, 800}, {0, -1});
    Play(1);
    keyboard.Press(Key::Right);
    Play(1);
    keyboard.Press(Key::Left);
    Play(1);
    // The second press of the right key finds no page after 2 and leaves no note.
    EXPECT_EQ(Heard(), "1 2 1");
    EXPECT_EQ(dots->PageCount(), 3);
}

TEST_F(CarouselTest, TheTabKeyTurnsToThePageOfWhatItSelects) {
    ShowPages(5);
    // Pages without a button are passed over, so Tab goes from 1 to 3 and then round to 1, two
    // pages at a time.
    for (const char* page : {"1", "3"})
        Find(page)->AddComponent<Button>();
    for (const char* page : {"1", "3", "1"}) {
        keyboard.Press(Key::Tab);
        Play(1);
        EXPECT_EQ(SelectedName(), page);
        EXPECT_NEAR(PlaceOf(carousel->Page()), 160, 0.5f);
        EXPECT_EQ(std::to_string(carousel->Page()), page);
    }
}

TEST_F(CarouselTest, ADragGoesOnFromThePageToWhichCodeHasTurned) {
    ShowPages(9);
    finger.Down({320, 800});
    finger.MoveBy(Sideways(-60), 0.3);
    carousel->GoToPage(6, true);
    finger.MoveBy(Sideways(-20), 0.3);
    finger.Up();
    Play(1);
    // The 80 units dragged are less than half a page, so the finger's release must leave page 6
    // where it is. A drag that still counted from page 0 would pull the content back there.
    EXPECT_EQ(carousel->Page(), 6);

    finger.Down({320, 800});
    finger.MoveBy(Sideways(60), 0.3);
    // Takes away the current page and all before it under a finger that is still down. Only 7 and
    // 8 are left, and the content must move back into the frame.
    for (const char* page : {"0", "1", "2", "3", "4", "5", "6"})
        Find(page)->Destroy();
    Frames(2);
    EXPECT_NEAR(PlaceOf(8), 160, 40) << "nothing is seen";
    finger.Up();
}

TEST_F(CarouselTest, StaysInOrderWhenPagesGoOrItIsHiddenInADrag) {
    ShowPages(5);
    carousel->GoToPage(4, true);
    Find("1")->Destroy();
    Find("4")->Destroy();
    Frames(3);
    // Pages 0, 2 and 3 are left. The old number 4 is past the end, so the last one counts: number
    // 2, which is the object named 3.
    EXPECT_EQ(carousel->Page(), 2);
    EXPECT_NEAR(PlaceOf(3), 160, 0.1f);

    finger.Down({320, 800});
    finger.MoveBy(Sideways(100), 0.1);
    // The finger is lifted while the carousel is hidden, so the drag has to end without that
    // event.
    Find("Frame")->SetActive(false);
    Frame();
    finger.Up();
    Find("Frame")->SetActive(true);
    Frames(2);
    // Either page may win after the broken drag, but it must rest in the middle. Number 2 is the
    // object named 3, and number 1 the one named 2.
    EXPECT_NEAR(PlaceOf(carousel->Page() == 2 ? 3 : 2), 160, 0.1f);
    finger.Flick({320, 800}, Sideways(100));
    Play(1);
    // A flick back from either page ends at 1 or 0, which shows that new gestures still work.
    EXPECT_LE(carousel->Page(), 1);
}

/// Names its cards by their numbers.
struct Deck : Component, SimpleScrollDataSource {
    int NumberOfItems(SceneObject&) override { return count; }
    Vector2 SizeForItem(SceneObject&, int) override { return {240, 200}; }
    // The pager must return each card with the index it was made for. There is no pool: the card
    // is destroyed, and Item makes a new one each time.
    void RecycleItem(SceneObject&, int index, Ref<SceneObject> object) override {
        EXPECT_EQ(object->Name(), std::to_string(index));
        log += "-" + object->Name();
        object->Destroy();
    }
    Ref<SceneObject> Item(SceneObject&, int index) override {
        log += "+" + std::to_string(index);
        return SceneObject::Create(std::to_string(index));
    }

    int count = 10;
    std::string log;
};

TEST_F(CarouselTest, OnlyCardsAroundThePageHaveObjects) {
    ShowCarousel("CardPaginatedScrollRect", "");
    const Ref<Deck> deck = canvas->AddComponent<Deck>();
    const auto cards = carousel.As<CardPaginatedScrollRect>();
    cards->willGotoPageDelegates.Add([this](auto&, int page) { Note("to " + std::to_string(page)); });
    cards->Setup(deck);
    finger.Flick({320, 800}, Sideways(-100));
    // Setup alone makes no cards, not even when the carousel is flicked; SetupAtIndex does.
    EXPECT_EQ(deck->log, "");

    cards->SetupAtIndex(5);
    Frames(2);
    const auto widths = [&] {
        return std::pair(Find("LeftLayoutGuide")->Size().x, Find("RightLayoutGuide")->Size().x);
    };
    // Two cards on each side of page 5. The guides stand in for the rest, 0 to 2 on the left and 8
    // and 9 on the right, so the content is as wide as with all ten.
    EXPECT_EQ(std::exchange(deck->log, ""), "+3+4+5+6+7");
    EXPECT_EQ(widths(), std::pair(3 * 240.0f, 2 * 240.0f));
    EXPECT_NEAR(PlaceOf(5), 160, 0.1f);

    // Drops earlier notes, so that only the turn to page 6 is compared below.
    Heard();
    finger.Flick({320, 800}, Sideways(-100));
    // Cards are not exchanged at the moment of the flick but by the time the page has settled.
    EXPECT_EQ(deck->log, "");
    Play(1);
    EXPECT_EQ(std::exchange(deck->log, ""), "-3+8");
    EXPECT_EQ(Heard(), "to 6");
    EXPECT_EQ(widths(), std::pair(4 * 240.0f, 240.0f));
    EXPECT_NEAR(PlaceOf(6), 160, 0.1f);

    cards->GoToPage(0);
    Play(1.5);
    // No card on the way from 6 to 0 is made, only those around the goal, and the old ones are
    // given back first.
    EXPECT_EQ(std::exchange(deck->log, ""), "-4-5-6-7-8+0+1+2");
    EXPECT_NEAR(PlaceOf(0), 160, 0.1f);
    for (int flick = 1; flick <= 4; ++flick) { // faster than it settles
        finger.Flick({320, 800}, Sideways(-100));
        Play(0.1);
        // The next flick comes before the page has settled, so the cards must keep up with the
        // page aimed at.
        EXPECT_TRUE(Find(std::to_string(flick))) << flick;
    }
    for (int page = 5; page <= 9; ++page) { // as a held key does
        keyboard.Press(Key::Right);
        Play(0.15);
        EXPECT_TRUE(Find(std::to_string(cards->Page()))) << page;
    }
    Play(1);
    // From here on the data source is gone, and turning and recycling must cope without it.
    deck->Remove();
    Frame();
    cards->GoToPage(2);
    Play(1);
    cards->Recycle();
    Frame();
    // Just the two guides are left.
    EXPECT_EQ(Find("Pages")->ChildCount(), 2);
}

TEST_F(CarouselTest, CardsAreThereAfterAPageWasTurnedOutOfSight) {
    ShowCarousel("CardPaginatedScrollRect", "");
    const auto cards = carousel.As<CardPaginatedScrollRect>();
    cards->Setup(canvas->AddComponent<Deck>());
    cards->SetupAtIndex(1);
    Frames(2);
    cards->GoToPage(8);
    Frame();
    // Hides the carousel while it is still gliding from 1 to 8, so the cards around 8 must be made
    // although the glide was cut short.
    Find("Frame")->SetActive(false);
    Frame();
    Find("Frame")->SetActive(true);
    Play(1);
    // Stops the test here if the card is missing, as the next line needs its object.
    ASSERT_TRUE(Find("8"));
    EXPECT_NEAR(PlaceOf(8), 160, 0.1f);
}

TEST(PagingIndicatorTest, TheSettledPageHasTheBrightDot) {
    Testing::Stage stage;
    const Ref<PagingIndicator> dots = SceneObject::Create("Dots")->AddComponent<PagingIndicator>();
    std::string heard;
    dots->Observers.Add([&](PagingIndicator&, int page) { heard += std::to_string(page); });
    // Draws the dots as text, with O for a white one, and adds the pages heard since the last
    // look.
    const auto look = [&] {
        std::string look;
        for (const Ref<SceneObject>& dot : dots->Object().Children())
            look += dot->GetComponent<Image>()->color == Color::White() ? "O" : ".";
        return look + " " + std::exchange(heard, "");
    };
    dots->SetPageCount(5);
    EXPECT_EQ(look(), "O.... 0");
    dots->SetSelectedPage(7);
    // A page past the end becomes the last one: 7 of 5 pages gives 4. Fewer pages move the
    // selection in the same way.
    EXPECT_EQ(look(), "....O 4");
    dots->SetPageCount(3);
    EXPECT_EQ(look(), "..O 2");
    dots->SetPageCount(12);
    // Page 2 is still valid, so it stays, but observers are told again.
    EXPECT_EQ(look(), "..O......... 2");
    EXPECT_EQ(dots->Object().Child(11).Name(), "Page11");
    EXPECT_EQ(dots->Object().Child(2).Name(), "Page02");
}

} // namespace
} // namespace Quarrow::Vexa
