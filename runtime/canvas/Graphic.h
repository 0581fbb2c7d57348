// Something that a canvas draws in its object's rect.
#pragma once

#include "runtime/canvas/LayoutComponent.h"
#include "runtime/drawing/DrawList.h"

namespace Quarrow::Runtime {

/// Changes the meshes of the images on its object, each time they are drawn.
class IMeshModifier {
public:
    /// The positions are in the object's own space.
    virtual void ModifyMesh(Mesh& mesh) = 0;

protected:
    ~IMeshModifier() = default;
};

class Graphic : public LayoutComponent {
public:
    Color color;
    std::shared_ptr<Material> material;
    /// Whether a press on its rect ends here, however transparent it is.
    bool catchesTouches = true;
    /// A smaller rect catches touches as if it were this large, about its centre: touchSize="40".
    Vector2 touchSize;

    static void Fields(FieldList& f);

    void SetAlpha(float alpha) { color.a = alpha; }
    Rect TouchRect() const;

    /// Holds all that it draws. It isn't drawn while this is off the canvas or clipped away.
    virtual Rect DrawnRect() { return Object().LocalRect(); }
    /// `alpha` is that of the canvas groups above it.
    virtual void Draw(DrawList& list, const Matrix4& toWorld, float alpha) = 0;

protected:
    /// Animations of colour and place change no layout.
    void OnAnimated() override {}

    /// Adds a mesh to the list, through the object's modifiers and in the graphic's colour and material.
    void Paint(DrawList& list, Mesh& mesh, const Matrix4& toWorld, float alpha, const Texture* texture) const;
};

/// Draws nothing, and catches the touches on its rect, or on 40 x 40 where that is smaller.
class TouchArea : public Graphic {
public:
    TouchArea() { touchSize = Vector2(40); }

    void Draw(DrawList&, const Matrix4&, float) override {}
};

} // namespace Quarrow::Runtime
