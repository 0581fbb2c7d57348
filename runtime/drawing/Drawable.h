// Components that cameras see, and the order in which they are drawn.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/OwnCopy.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

enum class SortingLayer { Back, Default, Front };

/// Cameras draw by sorting layer, then by sorting order, then from far to near, then from older objects to newer ones.
class Sorted : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

    static void Fields(FieldList& f);
};

/// Sorts the drawables on its object and below it among themselves, and draws them at its own place in the order.
class SortingGroup : public Sorted {
protected:
    void OnEnable() override;
    void OnDisable() override;
};

/// Cameras draw this component while it is running.
class Drawable : public Sorted {
public:
    /// Raised for each camera that is about to draw the component, before the camera collects any mesh. Frames that
    /// aren't drawn don't raise it.
    Event<Camera&> OnWillDraw;

    /// By default, whether the camera sees the object's layer.
    virtual bool IsSeenBy(const Camera& camera) const;
    virtual void Draw(DrawList& list) = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Renderer;
    std::size_t slot = 0;
};

/// A drawable with one material.
class PaintedDrawable : public Drawable {
public:
    /// All who load a material share it. If it is null, the texture is multiplied by the colours.
    std::shared_ptr<Material> material;

    static void Fields(FieldList& f);

    /// A copy of the material for this component alone, made at the first call. It is used until `material` changes.
    Material& OwnMaterial() { return ownMaterial.Of(material); }

protected:
    const Material* ShownMaterial() const { return ownMaterial.InPlaceOf(material.get()); }

private:
    OwnCopy<Material> ownMaterial;
};

} // namespace Quarrow::Runtime
