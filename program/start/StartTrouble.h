// What keeps the game from starting, in words for the player.
#pragma once

#include "runtime/core/Service.h"

#include <exception>
#include <filesystem>
#include <string>

namespace Quarrow::Vexa {

/// The program makes one when it can't have its data or start the local server. Then the application shows it, and
/// nothing else.
struct StartTrouble : Runtime::Service<StartTrouble> {
    /// Finds out what is wrong with the folder for which the error was thrown. If nothing is, it quotes the error.
    StartTrouble(const std::filesystem::path& dataFolder, const std::exception& error);

    std::string title, advice;
};

} // namespace Quarrow::Vexa
