/*
 * Decides when particles are born and when an effect is over, while the swarm holds, moves and
 * draws them. Begin sets the clock, and each late update passes the frame's time to Simulate,
 * which steps the swarm and then has EmitBetween spawn what fell due. Two flags guide this:
 * playing means that emission goes on, alive that the late update has work. StopWhenAllAreGone
 * ends a system once it and those below it are done.
 */
#include "runtime/particles/ParticleSystem.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/particles/ParticleImage.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

const Registered<ParticleSystem> registeredParticleSystem;

/// Names the members of the settings as fields of the component.
struct SettingsList {
    template <class T>
    SettingsList& operator()(const char* name, T ParticleSettings::* member) {
        list(name, static_cast<T ParticleSystem::*>(member));
        return *this;
    }

    FieldList& list;
};

} // namespace

void ParticleSystem::Fields(FieldList& list) {
    using S = ParticleSettings;
    PaintedDrawable::Fields(list);
    SettingsList f{list};
    f("playOnEnable", &S::playOnEnable)("startDelay", &S::startDelay)("duration", &S::duration)("looping", &S::looping);
    f("prewarm", &S::prewarm)("emitting", &S::emitting)("count", &S::count)("bursts", &S::bursts)("rate", &S::rate);
    f("maxCount", &S::maxCount)("simulationSpeed", &S::simulationSpeed);
    f("destroyWhenStopped", &S::destroyWhenStopped);
    f("shape", &S::shape)("area", &S::area)("shapeScale", &S::shapeScale)("offset", &S::offset);
    f("space", &S::space);
    f("delay", &S::delay)("lifetime", &S::lifetime)("speed", &S::speed)("angle", &S::angle)("spread", &S::spread);
    f("outward", &S::outward)("size", &S::size)("height", &S::height)("sizeScale", &S::sizeScale);
    f("rotation", &S::rotation)("spin", &S::spin)("sprite", &S::sprites)("color", &S::colors);
    f("gravity", &S::gravity)("drag", &S::drag)("sway", &S::sway)("swayRate", &S::swayRate)("flutter", &S::flutter);
    f("sizeOverLife", &S::sizeOverLife)("widthOverLife", &S::widthOverLife)("heightOverLife", &S::heightOverLife);
    f("alphaOverLife", &S::alphaOverLife)("colorOverLife", &S::colorOverLife);
    f("stretched", &S::stretched)("lengthScale", &S::lengthScale)("speedStretch", &S::speedStretch);

    list.Operation("Play", &ParticleSystem::Play).Operation("Stop", &ParticleSystem::Stop);
    list.Operation("Clear", &ParticleSystem::Clear).Operation("Emit", &ParticleSystem::EmitNumber);
    list.Operation("SetEmitting", &ParticleSystem::SetEmitting).Operation("SetStartColor", &ParticleSystem::SetColor);
}

template <class Action>
void ParticleSystem::WithThoseBelow(Action action) {
    for (const Ref<ParticleSystem>& system : Object().GetComponentsInChildren<ParticleSystem>())
        action(*system);
}

void ParticleSystem::Play() {
    // A startDelay of 0.5 here and 0.2 on a child make the child wait 0.7. Begin, unlike Play,
    // does not go down the tree, so no system starts twice.
    WithThoseBelow([&](ParticleSystem& each) { each.Begin(each.startDelay + (&each == this ? 0 : startDelay)); });
}

void ParticleSystem::Stop() {
    WithThoseBelow([](ParticleSystem& each) { each.playing = false; });
}

void ParticleSystem::Clear() {
    WithThoseBelow([](ParticleSystem& each) { each.swarm.Clear(); });
}

void ParticleSystem::Emit(int number) {
    EmitAt(Object().Position(), number);
}

void ParticleSystem::EmitAt(Vector3 point, int number, std::optional<int> look) {
    if (!Enabled() || !Object().IsActive())
        return;
    alive = true;
    Spawn(number, SourceAt(point), 0, look);
}

std::vector<Vector3> ParticleSystem::Positions() const {
    return swarm.Positions(PlaneToWorld());
}

void ParticleSystem::ResetTo(const ParticleSystem& original) {
    const auto own = Object().GetComponentsInChildren<ParticleSystem>(Inactive::Include);
    const auto originals = original.Object().GetComponentsInChildren<ParticleSystem>(Inactive::Include);
    for (std::size_t i = 0; i < std::min(own.size(), originals.size()); ++i) {
        own[i]->End();
        own[i]->Type().Fields().Copy(static_cast<Component*>(originals[i].Get()),
                                     static_cast<Component*>(own[i].Get()));
        // Begin and not Play, because the loop reaches the systems below by itself.
        if (own[i]->playOnEnable && own[i]->IsRunning())
            own[i]->Begin(own[i]->startDelay);
    }
}

void ParticleSystem::OnCreate() {
    const Ref<ParticleImage> image = Object().GetComponentInParents<ParticleImage>();
    onCanvas = bool(image);
    if (image)
        image->Show(*this);
}

void ParticleSystem::OnEnable() {
    Drawable::OnEnable();
    // Playing again would reset the clock and lose a delay that came from a system above.
    if (playOnEnable && !playing)
        Play();
}

void ParticleSystem::OnDisable() {
    Drawable::OnDisable();
    End();
}

void ParticleSystem::Begin(float wait) {
    playing = fresh = alive = true;
    // A wait of 0.5 starts the clock at -0.5, and the rounds emit nothing before it reaches 0.
    clock = -std::max(wait, 0.0f);
    owed = 0;
}

