#include "runtime/core/Time.h"
#include "runtime/device/DesktopFacts.h"
#include "tests/gallery/Playing.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class AnHour : public GalleryTest {
protected:
    /// Every second a swipe, and a frame that is drawn.
    void Swipe(int seconds) {
        for (int second = 0; second < seconds; ++second) {
            finger.Flick({12, 500}, {0, second % 2 ? -150 : 200});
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

    static std::int64_t HeapBytes() { return ReadDesktopUsage({}).heapUsedBytes; }
};

TEST_F(AnHour, OfPlayTakesNoMoreMemory) {
    OpenWindow();
    for (int round = 0; round < 3; ++round) // until every sprite and letter has been seen
        PlayARound();
    const std::int64_t before = HeapBytes();
    const int objects = Scene::ObjectCount();
    ASSERT_GT(before, 1 << 20);

    for (const double end = Time::Now() + 3600; Time::Now() < end;)
        PlayARound();
    std::cout << "The heap had " << before << " bytes, and grew by " << HeapBytes() - before << "\n";
    EXPECT_LT(HeapBytes() - before, 32 << 10);
    EXPECT_EQ(Scene::ObjectCount(), objects);
}

} // namespace
} // namespace Quarrow::Gallery
