// Layout elements that ask for as much room as other objects do.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutElement.h"
#include "runtime/canvas/LayoutComponent.h"

#include <limits>

namespace Quarrow::Vexa {

/// Each of the other objects counts with its first layout element. These components decide over all others on their
/// object.
class BorrowingLayoutElement : public LayoutComponent, public ILayoutElement {
public:
    int LayoutPriority() const override { return std::numeric_limits<int>::max(); }

protected:
    void OnParentChanged() override { RequestLayout(Object()); }
};

/// Is as high as the first of its objects that is active, and stays so when that object is switched off:
///
///     <FirstEnabledLayoutElement layoutElements="#Short, #Long"/>
class FirstEnabledLayoutElement : public BorrowingLayoutElement {
public:
    static void Fields(FieldList& f);

    LayoutSizes Measure(Axis axis) override;

protected:
    void Update() override;

private:
    std::vector<Ref<SceneObject>> layoutElements;
    Ref<SceneObject> lastUsedElement;
    LayoutSizes heights; // of the last used element, while it was active
};

/// Wants the largest of each size that its objects want: <CoalescedLayoutElement elements="#Title, #Picture"/>
class CoalescedLayoutElement : public BorrowingLayoutElement {
public:
    static void Fields(FieldList& f);

    LayoutSizes Measure(Axis axis) override;

private:
    std::vector<Ref<SceneObject>> elements;
};

} // namespace Quarrow::Vexa
