// The messages that welcome a player: what the game is, and how to play better.
#pragma once

#include "protocol/profile.h"
#include "server/Names.h"

#include <filesystem>

namespace Quarrow::Local {

/// Reads them from the folder "messages" of the content. Without that folder, there are none.
std::vector<Profile::InboxMessage> FirstMessagesIn(const std::filesystem::path& content);

/// Puts the messages into the inbox, unless the player has got them before. That is noted in the profile, so players
/// from the time before there were such messages get them too.
void Welcome(Profile::Player& player, const std::vector<Profile::InboxMessage>& messages, Config::DateTimeUTC now);

} // namespace Quarrow::Local
