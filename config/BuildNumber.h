// Tells which games and servers can play together.
#pragma once

namespace VEXA::Config {

/// It follows from the engine's fingerprint, from what the templates of the bundles name, such as components and their
/// fields, and from the fields that records must have. Builds that agree in these have the same number, whatever else
/// differs.
int BuildNumber();

/// What players read when a server and their game don't fit together.
constexpr char otherVersionTitle[] = "Different versions",
               otherVersionMessage[] =
                   "This server and your game are of different versions. Get the newest Vexa on both machines.";

} // namespace VEXA::Config
