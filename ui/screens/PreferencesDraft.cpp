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

} // namespace

/// It tries this only once: if the server refuses them, which takes a restart, they mustn't be in the way again.
void PreferencesDraft::SendUnsent() {
    const std::string key = KeyOfUnsent(), unsent = Preferences::GetString(key);
    if (unsent.empty())
        return;
    Preferences::Delete(key);
    Guarded("unsent preferences", [&] {
        PreferencesOfProfile() = VEXA::Decode<Profile::PlayerPreferences>(VEXA::Encoding::Json, unsent);
        App().ServerConnection()->RequestUpdatePlayerPref(PreferencesOfProfile());
    });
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
    const std::string key = KeyOfUnsent(), sent = Preferences::GetString(key);
    App().ServerConnection()->RequestUpdatePlayerPref(PreferencesOfProfile(), [key, sent](auto&&) {
        if (Preferences::GetString(key) == sent) // or else there is a newer change
            Preferences::Delete(key);
    });
}

} // namespace Quarrow::Vexa
