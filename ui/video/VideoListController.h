// The titles of a screen's videos, with a highlight that moves to the one that plays.
#pragma once

#include "runtime/core/Math.h"
#include "runtime/motion/Ease.h"
#include "ui/video/VideoTitleController.h"

namespace Quarrow::Vexa {

/// The highlight's parent lies on the container of the rows. It is hidden while it marks no row.
class VideoListController : public Component {
public:
    Event<Ref<VideoTitleController>> OnSelectTitle;

    /// titleTemplate, titleContainer, selectionHighlight, highlightTweenTime, tweenScaleFunction
    static void Fields(FieldList& f);

    void AddTitles(const std::vector<StoryMedia>& videos);
    void ClearTitles();
    void ReplaceTitles(const std::vector<StoryMedia>& videos);
    /// Does nothing for a video that has no row.
    void HighlightTitle(const StoryMedia& video);
    /// Half a second from now.
    void MoveHighlightInstant(Vector3 position);

private:
    Routine MoveHighlightTo(Ref<VideoTitleController> row);

    Ref<VideoTitleController> titleTemplate;
    Ref<SceneObject> titleContainer, selectionHighlight;
    float highlightTweenTime = 1;
    Easing tweenScaleFunction = Ease::QuadInOut;
    std::vector<Ref<VideoTitleController>> titleControllers;
};

} // namespace Quarrow::Vexa
