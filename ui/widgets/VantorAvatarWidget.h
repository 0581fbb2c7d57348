// A seat in a battle: taken by a player, empty, or hidden.
#pragma once

#include "ui/widgets/AvatarWidget.h"

namespace Quarrow::Vexa {

class VantorAvatarWidget : public AvatarWidget {
public:
    static void Fields(FieldList& f);

    void ShowPlayer(const Protocol::RealTime::RealTimePlayer& player);
    void ShowEmpty();
    void Hide();

    // Each of these switches one container and nothing else.
    void ShowYou(bool shown) { ShowPart(youContainer, shown); }
    void ShowAvatar(bool shown) { ShowPart(infoContainer, shown); }
    void ShowEmpty(bool shown) { ShowPart(emptyContainer, shown); }
    using AvatarWidget::ShowAvatar;

    /// A copy of the player who is shown, or null.
    const Protocol::RealTime::RealTimePlayer* RealTimePlayer() const { return realtimePlayer.get(); }
    bool HasPlayer() const { return realtimePlayer != nullptr; }

private:
    Ref<SceneObject> emptyContainer, youContainer, infoContainer;
    std::shared_ptr<const Protocol::RealTime::RealTimePlayer> realtimePlayer;
};

} // namespace Quarrow::Vexa
