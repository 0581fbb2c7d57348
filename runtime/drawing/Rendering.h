// A picture that is being rendered in the background.
#pragma once

#include "runtime/drawing/Bitmap.h"

#include <atomic>
#include <memory>
#include <mutex>

namespace Quarrow::Runtime {

class Artwork;

class Rendering {
public:
    static std::shared_ptr<Rendering> Start(std::shared_ptr<const Artwork> artwork, float density);

    float Density() const { return density; }
    bool IsDone() const { return isDone; }
    /// Waits for the picture, or renders it here if no other thread has begun to.
    const Bitmap& Result();

private:
    Rendering(std::shared_ptr<const Artwork> artwork, float density);

    const std::shared_ptr<const Artwork> artwork;
    const float density;
    std::once_flag once;
    std::atomic<bool> isDone = false;
    Bitmap bitmap;
};

} // namespace Quarrow::Runtime
