// Prints how loud each theme is in a game: its tune on average, the landing of a piece, and the clear of a row without
// and with its landing. The levels are in LUFS, as the sound device gets them.
#include "tests/themes/framework/SoundLevels.h"
#include "themes/framework/DravixThemeCatalog.h"

#include <cstdio>

int main() {
    using namespace Quarrow;
    using namespace Vexa;
    Testing::ScriptedGame game;
    game.StartAtHome();
    std::printf("%-18s%8s%9s%8s%8s\n", "", "tune", "landing", "clear", "both");
    for (const auto& theme : Runtime::Resources::Require<Theme::DravixThemeCatalog>("themes/catalog")->List()) {
        const SoundsOfLandings sounds(game, theme.Data()->Name());
        std::printf("%-18s%8.1f%9.1f%8.1f%8.1f\n", theme.id.c_str(), sounds.start.MeanLoudness(),
                    sounds.landing.LoudestMoment(), sounds.Clear().LoudestMoment(),
                    sounds.landingOnRow.LoudestMoment());
    }
}
