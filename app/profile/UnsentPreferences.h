// Keeps on the device what the player has changed in the preferences, until the server has it. Meanwhile no answer of
// the server undoes it in the profile.
//
//     ProfileManager::Player()->playerPreferences->enabledMusic = false;
//     UnsentPreferences::Instance().Send();
#pragma once

#include "app/core/Singleton.h"
#include "backend/GrowingPause.h"

namespace Quarrow::Vexa {

class UnsentPreferences : public Singleton<UnsentPreferences> {
public:
    /// For the start of the game: takes up and sends what the last run has left.
    void TakeUp();
    /// Writes the preferences of the profile to the device, to be sent later.
    void Keep();
    /// Keeps the preferences of the profile, and sends them. If the server doesn't answer, they are sent again once it
    /// answers anything.
    void Send();

private:
    void OnCreate() override;
    void OnServerAnswered();
    void OnSent(const std::string& key, int sentChanges, bool isAnswered);

    int changes = 0; // so far
    bool isUnanswered = false;
    GrowingPause pause; // after each time that the server hasn't answered
};

} // namespace Quarrow::Vexa
