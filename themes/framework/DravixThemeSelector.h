// Finds the theme that the player has chosen for a new game.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class Sprite;
}

namespace Quarrow::Vexa::Theme {

class DravixThemeCatalog;
class DravixThemeData;

class DravixThemeSelector : public Component {
public:
    /// An entry of the catalogue.
    struct Theme {
        /// As in the configuration's table of themes and in the player's preferences.
        std::string id;
        std::shared_ptr<Sprite> sprite, thumbnail;
        /// The path of the theme's record.
        std::string data;

        static void Fields(FieldList& f);
        /// Loads the theme with all its templates when it is first asked for. Throws when it is missing or broken.
        std::shared_ptr<const DravixThemeData> Data() const;
    };

    /// themeCatalog
    static void Fields(FieldList& f);

    /// Falls back as DravixThemeCatalog::GetTheme does.
    std::shared_ptr<const DravixThemeData> GetPlayerTheme() const;
    bool HasPlayerTheme() const;

private:
    std::shared_ptr<const DravixThemeCatalog> themeCatalog;
};

} // namespace Quarrow::Vexa::Theme
