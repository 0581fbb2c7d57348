/*
 * Keeps one child with an image per page, and colours the selected one. A new page count adds or
 * removes dots and then selects the page again, held within that count.
 */
#include "ui/widgets/lists/PagingIndicator.h"

#include "app/util/Util.h"
#include "runtime/canvas/Image.h"
#include "runtime/canvas/LayoutElement.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<PagingIndicator> registeredPagingIndicator;

void PagingIndicator::Fields(FieldList& f) {
    f("dot", &PagingIndicator::dot);
    f("preferredWidth", &PagingIndicator::preferredWidth)("preferredHeight", &PagingIndicator::preferredHeight);
}

void PagingIndicator::SetSelectedPage(int value) {
    // Without pages the upper limit is -1 and wins, an order of limits that std::clamp doesn't
    // allow.
    value = std::min(std::max(value, 0), pageCount - 1);
    if (value == selectedPage)
        return;
    selectedPage = value;
    for (int index = 0; index < Object().ChildCount(); ++index)
        Object().Child(index).GetComponent<Image>()->color = index == value ? selectedColor : normalColor;
    Observers(*this, value);
}

void PagingIndicator::SetPageCount(int value) {
    value = std::max(value, 0);
    if (value == pageCount)
        return;
    pageCount = value;
    AdjustDots();
    // Forgetting the page first gets past the check for an unchanged one, so that new dots are
    // coloured. With page 4 selected, a count of 3 selects page 2.
    SetSelectedPage(std::exchange(selectedPage, -1));
}

void PagingIndicator::AdjustDots() {
    while (Object().ChildCount() > pageCount) {
        const Ref<SceneObject> last = Object().Child(Object().ChildCount() - 1);
        // Taking it out lowers ChildCount at once, which lets the loop end.
        last->SetParent(nullptr); // it lives on until the end of the frame
        last->Destroy();
    }
    while (Object().ChildCount() < pageCount)
        AddDot();
}

void PagingIndicator::AddDot() {
    const Ref<SceneObject> object = SceneObject::Create(Util::Format("Page{0:D2}", Object().ChildCount()), Object());
    const Ref<Image> image = object->AddComponent<Image>();
    image->SetSprite(dot);
    image->fit = ImageFit::Contain;
    if (preferredWidth > 0 && preferredHeight > 0)
        object->AddComponent<LayoutElement>()->SetPreferredSize({preferredWidth, preferredHeight});
}

} // namespace Quarrow::Vexa
