// Shows in a round break who leads the tournament, and how the player stands among those of the same location.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "tournament/game/HighlightsWidget.h"

namespace Quarrow::Vexa {

class ZentideHighlightsWidget : public Component {
public:
    using LobbySocialInfo = Protocol::Common::LobbySocialInfo;

    static void Fields(FieldList& f);

    /// The players are those of the location. Places without a player stay empty.
    void Setup(const std::string& location, int beatenPlayers, int totalPlayers, const LobbySocialInfo& first,
               const std::optional<LobbySocialInfo>& second, const std::optional<LobbySocialInfo>& third);
    static std::string StandingText(int beatenPlayers, int totalPlayers, bool isLeading);

private:
    void OnCreate() override { locationText = FormattedTMPText(locationLabel); }

    Ref<HighlightsWidget> highlights;
    Ref<Text> locationLabel, percentageLabel;
    FormattedTMPText locationText;
};

} // namespace Quarrow::Vexa
