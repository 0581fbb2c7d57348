// Makes a tree of objects from XML. An <Object> may contain others; every other element is a component, whose
// attributes are its fields (see FieldList.h). enabled="false" disables it.
//
//     <Object name="Popup" anchors="fill">
//       <Popup closeButton="#Close"/>
//       <Object name="Close" template="kit/SunButton" at="0 26" size="220 44">
//         <Object name="Label"> <Text>Keep playing</Text> </Object>
//       </Object>
//     </Object>
//
// The attributes of an object take effect in this order:
//
//     template   makes the object a copy of another template. The elements in it then change the copy: its component of
//                that class, or its nearest object of that name. Where the copy has none, they add one
//     name, tag, layer, active
//     anchors    center (the default), fill, top, bottom, left, right, top-left, top-right, bottom-left, bottom-right;
//                top-fill, middle-fill, bottom-fill (as wide as the parent); left-fill, center-fill, right-fill (as
//                high). A name also moves the pivot there, and sets the size delta to 0 along each axis that it fills.
//                Or two numbers, or four: the minimum and the maximum
//     pivot      from "0 0", the lower left corner, to "1 1"
//     at         the anchored position, with z or without
//     size       the size delta
//     inset      the margins inside the anchors, along the axes that these stretch: "16", "16 8", or "left top right
//                bottom"
//     rect       "x y width height" from the parent's upper left corner, with y down, as in a drawing program
//     rotation   degrees about z, or about x, y and z
//     scale      one, two or three numbers
#pragma once

#include "runtime/core/Markup.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// Fills an empty template object. Throws a MarkupException for an unknown name or a reference that leads nowhere.
void ReadTemplate(const Markup& markup, SceneObject& root);

} // namespace Quarrow::Runtime
