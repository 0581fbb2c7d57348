// A dot for each page of a carousel. A layout group on the same object places them:
//
//     <PagingIndicator dot="ui/disc" preferredWidth="8" preferredHeight="8"/>
//     <HorizontalLayoutGroup spacing="8" align="center" childWidth="preferred" childHeight="preferred"/>
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class PagingIndicator : public Component {
public:
    static constexpr Color normalColor{1, 1, 1, 128 / 255.0f}, selectedColor = Color::White();

    /// Raised with the page when another one is selected.
    Event<PagingIndicator&, int> Observers;

    static void Fields(FieldList& f);

    /// -1 while there is no page. A number beyond the last page selects the last one.
    int SelectedPage() const { return selectedPage; }
    void SetSelectedPage(int value);
    int PageCount() const { return pageCount; }
    void SetPageCount(int value);

private:
    void AdjustDots();
    void AddDot();

    std::shared_ptr<Sprite> dot;
    float preferredWidth = -1, preferredHeight = -1;
    int selectedPage = -1, pageCount = 0;
};

} // namespace Quarrow::Vexa
