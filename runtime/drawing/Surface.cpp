/*
 * Turns surfaces into bitmaps and back, row by row, because the two keep their rows in opposite
 * order. On the way in the colours are multiplied by alpha, and on the way out they are divided by
 * it again. Shrinking works on bitmaps directly, through surfaces that borrow their bytes.
 */
#include "runtime/drawing/Surface.h"

#include "base/Exception.h"

#include <SDL_surface.h>

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

constexpr auto format = SDL_PIXELFORMAT_RGBA32;

std::uint8_t* RowFromBelow(const Surface& surface, int y) {
    return static_cast<std::uint8_t*>(surface->pixels) + (surface->h - 1 - y) * surface->pitch;
}

// The surface doesn't own the pixels, so the bitmap must outlive it and keep its bytes where they
// are.
Surface View(Bitmap& bitmap) {
    return Own(SDL_CreateRGBSurfaceWithFormatFrom(bitmap.bytes.data(), bitmap.width, bitmap.height, 32,
                                                  bitmap.width * Bitmap::channels, format));
}

} // namespace

Surface Own(SDL_Surface* surface) {
    if (!surface)
        throw Exception(SDL_GetError());
    return {surface, SDL_FreeSurface};
}

Bitmap ToBitmap(const Surface& surface) {
    // Recurs once at most, as the converted surface has the right format.
    if (surface->format->format != format)
        return ToBitmap(Own(SDL_ConvertSurfaceFormat(surface.get(), format, 0)));
    Bitmap bitmap(surface->w, surface->h);
    for (int y = 0; y < bitmap.height; ++y)
        SDL_PremultiplyAlpha(bitmap.width, 1, SDL_PIXELFORMAT_ARGB8888, RowFromBelow(surface, y), surface->pitch,
                             SDL_PIXELFORMAT_ARGB8888, // the only format it takes; alpha is the last byte of both
                             bitmap.Pixel(0, y), surface->pitch);
    return bitmap;
}

Surface ToSurface(const Bitmap& bitmap) {
    Surface surface = Own(SDL_CreateRGBSurfaceWithFormat(0, bitmap.width, bitmap.height, 32, format));
    for (int y = 0; y < bitmap.height; ++y) {
        std::uint8_t* pixel = RowFromBelow(surface, y);
        std::copy_n(bitmap.Pixel(0, y), bitmap.width * Bitmap::channels, pixel);
        // Alpha 0 would divide by zero, and 255 changes nothing. A channel of 64 with alpha 128
        // becomes 127; the limit keeps a channel above its alpha from wrapping round.
        for (int x = 0; x < bitmap.width; ++x, pixel += Bitmap::channels)
            if (const int alpha = pixel[3]; alpha != 0 && alpha != 255)
                for (int channel = 0; channel < 3; ++channel)
                    pixel[channel] = std::uint8_t(std::min(255, pixel[channel] * 255 / alpha));
    }
    return surface;
}

// Halves at most in each step, since a linear stretch reads only neighbouring pixels and would
// skip some in a larger one. From 100 to 30 it goes by way of 50. A bitmap that already fits is
// returned as it is.
Bitmap Shrink(Bitmap bitmap, int width, int height) {
    while (bitmap.width > width || bitmap.height > height) {
        Bitmap half(std::max(width, (bitmap.width + 1) / 2), std::max(height, (bitmap.height + 1) / 2));
        SDL_SoftStretchLinear(View(bitmap).get(), nullptr, View(half).get(), nullptr);
        bitmap = std::move(half);
    }
    return bitmap;
}

} // namespace Quarrow::Runtime
