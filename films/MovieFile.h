// Writes an MP4 file with pictures in H.264 and sound in AAC. The same input gives the same bytes.
#pragma once

#include "runtime/drawing/Bitmap.h"

#include <memory>
#include <span>

namespace Quarrow::Films {

/// The file appears under its name when it is finished.
class MovieFile {
public:
    /// The size is in pixels, and even.
    MovieFile(std::filesystem::path file, Runtime::Vector2 size, int framesPerSecond);
    ~MovieFile();

    void AddPicture(const Runtime::Bitmap& picture);
    /// The samples of the left and the right channel take turns, at the rate of AudioClip.
    void AddSound(std::span<const float> samples);
    void Finish();

    double Seconds() const;
    // In bits per second, once the file is finished.
    int VideoBitrate() const;
    int AudioBitrate() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Films
