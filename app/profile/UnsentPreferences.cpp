#include "app/profile/UnsentPreferences.h"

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

/// The device keeps them under this key.
std::string Key() {
    return "UnsentPreferences." + ProfileManager::Player()->basicInfo.value().gamerId;
}

} // namespace

void UnsentPreferences::OnCreate() {
    ProfileManager::Instance().OnPlayerUpdated.Add(this, &UnsentPreferences::OnServerAnswered);
}

void UnsentPreferences::TakeUp() {
    isUnanswered = true;
    pause.End();
    OnServerAnswered();
}

void UnsentPreferences::Keep() {
    ++changes;
    Preferences::SetString(Key(), VEXA::Encode(VEXA::Encoding::Json, PreferencesOfProfile()));
}

void UnsentPreferences::Send() {
    Keep();
    isUnanswered = false;
    App().ServerConnection()->RequestUpdatePlayerPref(
        PreferencesOfProfile(), std::bind_front(&UnsentPreferences::OnSent, this, Key(), changes));
}

void UnsentPreferences::OnSent(const std::string& key, int sentChanges, bool isAnswered) {
    if (!isAnswered) {
        isUnanswered = true;
        pause.Begin();
        return;
    }
    pause.End();
    if (changes == sentChanges) // or else there is a newer one
        Preferences::Delete(key);
}

/// The answer may have brought the preferences that the server still has.
void UnsentPreferences::OnServerAnswered() {
    const std::string key = Key(), kept = Preferences::GetString(key);
    isUnanswered &= !kept.empty();
    if (kept.empty())
        return;
    try {
        PreferencesOfProfile() = VEXA::Decode<Profile::PlayerPreferences>(VEXA::Encoding::Json, kept);
    } catch (...) {
        Preferences::Delete(key);
        throw;
    }
    if (isUnanswered && pause.IsOver() && App().ServerConnection()) // there is none yet when a restart signs in
        Send();
}

} // namespace Quarrow::Vexa
