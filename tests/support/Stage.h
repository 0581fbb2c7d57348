// The real runtime on a scripted machine, for tests and benchmarks.
#pragma once

#include "runtime/Loop.h"
#include "runtime/core/Log.h"
#include "runtime/scene/Scene.h"
#include "tests/support/ScriptedClock.h"
#include "tests/support/TemporaryFolder.h"

namespace Quarrow::Testing {

class Stage {
public:
    static constexpr double frameTime = 1.0 / 60;

    explicit Stage(Runtime::Vector2 screenSize = {480, 1038});

    /// Frames that nobody looks at: they aren't drawn.
    void Frame(double seconds = frameTime);
    void Frames(int count);
    /// As many frames as fit into that time.
    void Play(double seconds);

    /// A running copy of the template that this XML describes.
    Ref<Runtime::SceneObject> Make(std::string_view xml, Ref<Runtime::SceneObject> parent = nullptr);
    /// The errors and exceptions that were logged since the last call.
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }

    ScriptedClock clock;
    /// Resources of the test's own, which come before the game's and the gallery's.
    TemporaryFolder resources;

private:
    std::vector<std::string> errors;
    Runtime::Loop loop;
};

} // namespace Quarrow::Testing
