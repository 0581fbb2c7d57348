// Shows the title of the current video in a label, and plays an animation when the title changes.
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/Text.h"
#include "ui/video/VideoBehaviour.h"

namespace Quarrow::Vexa {
namespace {

class VideoCaption : public Component {
public:
    static void Fields(FieldList& f) {
        f("videoBehaviour", &VideoCaption::videoBehaviour)("label", &VideoCaption::label);
        f("change", &VideoCaption::change);
    }

private:
    void OnCreate() override { videoBehaviour->OnVideoStarted.Add(this, &VideoCaption::Show); }

    void Show(Ref<VideoBehaviour>, const StoryMedia& video) {
        if (label->Content() == video.title)
            return;
        label->SetContent(video.title);
        change->Play();
    }

    Ref<VideoBehaviour> videoBehaviour;
    Ref<Text> label;
    Ref<AnimationPlayer> change;
};

const Registered<VideoCaption> registeredVideoCaption;

} // namespace
} // namespace Quarrow::Vexa
