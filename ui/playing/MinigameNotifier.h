// A banner of up to three lines over a battle, for messages such as that a player is out.
#pragma once

#include "app/Names.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class MinigameNotifier : public Component {
public:
    static void Fields(FieldList& f);

    /// A line that isn't given keeps its text. The animation, if there is one, starts anew.
    void ShowNotification(std::string_view text1, std::optional<std::string_view> text2 = {},
                          std::optional<std::string_view> text3 = {});
    /// The seconds of the animation.
    float Length() const { return animation ? animation->Length() : 0; }

private:
    Ref<AnimationPlayer> animation;
    Ref<Text> label1, label2, label3;
};

} // namespace Quarrow::Vexa
