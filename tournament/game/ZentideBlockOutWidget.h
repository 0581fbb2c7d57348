// Tells the player of a tournament that they are out, and how many they have beaten, with a button to go on.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Curve.h"
#include "runtime/motion/Tween.h"
#include "runtime/text/Text.h"

namespace VEXA::Profile {
struct Player;
}
namespace Quarrow::Runtime {
class Animator;
class Button;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

class AvatarWidget;
namespace Theme {
class DravixThemeBehaviour;
}

class ZentideBlockOutWidget : public Component {
public:
    static void Fields(FieldList& f);

    void Initialize(Ref<Theme::DravixThemeBehaviour> theme) { themeBehaviour = theme; }
    /// Shows the widget. The players are those of the location.
    void Setup(const Profile::Player& player, const std::string& location, int beatenPlayers, int totalPlayers,
               bool isBlockOutWithGarbage, Action onContinue);
    void Reset() { Object().SetActive(false); }

    static std::string ScoreText(const std::string& location, int beatenPlayers, int totalPlayers);

private:
    void OnCreate() override;
    void PullCameraBack() const;

    Ref<Animator> blockOutController;
    float zoomOutCameraDuration = 0.6666667f, zoomOutTarget = 22, panDownOffset = -8;
    Curve zoomOutCurve, panDownCurve;
    Ref<AvatarWidget> avatar;
    Ref<Text> scoreLabel;
    Ref<Button> continueButton;
    Action onContinueClicked;
    Ref<Theme::DravixThemeBehaviour> themeBehaviour;
};

} // namespace Quarrow::Vexa
