// Between bitmaps and the pictures of the image library, which have straight alpha and their top row first.
#pragma once

#include "runtime/drawing/Bitmap.h"

#include <memory>

struct SDL_Surface;

namespace Quarrow::Runtime {

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

/// Takes over what the library made. Throws the library's error for null.
Surface Own(SDL_Surface* surface);
Bitmap ToBitmap(const Surface& surface);
Surface ToSurface(const Bitmap& bitmap);
/// Every pixel of the original has its share in the result.
Bitmap Shrink(Bitmap bitmap, int width, int height);

} // namespace Quarrow::Runtime
