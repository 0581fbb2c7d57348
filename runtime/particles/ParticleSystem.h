// An effect of many small sprites that fly, fade and disappear. ParticleSettings.h lists its settings. The templates in
// effects/ are presets, to be used as they are or with changes:
//
//     <Object template="effects/burst"> <ParticleSystem count="40" shape="box" area="240 24"/> </Object>
//
// Some presets have more systems on their children. A SortingGroup beside the first system gives them all a single
// place in the drawing order.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/particles/Swarm.h"

namespace Quarrow::Runtime {

/// Particles move in the late update, whether or not they are drawn, so a system that is played before that shows in
/// the same frame. Deactivating the object ends the system without raising OnStopped. With a ParticleImage on its
/// object or above it, the system is a part of a canvas.
///
/// Operations: Play, Stop, Clear, Emit(count), SetEmitting(bool), SetStartColor(colour).
class ParticleSystem : public PaintedDrawable, public ParticleSettings {
public:
    /// Raised when this system and all systems below it have stopped emitting, and their last particle is gone.
    Event<> OnStopped;

    static void Fields(FieldList& f);

    // These also apply to the systems on the active objects below it.
    /// Starts the emission anew, but keeps living particles. The start delay also delays the systems below it.
    void Play();
    /// Ends the emission, and lets the living particles finish.
    void Stop();
    /// Removes the living particles.
    void Clear();

    /// Emits particles at once, whether or not the system is playing.
    void Emit(int number);
    /// Emits particles around a point of the world. `look` is the index of their sprite and colour, random by default.
    void EmitAt(Vector3 point, int number, std::optional<int> look = {});

    /// True from Play or Emit until the system has stopped.
    bool IsAlive() const { return alive; }
    /// The number of the system's own particles, including those that are still waiting.
    int LiveCount() const { return swarm.Count(); }
    /// The positions of the particles in the world, from the oldest to the newest.
    std::vector<Vector3> Positions() const;

    /// Called by pools. Ends this system and those below it without raising OnStopped, and gives them back the settings
    /// of the original, which is their template.
    void ResetTo(const ParticleSystem& original);

    void Draw(DrawList& list) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    friend class ParticleImage;

    template <class Action>
    void WithThoseBelow(Action action);
    void Begin(float wait);
    void End();
    void Prewarm(const Swarm::Source& source);
    void Simulate(float seconds, const Swarm::Source& source);
    void EmitBetween(double from, double to, const Swarm::Source& source);
    void Spawn(int number, const Swarm::Source& source, float age, std::optional<int> look = {});
    void StopWhenAllAreGone();

    void DrawTinted(DrawList& list, Color tint);
    Matrix4 PlaneToWorld() const;
    Swarm::Source SourceAt(Vector3 worldPoint) const;

    void EmitNumber(float number) { Emit(int(number)); }
    void SetEmitting(bool value) { emitting = value; }
    void SetColor(Color color) { SetStartColor(color); }

    Swarm swarm{*this};
    double clock = 0; // the time since the first round began
    float owed = 0;   // the part of a particle that `rate` has added up so far
    bool playing = false, fresh = false, alive = false, onCanvas = false;
};

} // namespace Quarrow::Runtime
