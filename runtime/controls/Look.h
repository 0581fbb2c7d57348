// How one object of a control changes with the control's state. At rest it is as its template, or the game, made it:
//
//     <Object name="Face" anchors="fill">
//       <Image sprite="ui/button-sun"/>
//       <Look>
//         <when state="pressed" move="0 -4" sprite="ui/button-sun-pressed"/>
//         <when state="off" sprite="ui/button-off"/>
//       </Look>
//     </Object>
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Math.h"
#include "runtime/scene/Component.h"

#include <array>
#include <optional>

namespace Quarrow::Runtime {

class Sprite;

/// Several states may hold at once. On is for toggles, Waiting for buttons, Typing and Error for input fields. Off is
/// any control that can't be used.
enum class ControlState { On, Pressed, Waiting, Typing, Error, Off };

struct ShownState {
    bool holds = false;
    /// Follows `holds` over time, from 0 to 1, and may overshoot.
    float weight = 0;
};
using ShownStates = std::array<ShownState, std::size_t(ControlState::Off) + 1>;

/// Belongs to the nearest Control on or above its object.
class Look final : public Component {
public:
    struct Change {
        ControlState state = ControlState::Pressed;
        // These change over time, at the control's pace.
        Vector2 move;
        float scale = 1;
        std::optional<Color> color; // of the object's image or text
        // These change at once.
        std::shared_ptr<Sprite> sprite; // as the image's override sprite
        std::optional<bool> active;

        static void Fields(FieldList& f);
    };
    /// Where two states that hold disagree, the later entry wins.
    std::vector<Change> when;

    static void Fields(FieldList& f);

    void Show(const ShownStates& states);

private:
    struct Values {
        Vector2 position;
        Vector3 scale;
        Color color;
        bool active = true;

        static void Fields(FieldList& f);
    };

    void OnEnable() override;
    Values Read() const;
    void NoteChangesOfOthers();
    void Write(const Values& values);
    void ShowSprite(const ShownStates& states);

    // These are fields, so that the copy of a changed object finds its way back to rest.
    Values rest;
    std::optional<Values> shown;
};

} // namespace Quarrow::Runtime
