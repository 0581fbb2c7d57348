#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/Text.h"
#include "tests/gallery/Page.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

#include <set>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Testing;

class ParticlesPage : public StageTest {};

TEST_F(ParticlesPage, FiresEveryEffectInTurnAndOnATap) {
    const SceneObject& page = Page::Open("Particles")->Object();
    const Ref<Text> label = page.Find("Shown")->GetComponent<Text>();
    std::set<std::string> shown;
    for (int frame = 0; frame < 200; ++frame) {
        Frame(0.2);
        shown.insert(label->Content());
    }
    EXPECT_EQ(shown.size(), Resources::List("effects", ".xml").size());

    Finger(*this).Tap(page.Find("Buttons/Four rows"));
    EXPECT_EQ(page.Find("Effects/Four rows")->GetComponent<ParticleSystem>()->LiveCount(), 240);
}

} // namespace
} // namespace Quarrow::Gallery
