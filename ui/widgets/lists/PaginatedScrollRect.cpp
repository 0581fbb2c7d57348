/*
 * Turns a scroll view into a carousel by resizing and moving the view's own rect around its
 * content. At rest that rect is as wide as the content, so a single position fits; a drag narrows
 * it to make room for the neighbouring pages. Page drags, the wheel, keys and reveals end in
 * LockToPage, which picks the resting page and sets the rect for it. Update measures the drag's
 * speed, follows changes of the pages and refreshes the nearest page, which can differ from the
 * locked one during a glide.
 */
#include "ui/widgets/lists/PaginatedScrollRect.h"

#include "runtime/canvas/Layout.h"
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"
#include "ui/widgets/layout/RectTransformExtensions.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Vexa {

namespace {

/// How far the middle of a rect is to the right of its parent's middle.
float PlaceInParent(const SceneObject& object) {
    const Ref<SceneObject> parent = object.Parent();
    return object.RectInParent().Center().x - (parent ? parent->Size().x / 2 : 0);
}

void MoveBy(SceneObject& object, float distance) {
    object.SetAnchoredPosition(object.AnchoredPosition() + Vector2(distance, 0));
}

} // namespace

void PaginatedScrollRect::Fields(FieldList& f) {
    f("snapThreshold", &PaginatedScrollRect::snapThreshold);
    f("snapPredictSeconds", &PaginatedScrollRect::snapPredictSeconds);
    f("pagingIndicator", &PaginatedScrollRect::pagingIndicator);
}

void PaginatedScrollRect::OnCreate() {
    scrollRect = Object().GetComponent<ScrollView>();
}

void PaginatedScrollRect::OnStart() {
    // The page width comes from the content's width, which has to be laid out before the first
    // page is framed.
    Layout::RebuildNow(*ScrollContents());
    GoToPage(lockedPage, true);
}

// Places

float PaginatedScrollRect::ContentPlace() const {
    return PlaceInParent(Object()) + PlaceInParent(*ScrollContents());
}

// With three pages 320 wide, a content place of 320 is page 0 and a place of 0 is page 1. A place
// of -160 gives 1 + 160 / 320 = 1.5, halfway to page 2.
float PaginatedScrollRect::PagePosition(float ahead) const {
    const float width = PageWidth();
    return width > 0 ? float(PageCount() - 1) / 2 - (ContentPlace() + ahead) / width : 0;
}

int PaginatedScrollRect::NearestPage(float position) const {
    // Half-way, the first of both.
    return int(std::ceil(std::clamp(position, 0.0f, float(std::max(PageCount() - 1, 0))) - 0.5f));
}

void PaginatedScrollRect::UpdateSelectedPageIndex(float normalizedPosition) {
    page = NearestPage(normalizedPosition < 0 ? PagePosition() : normalizedPosition * float(PageCount() - 1));
}

void PaginatedScrollRect::UpdatePaginationInfo(float normalizedPosition) {
    UpdateSelectedPageIndex(normalizedPosition);
    if (pagingIndicator) {
        pagingIndicator->SetPageCount(PageCount());
        pagingIndicator->SetSelectedPage(page);
    }
}

// For pages 0 to 1 of three pages 320 wide, the view's rect becomes 960 - 320 = 640 wide, with its
// middle at 160. That leaves the content 320 of slack, from place 320 (page 0) to 0 (page 1).
void PaginatedScrollRect::FramePages(int first, int last) {
    SceneObject& frame = Object();
    const float place = ContentPlace();
    frame.SetSize(Horizontal, ScrollContents()->Size().x - PageWidth() * float(last - first));
    MoveBy(frame, PlaceOfPage(float(first + last) / 2) - PlaceInParent(frame));
    // The content is a child of the rect that has just moved, so this takes the shift back and the
    // pages stay where they were on the screen.
    MoveBy(*ScrollContents(), place - ContentPlace());
}

// At rest

void PaginatedScrollRect::LockToPage(int target) {
    lockedPage = std::clamp(target, 0, std::max(PageCount() - 1, 0));
    if (startingPage >= 0) // Code has turned the page in a drag, which goes on from there.
        startingPage = lockedPage;
    framedWidth = ScrollContents()->Size().x;
    framedCount = PageCount();
    FramePages(lockedPage, lockedPage);
    scrollRect->StopMovement();
    locked = true;
    scrollRect->horizontal = true;
    SetNeedsUpdateScrollRectHorizontal(true);
}

void PaginatedScrollRect::SetNeedsUpdateScrollRectHorizontal(bool value) {
    horizontalUpdateTime = value ? std::optional(Time::Now() + 1) : std::nullopt;
}

void PaginatedScrollRect::UpdateNormalizedPositions() {
    if (framedCount == PageCount() && framedWidth == ScrollContents()->Size().x)
        return;
    const float position = PagePosition();
    const bool isSeen = position > -1 && position < float(PageCount());
    // During a drag a change is left alone while a page can still be seen. The recorded numbers
    // stay different until the next lock takes the new ones in.
    if (!dragStarted || !isSeen)
        GoToPage(lockedPage, true);
}

