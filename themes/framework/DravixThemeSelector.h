// Loads the theme that the player has chosen for a new game, in place of the one that was played before.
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
        /// The id that the configuration's table of themes and the player's preferences use.
        std::string id;
        /// The theme's folder below sprites/ and themes/. If a catalogue leaves it out, it is the id in lower case.
        std::string folder;

        static void Fields(FieldList& f);
        /// The scenery, and the cells that lie on it. Like the data, they are loaded when they are first asked for.
        std::shared_ptr<Runtime::Sprite> Sprite() const;
        std::shared_ptr<Runtime::Sprite> Thumbnail() const;
        /// The first call loads the theme with all its templates. Throws if the theme is missing or broken.
        std::shared_ptr<const DravixThemeData> Data() const;
    };

    /// Template fields: themeCatalog
    static void Fields(FieldList& f);

    /// A theme that is missing or broken gives way to DravixThemeCatalog::InsteadOf.
    ///
    /// Frees the themes that nobody holds any more: the templates in the folder of their data, with their pools, and
    /// whatever only these used. So no other theme may use them.
    std::shared_ptr<const DravixThemeData> GetPlayerTheme();
    bool HasPlayerTheme() const;

private:
    std::shared_ptr<const DravixThemeData> Load(const Theme& theme) const;
    void FreeThemes();
    static Routine FreeResources();

    std::shared_ptr<const DravixThemeCatalog> themeCatalog;
    std::shared_ptr<const DravixThemeData> loadedTheme;
};

} // namespace Quarrow::Vexa::Theme
