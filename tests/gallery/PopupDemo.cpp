// Opens and closes a copy of kit/Popup, as the screen manager of a game would.
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

// Plays an entry animation when shown and an exit animation when answered, and deactivates its own
// object once the exit has had its full length. The answer goes out at once, while the popup is
// still leaving, and until that delay ends further answers do nothing.
class PopupDemo : public Component {
public:
    static void Fields(FieldList& f) {
        f("onAnswer", &PopupDemo::onAnswer).Operation("Show", &PopupDemo::Show).Operation("Answer", &PopupDemo::Answer);
    }

private:
    AnimationPlayer& Player() const { return *Object().GetComponent<AnimationPlayer>(); }

    void Show() {
        // An earlier answer may have left the object inactive.
        Object().SetActive(true);
        Player().Play("popup-in");
    }

    void Answer(const std::string& answer) {
        if (closing.IsRunning())
            return;
        Player().Play("popup-out");
        closing = Tween::Delay(Player().Length("popup-out"), [this] { Object().SetActive(false); }).OwnedBy(*this);
        onAnswer(answer);
    }

    Call onAnswer;
    Tween closing;
};

const Registered<PopupDemo> registeredPopupDemo;

} // namespace
} // namespace Quarrow::Gallery
