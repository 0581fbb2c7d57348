// Made-up players for the lists of the gallery.
#pragma once

#include "runtime/drawing/Sprite.h"

#include <string>
#include <vector>

namespace Quarrow::Gallery::People {

/// Numbers go on for ever, but from the thirteenth on the pictures repeat.
std::string NameOf(int number);
std::string TownOf(int number);
std::shared_ptr<Runtime::Sprite> PictureOf(int number);

/// Writes a player into a row with the children Icon and Title.
void Show(Runtime::SceneObject& row, int number);

/// The same players in another order.
std::vector<int> Shuffled(std::vector<int> numbers);

} // namespace Quarrow::Gallery::People
