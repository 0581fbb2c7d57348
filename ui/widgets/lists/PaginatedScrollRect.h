// What both carousels have in common. A carousel stands on the object of a scroll view, before it, and makes its
// content rest on whole pages of equal width. The object's parent shows one page in its middle, and clips the others:
//
//     <Object name="Frame" size="320 160">
//       <RectClip/>
//       <Object name="Carousel" size="320 160">
//         <TouchArea/>
//         <HorizontalPaginatedScrollRect pagingIndicator="#Dots"/>
//         <QWScrollRect content="#Pages" vertical="false" enableSendEventsToParent="true"/>
//         <Object name="Pages" anchors="left-fill">
//           <HorizontalLayoutGroup/> <SizeFitter width="preferred"/>
//           ...
//
// Arrow keys, the wheel, and the Tab key turn the pages too.
#pragma once

#include "runtime/controls/ScrollView.h"
#include "ui/widgets/lists/PagingIndicator.h"

namespace Quarrow::Vexa {

/// The scroll view's own rect decides how far the content can move: at rest it leaves room for one page, and in a drag
/// for the pages beside it. The scroll view then springs back into it by itself.
class PaginatedScrollRect : public Component,
                            public IBeginDragHandler,
                            public IDragHandler,
                            public IEndDragHandler,
                            public IWheelHandler,
                            public IKeyHandler,
                            public IRevealHandler {
public:
    /// How far from the page where it began a drag has to end to turn it, as a share of a page.
    float snapThreshold = 0.5f;
    /// A drag ends where the content would be after this time at its speed.
    float snapPredictSeconds = 0.4f;

    static void Fields(FieldList& f);

    const Ref<ScrollView>& ScrollRect() const { return scrollRect; }
    const Ref<SceneObject>& ScrollContents() const { return scrollRect->content; }
    const Ref<PagingIndicator>& Indicator() const { return pagingIndicator; }

    /// The page that is nearest to the middle at this moment.
    int Page() const { return page; }
    /// Glides to the page, or jumps there.
    void GoToPage(int targetPage, bool snap = false);
    /// Finds the present page, also for the indicator. 0 is the position of the first page, 1 that of the last; a
    /// negative one stands for the content's own.
    void UpdatePaginationInfo(float normalizedPosition = -1);
    /// The same without the indicator.
    void UpdateSelectedPageIndex(float normalizedPosition = -1);
    /// Takes over a changed number or width of the pages. In a drag, this waits for its end if it can. Done by itself
    /// in every frame.
    void UpdateNormalizedPositions();

    /// A single page can't be dragged sideways. The pages are counted for that a second after the content has come to
    /// rest on one of them; this tells whether the count is still to come.
    bool NeedsUpdateScrollRectHorizontal() const { return horizontalUpdateTime.has_value(); }
    /// True has the pages counted in a second, false not at all.
    void SetNeedsUpdateScrollRectHorizontal(bool value);

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override { UpdatePaginationInfo(); }
    void OnEndDrag(PointerEvent&) override;
    void OnWheel(const WheelInput& wheel) override;
    bool OnKey(const KeyEvent& event) override;
    /// Turns to the page of that object.
    void Reveal(const SceneObject& object) override;

protected:
    virtual int PageCount() const = 0;
    /// Whether there are pages to drag yet.
    virtual bool IsReady() const { return true; }
    /// Lets the content come to rest on that page only.
    virtual void LockToPage(int target);
    /// Lets the content move by one page either way.
    virtual void Unlock();

    bool IsLocked() const { return locked; }
    /// The page on which the content comes to rest.
    int LockedPage() const { return lockedPage; }

    // An override must call these.
    void OnCreate() override;
    void OnStart() override;
    void Update() override;
    void OnDisable() override;

private:
    float PageWidth() const { return ScrollContents()->Size().x / float(std::max(PageCount(), 1)); }
    /// How far the middle of the content is to the right of the middle of the frame.
    float ContentPlace() const;
    float PlaceOfPage(float number) const { return PageWidth() * (float(PageCount() - 1) / 2 - number); }
    /// The page at the middle, with the part of the way to the next one. `ahead` is how far the content moves before.
    float PagePosition(float ahead = 0) const;
    int NearestPage(float position) const;
    int TargetOfDrag() const;
    /// Leaves the content the room from one page to another, and moves it by nothing.
    void FramePages(int first, int last);
    void KeepSpeed();

    Ref<ScrollView> scrollRect;
    Ref<PagingIndicator> pagingIndicator;
    int page = 0;
    int lockedPage = 0, startingPage = -1; // startingPage is -1 unless a drag turns the pages
    bool dragStarted = false, wasVerticalScroll = false, locked = false, released = false;
    float framedWidth = 0; // the content's width when it was last locked
    int framedCount = 0;
    float previousPlace = 0, velocity = 0;
    float wheeled = 0; // in notches
    std::optional<double> horizontalUpdateTime;
};

} // namespace Quarrow::Vexa
