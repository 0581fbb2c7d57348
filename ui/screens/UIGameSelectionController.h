// The home screen, to which all others return.
#pragma once

#include "app/views/UIController.h"
#include "runtime/canvas/Image.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

// Divides the home screen in two: the view owns the portrait and the name and fills in the name
// itself, while the controller supplies the portrait through SetPlayerAvatar whenever a showing
// starts, and handles music and pauses.
class UIGameSelectionView : public UIView {
public:
    static void Fields(FieldList& f);

    void SetPlayerAvatar(std::shared_ptr<Sprite> sprite) { playerAvatar->SetSprite(std::move(sprite)); }

private:
    void Initialize() override;

    Ref<Image> playerAvatar;
    Ref<Text> playerName;
};

class UIGameSelectionController : public UIController<UIGameSelectionView> {
    void OnShowStart() override;
    void SubscribeToView();
    void PlayHomeMusic();
    void PauseApplicationHandler();
};

} // namespace Quarrow::Vexa
