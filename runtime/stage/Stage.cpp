/*
 * Runs the real loop on a scripted clock and host, and gathers logged errors and started sounds
 * for the test to take. A frame first waits for background work, then moves the clock, and only
 * then runs the loop, so results don't depend on the machine's speed. Drawing goes through an
 * offscreen window once that has been opened.
 */
#include "runtime/stage/Stage.h"

#include "runtime/audio/AudioMixer.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Jobs.h"
#include "runtime/device/Web.h"
#include "runtime/scene/TemplateReader.h"
#include "runtime/stage/Eventually.h"

#include <cmath>

/// The leak check guesses where the graphics driver's thread-local memory ends, and at some addresses crashes over it.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:print_suppressions=0";
}

/// The desktop's message bus keeps a buffer for good.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libdbus-1";
}

namespace Quarrow::Testing {

using namespace Runtime;

namespace {

std::vector<std::filesystem::path> WithFirst(std::filesystem::path first, std::vector<std::filesystem::path> others) {
    others.insert(others.begin(), std::move(first));
    return others;
}

} // namespace

// The loop is declared after the clock, the host and the resources, so these exist before it is
// built and outlive it.
Stage::Stage(Vector2 screenSize, std::filesystem::path home, std::vector<std::filesystem::path> resourceFolders)
    : host(std::move(home)),
      loop({.clock = clock,
            .host = host,
            .resourceFolders = WithFirst(resources.Path(), std::move(resourceFolders)),
            .screenSize = screenSize,
            .audible = false}) {
    Log::Current().OnLine.Add([this](const LogLine& line) {
        if (line.type == LogType::Error || line.type == LogType::Exception)
            errors.push_back(line.message);
    });
    AudioMixer::Current().OnPlay.Add([this](const AudioSource& source) { sounds.push_back(source.clip->Name()); });
}

std::vector<std::filesystem::path> Stage::ResourceFolders() {
    return {SOURCE_FOLDER "/assets", BUILD_FOLDER "/assets"};
}

void Stage::Settle() const {
    // With no isStalled set, every call is waited for.
    const auto isAwaited = [this](const WebCall* call) { return !isStalled || !isStalled(*call); };
    // A server may hold a request before its upload is reported, which would put off its time-out by chance.
    const auto isSettled = [&] {
        // All of this must hold in one and the same check, since a finished job may start a
        // request and a reply may start a job. An upload counts even if its call is stalled.
        return Jobs::Current().IsIdle() && std::ranges::none_of(Web::Current().InFlight(), isAwaited)
               && !Web::Current().IsUploading() && (!isWireQuiet || isWireQuiet());
    };
    if (!Eventually(isSettled))
        throw Exception("A job, a web request or a message doesn't end. If that is meant, see Stage::isStalled");
}

void Stage::PassTime(double seconds) {
    if (settlesBeforeFrames)
        Settle();
    clock.Advance(seconds);
}

void Stage::Frame(double seconds) {
    PassTime(seconds);
    loop.Frame(Loop::Picture::Skip);
}

void Stage::Frames(int count) {
    for (int frame = 0; frame < count; ++frame)
        Frame();
}

void Stage::Play(double seconds) {
    // Rounds to the nearest count: 0.03 seconds are 1.8 frames, so 2 are played.
    Frames(int(std::lround(seconds / frameTime)));
}

Bitmap Stage::Screenshot() {
    OpenWindow();
    return Renderer::Current().Capture();
}

DrawCounters Stage::DrawnFrame(double seconds) {
    PassTime(seconds);
    // Drops the earlier counts, so that the result covers this frame alone.
    Renderer::Current().TakeCounters();
    if (window)
        window->Frame();
    else
        loop.Frame(Loop::Picture::Draw);
    return Renderer::Current().TakeCounters();
}

void Stage::OpenWindow() {
    if (!window)
        window.emplace(Window::Offscreen());
}

void Stage::Resize(Vector2 screenSize, Insets covered) {
    Screen::Current().Resize(screenSize, covered);
}

Ref<SceneObject> Stage::Make(std::string_view xml, Ref<SceneObject> parent) {
    const Ref<SceneObject> original = Scene::Current().CreateTemplate();
    // Comes before the reading, which throws on bad XML and would otherwise leave the template
    // behind.
    original->Destroy();
    ReadTemplate(Markup::Parse(xml, "test"), *original);
    return original->Instantiate(parent);
}

} // namespace Quarrow::Testing
