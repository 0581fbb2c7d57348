/*
 * Registers the tile and binds its toggle and avatar, which a template has to fill.
 */
#include "ui/widgets/AvatarGridWidget.h"

namespace Quarrow::Vexa {

const Registered<AvatarGridWidget> registeredAvatarGridWidget;

void AvatarGridWidget::Fields(FieldList& f) {
    f("toggle", &AvatarGridWidget::toggle)("avatarWidget", &AvatarGridWidget::avatarWidget);
}

} // namespace Quarrow::Vexa
