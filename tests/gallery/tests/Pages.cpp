#include "tests/gallery/Page.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Testing;

class GalleryTest : public StageTest {};

TEST_F(GalleryTest, EveryPageOpens) {
    for (const Ref<Page>& page : Page::All()) {
        Page::Open(page->Name());
        Frames(2);
    }
}

} // namespace
} // namespace Quarrow::Gallery
