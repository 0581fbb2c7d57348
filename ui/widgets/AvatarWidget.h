// A player's portrait, with the name and the location if the template has labels for them.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Handlers.h"
#include "runtime/text/Text.h"

namespace VEXA {
namespace Config {
struct Avatar;
}
namespace Profile {
struct Player;
struct SocialBasicInfo;
} // namespace Profile
namespace Protocol::RealTime {
struct RealTimePlayer;
}
namespace Protocol::Common {
struct LobbySocialInfo;
}
} // namespace VEXA

namespace Quarrow::Vexa {

/// A template may leave out any part. An avatar that isn't configured is shown as the first configured one.
class AvatarWidget : public Component, public IPointerClickHandler {
public:
    Event<AvatarWidget&> OnAvatarClick;

    static void Fields(FieldList& f);

    void ShowAvatar(const Config::Avatar& shown, bool showMapPin);
    void ShowAvatarNameAndIcon(std::string_view name, const std::string& avatarId);
    void ShowCustomAvatar(std::string_view name, const std::string& avatarId, const std::string& cityName,
                          bool showLocation);
    void ShowPlayerAvatar(const Profile::Player& player, bool showLocation);
    void ShowPlayerAvatar(const Protocol::Common::LobbySocialInfo& player, bool showLocation);
    void ShowPlayerAvatar(const Profile::SocialBasicInfo& player, bool showLocation);
    void ShowPlayerAvatar(const Protocol::RealTime::RealTimePlayer& player);
    void SetImage(std::shared_ptr<Sprite> sprite);

    /// A copy of the configured record, or null before an avatar has been shown.
    const Config::Avatar* Avatar() const { return avatar.get(); }

    void OnPointerClick(PointerEvent&) override { OnAvatarClick(*this); }

protected:
    static void ShowPart(const Ref<SceneObject>& part, bool shown);

private:
    void LookUpAvatar(const std::string& avatarId);
    void ShowMapPin(bool shown);

    std::shared_ptr<const Config::Avatar> avatar;
    Ref<Image> avatarImage, locationImage;
    Ref<Text> usernameLabel, locationLabel;
    Ref<SceneObject> locationContainer;
};

} // namespace Quarrow::Vexa
