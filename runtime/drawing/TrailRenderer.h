// The way that an object has just come.
#pragma once

#include "runtime/drawing/Ribbon.h"

namespace Quarrow::Runtime {

/// Its start is at the object. It begins anew whenever it is enabled.
class TrailRenderer : public Ribbon {
public:
    /// How long a place stays on it, in scaled seconds.
    float time = 0.5f;
    /// The shortest way between two of its corners, in world units.
    float spacing = 0.1f;
    /// Off, it moves with the object's parent, in whose units the spacing is then.
    bool worldSpace = true;

    static void Fields(FieldList& f);

    /// For an object that jumps.
    void Clear() { marks.clear(); }
    /// In the world, from the object backwards.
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
