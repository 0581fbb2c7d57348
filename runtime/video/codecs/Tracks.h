// Makes the tracks of a video file.
#pragma once

#include "runtime/video/codecs/Codecs.h"
#include "runtime/video/codecs/FrameReader.h"

namespace Quarrow::Runtime {

std::unique_ptr<PictureTrack> MakePictureTrack(std::unique_ptr<PacketReader> packets);
std::unique_ptr<SoundTrack> MakeSoundTrack(std::unique_ptr<PacketReader> packets);

} // namespace Quarrow::Runtime
