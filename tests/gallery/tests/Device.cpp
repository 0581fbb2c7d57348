/*
 * Works one page with a finger, and looks at the far end of each path: the sounds, the mixer, the
 * video player and the host.
 */
#include "runtime/audio/AudioMixer.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/text/Text.h"
#include "runtime/video/VideoPlayer.h"
#include "tests/gallery/tests/GalleryTest.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

TEST_F(GalleryTest, AFingerReachesTheMixerTheVideoAndTheHost) {
    const SceneObject& page = Open("Device");
    finger.Tap(page.Find("win"));
    finger.Tap(page.Find("Music/Switch"));
    EXPECT_EQ(TakeSounds(), (std::vector<std::string>{"win", "valley"}));
    finger.Drag(page.Find("MusicLevel/Knob"), {-300, 0});
    EXPECT_EQ(AudioMixer::Level("musicVolume"), AudioMixer::off);

    // The video's button is tapped where it stands on the screen, so the scroll gets a frame to
    // take effect.
    page.GetComponentInChildren<ScrollView>()->SetNormalizedPosition(Vertical, 0);
    Frame();
    finger.Tap(page.Find("Video/Pause"));
    EXPECT_TRUE(page.GetComponentInChildren<VideoPlayer>()->IsPaused());
    // Set before the tap, so that the answer is ready when the page asks.
    host.alertButton = 1;
    finger.Tap(page.Find("Host/Ask"));
    Frame();
    EXPECT_EQ(page.Find("Answer")->GetComponent<Text>()->Content(), "The alert answered 1.");
}

} // namespace
} // namespace Quarrow::Gallery
