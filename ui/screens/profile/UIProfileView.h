// The view of the profile: the player's name and portrait, and a grid of avatars to choose from.
#pragma once

#include "app/views/UIView.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/ScrollView.h"
#include "ui/widgets/AvatarGridWidget.h"

namespace Quarrow::Vexa {

struct AvatarItem;

class UIProfileView : public UIView {
public:
    Event<> OnClickBack;
    /// Tells the id of the avatar that the player has chosen.
    Event<const std::string&> OnAvatarSelected;

    static void Fields(FieldList& f);

    void SetPlayerAvatar(std::shared_ptr<Sprite> sprite) { playerAvatar->SetImage(std::move(sprite)); }
    void SetPlayerUsername(const std::string& username) { usernameLabel->SetContent(username); }
    /// Adds a tile for each avatar. The player's own is marked, if it is among them.
    void SetAvatarGrid(const std::vector<AvatarItem>& avatars, std::string_view playerAvatarId);
    void ClearAvatarGrid();
    void OnClickAvatar(const std::string& avatarId) { OnAvatarSelected(avatarId); }

private:
    void Initialize() override;
    void AddTile(const AvatarItem& avatar, bool chosen);
    void ChooseAvatar(const std::string& avatarId);

    Ref<Button> backButton;
    Ref<AvatarWidget> playerAvatar;
    Ref<Text> usernameLabel;
    Ref<AvatarGridWidget> avatarTemplate;
    Ref<SceneObject> gridRoot;
    Ref<ToggleGroup> toggleGroup;
    Ref<ScrollView> scrollRect;
};

} // namespace Quarrow::Vexa
