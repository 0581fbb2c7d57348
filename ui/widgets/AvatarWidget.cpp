/*
 * Shows a player's picture, name and city in whichever of these parts the template has. The
 * ShowPlayerAvatar overloads take the same few values from different player records and pass them
 * on to the shared methods above them. The configuration entry of the avatar shown last is kept in
 * avatar.
 */
#include "ui/widgets/AvatarWidget.h"

#include "app/core/AppManager.h"
#include "app/media/AvatarManager.h"
#include "app/util/Util.h"
#include "backend/ConfigManager.h"
#include "protocol/protocol_common.h"
#include "protocol/protocol_realtime.h"
#include "ui/widgets/PlayerName.h"

namespace Quarrow::Vexa {

const Registered<AvatarWidget> registeredAvatarWidget;

void AvatarWidget::Fields(FieldList& f) {
    f("avatarImage", &AvatarWidget::avatarImage)("locationImage", &AvatarWidget::locationImage);
    f("usernameLabel", &AvatarWidget::usernameLabel)("locationLabel", &AvatarWidget::locationLabel);
    f("locationContainer", &AvatarWidget::locationContainer);
}

void AvatarWidget::ShowAvatar(const Config::Avatar& shown, bool showMapPin) {
    SetImage(App().AvatarManager()->GetSpriteFromId(shown.avatarID));
    LookUpAvatar(shown.avatarID);
    ShowMapPin(showMapPin);
}

void AvatarWidget::ShowAvatarNameAndIcon(std::string_view name, const std::string& avatarId) {
    // Must come before SetImage, which takes its id from the entry found here and not from
    // avatarId.
    LookUpAvatar(avatarId);
    SetImage(App().AvatarManager()->GetSpriteFromId(avatar->avatarID));
    if (usernameLabel)
        usernameLabel->SetContent(VisibleName(name));
}

void AvatarWidget::ShowCustomAvatar(std::string_view name, const std::string& avatarId, const std::string& cityName,
                                    bool showLocation) {
    ShowAvatarNameAndIcon(name, avatarId);
    if (locationLabel)
        locationLabel->SetContent(cityName);
    // showLocation governs the container alone; the map pin is shown even when it is false.
    ShowPart(locationContainer, showLocation);
    ShowMapPin(true);
}

void AvatarWidget::ShowPlayerAvatar(const Profile::Player& player, bool showLocation) {
    // A profile may lack either section. Defaults then stand in, so the name, avatar id or city of
    // a missing section has its default value instead of stopping the display.
    const Profile::BasicInfo info = player.basicInfo.value_or(Profile::BasicInfo());
    const Profile::PlayerPreferences preferences = player.playerPreferences.value_or(Profile::PlayerPreferences());
    ShowCustomAvatar(info.name, preferences.selectedAvatar, info.cityId, showLocation);
}

void AvatarWidget::ShowPlayerAvatar(const Protocol::Common::LobbySocialInfo& player, bool showLocation) {
    ShowCustomAvatar(player.name, player.avatarID, player.cityID, showLocation);
}

void AvatarWidget::ShowPlayerAvatar(const Profile::SocialBasicInfo& player, bool showLocation) {
    ShowCustomAvatar(player.name, player.avatarID, player.cityName, showLocation);
}

// Sets only the picture and the name. The city, its container and the pin stay as an earlier call
// left them.
void AvatarWidget::ShowPlayerAvatar(const Protocol::RealTime::RealTimePlayer& player) {
    ShowAvatarNameAndIcon(player.name, player.avatarID);
}

void AvatarWidget::SetImage(std::shared_ptr<Sprite> sprite) {
    if (avatarImage)
        avatarImage->SetSprite(std::move(sprite));
}

// For parts that a template may leave out; a missing one is skipped.
void AvatarWidget::ShowPart(const Ref<SceneObject>& part, bool shown) {
    if (part)
        part->SetActive(shown);
}

void AvatarWidget::LookUpAvatar(const std::string& avatarId) {
    // Makes a copy of the entry, so avatar stays valid if the active configuration is replaced.
    avatar = std::make_shared<Config::Avatar>(Util::GetFromDictionary(avatarId, ConfigManager::Active().avatars));
}

void AvatarWidget::ShowMapPin(bool shown) {
    if (locationImage)
        locationImage->Object().SetActive(shown);
}

} // namespace Quarrow::Vexa
