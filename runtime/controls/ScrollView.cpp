/*
 * Scrolls content by changing its anchored position, from which Offset is worked out anew on each
 * call. Offsets grow to the right and downwards, whereas `velocity` has the directions of the
 * canvas; `forward` converts between them. A drag sets the offset directly. The wheel, keys and
 * Reveal add to `ahead`, the way still to go, which LateUpdate covers bit by bit; without such a
 * way, it lets ScrollMotion glide and spring back.
 */
#include "runtime/controls/ScrollView.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

const Registered<ScrollView> registeredScrollView;

constexpr Axis axes[] = {Horizontal, Vertical};
/// The way that content goes when its offsets grow.
const Vector2 forward(-1, 1);
// Canvas units per second.
constexpr float greatestSpeed = 4000, caughtSpeed = 60;
/// Per second: how quickly the content follows the wheel.
constexpr float followRate = 20;
/// Canvas units: what stays free beside a revealed object, and what counts as no distance.
constexpr float revealMargin = 8, trifle = 0.002f;
/// The share of its speed that is left to gliding content after a second.
constexpr float glide = 0.135f;
/// Canvas units: how far a notch of the wheel or an arrow key scrolls.
constexpr float wheelStep = 51;
/// The share of the view that a page key scrolls.
constexpr float page = 0.9f;

} // namespace

void ScrollView::Fields(FieldList& f) {
    f("content", &ScrollView::content)("horizontal", &ScrollView::horizontal)("vertical", &ScrollView::vertical);
    f("ends", &ScrollView::ends)("inertia", &ScrollView::inertia);
}

double ScrollView::Offset(Axis axis) const {
    const double view = View().Size()[axis], size = content->Size()[axis];
    // The content's left or lower edge, measured from the view's. For a view of 300 and content of
    // 1000, a vertical start of -700 aligns the tops and gives 0, and a start of 0 gives 700.
    const double start = view * content->AnchorMin()[axis] + content->AnchoredPosition()[axis]
                         - double(content->Pivot()[axis]) * content->SizeDelta()[axis];
    return axis == Horizontal ? -start : start + size - view;
}

void ScrollView::SetOffset(Axis axis, double offset) {
    Vector2 position = content->AnchoredPosition();
    position[axis] += float(offset - Offset(axis)) * forward[axis];
    content->SetAnchoredPosition(position);
}

double ScrollView::Range(Axis axis) const {
    const double range = double(content->Size()[axis]) - View().Size()[axis];
    return range > trifle ? range : 0;
}

ScrollMotion ScrollView::MotionAlong(Axis axis) const {
    return {Offset(axis), velocity[axis] * forward[axis], Range(axis), ends == Ends::Elastic};
}

void ScrollView::StopMovement() {
    velocity = ahead = {};
}

float ScrollView::NormalizedPosition(Axis axis) const {
    const double offset = Offset(axis), range = Range(axis);
    // Returns exactly the position that was set, without the rounding of a new calculation. It
    // also preserves one that was set while the range was 0.
    if (const auto& last = written[axis]; last && last->offset == offset && last->range == range)
        return last->position;
    const double share = range > 0 ? offset / range : 0;
    return float(axis == Horizontal ? share : 1 - share);
}

void ScrollView::SetNormalizedPosition(Axis axis, float position) {
    SetOffset(axis, (axis == Horizontal ? position : 1.0 - position) * Range(axis));
    velocity[axis] = ahead[axis] = 0;
    // The offset is read back, because the content's position may have rounded it, and
    // NormalizedPosition compares for equality.
    written[axis] = {position, Offset(axis), Range(axis)};
}

bool ScrollView::HasStep(Vector2 direction) const {
    const Axis axis = direction.x != 0 ? Horizontal : Vertical;
    if (!Scrolls(axis))
        return false;
    // The way still ahead counts as done: with a range of 700, an offset of 600 and 51 ahead, 49
    // are left, which is less than a step.
    const double offset = Offset(axis) + ahead[axis];
    return (direction[axis] * forward[axis] < 0 ? Range(axis) - offset : offset) >= wheelStep;
}

/// A view may run on below the system's bar and beyond the edge of the screen.
Rect ScrollView::SeenPart() const {
    const Rect all = View().LocalRect(), screen = Screen::SafeArea();
    const std::optional<Vector2> low = ScreenToLocal(View(), screen.min), high = ScreenToLocal(View(), screen.Max());
    const Rect seen = low && high ? all.Intersection(Rect::Between(*low, *high)) : Rect();
    return seen.IsEmpty() ? all : seen;
}

void ScrollView::Reveal(const SceneObject& object) {
    if (!content || !object.IsInside(*content))
        return;
    const auto corners = object.WorldCorners();
    const Rect view = SeenPart();
    // How far the object sticks out at the lower left, margin included; `beyond` is the same for
    // the upper right. Negative values are room to spare: with 100 below and -30 beyond, the
    // content rises by 30.
    const Vector2 below = view.min + revealMargin - Vector2(View().ToLocal(corners[0]));
    const Vector2 beyond = Vector2(View().ToLocal(corners[2])) + revealMargin - view.Max();
    // The corners were measured where the content is now, so a movement still to come would be
    // added to the result.
    ahead = {};
    // Of what is larger than the view, the nearer end is shown.
    ScrollBy((glm::max(glm::min(below, -beyond), 0.0f) - glm::max(glm::min(beyond, -below), 0.0f)) * forward);
}

