/*
 * Builds the services of the runtime in one struct and takes them through each frame in a fixed
 * order. A frame first takes in what comes from outside, such as finished loads and input, then
 * moves the scene, routines, tweens and animations on, and at last settles sound and layout and
 * draws. The services are made from top to bottom and destroyed the other way round, so moving a
 * member changes what it can rely on.
 */
#include "runtime/Loop.h"

#include "runtime/audio/AudioMixer.h"
#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/Layout.h"
#include "runtime/content/BundleLoad.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Screen.h"
#include "runtime/core/Time.h"
#include "runtime/device/Host.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/Preferences.h"
#include "runtime/device/Web.h"
#include "runtime/drawing/Atlas.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/format/Culture.h"
#include "runtime/input/Input.h"
#include "runtime/motion/Animation.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/Scene.h"
#include "runtime/text/Typesetting.h"
#include "runtime/video/VideoDecoder.h"

namespace Quarrow::Runtime {

/// Each may use those before it. The scene is emptied while all of them are still there.
struct Loop::Services {
    explicit Services(const Machine& machine) : machine(machine) {}

    const Machine& machine; // only while they are made

    Log log;
    Time time{machine.clock};
    Random random{machine.randomSeed};
    Screen screen{machine.screenSize};
    Resources resources{machine.resourceFolders};
    Typesetting typesetting{};
    DeviceCulture culture{};

    Host& host{machine.host};
    Lifecycle lifecycle;
    Jobs jobs;
    Web web;
    // The folders of this and the next service come from `host`, which therefore has to be
    // declared above them.
    BundleCache bundles{host.Facts().cacheFolder / "bundles"};
    Preferences preferences{host.Facts().persistentFolder / "preferences.json"};
    AudioMixer audio{machine.audible};

    Atlas atlas;
    Renderer renderer;
    VideoDecoder videoDecoder;

    Canvases canvases;
    Layout layout;
    HitTest hitTest;

    Input input;
    EventSystem eventSystem;

    Routines routines;
    Tweens tweens;
    Animations animations;

    Scene scene;
};

Loop::Loop(const Machine& machine) : services(std::make_unique<Services>(machine)) {}

Loop::~Loop() {
    services->scene.Clear();
}

void Loop::Frame(Picture picture) {
    Services& s = *services;
    s.time.BeginFrame();
    s.log.BeginFrame();
    s.resources.FinishLoads();
    s.jobs.BeginFrame();
    s.web.BeginFrame();
    s.bundles.BeginFrame();
    s.host.BeginFrame();
    s.lifecycle.Deliver();
    // Tested after Deliver, so that a quit delivered in this frame already counts. The game is
    // then neither updated nor drawn again, and the preferences are saved at once instead of when
    // SaveIfDue would do it.
    if (Lifecycle::HasQuit())
        return Preferences::Save();

    s.input.BeginFrame();
    s.eventSystem.Step();

    s.scene.StartAndUpdate();
    s.routines.Step();
    s.tweens.Step();
    s.animations.Step();

    // Comes after routines, tweens and animations, so that it sees what they have changed in this
    // frame.
    s.scene.LateUpdate();
    // What is doomed goes before sound, layout and drawing deal with the scene.
    s.scene.DestroyDoomed();
    s.audio.Update();
    s.canvases.FollowViews();
    // Tested this late so that requests made during the updates are met before the picture is
    // drawn.
    if (s.layout.HasRequests())
        s.animations.WithPlacesAtRest([&] { s.layout.MeetRequests(); });

    if (picture == Picture::Draw)
        s.renderer.DrawFrame();

    s.routines.StepAtEndOfFrame();
    s.scene.Swap();
    s.preferences.SaveIfDue();
}

} // namespace Quarrow::Runtime
