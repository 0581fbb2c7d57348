// The themes that the game carries. Whoever adds one to the catalogue adds it to these tests.
#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "tests/themes/framework/ThemeRound.h"
#include "themes/framework/DravixThemeCatalog.h"

namespace Quarrow::Vexa {
namespace {

using EveryTheme = ThemeRoundTest;

TEST_F(EveryTheme, EndsEachGameAsItBegan) {
    const auto catalog = Resources::Require<Theme::DravixThemeCatalog>("themes/catalog");
    for (const Theme::DravixThemeSelector::Theme& theme : catalog->List()) {
        SCOPED_TRACE(theme.id);
        EXPECT_TRUE(ConfigManager::Active().themes.contains(theme.id)) << "it has no name";
        EXPECT_TRUE(theme.Sprite() && theme.Thumbnail());
        PlayRound(theme.Data()->Name());
    }
}

} // namespace
} // namespace Quarrow::Vexa
