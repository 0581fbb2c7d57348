// The working copy of the player's preferences on a screen where the player changes them:
//
//     preferences.Begin();
//     preferences->selectedAvatar = avatarId;
//     if (preferences.Save())
//         App().Analytics()->SetAvatarId(avatarId);
#pragma once

#include "app/Names.h"
#include "protocol/PlayerPreferences.h"

namespace Quarrow::Vexa {

class PreferencesDraft {
public:
    /// Copies the preferences of the profile.
    void Begin();

    Profile::PlayerPreferences* operator->() { return &preferences; }
    const Profile::PlayerPreferences& operator*() const { return preferences; }

    /// Replaces the preferences of the profile by a copy of these, and keeps them on the device. Returns false if they
    /// were equal already.
    bool Save();
    /// Sends the preferences of the profile to the server, whether or not anything has changed.
    void Send();

private:
    Profile::PlayerPreferences preferences;
};

} // namespace Quarrow::Vexa
