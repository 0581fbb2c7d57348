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
    /// Whether presses on the graphic's rect end here, however transparent it is.
    bool catchesTouches = true;
    /// The rect that catches touches is at least this large, about the object's centre: touchSize="40".
    Vector2 touchSize;

    static void Fields(FieldList& f);

    void SetAlpha(float alpha) { color.a = alpha; }
    Rect TouchRect() const;

    /// The rect around all that the graphic draws. While this is off the canvas or clipped away, Draw isn't called.
    virtual Rect DrawnRect() { return Object().LocalRect(); }
    /// `alpha` is the alpha of the canvas groups above the graphic.
    virtual void Draw(DrawList& list, const Matrix4& toWorld, float alpha) = 0;

protected:
    /// Animations of colour and place change no layout.
    void OnAnimated() override {}

    /// Adds a mesh to the list, through the object's modifiers and in the graphic's colour and material.
    void Paint(DrawList& list, Mesh& mesh, const Matrix4& toWorld, float alpha, const Texture* texture) const;
};

/// Draws nothing, but catches the touches on its rect, which counts as 40 x 40 units at least.
class TouchArea : public Graphic {
public:
    TouchArea() { touchSize = Vector2(40); }

    void Draw(DrawList&, const Matrix4&, float) override {}
};

} // namespace Quarrow::Runtime
