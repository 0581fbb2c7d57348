/*
 * Derives what others see of a bot from its number, so the same number gives the same bot while
 * the config stays the same.
 */
#include "server/match/BotNames.h"

#include "protocol/BotIds.h"
#include "protocol/NumberIn.h"

namespace Quarrow::Local {

namespace {
constexpr auto otherCities = std::to_array<std::string_view>(
    {"Wellington", "Sydney", "Osaka", "Toronto", "Lisbon", "Berlin", "Nairobi", "Santiago"});
} // namespace

Profile::SocialBasicInfo BotCard(int number, const Config::Data& config) {
    Profile::SocialBasicInfo card;
    card.gamerId = std::string(VEXA::botIdPrefix) + std::to_string(number);
    card.name = std::string(BotNames.at(std::size_t(number))) + " (bot)";
    std::vector<std::string> avatars;
    for (const auto& [id, avatar] : config.avatars)
        if (avatar.active)
            avatars.push_back(id);
    // Steps of 7 keep neighbours apart: among 10 avatars, bots 1, 2 and 3 get entries 7, 4 and 1.
    if (!avatars.empty())
        card.avatarID = avatars[std::size_t(number) * 7 % avatars.size()];
    return card;
}

std::string BotCity(int number, const std::string& home) {
    // Bot 3 lives in `home`, bot 4 in Lisbon (entry 4), and bot 8 wraps round to Wellington (entry
    // 0).
    return number % 3 == 0 ? home : std::string(otherCities[std::size_t(number) % otherCities.size()]);
}

std::optional<int> BotNumberOf(std::string_view gamerId) {
    return gamerId.starts_with(VEXA::botIdPrefix) ? VEXA::NumberIn<int>(gamerId.substr(VEXA::botIdPrefix.size()))
                                                  : std::nullopt;
}

} // namespace Quarrow::Local
