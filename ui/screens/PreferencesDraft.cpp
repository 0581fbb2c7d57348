#include "ui/screens/PreferencesDraft.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"

namespace Quarrow::Vexa {

namespace {

Profile::PlayerPreferences& PreferencesOfProfile() {
    return ProfileManager::Player()->playerPreferences.value();
}

} // namespace

void PreferencesDraft::Begin() {
    preferences = PreferencesOfProfile();
    changed = false;
}

bool PreferencesDraft::Save() {
    if (PreferencesOfProfile() == preferences)
        return false;
    PreferencesOfProfile() = preferences;
    changed = true;
    return true;
}

void PreferencesDraft::Send() {
    if (changed)
        Save();
    App().ServerConnection()->RequestUpdatePlayerPref(PreferencesOfProfile());
}

} // namespace Quarrow::Vexa
