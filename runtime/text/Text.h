// A label on the canvas. Lettering.h has its functions, TextStyle.h its attributes, and text-roles.xml the roles.
//
//     <Text role="button" color="ink" align="center">Keep playing</Text>
//     <Text color="foam" verticalAlign="top"><![CDATA[Read the <link="https://…">rules</link> first.]]></Text>
#pragma once

#include "runtime/canvas/Graphic.h"
#include "runtime/canvas/ILayoutElement.h"
#include "runtime/text/Lettering.h"

namespace Quarrow::Runtime {

/// A label lets touches through unless `catchesTouches` is set, which a label with links needs. In a layout it prefers
/// its width without wrapping, and the height of its lines.
class Text : public Graphic, public Lettering, public ILayoutElement {
public:
    Text() { catchesTouches = false; }

    static void Fields(FieldList& f);

    Rect DrawnRect() override { return Bounds(); }
    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;
    LayoutSizes Measure(Axis axis) override;

protected:
    void OnAnimated() override { NoticeChanges(); }

private:
    Rect TextRect() const override { return Object().LocalRect(); }
    const Material* SharedMaterial() const override { return material.get(); }
    void OnMeasureChanged() override;
};

} // namespace Quarrow::Runtime
