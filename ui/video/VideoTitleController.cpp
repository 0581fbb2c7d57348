/*
 * Ties a video to a row and passes presses of its button to the handler given last, so one row can
 * serve several videos in turn.
 */
#include "ui/video/VideoTitleController.h"

#include "runtime/controls/Button.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

const Registered<VideoTitleController> registeredVideoTitleController;

void VideoTitleController::Fields(FieldList& f) {
    f("titleText", &VideoTitleController::titleText)("button", &VideoTitleController::button);
}

void VideoTitleController::OnCreate() {
    // Subscribed once; the handler is looked up at each press, and a press without one is ignored.
    button->OnClick.Add(this, [this] {
        if (onTitleClicked)
            onTitleClicked(Ref(this));
    });
}

void VideoTitleController::Setup(const Vexa::StoryMedia& video, ClickHandler handler) {
    storyMedia = video;
    onTitleClicked = std::move(handler);
    if (titleText)
        titleText->SetContent(video.title);
}

} // namespace Quarrow::Vexa
