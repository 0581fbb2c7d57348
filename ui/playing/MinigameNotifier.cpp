/*
 * Switches the banner on, fills in the lines it is given and plays its animation; nothing here
 * switches it off again.
 */
#include "ui/playing/MinigameNotifier.h"

namespace Quarrow::Vexa {

const Registered<MinigameNotifier> registeredMinigameNotifier;

void MinigameNotifier::Fields(FieldList& f) {
    using Self = MinigameNotifier;
    f("animation", &Self::animation)("label1", &Self::label1)("label2", &Self::label2)("label3", &Self::label3);
}

void MinigameNotifier::ShowNotification(std::string_view text1, std::optional<std::string_view> text2,
                                        std::optional<std::string_view> text3) {
    Object().SetActive(true);
    label1->SetContent(text1);
    // The second and third labels are touched only when a text comes for them, whereas the first
    // must be set.
    if (text2)
        label2->SetContent(*text2);
    if (text3)
        label3->SetContent(*text3);
    if (animation)
        animation->Play();
}

} // namespace Quarrow::Vexa
