#include "runtime/audio/AudioMixer.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/text/Text.h"
#include "runtime/video/VideoPlayer.h"
#include "tests/gallery/Page.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using DevicePageTest = Testing::StageTest;

TEST_F(DevicePageTest, AFingerReachesTheMixerTheVideoAndTheHost) {
    const SceneObject& page = Page::Open("Device")->Object();
    Frames(2);
    Testing::Finger finger(*this);
    finger.Tap(page.Find("win"));
    finger.Tap(page.Find("Music/Switch"));
    EXPECT_EQ(TakeSounds(), (std::vector<std::string>{"win", "valley"}));
    finger.Drag(page.Find("MusicLevel/Knob"), {-300, 0});
    EXPECT_EQ(AudioMixer::Level("musicVolume"), AudioMixer::off);

    page.GetComponentInChildren<ScrollView>()->SetNormalizedPosition(Vertical, 0);
    Frame();
    finger.Tap(page.Find("Video/Pause"));
    EXPECT_TRUE(page.GetComponentInChildren<VideoPlayer>()->IsPaused());
    host.alertButton = 1;
    finger.Tap(page.Find("Host/Ask"));
    Frame();
    EXPECT_EQ(page.Find("Answer")->GetComponent<Text>()->Content(), "The alert answered 1.");
}

} // namespace
} // namespace Quarrow::Gallery
