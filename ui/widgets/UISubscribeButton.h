// Makes the button and the image of its object a switch for the player's notifications.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"

namespace VEXA::Profile {
struct PlayerPreferences;
}

namespace Quarrow::Vexa {

/// The button looks unsubscribed until it is pressed or set up, whatever the profile says.
class UISubscribeButton : public Component {
public:
    static void Fields(FieldList& f);

    void Initialize(const Profile::PlayerPreferences& preferences);
    void Setup(bool subscribed);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnClickHandler();

    std::shared_ptr<Sprite> spriteOn, spriteOff;
    Color colorOn, colorOff;            // of the title: colorOff goes with spriteOn, and colorOn with spriteOff
    Ref<Text> title, titleOn, titleOff; // the last two only hold the captions
    Ref<Button> button;
    Ref<Image> image;
    bool isSetUp = false;
};

} // namespace Quarrow::Vexa
