// Tells which games and servers can play together.
#pragma once

namespace VEXA::Config {

/// It follows from the engine's fingerprint, from the templates of the bundles, and from the definitions of all records
/// but those of analytics. Builds that agree in these have the same number, whatever else differs.
int BuildNumber();

/// What players read when a server and their game don't fit together.
constexpr char
    otherVersionTitle[] = "Different versions",
    otherVersionMessage[] =
        "This server and your game are of different versions. Get the newest Vexa on both machines, and start "
        "the server again.";

} // namespace VEXA::Config
