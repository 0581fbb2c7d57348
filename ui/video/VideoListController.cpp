/*
 * Fills a container with pooled rows, one for each video, and slides a highlight to the row of the
 * current one. AddTitles takes rows from the pool and ClearTitles gives them back, so a row
 * belongs to this list only between the two. The highlighted row is remembered, because the move
 * needs an active object and is started again by OnEnable if it was asked for too early.
 */
#include "ui/video/VideoListController.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/pools/VexaPoolManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Vexa {

namespace {

const Registered<VideoListController> registeredVideoListController;

constexpr std::string_view listLog = "VideoListController";

} // namespace

void VideoListController::Fields(FieldList& f) {
    f("titleTemplate", &VideoListController::titleTemplate)("titleContainer", &VideoListController::titleContainer);
    f("selectionHighlight", &VideoListController::selectionHighlight);
    f("highlightTweenTime", &VideoListController::highlightTweenTime);
    f("tweenScaleFunction", &VideoListController::tweenScaleFunction);
}

// Appends to the rows already there.
void VideoListController::AddTitles(const std::vector<StoryMedia>& videos) {
    for (const StoryMedia& video : videos) {
        L::Group(listLog, "Title Added " + video.title);
        const Ref<VideoTitleController> row = App().PoolManager()->Get(titleTemplate);
        row->Object().SetParent(titleContainer);
        row->Setup(video, [this](Ref<VideoTitleController> clicked) { OnSelectTitle(clicked); });
        titleControllers.push_back(row);
    }
}

void VideoListController::ClearTitles() {
    // The member is emptied before the rows go back, so it never refers to a row that the pool may
    // hand out again.
    for (const Ref<VideoTitleController>& row : std::exchange(titleControllers, {})) {
        L::Group(listLog, "Title Cleared " + row->StoryMedia().title);
        // The click handler captures this list, so it has to go before another user gets the row.
        row->TearDown();
        App().PoolManager()->Push(row);
    }
    highlighted = nullptr;
    // A waiting MoveHighlight would use highlighted, which is null now, and a running tween would
    // go on moving the hidden highlight.
    StopRoutines();
    Tween::CancelAllOf(*this);
    selectionHighlight->SetActive(false);
}

void VideoListController::ReplaceTitles(const std::vector<StoryMedia>& videos) {
    ClearTitles();
    AddTitles(videos);
}

void VideoListController::HighlightTitle(const StoryMedia& video) {
    const auto row =
        std::ranges::find_if(titleControllers, [&](auto& each) { return each->StoryMedia().Equals(video); });
    if (row == titleControllers.end())
        return;
    highlighted = *row;
    ShowHighlight();
}

void VideoListController::ShowHighlight() {
    if (highlighted && Object().IsActive())
        StartRoutine(MoveHighlight());
}

Routine VideoListController::MoveHighlight() {
    co_await EndOfFrame(); // the rows are laid out
    // The row is read after the wait, so if another title was highlighted in the meantime, the
    // latest one counts.
    const Vector3 target = highlighted->Object().LocalPosition();
    // A hidden highlight appears directly on its row, and the tween below then covers no distance.
    // A visible one slides over from where it is.
    if (!selectionHighlight->ActiveSelf()) {
        selectionHighlight->SetLocalPosition(target);
        selectionHighlight->SetActive(true);
    }
    Tween::Value(selectionHighlight->LocalPosition(), target, highlightTweenTime,
                 [this](Vector3 position) { selectionHighlight->SetLocalPosition(position); })
        .Eased(tweenScaleFunction)
        .Keyed(*this);
}

void VideoListController::MoveHighlightInstant(Vector3 position) {
    Tween::Delay(0.5f, [this, position] { selectionHighlight->SetLocalPosition(position); }).OwnedBy(*this);
}

} // namespace Quarrow::Vexa