bool ScrollView::ScrollBy(Vector2 offsets) {
    bool scrolls = false;
    // Content beyond an end isn't pushed farther out, but may be brought back.
    for (const Axis axis : axes)
        if (Scrolls(axis) && offsets[axis] != 0 && !dragged
            && MotionAlong(axis).Overshoot() * offsets[axis] <= trifle) {
            const double from = Offset(axis);
            // Steps add up, but stop at the ends: with a range of 700 and an offset of 680, a step
            // of 51 leaves 20 ahead, and a second one changes nothing.
            const float before = std::exchange(
                ahead[axis], float(std::clamp(from + ahead[axis] + offsets[axis], 0.0, Range(axis)) - from));
            scrolls = scrolls || std::abs(ahead[axis] - before) > trifle;
            velocity[axis] = 0;
        }
    return scrolls;
}

Vector2 ScrollView::ToViewUnits(Vector2 pixels, Vector2 at) const {
    const std::optional<Vector2> to = ScreenToLocal(View(), at), from = ScreenToLocal(View(), at - pixels);
    return to && from ? *to - *from : Vector2();
}

void ScrollView::OnPotentialDrag(PointerEvent& event) {
    // Has to be checked before StopMovement clears the speed. The press that stops gliding content
    // then doesn't click what is under it.
    if (glm::length(velocity) > caughtSpeed)
        event.catches = true;
    StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent&) {
    dragged = true;
    // The wheel may have set the content moving again since the press.
    StopMovement();
}

void ScrollView::OnDrag(PointerEvent& event) {
    for (const Axis axis : axes)
        if (dragged && Scrolls(axis)) {
            ScrollMotion motion = MotionAlong(axis);
            motion.Pull(ToViewUnits(event.delta, event.position)[axis] * forward[axis], View().Size()[axis]);
            SetOffset(axis, motion.offset);
        }
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    // Without inertia the speed stays 0, but LateUpdate still brings content back from beyond an
    // end.
    if (!std::exchange(dragged, false) || !inertia)
        return;
    for (const Axis axis : axes)
        if (Scrolls(axis)) {
            const float speed = ToViewUnits(event.velocity, event.position)[axis];
            // Content that is pulled beyond an end isn't thrown farther.
            const bool outwards = MotionAlong(axis).Overshoot() * speed * forward[axis] > 0;
            velocity[axis] = outwards ? 0 : std::clamp(speed, -greatestSpeed, greatestSpeed);
        }
}

void ScrollView::OnWheel(const WheelInput& wheel) {
    Vector2 notches(wheel.notches.x, -wheel.notches.y);
    // A view that doesn't scroll vertically takes the vertical wheel for its horizontal axis.
    if (!vertical && notches.x == 0)
        notches.x = notches.y;
    ScrollBy(notches * wheelStep);
}

bool ScrollView::OnKey(const KeyEvent& event) {
    if (!content)
        return false;
    // `all` is more than the range, so Home and End rely on ScrollBy to stop at the ends. Its
    // result is returned below, so that a key goes on to an outer handler when nothing is left to
    // scroll.
    const Vector2 pages = View().Size() * page, all = content->Size();
    const std::pair<Key, Vector2> ways[] = {{Key::Left, {-wheelStep, 0}},
                                            {Key::Right, {wheelStep, 0}},
                                            {Key::Up, {0, -wheelStep}},
                                            {Key::Down, {0, wheelStep}},
                                            {Key::PageUp, -pages},
                                            {Key::PageDown, pages},
                                            {Key::Home, -all},
                                            {Key::End, all}};
    for (const auto& [key, way] : ways)
        if (key == event.key)
            return ScrollBy(way);
    return false;
}

void ScrollView::LateUpdate() {
    // An axis that doesn't scroll is cleared, so that an old movement doesn't resume later.
    for (const Axis axis : axes)
        if (!Scrolls(axis))
            velocity[axis] = ahead[axis] = 0;
        else if (!dragged)
            Move(axis, std::min(Time::UnscaledDelta(), Time::longestDelta));
}

void ScrollView::Move(Axis axis, float seconds) {
    ScrollMotion motion = MotionAlong(axis);
    if (ahead[axis] != 0) {
        // In a sixtieth of a second, 51 ahead shrink to about 36.5, and the content moves by 14.5.
        // Less than 0.1 is covered at once, as the decay alone would go on and on.
        const float left = std::abs(ahead[axis]) < 0.1f ? 0 : ahead[axis] * std::exp(-followRate * seconds);
        motion.offset += std::exchange(ahead[axis], left) - left;
    } else if (motion.velocity != 0 || std::abs(motion.Overshoot()) > trifle)
        motion.Advance(seconds, glide);
    else
        return;
    velocity[axis] = float(motion.velocity) * forward[axis];
    SetOffset(axis, motion.offset);
}

void ScrollView::OnDisable() {
    // Later events of the same drag find this false and move nothing.
    dragged = false;
    StopMovement();
}

} // namespace Quarrow::Runtime
