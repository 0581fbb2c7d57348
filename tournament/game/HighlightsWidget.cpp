/*
 * Switches each portrait on as its player is set, and all three off together; a slot that is not
 * set again keeps its last player and visibility, so hide them all before showing fewer leaders.
 */
#include "tournament/game/HighlightsWidget.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<HighlightsWidget> registeredHighlightsWidget;

void HighlightsWidget::Fields(FieldList& f) {
    f("firstAvatar", &HighlightsWidget::firstAvatar)("secondAvatar", &HighlightsWidget::secondAvatar);
    f("thirdAvatar", &HighlightsWidget::thirdAvatar);
}

void HighlightsWidget::Show(const Ref<AvatarWidget>& avatar, const LobbySocialInfo& player) {
    avatar->ShowPlayerAvatar(player, /*showLocation*/ true);
    avatar->Object().SetActive(true);
}

void HighlightsWidget::HideAllAvatars() {
    for (const Ref<AvatarWidget>& avatar : {firstAvatar, secondAvatar, thirdAvatar})
        avatar->Object().SetActive(false);
}

} // namespace Quarrow::Vexa
