// Shows a text of unknown length, as from a server, in a label that has only so much room:
//
//     <BoundedLabel label="#Words" mostBytes="3000" mostHeight="225" more="#More"/>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutElement.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

/// The label is on its object, and shrinks or cuts what is too much; or it is the content of a ScrollView there.
class BoundedLabel : public Component, public ILayoutElement {
public:
    static void Fields(FieldList& f);

    /// What is beyond the most bytes becomes an ellipsis. With nothing to show, the object is switched off.
    void Show(std::string_view text);

    LayoutSizes Measure(Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    void LateUpdate() override;

    Ref<Text> label;
    int mostBytes = 120;
    float mostHeight = 0;  // that it asks of a layout; 0 for any
    std::string fallback;  // in the place of an empty text
    Ref<SceneObject> more; // shows while there is more to scroll to
};

} // namespace Quarrow::Vexa
