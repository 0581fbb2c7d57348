/*
 * Holds edits apart from the profile until Save copies them back; Send works on what was saved,
 * not on the draft.
 */
#include "ui/screens/PreferencesDraft.h"

#include "app/profile/ProfileManager.h"
#include "app/profile/UnsentPreferences.h"

namespace Quarrow::Vexa {

namespace {

Profile::PlayerPreferences& PreferencesOfProfile() {
    return ProfileManager::Player()->playerPreferences.value();
}

} // namespace

void PreferencesDraft::Begin() {
    preferences = PreferencesOfProfile();
}

bool PreferencesDraft::Save() {
    if (PreferencesOfProfile() == preferences)
        return false;
    // Keep takes no argument, so the profile must hold the new values before it is called.
    PreferencesOfProfile() = preferences;
    UnsentPreferences::Instance().Keep();
    return true;
}

void PreferencesDraft::Send() {
    UnsentPreferences::Instance().Send();
}

} // namespace Quarrow::Vexa
