/*
 * Turns one finger, or the mouse with its left button held, into moves, turns, drops and holds.
 * UpdateControl reads the touches, follows the track from its beginning through its samples to its
 * end, and has Classify judge it: drags act while the finger is down, flicks and taps when it
 * lifts. The steps share one GestureState, and the thresholds are scaled to pixels as a track
 * begins. Setup must run before the first frame, as it resets that state and creates the ghost.
 */
#include "game/input/SwipeGestureControl.h"

#include "app/profile/ProfileManager.h"
#include "base/Enumeration.h"
#include "config/GestureTemplates.h"
#include "engine/DravixEngine.h"
#include "game/input/GestureArea.h"
#include "game/input/GhostPiece.h"
#include "realtime/GestureMetadata.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {
namespace {

const Registered<SwipeGestureControl> registeredSwipeGestureControl;

constexpr float flickTolerance = 0.5f; // 60 degrees either way
constexpr float anyDirection = -1;
/// In pixels a frame. A finger of the second speed needs only this share of the way for a column.
constexpr float slowFinger = 3, fastFinger = 43, fastFingersShare = 0.6f;

std::int16_t TouchSensitivity() {
    constexpr std::int16_t medium = 3;
    const Profile::Player* player = ProfileManager::Player();
    return player && player->playerPreferences ? player->playerPreferences->touchSensitivity : medium;
}

const Touch* FirstTouch() {
    return Input::Touches().empty() ? nullptr : &Input::Touches().front();
}

bool IsForSomethingElse(int touchCount) {
    return (touchCount > 0 && EventSystem::Selected()) || (FirstTouch() && FirstTouch()->kind != TouchKind::Direct);
}

int OneStepOf(int columns) {
    return std::clamp(columns, -1, 1);
}

} // namespace

SwipeGestureControl::SwipeGestureControl() = default;
SwipeGestureControl::~SwipeGestureControl() = default;

void SwipeGestureControl::Fields(FieldList& f) {
    BaseGestureControl::Fields(f);
    f("mode", &SwipeGestureControl::mode)("modeLabel", &SwipeGestureControl::modeLabel);
    f("rotateLeftArea", &SwipeGestureControl::rotateLeftArea)("rotateRightArea", &SwipeGestureControl::rotateRightArea);
    f("holdArea", &SwipeGestureControl::holdArea)("variantArea", &SwipeGestureControl::variantArea);
}

void SwipeGestureControl::Setup(std::span<const Config::GestureControlTemplate> gestureControlTemplates,
                                Engine::DravixEngine& engine, Ref<MatrixView> view, Ref<Theme::DravixTheme> theme) {
    Input::SetMouseFollowsTouches(false);
    const auto* variant = Config::ChooseGestureTemplate(gestureControlTemplates, TouchSensitivity());
    if (!variant)
        Log::Error("The touch control '" + ControlName() + "' has no gesture templates.");
    // Still unscaled; BeginTrack makes the pixel values from it.
    tuning = variant ? GestureConfig::From(*variant) : GestureConfig();

    state = {};
    touchId = 1;
    CreateNewMetadata();
    ghost = std::make_unique<GhostPiece>(engine, std::move(view), std::move(theme));
    engine.Observables().OnApplyDravixEvent.Add(this, &SwipeGestureControl::DravixEventHandler);
    // The mode stays as the game before has left it; this call brings the label in line with it.
    SetMode(mode);
    Object().SetActive(true);
}

void SwipeGestureControl::Disable() {
    Object().SetActive(false);
}

void SwipeGestureControl::SetMode(Mode value) {
    mode = value;
    modeLabel->SetContent("Swipe (Variant:" + NameOf(mode) + ")");
}

Ref<TetrominoObject> SwipeGestureControl::Ghost() const {
    return ghost ? ghost->Object() : nullptr;
}

// Following the fingers

