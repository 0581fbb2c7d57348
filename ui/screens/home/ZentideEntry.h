// The player's way from the banner on the home screen into a tournament: through the questions that are still open, to
// the details of a tournament whose lobby isn't open yet, or into the lobby.
#pragma once

#include "backend/ZentEventInfo.h"
#include "ui/screens/MatchSearch.h"

namespace Quarrow::Vexa {

class ZentideEntry : public Trackable {
public:
    /// `stopVideo` is called when the player is about to leave the home screen.
    ZentideEntry(MatchSearch& search, Action stopVideo) : search(search), stopVideo(std::move(stopVideo)) {}

    /// Asks for the player's location first, if the player lets it be known and hasn't done so yet.
    void Start(const ZentEventInfo& zentEvent);

private:
    /// Goes on after the question for the location. Who wanted to join a lobby that has closed meanwhile is told so;
    /// otherwise another event may have taken the place of the chosen one. Does nothing when there is none any more.
    void EnterAfterQuestion(const ZentEventInfo& chosen);
    void EnterZentideEvent(const ZentEventInfo& zentEvent);
    void RequestZentideMatch(const ZentEventInfo& zentEvent);

    MatchSearch& search;
    Action stopVideo;
};

} // namespace Quarrow::Vexa
