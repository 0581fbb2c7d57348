// A component that cameras see.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

enum class SortingLayer { Back, Default, Front };
constexpr std::string_view NamesOf(SortingLayer) {
    return "Back Default Front";
}

/// Drawn while it runs: by sorting layer, then by order, then from far to near.
class Drawable : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;

    static void Fields(FieldList& f);

    virtual void Draw(DrawList& list) = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

} // namespace Quarrow::Runtime
