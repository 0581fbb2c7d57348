/*
 * Switches a seat between its states by showing and hiding three containers. ShowPlayer keeps its
 * own copy of the player, and Hide drops that copy.
 */
#include "ui/widgets/VantorAvatarWidget.h"

#include "app/profile/ProfileManager.h"
#include "realtime/RealTimePlayer.h"

namespace Quarrow::Vexa {

const Registered<VantorAvatarWidget> registeredVantorAvatarWidget;

void VantorAvatarWidget::Fields(FieldList& f) {
    using Self = VantorAvatarWidget;
    // This function hides the base class's Fields, so the inherited fields need an explicit call.
    AvatarWidget::Fields(f);
    f("emptyContainer", &Self::emptyContainer)("youContainer", &Self::youContainer);
    f("infoContainer", &Self::infoContainer);
}

void VantorAvatarWidget::ShowPlayer(const Protocol::RealTime::RealTimePlayer& player) {
    realtimePlayer = std::make_shared<Protocol::RealTime::RealTimePlayer>(player);
    ShowPlayerAvatar(*realtimePlayer);
    ShowYou(IsLocalPlayer(*realtimePlayer, *ProfileManager::Player()));
    ShowAvatar(true);
    ShowEmpty(false);
}

void VantorAvatarWidget::ShowEmpty() {
    // Hide must come first, because it also switches off the empty container that the next call
    // shows.
    Hide();
    ShowEmpty(true);
}

void VantorAvatarWidget::Hide() {
    realtimePlayer = nullptr;
    ShowYou(false);
    ShowAvatar(false);
    ShowEmpty(false);
}

} // namespace Quarrow::Vexa
