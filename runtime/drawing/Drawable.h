// Components that cameras see, and the order in which they are drawn.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/OwnCopy.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

enum class SortingLayer { Back, Default, Front };
constexpr std::string_view NamesOf(SortingLayer) {
    return "Back Default Front";
}

/// Drawn by sorting layer, then by order, then from far to near, then from the older object to the newer.
class Sorted : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

    static void Fields(FieldList& f);
};

/// Everything on and below its object is sorted among itself, and drawn as one at the group's place in the order.
class SortingGroup : public Sorted {
protected:
    void OnEnable() override;
    void OnDisable() override;
};

/// Drawn while it runs, by the cameras that see its object's layer.
class Drawable : public Sorted {
public:
    /// Before each camera that draws it collects any mesh. Not in frames that aren't drawn.
    Event<Camera&> OnWillDraw;

    /// Whether the camera sees its object's layer, unless its class knows better.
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
    /// Shared with all who loaded it. None multiplies the texture by the colours.
    std::shared_ptr<Material> material;

    static void Fields(FieldList& f);

    /// A copy of the material for this component alone, made when it is first asked for. It is drawn with until
    /// `material` becomes another one.
    Material& OwnMaterial() { return ownMaterial.Of(material); }

protected:
    const Material* ShownMaterial() const { return ownMaterial.InPlaceOf(material.get()); }

private:
    OwnCopy<Material> ownMaterial;
};

} // namespace Quarrow::Runtime
