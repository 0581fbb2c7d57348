// What a theme changes about the things that all themes share: the rail beside the well, and the screen over the board.
// Its record has an entry for each part that it doesn't leave as it is:
//
//     <look part="title" color="#23262E"/>
//     <look part="panel" sprite="minimal/panel"/>
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

#include <optional>
#include <span>

namespace Quarrow::Runtime {
class Sprite;
}

namespace Quarrow::Vexa::Theme {

enum class LookPart {
    Title,      // the words above the board, which stand on the backdrop
    Score,      // the numbers below them
    Level,      // the number that counts most: the level, or the players left
    Panel,      // the plates of the rail
    PanelTitle, // the words at their top
    PanelText,  // what else is written on them
    Slot,       // the place of the next piece
    Hollow,     // a row that is still missing for the next level
    Step,       // a row that is there
    Marker,     // the last of these
    Button,     // the pause button; ui/button-plain takes any colour
    ButtonLip,
    ButtonIcon,
    Signal,  // the mark of a good link to the game server, on a plate of the rail
    Vignette // darkens the backdrop in frenzy time
};

struct ThemeLook {
    LookPart part{};
    std::shared_ptr<Sprite> sprite;
    std::optional<Color> color;

    static void Fields(FieldList& f);
};

/// Stands beside the text or the sprite that is this part. Disabled, it leaves that alone.
class ThemedPart : public Component {
public:
    /// Template fields: part
    static void Fields(FieldList& f);

    /// Gives all themed parts in the object this look. A part that it doesn't name looks as its template says.
    static void Dress(const SceneObject& root, std::span<const ThemeLook> look);
    /// Blends the colours of the words that stand on the backdrop from the theme's, for 0, to those of their templates,
    /// for 1, which are for a dark ground.
    static void ShowOnDark(const SceneObject& board, float share);

private:
    ThemeLook Worn() const;
    void Wear(const ThemeLook& look);
    void ShowWords() const;

    LookPart part{};
    std::optional<ThemeLook> own; // as the template says; kept from the first change on
    Color themeColor;
    float shareOnDark = 0;
};

} // namespace Quarrow::Vexa::Theme
