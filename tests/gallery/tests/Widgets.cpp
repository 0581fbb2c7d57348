#include "runtime/text/Text.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

TEST_F(GalleryTest, AFingerFindsCarriesAndWakesItems) {
    const SceneObject& page = Open("Touch");
    const Ref<Text> names = page.Find("Board/Names")->GetComponent<Text>();
    const Ref<SceneObject> owl = page.Find("Owl");
    const Vector2 shared = LocalToScreen(*owl, {-30, 30, 0});
    finger.Tap(shared);
    EXPECT_EQ(names->Content(), "Owl, then Fox");
    finger.Drag(owl, {0, -30});
    finger.Tap(shared);
    EXPECT_EQ(names->Content(), "Fox");

    for (const char* name : {"Panda", "Tiger"}) {
        finger.Tap(page.Find(name));
        EXPECT_EQ(names->Content(), name);
    }

    finger.Tap(page.Find("Rest"));
    for (const auto& [object, name] : {std::pair("Owl", "Tiger"), {"Koala", "Tiger"}}) {
        finger.Tap(page.Find(object));
        EXPECT_EQ(names->Content(), name);
    }
    Play(2);
    finger.Tap(owl);
    EXPECT_EQ(names->Content(), "Owl");
    finger.Tap(page.Find("Koala"));
    EXPECT_EQ(names->Content(), "Owl");
}

TEST_F(GalleryTest, AWindowScrollsWithItsPage) {
    const SceneObject& page = Open("Windows");
    const Ref<SceneObject> window = page.Find("Shop/Window");
    const auto showsCube = [&] {
        const Color color = Screenshot().At(LocalToScreen(*window));
        return std::max({color.r, color.g, color.b}) > 0.55f; // brighter than the ground
    };
    const float before = LocalToScreen(*window).y;
    EXPECT_TRUE(showsCube());
    finger.Drag(page.Find("Night"), {0, 60});
    Play(0.5);
    EXPECT_GT(LocalToScreen(*window).y, before + 30);
    EXPECT_TRUE(showsCube());
}

} // namespace
} // namespace Quarrow::Gallery
