/*
 * Copies the name and the id from the player's profile into two labels. Enabling the component
 * starts a routine that waits for a profile, fills the labels once, and then has every update of
 * the player fill them again.
 */
#include "ui/widgets/BasicInfoController.h"

#include "app/profile/ProfileManager.h"

namespace Quarrow::Vexa {

const Registered<BasicInfoController> registeredBasicInfoController;

void BasicInfoController::Fields(FieldList& f) {
    f("name", &BasicInfoController::name)("gamerId", &BasicInfoController::gamerId);
}

void BasicInfoController::OnEnable() {
    if (!isFollowing && !waiting.IsRunning())
        waiting = StartRoutine(FollowProfile());
}

Routine BasicInfoController::FollowProfile() {
    co_await Until([] { return ProfileManager::Player() != nullptr; });
    // Set only after the wait, so that OnEnable can start a wait that was cut off, but never adds
    // the handler twice.
    isFollowing = true;
    ShowBasicInfo();
    ProfileManager::Instance().OnPlayerUpdated.Add(this, &BasicInfoController::ShowBasicInfo);
}

void BasicInfoController::ShowBasicInfo() {
    const Profile::BasicInfo info = ProfileManager::Player()->basicInfo.value_or(Profile::BasicInfo());
    name->SetContent(info.name);
    gamerId->SetContent(info.gamerId);
}

} // namespace Quarrow::Vexa
