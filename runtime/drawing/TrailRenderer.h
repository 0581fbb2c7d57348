// Draws a trail along the way that an object has just come.
#pragma once

#include "runtime/drawing/Ribbon.h"

namespace Quarrow::Runtime {

/// The start of the trail is at the object. Disabling the component clears the trail.
class TrailRenderer : public Ribbon {
public:
    /// How long a point stays in the trail, in scaled seconds.
    float time = 0.5f;
    /// The shortest distance between two points of the trail, in world units.
    float spacing = 0.1f;
    /// If false, the trail moves with the object's parent, and the spacing is in the parent's units.
    bool worldSpace = true;

    static void Fields(FieldList& f);

    /// Call this when the object jumps to another place.
    void Clear() { marks.clear(); }
    /// The points of the trail in world space, from the object backwards.
    std::vector<Vector3> Path() const;
    void Draw(DrawList& list) override { DrawAlong(list, Path(), false); }

protected:
    void LateUpdate() override;
    void OnDisable() override;

private:
    struct Mark {
        Vector3 position;
        double reached, left;
    };

    std::vector<Mark> marks; // the oldest first; the newest follows the object until it is far enough from the last
};

} // namespace Quarrow::Runtime
