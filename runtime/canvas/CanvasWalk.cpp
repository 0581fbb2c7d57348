/*
 * Walks the objects below one canvas in drawing order, either to draw their graphics or to collect
 * those under a touch. Both walks start from Context::Of, which takes in everything above the
 * canvas, and then pass a Context down, so that matrices and group states are extended by one step
 * per child. Painter also narrows a window in the outermost canvas's space, to cull what lies
 * outside it. Toucher instead meets each object's plane with a ray and numbers the objects as it
 * goes.
 */
#include "runtime/canvas/CanvasWalk.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/Graphic.h"
#include "runtime/canvas/RectClip.h"
#include "runtime/canvas/Running.h"
#include "runtime/core/Log.h"

#include <glm/matrix.hpp>

namespace Quarrow::Runtime {

namespace {

/// What an object hands down to its children.
struct Context {
    Matrix4 toWorld;
    GroupState groups;

    static Context Of(const SceneObject& object) { return {object.LocalToWorld(), CanvasGroup::StateOf(object)}; }

    // The lengths of the x and y axes multiply to the area scale, so an object flattened to
    // nothing is skipped. A scale of 0.001 both ways gives 1e-6 and still shows.
    bool Shows() const { return groups.alpha > 0 && glm::length(toWorld[0]) * glm::length(toWorld[1]) > 1e-12f; }

    Context Enter(const SceneObject& child) const {
        Context inner{child.LocalToWorld(toWorld), groups};
        ForEachRunning<CanvasGroup>(child,
                                    [&](const CanvasGroup& group) { inner.groups = group.Within(inner.groups); });
        return inner;
    }
};

template <class Visit>
void ForEachShownChild(const SceneObject& object, const Context& context, Visit visit) {
    // A nested canvas is left out with all below it, since it draws and casts for itself.
    for (int index = 0; index < object.ChildCount(); ++index)
        if (SceneObject& child = object.Child(index); child.IsActive() && !child.GetComponent<Canvas>())
            visit(child, context.Enter(child));
}

// Edges count, so a rect without width or height can still meet the window.
bool Meets(const Rect& a, const Rect& b) {
    return a.min.x <= b.Max().x && b.min.x <= a.Max().x && a.min.y <= b.Max().y && b.min.y <= a.Max().y;
}

class Painter {
public:
    Painter(const SceneObject& outermost, DrawList& list)
        : worldToCanvas(glm::inverse(outermost.LocalToWorld())), list(list) {}

    /// `window` is what the clips leave of the outermost canvas, in its space.
    void Draw(const SceneObject& object, const Context& context, const Rect& window) {
        const RectClip* clip = FirstRunning<RectClip>(object);
        if (!clip)
            return DrawInside(object, context, window);
        // The box around a turned clip is larger than the clip. That is enough for culling;
        // PushClip gets the exact rect and matrix.
        const Rect narrower = window.Intersection(OnCanvas(clip->ClipRect(), context));
        if (narrower.IsEmpty() || clip->ClipRect().IsEmpty())
            return;
        list.PushClip(clip->ClipRect(), context.toWorld);
        DrawInside(object, context, narrower);
        list.PopClip();
    }

private:
    void DrawInside(const SceneObject& object, const Context& context, const Rect& window) {
        ForEachRunning<Graphic>(object, [&](Graphic& graphic) {
            Guarded("Draw", [&] {
                // Only this graphic is skipped. The walk goes on below, as children may lie
                // elsewhere or in a group that ignores its parents.
                if (graphic.color.a > 0 && context.Shows() && Meets(OnCanvas(graphic.DrawnRect(), context), window))
                    graphic.Draw(list, context.toWorld, context.groups.alpha);
            });
        });
        ForEachShownChild(object, context,
                          [&](SceneObject& child, const Context& inner) { Draw(child, inner, window); });
    }

    Rect OnCanvas(const Rect& rect, const Context& context) const {
        return BoxAround(rect,
                         [&](Vector2 corner) { return worldToCanvas * (context.toWorld * Vector4(corner, 0, 1)); });
    }

    const Matrix4 worldToCanvas;
    DrawList& list;
};

struct Toucher {
    const Vector2 screenPoint;
    const Ref<Camera>& viewer;
    // Members are initialised in the order of declaration, so this must stay below the two that it
    // uses.
    const Ray ray = RayThrough(screenPoint, viewer);
    std::vector<TouchedGraphic> touched{};
    int depth = 0;

    void Touch(SceneObject& object, const Context& context) {
        const std::optional<Vector3> point = MeetPlane(ray, context.toWorld);
        const auto isIn = [&](const Rect& rect) { return point && rect.Contains(*point); };
        // A miss ends the whole branch, since the clip applies to the children too.
        if (const RectClip* clip = FirstRunning<RectClip>(object); clip && !isIn(clip->ClipRect()))
            return;
        // Several graphics on one object make a single hit.
        bool caught = false;
        ForEachRunning<Graphic>(
            object, [&](const Graphic& graphic) { caught |= graphic.catchesTouches && isIn(graphic.TouchRect()); });
        if (caught && context.groups.blocksHits && PassesFilters(object))
            touched.push_back({&object, point->z, depth});
        // Counts each object that the walk gets past the clip, hit or not. Without clips, a canvas
        // gets 0, its first child 1, that child's own child 2 and the next sibling 3.
        ++depth;
        ForEachShownChild(object, context, [&](SceneObject& child, const Context& inner) { Touch(child, inner); });
    }

    /// Asks the filters on the object and above it. Only the few objects under the touch are worth that search.
    bool PassesFilters(const SceneObject& object) const {
        bool passes = true;
        ForEachRunning<IHitFilter>(
            object, [&](const IHitFilter& filter) { passes &= filter.IsRaycastLocationValid(screenPoint, viewer); });
        // Climbs past the canvas to the topmost parent, so filters above a nested canvas count as
        // well.
        return passes && (!object.PeekParent() || PassesFilters(*object.PeekParent()));
    }
};

} // namespace

void DrawGraphics(SceneObject& canvas, const SceneObject& outermost, DrawList& list) {
    // The window starts as the outermost canvas's rect, also when a nested canvas is drawn.
    Painter(outermost, list).Draw(canvas, Context::Of(canvas), outermost.LocalRect());
}

std::vector<TouchedGraphic> TouchGraphics(SceneObject& canvas, Vector2 screenPoint, const Ref<Camera>& viewer) {
    Toucher toucher{screenPoint, viewer};
    toucher.Touch(canvas, Context::Of(canvas));
    return toucher.touched;
}

} // namespace Quarrow::Runtime
