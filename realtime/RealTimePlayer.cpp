/*
 * Classifies a match player by id alone, against the profile's gamerId or the prefix of bot ids.
 */
#include "realtime/RealTimePlayer.h"

#include "protocol/BotIds.h"

namespace VEXA::Protocol::RealTime {

bool IsLocalPlayer(const RealTimePlayer& player, const Profile::Player& profile) {
    // A profile without basicInfo matches nobody; the test must come first, as it guards the
    // access.
    return profile.basicInfo && player.playerID == profile.basicInfo->gamerId;
}

bool IsBot(const RealTimePlayer& player) {
    return player.playerID.starts_with(botIdPrefix);
}

} // namespace VEXA::Protocol::RealTime
