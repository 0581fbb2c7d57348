// Finds what lies under a point of the screen.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/Drawable.h"
#include "runtime/scene/SceneObject.h"

#include <vector>

namespace Quarrow::Runtime {

class IRayCaster;

struct Hit {
    Ref<SceneObject> object;
    Ref<IRayCaster> caster;
    /// The distance from the camera in world units; 0 on an overlay.
    float distance = 0;
    /// The number of hits that were found before this one.
    int index = 0;
    /// Larger for objects that their caster has further in front.
    int depth = 0;
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;
};

/// Finds those of its objects that lie under a point of the screen. Every canvas does so for its graphics.
class IRayCaster {
public:
    /// Appends its hits, in any order.
    virtual void Cast(Vector2 screenPoint, std::vector<Hit>& hits) = 0;
    /// A canvas returns its RenderOrder, which is 0 or more.
    virtual int CastPriority() const { return 0; }

protected:
    ~IRayCaster() = default;
};

/// A component that can keep touches away from the graphics on its object and below it.
class IHitFilter {
public:
    /// The event camera shows the object's canvas. It is null for an overlay.
    virtual bool IsRaycastLocationValid(Vector2 screenPoint, const Ref<Camera>& eventCamera) const = 0;

protected:
    ~IHitFilter() = default;
};

class HitTest : public Service<HitTest> {
public:
    /// Returns the foremost hit first. Hits are sorted by the higher priority of the caster, sorting layer, sorting
    /// order and depth, then by the lower distance and index.
    static std::vector<Hit> At(Vector2 screenPoint);

    /// A caster adds itself when it is enabled, and removes itself when it is disabled.
    static void Add(Ref<IRayCaster> caster) { Current().casters.push_back(std::move(caster)); }
    static void Remove(const IRayCaster& caster);

private:
    std::vector<Ref<IRayCaster>> casters;
};

} // namespace Quarrow::Runtime
