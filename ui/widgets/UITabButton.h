// One tab of a UITab. It shows that it is selected by its button's colour or sprite, or by switching between two
// labels.
#pragma once

#include "app/Names.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UITabButton : public Component {
public:
    static void Fields(FieldList& f);

    /// Replaces an earlier set-up.
    void Setup(int tabId, std::function<void(UITabButton&)> onButtonPressed);
    void SetStatus(bool isOn);
    void SetButtonText(std::string_view text);
    int Id() const { return id; }

private:
    int id = 0;
    Ref<Button> button;
    bool changeSpriteColor = true, changeButtonSprite = false, swipeText = false;
    Color colorSelected, colorNotSelected;
    std::shared_ptr<Sprite> spriteSelected, spriteNotSelected;
    Ref<Text> textSelected, textNotSelected;
    Subscription click = Subscription::None;
};

} // namespace Quarrow::Vexa
