// Shows a text of unknown length, such as one from a server, in a label that has limited room:
//
//     <BoundedLabel label="#Words" mostBytes="3000" mostHeight="225" more="#More"/>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutElement.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

/// The label is on the same object and shrinks or cuts a text that is too long, or it is the content of a ScrollView
/// there.
class BoundedLabel : public Component, public ILayoutElement {
public:
    static void Fields(FieldList& f);

    /// Replaces everything after the first `mostBytes` by an ellipsis. When there is nothing to show, the object is
    /// deactivated.
    void Show(std::string_view text);

    LayoutSizes Measure(Axis axis) override;
    int LayoutPriority() const override { return 1; }

private:
    void LateUpdate() override;

    Ref<Text> label;
    int mostBytes = 120;
    float mostHeight = 0;  // the most that it asks of a layout; 0 to ask for nothing
    std::string fallback;  // shown in place of an empty text
    Ref<SceneObject> more; // visible while there is more to scroll to
};

} // namespace Quarrow::Vexa
