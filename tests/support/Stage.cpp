/*
 * Builds the runtime's loop on a scripted clock, steps it frame by frame and keeps the errors it
 * logs. The calls for many frames all end in the single-frame one.
 */
#include "tests/support/Stage.h"

#include "runtime/scene/TemplateReader.h"

#include <cmath>

namespace Quarrow::Testing {

using namespace Runtime;

Stage::Stage(Vector2 screenSize)
    : loop({.clock = clock,
            .resourceFolders = {resources.Path(), SOURCE_FOLDER "/assets", BUILD_FOLDER "/assets",
                                SOURCE_FOLDER "/tests/gallery/assets"},
            .screenSize = screenSize}) {
    Log::Current().OnLine.Add([this](const LogLine& line) {
        if (line.type == LogType::Error || line.type == LogType::Exception)
            errors.push_back(line.message);
    });
}

void Stage::Frame(double seconds) {
    // The clock moves first, so that the loop finds the new time in this frame.
    clock.Advance(seconds);
    loop.Frame(Loop::Picture::Skip);
}

void Stage::Frames(int count) {
    for (int frame = 0; frame < count; ++frame)
        Frame();
}

void Stage::Play(double seconds) {
    // Rounds to the nearest frame: 0.01 seconds are 0.6 frames and play one, 0.005 are 0.3 and
    // play none.
    Frames(int(std::lround(seconds / frameTime)));
}

Ref<SceneObject> Stage::Make(std::string_view xml, Ref<SceneObject> parent) {
    const Ref<SceneObject> original = Scene::Current().CreateTemplate();
    original->Destroy();
    ReadTemplate(Markup::Parse(xml, "test"), *original);
    return original->Instantiate(parent);
}

} // namespace Quarrow::Testing
