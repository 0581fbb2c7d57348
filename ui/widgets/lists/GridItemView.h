// What is seen of an item of a UIGrid. It follows the slot of the item, and how it gets there depends on how far the
// slot has moved. The last entry that matches counts:
//
//     <GridItemView>
//       <animData animation="instant"> <slotsRange minValue="0" maxValue="0"/> </animData>
//       <animData animation="smooth" animTime="1"> <slotsRange minValue="1" maxValue="99"/> </animData>
//     </GridItemView>
#pragma once

#include "app/util/IntRange.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Vexa {

class GridItemView : public Component {
public:
    enum class ItemAnimation { Instant, Smooth };

    struct ItemAnimData {
        ItemAnimation animation = ItemAnimation::Instant;
        IntRange slotsRange;
        int animTime = 1; // in seconds

        static void Fields(FieldList& f);
    };

    static void Fields(FieldList& f);

    /// The rect of the item's slot.
    const Ref<SceneObject>& GridTransform() const { return gridTransform; }
    void Setup(Ref<SceneObject> slot) { gridTransform = slot; }
    /// Moves to the slot, which has moved by this number of places.
    void UpdateGridPosition(int gridSlotDistance);

protected:
    void OnStart() override;

private:
    void Play(const ItemAnimData& data);

    std::vector<ItemAnimData> animData;
    Ref<SceneObject> gridTransform;
    Tween move;
};

} // namespace Quarrow::Vexa
