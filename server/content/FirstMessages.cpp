/*
 * Reads the welcome messages from a JSON file shaped like a player's profile, and copies them into
 * inboxes. A claim in the profile marks who has had them.
 */
#include "server/content/FirstMessages.h"

#include "protocol/FieldNameJson.h"
#include "server/Disk.h"

namespace Quarrow::Local {

constexpr char campaign[] = "welcome"; // its id in the configuration, and the name of the file

std::vector<Profile::InboxMessage> FirstMessagesIn(const std::filesystem::path& content) {
    const std::filesystem::path file = content / "messages" / (std::string(campaign) + ".json");
    Profile::Player holder;
    if (std::filesystem::exists(file))
        VEXA::ReadFieldNameJson(std::string_view(ContentOf(file)), Profile::Player::Type, &holder);
    return holder.inboxMessages;
}

void Welcome(Profile::Player& player, const std::vector<Profile::InboxMessage>& messages, Config::DateTimeUTC now) {
    // With no messages, no claim is noted, so the player still gets them once there are some.
    if (messages.empty() || player.inboxCampaignClaims.contains(campaign))
        return;
    player.inboxCampaignClaims[campaign] = Profile::InboxCampaignClaimInfo(campaign, 0, now, now);
    // Each message is copied, because the timestamp is the player's own and the list is shared.
    for (Profile::InboxMessage message : messages) {
        message.timestamp = now;
        player.inboxMessages.push_back(std::move(message));
    }
}

} // namespace Quarrow::Local
