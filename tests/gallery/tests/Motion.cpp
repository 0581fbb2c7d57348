/*
 * Collects the names that the particles page shows while it runs by itself, then fires one effect
 * by its button and counts the particles.
 */
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/Text.h"
#include "tests/gallery/tests/GalleryTest.h"

#include <set>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

TEST_F(GalleryTest, TheParticlesPageFiresEveryEffectInTurnAndOnATap) {
    const SceneObject& page = Open("Particles");
    const Ref<Text> label = page.Find("Shown")->GetComponent<Text>();
    std::set<std::string> shown;
    // 200 frames of 0.2 seconds are 40 seconds, in which each effect must have its turn. The set
    // counts a name once, however long it stays.
    for (int frame = 0; frame < 200; ++frame) {
        Frame(0.2);
        shown.insert(label->Content());
    }
    EXPECT_EQ(shown.size(), Resources::List("effects", ".xml").size());

    finger.Tap(page.Find("Buttons/Four rows"));
    EXPECT_EQ(page.Find("Effects/Four rows")->GetComponent<ParticleSystem>()->LiveCount(), 240);
}

} // namespace
} // namespace Quarrow::Gallery
