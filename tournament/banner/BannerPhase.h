// How a tournament's banner looks: it follows the time until the lobby opens.
#pragma once

namespace Quarrow::Vexa {

enum class BannerPhase { PreviewDate, PreviewWeekDay, PreviewToday, PreviewCountDown, MainInLobby, MainGameStarted };

} // namespace Quarrow::Vexa