void ParticleSystem::End() {
    playing = alive = false;
    swarm.Clear();
}

void ParticleSystem::LateUpdate() {
    if (!alive)
        return;
    const Swarm::Source source = SourceAt(Object().Position());
    if (playing && fresh && looping && prewarm && LiveCount() == 0)
        Prewarm(source);
    Simulate(Time::Delta() * std::max(simulationSpeed, 0.0f), source);
    if (!playing && LiveCount() == 0)
        StopWhenAllAreGone();
}

void ParticleSystem::Prewarm(const Swarm::Source& source) {
    constexpr int steps = 40;
    clock = 0;
    // The first step leaves the clock at 0 because the system is fresh; the other 40 add up to the
    // longest delay and lifetime.
    for (int step = 0; step <= steps; ++step)
        Simulate((delay.Max() + lifetime.Max()) / steps, source);
}

void ParticleSystem::Simulate(float seconds, const Swarm::Source& source) {
    // The old particles move before new ones come, since those are spawned with the age they have
    // at the end of the step.
    swarm.Step(seconds, source.down);
    if (!playing)
        return;
    // The frame of Play is the time 0, and what is due then has not come yet.
    const double from = fresh ? clock - 1e-9 : clock;
    clock += std::exchange(fresh, false) ? 0 : seconds;
    if (emitting && clock >= 0)
        EmitBetween(from, clock, source);
    // Even with a duration of 0, a system emits its count and goes on to its last burst. This
    // takes the last entry for the latest one, so the bursts must be in order.
    playing = looping || clock < duration || (!bursts.empty() && clock < bursts.back().time);
}

void ParticleSystem::EmitBetween(double from, double to, const Swarm::Source& source) {
    const auto burst = [&](double time, int number) {
        // Moves the burst to its latest round: with a duration of 2, a burst at 0.5 and an end at
        // 4.6, it comes at 4.5, and its particles are 0.1 old. A frame longer than a round gets it
        // only once.
        if (looping && duration > 0 && to > time)
            time += std::floor((to - time) / duration) * duration;
        if (from < time && time <= to)
            Spawn(number, source, float(to - time));
    };
    burst(0, count);
    for (const Burst& each : bursts)
        burst(each.time, each.count);

    // Each is as old as if it had come at its own moment within the frame, so that a stream has no clumps.
    const double end = looping ? to : std::min(to, double(duration));
    // At a rate of 10, a frame from 0 to 0.25 owes 2.5: two particles, aged 0.15 and 0.05, and 0.5
    // carried over.
    owed += std::max(rate, 0.0f) * float(std::max(end - std::max(from, 0.0), 0.0));
    while (owed >= 1)
        if (owed -= 1; !swarm.Spawn(source, float(to - end) + (rate > 0 ? owed / rate : 0)))
            owed = 0;
}

void ParticleSystem::Spawn(int number, const Swarm::Source& source, float age, std::optional<int> look) {
    while (number > 0 && swarm.Spawn(source, age, look))
        --number;
}

void ParticleSystem::StopWhenAllAreGone() {
    bool allGone = true;
    // This system is among them. One that still plays or has particles holds back the end, and the
    // next late update asks again.
    WithThoseBelow([&](ParticleSystem& each) { allGone &= !each.IsRunning() || (!each.playing && !each.LiveCount()); });
    if (!allGone)
        return;
    // Cleared before the event: a handler that calls Play sets it again, which keeps the object
    // from being destroyed below.
    alive = false;
    Guarded("OnStopped", OnStopped);
    if (destroyWhenStopped && !alive)
        Object().Destroy();
}

Matrix4 ParticleSystem::PlaneToWorld() const {
    const float unit = onCanvas ? 1 : 1 / Sprite::unitsPerWorldUnit;
    // In the world, only the object's depth and scale count, so moving it sideways or turning it
    // leaves living particles where they are.
    if (space == ParticleSpace::World)
        return Pose{{0, 0, Object().Position().z}, {}, glm::abs(Object().Scale()) * unit}.Matrix();
    return Object().LocalToWorld() * Pose{{}, {}, Vector3(unit)}.Matrix();
}

Swarm::Source ParticleSystem::SourceAt(Vector3 worldPoint) const {
    const Matrix4 toWorld = PlaneToWorld();
    const Vector2 x = toWorld[0], y = toWorld[1];
    const float determinant = x.x * y.y - x.y * y.x;
    if (std::abs(determinant) < 1e-20f)
        return {};
    // Solves v = a * x + b * y for a and b: with x = (2, 0) and y = (0, 2), the vector (4, 2)
    // becomes (2, 1).
    const auto toPlane = [&](Vector2 v) { return Vector2(v.x * y.y - v.y * y.x, v.y * x.x - v.x * x.y) / determinant; };

    const bool inWorld = space == ParticleSpace::World;
    // In local space the matrix already turns the particles with the object, so the source adds no
    // angle.
    const Vector3 right = inWorld ? Object().Rotation() * Vector3(1, 0, 0) : Vector3(1, 0, 0);
    return {toPlane(worldPoint - Vector3(toWorld[3])), std::atan2(right.y, right.x), glm::normalize(toPlane({0, -1}))};
}

void ParticleSystem::Draw(DrawList& list) {
    // On a canvas, the ParticleImage calls DrawTinted in its own turn.
    if (!onCanvas)
        DrawTinted(list, Color::White());
}

void ParticleSystem::DrawTinted(DrawList& list, Color tint) {
    if (LiveCount() > 0)
        swarm.Draw(list, PlaneToWorld(), tint, ShownMaterial());
}

} // namespace Quarrow::Runtime
