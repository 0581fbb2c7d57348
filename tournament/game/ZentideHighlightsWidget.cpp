/*
 * Fills the round break's panel with up to three leading players, the location's name and one
 * sentence on the player's standing. Setup chooses that sentence through StandingText, which works
 * on plain numbers, and then renews the avatars.
 */
#include "tournament/game/ZentideHighlightsWidget.h"

#include "app/profile/ProfileManager.h"
#include "config/LocalizedText.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

const Registered<ZentideHighlightsWidget> registeredZentideHighlightsWidget;

void ZentideHighlightsWidget::Fields(FieldList& f) {
    using Self = ZentideHighlightsWidget;
    f("highlights", &Self::highlights)("locationLabel", &Self::locationLabel);
    f("percentageLabel", &Self::percentageLabel);
}

std::string ZentideHighlightsWidget::StandingText(int beatenPlayers, int totalPlayers, bool isLeading) {
    using Manager = ZentideManager;
    // A lone player is caught here, which also keeps the divisor below from being 0.
    if (totalPlayers == 1 || isLeading)
        return Config::LocalizedValue(Manager::ROUNDBREAK_ONLY_PLAYER_FORMAT);
    if (beatenPlayers == 0)
        return Format(Config::LocalizedValue(Manager::ROUNDBREAK_NO_PLAYERS_BLOCKOUT_FORMAT), totalPlayers);
    // The player can't beat himself, so he is left out of the total. With 2 beaten of 4 players
    // the share is 2 / 3, and the cast cuts 66.67 down to 66.
    const float beatenShare = float(beatenPlayers) / float(totalPlayers - 1);
    return Format(Config::LocalizedValue(Manager::ROUNDBREAK_BEAT_PLAYERS_FORMAT), int(beatenShare * 100));
}

void ZentideHighlightsWidget::Setup(const std::string& location, int beatenPlayers, int totalPlayers,
                                    const LobbySocialInfo& first, const std::optional<LobbySocialInfo>& second,
                                    const std::optional<LobbySocialInfo>& third) {
    // The leader is recognised by name alone. The value() call throws if the profile has no basic
    // info.
    const bool isLeading = first.name == ProfileManager::Player()->basicInfo.value().name;
    percentageLabel->SetContent(StandingText(beatenPlayers, totalPlayers, isLeading));
    locationText.SetText(location);
    // Clears the places of the previous break, since a missing second or third player is not set
    // below.
    highlights->HideAllAvatars();
    highlights->SetFirstAvatar(first);
    if (second)
        highlights->SetSecondAvatar(*second);
    if (third)
        highlights->SetThirdAvatar(*third);
}

} // namespace Quarrow::Vexa