void SwipeGestureControl::UpdateControl() {
    const int touchCount = ReadTouches();
    if (IsForSomethingElse(touchCount))
        return;
    // Nobody knows how long a finger stayed that wasn't watched, as over a pause.
    if (std::exchange(lastFrameRead, Time::FrameCount()) != Time::FrameCount() - 1)
        state.clickEnabled = false;

    // Only a change in the number of fingers starts or ends a track. Going from two fingers to one
    // begins a new track; going from one to two doesn't call EndTrack, so FollowTwoFingers
    // finishes the drops.
    if (touchCount == 0 && state.lastTouchCount != 0)
        EndTrack();
    if (touchCount == 1 && state.lastTouchCount != 1)
        BeginTrack();
    if (touchCount == 1) {
        Sample();
        Classify();
    }
    if (touchCount == 2)
        FollowTwoFingers();
    if (touchCount > 2)
        EndSoftDrop();
    // This must come last: the steps above compare with the former count, and Classify thereby
    // skips the frame in which a touch begins.
    state.lastTouchCount = touchCount;
}

int SwipeGestureControl::ReadTouches() {
    const bool byTouch = Input::TouchSupported() && Input::MultiTouch();
    state.touch0Position = byTouch && FirstTouch() ? FirstTouch()->position : Input::MousePosition();
    state.acceleration = 0;
    return byTouch ? int(Input::Touches().size()) : int(Input::IsHeld(MouseButton::Left));
}

void SwipeGestureControl::BeginTrack() {
    EndSoftDrop();
    // tuning stays unscaled, so that a new screen width counts from the next track on.
    config = tuning.ScaledTo(Screen::Size().x);
    state.originalPositionDown = state.positionDown = state.touch0Position;
    state.originalTimeDown = state.timeDown = Time::UnscaledNow();
    state.clickEnabled = state.dragging = true;
    state.hardDropEnabled = false;
    state.movesAccumulative = 0;
    CreateNewMetadata();
}

void SwipeGestureControl::Sample() {
    const Vector2 position = state.touch0Position;
    const float speed = std::clamp(glm::distance(state.positionLast, position), slowFinger, fastFinger);
    // A finger that moves 23 pixels in this frame gives (23 - 3) / 40 = 0.5; up to 3 pixels give
    // 0, and 43 or more give 1.
    state.acceleration = (speed - slowFinger) / (fastFinger - slowFinger);
    state.positionLast = position;
    state.timeLast = Time::UnscaledNow();

    const Vector3 device = Input::Acceleration();
    AddSample(currentMetadata, {device.x, device.y, device.z}, {position.x, position.y}, float(state.timeLast),
              FirstTouch() ? FirstTouch()->radius : 0);
    currentMetadata.touchId = touchId;
}

void SwipeGestureControl::FollowTwoFingers() {
    if (state.lastTouchCount != 2) {
        // The second finger ends what the first had begun: a soft drop stops, and a flick that is
        // ready drops the piece now.
        FinishDrops();
        state.originalTimeDown = Time::UnscaledNow();
        state.dragging = true;
        state.clickEnabled = false;
    }
    state.timeLast = Time::UnscaledNow();
}

void SwipeGestureControl::EndTrack() {
    FinishDrops();
    // Classify needs this to be false, since IsSwipe and IsTap refuse a finger that is still down.
    // After two fingers it judges nothing, because lastTouchCount isn't 1.
    state.dragging = false;
    Classify();
    ++touchId;
}

// Telling what they mean

void SwipeGestureControl::Classify() {
    if (mode == Mode::Final || state.lastTouchCount != 1)
        return;
    if (!state.dragging)
        ClassifyRelease();
    else if (mode == Mode::FlickPlusDragPreMove && Time::UnscaledNow() - state.originalTimeDown < config.swipeMaxTime)
        PreMove();
    else
        ClassifyDrag();
}

void SwipeGestureControl::PreMove() {
    const int column = OneStepOf(state.HorizontalMoves(config.sideMoveDistance, config.sideMoveMaxYFactor));
    if (column == 0 || state.movesAccumulative > 0)
        return;
    // Only one column's way is used up: of 80 pixels at a distance of 67, 13 stay and count
    // towards the next column.
    state.positionDown.x += config.sideMoveDistance * float(column);
    Move(column);
}

