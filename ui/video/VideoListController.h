// A list with the titles of a screen's videos, and a highlight that moves to the current one.
#pragma once

#include "runtime/core/Math.h"
#include "runtime/motion/Ease.h"
#include "ui/video/VideoTitleController.h"

namespace Quarrow::Vexa {

/// The highlight takes its position from a row, so its parent must lie exactly on the container of the rows. It is
/// hidden while it marks no row.
class VideoListController : public Component {
public:
    Event<Ref<VideoTitleController>> OnSelectTitle;

    static void Fields(FieldList& f);

    void AddTitles(const std::vector<StoryMedia>& videos);
    void ClearTitles();
    void ReplaceTitles(const std::vector<StoryMedia>& videos);
    /// Does nothing for a video that has no row.
    void HighlightTitle(const StoryMedia& video);
    /// Despite its name, this moves the highlight half a second later.
    void MoveHighlightInstant(Vector3 position);

private:
    void OnEnable() override { ShowHighlight(); }
    void ShowHighlight();
    Routine MoveHighlight();

    Ref<VideoTitleController> titleTemplate;
    Ref<SceneObject> titleContainer, selectionHighlight;
    float highlightTweenTime = 1;
    Easing tweenScaleFunction = Ease::QuadInOut;
    std::vector<Ref<VideoTitleController>> titleControllers;
    Ref<VideoTitleController> highlighted;
};

} // namespace Quarrow::Vexa
