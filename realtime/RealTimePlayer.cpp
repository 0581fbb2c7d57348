#include "realtime/RealTimePlayer.h"

namespace VEXA::Protocol::RealTime {

bool IsLocalPlayer(const RealTimePlayer& player, const Profile::Player& profile) {
    return profile.basicInfo && player.playerID == profile.basicInfo->gamerId;
}

} // namespace VEXA::Protocol::RealTime