void PaginatedScrollRect::GoToPage(int targetPage, bool snap) {
    LockToPage(targetPage);
    if (snap)
        scrollRect->SetNormalizedPosition(Horizontal, 0);
    UpdatePaginationInfo();
}

void PaginatedScrollRect::Update() {
    const float place = ContentPlace();
    // A quarter of the newly measured speed is mixed in per frame: from 0, a steady 400 gives 100,
    // then 175. A finger that rests before it lets go thus loses its speed.
    if (dragStarted && Time::Delta() > 0)
        velocity = Lerp((place - previousPlace) / Time::Delta(), velocity, 0.75f);
    previousPlace = place;
    UpdateNormalizedPositions();
    if (std::exchange(released, false))
        KeepSpeed();
    UpdatePaginationInfo();
    if (horizontalUpdateTime && Time::Now() > *horizontalUpdateTime) {
        scrollRect->horizontal = PageCount() > 1;
        SetNeedsUpdateScrollRectHorizontal(false);
    }
}

/// The content goes on at the finger's speed, but doesn't swing beyond its page.
void PaginatedScrollRect::KeepSpeed() {
    // LockToPage has stopped the content, so speed is given back only towards the resting page,
    // and no more than the distance times the spring's rate. After a movement away from it, the
    // glide starts from rest.
    const float rest = PlaceOfPage(float(lockedPage)) - ContentPlace();
    const float fastest = std::abs(rest) * float(ScrollMotion::springRate);
    if (rest * velocity > 0)
        scrollRect->SetVelocity({std::clamp(velocity, -fastest, fastest), 0});
}

// Turning pages

void PaginatedScrollRect::Unlock() {
    if (!std::exchange(locked, false))
        return;
    SetNeedsUpdateScrollRectHorizontal(false);
    const int nearest = NearestPage(PagePosition());
    FramePages(std::max(nearest - 1, 0), std::min(nearest + 1, std::max(PageCount() - 1, 0)));
    scrollRect->StopMovement();
}

void PaginatedScrollRect::OnBeginDrag(PointerEvent& event) {
    if (!IsReady())
        return;
    dragStarted = true;
    velocity = 0;
    // A mostly vertical drag turns no page, but it still counts as a drag, so keys and the wheel
    // wait for its end.
    wasVerticalScroll = std::abs(event.delta.x) < std::abs(event.delta.y);
    if (wasVerticalScroll)
        return;
    // The page in view counts, not the locked one, since a drag can catch the content in the
    // middle of a glide.
    startingPage = page;
    Unlock();
}

void PaginatedScrollRect::OnEndDrag(PointerEvent&) {
    if (!std::exchange(dragStarted, false) || wasVerticalScroll)
        return;
    LockToPage(TargetOfDrag());
    startingPage = -1;
    released = true;
}

int PaginatedScrollRect::TargetOfDrag() const {
    const int count = PageCount();
    if (count < 2)
        return 0;
    const int start = std::min(startingPage, count - 1);
    const auto nearStart = [&](int target) {
        return std::clamp(target, std::max(start - 1, 0), std::min(start + 1, count - 1));
    };
    const float end = PagePosition(velocity * snapPredictSeconds);
    const int nearest = NearestPage(end), target = nearStart(nearest);
    // Three pages, started on 1, with a predicted end of 1.4: the nearest is 1 and missing is -0.4
    // * 3 / 2 = -0.6, beyond a threshold of 0.5, so page 2 is next. An end of 1.3 gives -0.45 and
    // stays.
    const float missing = (float(nearest) - end) * float(count) / float(count - 1);
    if (std::abs(missing) > snapThreshold && target == start)
        return nearStart(missing < 0 ? target + 1 : target - 1);
    return target;
}

void PaginatedScrollRect::OnWheel(const WheelInput& wheel) {
    // Fractions of notches add up: three times 0.4 turns one page and leaves 0.2. Whole notches
    // during a drag are dropped.
    wheeled += wheel.notches.x != 0 ? wheel.notches.x : -wheel.notches.y;
    if (std::abs(wheeled) >= 1 && !dragStarted)
        GoToPage(lockedPage + (wheeled > 0 ? 1 : -1));
    wheeled = std::fmod(wheeled, 1.0f);
}

bool PaginatedScrollRect::OnKey(const KeyEvent& event) {
    if (dragStarted || (event.key != Key::Left && event.key != Key::Right))
        return false;
    GoToPage(lockedPage + (event.key == Key::Right ? 1 : -1));
    return true;
}

void PaginatedScrollRect::Reveal(const SceneObject& object) {
    const SceneObject& content = *ScrollContents();
    if (dragStarted || PageWidth() <= 0 || !object.IsInside(content))
        return;
    const Vector3 middle = content.ToLocal(RectTransformExtensions::GetCenterWorldPosition(object));
    const int target = int((middle.x - content.LocalRect().min.x) / PageWidth());
    if (target != lockedPage)
        GoToPage(target);
}

void PaginatedScrollRect::OnDisable() {
    // It will hear no more of its drag.
    if (std::exchange(dragStarted, false))
        GoToPage(page, true);
}

} // namespace Quarrow::Vexa
