// Converts between bitmaps and the surfaces of the image library, which have straight alpha and their top row first.
#pragma once

#include "runtime/drawing/Bitmap.h"

#include <memory>

struct SDL_Surface;

namespace Quarrow::Runtime {

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

/// Takes ownership of a surface that the library has made. If it is null, throws the library's error.
Surface Own(SDL_Surface* surface);
Bitmap ToBitmap(const Surface& surface);
Surface ToSurface(const Bitmap& bitmap);
/// Every pixel of the original contributes to the result.
Bitmap Shrink(Bitmap bitmap, int width, int height);

} // namespace Quarrow::Runtime
