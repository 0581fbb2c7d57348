#include "ui/screens/PreferencesDraft.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"
#include "protocol/Encodings.h"
#include "runtime/core/Log.h"
#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa {

namespace {

Profile::PlayerPreferences& PreferencesOfProfile() {
    return ProfileManager::Player()->playerPreferences.value();
}

/// Under this key, the device keeps what the player has changed until the server has it.
std::string KeyOfUnsent() {
    return "UnsentPreferences." + ProfileManager::Player()->basicInfo.value().gamerId;
}

void SendPreferences() {
    const std::string key = KeyOfUnsent(), sent = Preferences::GetString(key);
    App().ServerConnection()->RequestUpdatePlayerPref(PreferencesOfProfile(), [key, sent](auto&&...) {
        if (Preferences::GetString(key) == sent) // or else there is a newer change
            Preferences::Delete(key);
    });
}

} // namespace

void PreferencesDraft::SendUnsent() {
    const std::string unsent = Preferences::GetString(KeyOfUnsent());
    if (unsent.empty())
        return;
    Guarded("reading unsent preferences",
            [&] { PreferencesOfProfile() = VEXA::Decode<Profile::PlayerPreferences>(VEXA::Encoding::Json, unsent); });
    SendPreferences();
}

void PreferencesDraft::Begin() {
    preferences = PreferencesOfProfile();
    changed = false;
}

bool PreferencesDraft::Save() {
    if (PreferencesOfProfile() == preferences)
        return false;
    PreferencesOfProfile() = preferences;
    Preferences::SetString(KeyOfUnsent(), VEXA::Encode(VEXA::Encoding::Json, preferences));
    changed = true;
    return true;
}

void PreferencesDraft::Send() {
    if (changed)
        Save();
    SendPreferences();
}

} // namespace Quarrow::Vexa