void SwipeGestureControl::ClassifyDrag() {
    // At an acceleration of 0.5 the share is 0.8, so 67 pixels shrink to 53.6.
    const float distance = config.sideMoveDistance * Lerp(1.0f, fastFingersShare, state.acceleration);
    if (const int columns = state.HorizontalMoves(distance, config.sideMoveMaxYFactor)) {
        state.positionDown = state.positionLast;
        // The track's first move is a single column however far the finger has jumped; later moves
        // take all columns at once.
        Move(state.movesAccumulative == 0 ? OneStepOf(columns) : columns);
    } else if (!state.hardDropEnabled
               && state.FollowDragSwipe(VerticalFlick(-1), config.downMoveDistance, anyDirection)) {
        // The piece doesn't drop yet: a move to the side or the start of a soft drop still cancels
        // it.
        state.hardDropEnabled = true;
    } else if (state.softDropEnabled) {
        ForgetSlowStroke();
    } else if (state.VerticalMoves(config.downMoveDistance, anyDirection) < 0
               && !state.IsWithinSwipeTime(config.swipeMaxTime)) {
        // Only a way down that has outlasted the flick time gets here, so a quick flick doesn't
        // start a soft drop first.
        StartSoftDrop();
    }
}

/// During a soft drop, a stroke that has taken too long for a flick neither drops the piece when the finger lifts nor
/// makes the next drag to the side too steep.
void SwipeGestureControl::ForgetSlowStroke() {
    if (state.timeLast - state.originalSwipeTime < config.swipeMaxTime)
        return;
    state.hardDropEnabled = false;
    state.positionDown = state.positionLast;
}

void SwipeGestureControl::ClassifyRelease() {
    // Otherwise the end of a drag to the side could also count as a flick and move the piece once
    // more.
    if (state.movesAccumulative > 0)
        return;
    const bool sideFlicks = mode == Mode::FlickPlusDragPreMove;
    if (state.IsSwipe(VerticalFlick(-1)))
        CallHardDrop(); // often the second of this flick: it finds no piece, but is part of the game's record
    else if (state.IsSwipe(VerticalFlick(1)))
        CallHold();
    else if (sideFlicks && state.IsSwipe(SideFlick(-1)))
        CallMoveLeft();
    else if (sideFlicks && state.IsSwipe(SideFlick(1)))
        CallMoveRight();
    else if (state.IsTap(config.clickMaxDistance, config.clickMaxTime))
        HandleTap();
}

void SwipeGestureControl::HandleTap() {
    // The first area that holds both ends of the tap wins, so the order decides where areas
    // overlap.
    if (state.IsInside(*variantArea))
        SetMode(mode == Mode::Drag ? Mode::FlickPlusDragPreMove : Mode::Drag);
    else if (state.IsInside(*holdArea))
        CallHold();
    else if (state.IsInside(*rotateLeftArea))
        CallRotateLeft();
    else if (state.IsInside(*rotateRightArea))
        CallRotateRight();
}

GestureState::Swipe SwipeGestureControl::VerticalFlick(float direction) const {
    return {{0, direction}, config.downMoveDistance, flickTolerance, config.swipeMaxTime};
}

GestureState::Swipe SwipeGestureControl::SideFlick(float direction) const {
    return {{direction, 0}, config.swipeMinDistance, flickTolerance, config.swipeMaxTimeSides};
}

// Acting on it

void SwipeGestureControl::Move(int columns) {
    // Counts the columns asked for, whether or not the piece can go there.
    state.movesAccumulative += std::abs(columns);
    state.clickEnabled = state.hardDropEnabled = false;
    for (int moved = 0; moved < std::abs(columns); ++moved)
        columns > 0 ? CallMoveRight() : CallMoveLeft();
    EndSoftDrop();
}

void SwipeGestureControl::StartSoftDrop() {
    state.positionDown = state.positionLast;
    state.clickEnabled = state.hardDropEnabled = false;
    state.softDropEnabled = true;
    CallSoftDropStart();
}

void SwipeGestureControl::EndSoftDrop() {
    // The flag is cleared before the call, so each start is answered by one end, even if the call
    // leads back here.
    if (std::exchange(state.softDropEnabled, false))
        CallSoftDropEnd();
}

void SwipeGestureControl::FinishDrops() {
    // The soft drop ends first, so that its end reaches the subscribers before the hard drop does.
    EndSoftDrop();
    if (std::exchange(state.hardDropEnabled, false))
        CallHardDrop();
}

} // namespace Quarrow::Vexa
