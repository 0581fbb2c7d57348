#include "runtime/core/Time.h"
#include "runtime/device/DesktopFacts.h"
#include "runtime/drawing/Atlas.h"
#include "tests/gallery/Playing.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class AnHour : public GalleryTest {
protected:
    /// On a small screen, as most of the time goes into the pictures.
    AnHour() : GalleryTest({240, 519}) {}

    /// Every second a swipe, and a frame that is drawn.
    void Swipe(int seconds) {
        for (int second = 0; second < seconds; ++second) {
            finger.Flick({6, 250}, {0, second % 2 ? -75 : 100});
            Frames(50);
            DrawnFrame();
        }
    }

    /// On these pages, cameras draw into textures of many sizes. The software renderer frees their memory when it
    /// likes, so that the heap would tell nothing.
    static bool ChangesTextures(const Page& page) { return page.Name() == "Windows" || page.Name() == "Cameras"; }

    /// Games on a board that clears its rows and on a full one, and a visit to the other pages.
    void PlayARound() {
        const Ref<Playing> playing = Open("Playing").GetComponent<Playing>();
        Swipe(120);
        playing->SetFull(true);
        Swipe(120);
        for (const Ref<Page>& page : Page::All())
            if (!ChangesTextures(*page)) {
                Open(page->Name());
                Swipe(6);
            }
        Open(Page::index);
        Swipe(1);
        TakeSounds();
        host.TakeCalls();
    }

    /// Without the pictures in the atlas, which drops those of earlier pages now and then.
    static std::int64_t HeapBytes() {
        return ReadDesktopUsage({}).heapUsedBytes - std::int64_t(Atlas::Current().Bytes());
    }

    void ExpectNoMoreMemoryThan(std::int64_t most);
};

void AnHour::ExpectNoMoreMemoryThan(std::int64_t most) {
    for (int round = 0; round < 3; ++round) // until every sprite and letter has been seen
        PlayARound();
    const std::int64_t before = HeapBytes();
    const int objects = Scene::ObjectCount();
    ASSERT_GT(before, 1 << 20);

    for (const double end = Time::Now() + 3600; Time::Now() < end;)
        PlayARound();
    std::cout << "The heap had " << before << " bytes, and grew by " << HeapBytes() - before << "\n";
    EXPECT_LT(HeapBytes() - before, most);
    EXPECT_EQ(Scene::ObjectCount(), objects);
}

/// Without a window, a frame is prepared and not drawn.
TEST_F(AnHour, OfPlayTakesNoMoreMemory) {
    ExpectNoMoreMemoryThan(32 << 10);
}

/// The software renderer frees its buffers when it likes, and may hold a megabyte more or less.
TEST_F(AnHour, OfPlayTakesNoMoreMemoryInTheGraphicsDriver) {
    OpenWindow();
    ExpectNoMoreMemoryThan(4 << 20);
}

} // namespace
} // namespace Quarrow::Gallery
