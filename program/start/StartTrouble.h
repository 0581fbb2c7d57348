// What keeps the game from starting, in words for the player.
#pragma once

#include "runtime/core/Service.h"

#include <exception>
#include <filesystem>
#include <string>

namespace Quarrow::Vexa {

/// The program makes one instead of the local server that can't start. Then the application shows it, and nothing else.
struct StartTrouble : Runtime::Service<StartTrouble> {
    /// Finds out what is wrong with the server's folder. If nothing is, it quotes the error.
    StartTrouble(const std::filesystem::path& serverFolder, const std::exception& error);

    std::string title, advice;
};

} // namespace Quarrow::Vexa
