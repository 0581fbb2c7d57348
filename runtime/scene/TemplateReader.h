// Makes a tree of objects from XML. Objects nest; every other element is a component, with its fields as FieldList.h
// tells and enabled="false" to switch it off.
//
//     <Object name="Popup" anchors="fill">
//       <Popup closeButton="#Close"/>
//       <Object name="Close" template="kit/SunButton" at="0 26" size="220 44">
//         <Object name="Label"> <Text>Keep playing</Text> </Object>
//       </Object>
//     </Object>
//
// The attributes of an object, which take effect in this order:
//
//     template   starts as a copy of another template. Its elements then change the component of that class or the
//                nearest object of that name where the copy has one, and add one where it hasn't
//     name, tag, layer, active
//     anchors    center (the default), fill, top, bottom, left, right, top-left, top-right, bottom-left, bottom-right;
//                top-fill, middle-fill, bottom-fill (as wide as the parent); left-fill, center-fill, right-fill (as
//                high). A name moves the pivot there too, and takes the size from an axis that it fills. Or two or four
//                numbers.
//     pivot
//     at         the anchored position, with z or without
//     size       the size delta
//     inset      from the anchors inward, along the axes that they stretch: "16", "16 8", or "left top right bottom"
//     rect       "x y width height" from the parent's upper left corner, with y down, as in a drawing program
//     rotation   degrees about z, or about x, y and z
//     scale      one, two or three numbers
#pragma once

#include "runtime/core/Markup.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// Fills an empty template object. Whatever is unknown or refers to nothing throws a MarkupException.
void ReadTemplate(const Markup& markup, SceneObject& root);

} // namespace Quarrow::Runtime
