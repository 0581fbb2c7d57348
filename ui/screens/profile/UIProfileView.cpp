/*
 * Builds the grid with a tile for each avatar and reports a choice by its id. Tiles are only ever
 * added by SetAvatarGrid, so whoever fills the grid again calls ClearAvatarGrid before.
 */
#include "ui/screens/profile/UIProfileView.h"

#include "app/core/AppManager.h"
#include "app/media/AvatarManager.h"
#include "app/util/Util.h"
#include "backend/ConfigManager.h"

namespace Quarrow::Vexa {

const Registered<UIProfileView> registeredUIProfileView;

void UIProfileView::Fields(FieldList& f) {
    using Self = UIProfileView;
    f("backButton", &Self::backButton)("playerAvatar", &Self::playerAvatar)("usernameLabel", &Self::usernameLabel);
    f("avatarTemplate", &Self::avatarTemplate)("gridRoot", &Self::gridRoot)("toggleGroup", &Self::toggleGroup);
    f("scrollRect", &Self::scrollRect).Operation("OnClickAvatar", &Self::OnClickAvatar);
}

void UIProfileView::Initialize() {
    Relay(backButton, OnClickBack);
}

void UIProfileView::SetAvatarGrid(const std::vector<AvatarItem>& avatars, std::string_view playerAvatarId) {
    scrollRect->SetNormalizedPosition(Vertical, 1);
    for (const AvatarItem& avatar : avatars)
        AddTile(avatar, avatar.avatarId == playerAvatarId);
}

void UIProfileView::AddTile(const AvatarItem& avatar, bool chosen) {
    const auto tile = Instantiate(avatarTemplate, gridRoot);
    tile->Object().SetName(avatar.avatarId);
    tile->avatarWidget->SetImage(avatar.avatarSprite);
    tile->toggle->SetGroup(toggleGroup);
    // Marking the player's present avatar is no choice, so it must not raise the event.
    tile->toggle->SetOnSilently(chosen);
    // The id is copied, since the list of avatars may be gone when the tile is pressed. The tile
    // that loses its mark reports too, with false, and is ignored.
    tile->toggle->OnValueChanged.Add(this, [this, id = avatar.avatarId](bool on) {
        if (on)
            ChooseAvatar(id);
    });
}

void UIProfileView::ChooseAvatar(const std::string& avatarId) {
    // The portrait changes here, without waiting for the listener.
    playerAvatar->ShowAvatar(Util::GetFromDictionary(avatarId, ConfigManager::Active().avatars), false);
    OnAvatarSelected(avatarId);
}

/// A tile is only gone at the end of the frame, and the grid may be filled again before that.
void UIProfileView::ClearAvatarGrid() {
    // Detaching lowers the count at once. With Destroy alone, the first child would stay and the
    // loop would not end.
    while (gridRoot->ChildCount() > 0) {
        const Ref<SceneObject> tile = gridRoot->Child(0);
        tile->SetParent(nullptr);
        tile->Destroy();
    }
}

} // namespace Quarrow::Vexa
