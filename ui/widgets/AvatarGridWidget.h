// A tile of the grid in which the player chooses an avatar.
#pragma once

#include "runtime/controls/Toggle.h"
#include "ui/widgets/AvatarWidget.h"

namespace Quarrow::Vexa {

class AvatarGridWidget : public Component {
public:
    Ref<Toggle> toggle;
    Ref<AvatarWidget> avatarWidget;

    static void Fields(FieldList& f);
};

} // namespace Quarrow::Vexa
