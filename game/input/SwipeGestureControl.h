// Steers with one finger, or the mouse, anywhere on the screen: drag sideways to move, drag down to soft-drop, flick
// down to hard-drop, flick up to hold, tap to turn. It also keeps the ghost:
//
//     App().GestureController()->GestureControl().As<SwipeGestureControl>()->Ghost()
#pragma once

#include "game/input/BaseGestureControl.h"
#include "game/input/GestureConfig.h"

namespace Quarrow::Runtime {
class Text;
}

namespace Quarrow::Vexa {

class GhostPiece;
class TetrominoObject;

class SwipeGestureControl : public BaseGestureControl {
public:
    enum class Mode {
        Drag,
        FlickPlusDragPreMove, // a quick stroke sideways moves one column, however long it is
        Final                 // knows no gesture
    };

    SwipeGestureControl();
    ~SwipeGestureControl() override;
    static void Fields(FieldList& f);

    void Setup(std::span<const Config::GestureControlTemplate> gestureControlTemplates, Engine::DravixEngine& engine,
               Ref<MatrixView> view, Ref<Theme::DravixTheme> theme) override;
    void Disable() override;
    void UpdateControl() override;
    void SetMode(Mode value);

    /// Null while no piece falls.
    Ref<TetrominoObject> Ghost() const;

private:
    // Following the fingers
    int ReadTouches();
    void BeginTrack();
    void Sample();
    void FollowTwoFingers();
    void EndTrack();

    // Telling what they mean
    void Classify();
    void ClassifyDrag();
    void ForgetSlowStroke();
    void ClassifyRelease();
    void PreMove();
    void HandleTap();
    GestureState::Swipe VerticalFlick(float direction) const;
    GestureState::Swipe SideFlick(float direction) const;

    void Move(int columns);
    void StartSoftDrop();
    void EndSoftDrop();
    void FinishDrops();

    Mode mode = Mode::Drag;
    Ref<Text> modeLabel;
    Ref<GestureArea> rotateLeftArea, rotateRightArea, holdArea, variantArea;

    GestureConfig tuning, config; // `config` is scaled to the width that the screen had when the track began
    std::unique_ptr<GhostPiece> ghost;
    int touchId = 1;
    std::int64_t lastFrameRead = 0;
};

} // namespace Quarrow::Vexa
