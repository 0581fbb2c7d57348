// Puts its object at a random place of the parent's rect, or of a part of it:
//
//     <RandomizeRectTransformPosition randomizeOnStart="true" randomizeAxisX="true" normalizedAnchorMinX=".5"/>
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class RandomizeRectTransformPosition : public Component {
public:
    /// Which coordinates are random, and between which shares of the parent's width and height the pivot goes.
    bool randomizeAxisX = false, randomizeAxisY = false;
    float normalizedAnchorMinX = 0, normalizedAnchorMaxX = 1;
    float normalizedAnchorMinY = 0, normalizedAnchorMaxY = 1;
    bool randomizeOnStart = false;

    /// Operations: RandomizeLocation
    static void Fields(FieldList& f);

    /// The object keeps its size and its anchors.
    void RandomizeLocation();

protected:
    void OnStart() override;
};

} // namespace Quarrow::Vexa
