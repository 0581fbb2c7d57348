// The portraits of up to three players who lead a tournament.
#pragma once

#include "protocol/protocol_common.h"
#include "ui/widgets/AvatarWidget.h"

namespace Quarrow::Vexa {

class HighlightsWidget : public Component {
public:
    using LobbySocialInfo = Protocol::Common::LobbySocialInfo;

    static void Fields(FieldList& f);

    // Each shows the player, and with that the place.
    void SetFirstAvatar(const LobbySocialInfo& player) { Show(firstAvatar, player); }
    void SetSecondAvatar(const LobbySocialInfo& player) { Show(secondAvatar, player); }
    void SetThirdAvatar(const LobbySocialInfo& player) { Show(thirdAvatar, player); }
    void HideAllAvatars();

private:
    static void Show(const Ref<AvatarWidget>& avatar, const LobbySocialInfo& player);

    Ref<AvatarWidget> firstAvatar, secondAvatar, thirdAvatar;
};

} // namespace Quarrow::Vexa
