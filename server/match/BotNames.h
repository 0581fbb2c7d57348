// First names for bots, and what others see of them.
#pragma once

#include "protocol/profile.h"
#include "server/Names.h"

#include <array>
#include <optional>
#include <string_view>

namespace Quarrow::Local {

inline constexpr auto BotNames = std::to_array<std::string_view>({
    "Ada",    "Aiko",   "Akira", "Alba",    "Amara", "Amir",   "Anahera", "Anika",  "Anouk", "Ari",    "Aroha",
    "Astrid", "Ayla",   "Bao",   "Beatriz", "Bela",  "Bjarne", "Bruno",   "Camila", "Carys", "Cem",    "Chiara",
    "Dalia",  "Daniel", "Darya", "Diego",   "Dilan", "Ebba",   "Eero",    "Eleni",  "Elio",  "Emeka",  "Emre",
    "Enzo",   "Esme",   "Farah", "Felix",   "Finn",  "Freya",  "Gael",    "Gita",   "Greta", "Hana",   "Haruto",
    "Hemi",   "Hugo",   "Ida",   "Ilse",    "Imani", "Ines",   "Ingrid",  "Isla",   "Ivo",   "Jada",   "Jamal",
    "Jana",   "Joana",  "Jonas", "Juno",    "Kaia",  "Kalani", "Kamal",   "Keiko",  "Kiri",  "Kofi",   "Lana",
    "Lars",   "Leila",  "Leo",   "Liam",    "Lina",  "Linh",   "Luca",    "Lucia",  "Maeve", "Magnus", "Maia",
    "Malik",  "Manu",   "Mara",  "Marek",   "Mateo", "Mei",    "Mika",    "Milan",  "Mira",  "Nadia",  "Naoki",
    "Nia",    "Niko",   "Nina",  "Noa",     "Nora",  "Odin",   "Olga",    "Omar",   "Oskar", "Paloma", "Pavel",
    "Petra",  "Priya",  "Quinn", "Rafael",  "Rania", "Ravi",   "Rosa",    "Ruben",  "Runa",  "Saanvi", "Sami",
    "Sanna",  "Selma",  "Sina",  "Sofia",   "Soren", "Stella", "Suki",    "Talia",  "Tane",  "Tariq",  "Theo",
    "Tomas",  "Tui",    "Uma",   "Vera",    "Viggo", "Wei",    "Wiremu",  "Xenia",  "Yara",  "Yuki",   "Yusuf",
    "Zara",   "Zoe",
});

/// The bot with this number, which is always the same one. `number` is less than the number of names. The city is
/// empty.
Profile::SocialBasicInfo BotCard(int number, const Config::Data& config);
/// Where the bot lives: one in three does so in `home`.
std::string BotCity(int number, const std::string& home);
/// The number of the bot with this gamer id, or none if it belongs to a person.
std::optional<int> BotNumberOf(std::string_view gamerId);

} // namespace Quarrow::Local
