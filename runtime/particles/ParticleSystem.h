// Many small sprites that fly, fade and go. Its settings are those of ParticleSettings.h. The templates in effects/ are
// presets, to be used as they are or with changes:
//
//     <Object template="effects/burst"> <ParticleSystem count="40" shape="box" area="240 24"/> </Object>
//
// Some have systems on their children; a SortingGroup beside the first gives them all one place in the order.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/particles/Swarm.h"

namespace Quarrow::Runtime {

/// Moves in the late update, drawn or not: what is played before it shows in that frame. Hiding the object ends it
/// without a word. With a ParticleImage on its object or above it, it is a part of a canvas.
///
/// Operations: Play, Stop, Clear, Emit(count), SetEmitting(bool), SetStartColor(colour).
class ParticleSystem : public PaintedDrawable, public ParticleSettings {
public:
    /// It emits no more, and its last particle and those of all systems below it are gone.
    Event<> OnStopped;

    static void Fields(FieldList& f);

    // These also reach the systems on the active objects below it.
    /// Begins the emission anew; living particles stay. Its start delay holds back those below it too.
    void Play();
    /// Ends the emission, and lets the living particles finish.
    void Stop();
    /// Takes the living particles away.
    void Clear();

    /// At once, whether it plays or not.
    void Emit(int number);
    /// Around a point of the world. `look` picks from the lists of sprites and colours, in the place of chance.
    void EmitAt(Vector3 point, int number, std::optional<int> look = {});

    /// From Play or Emit until it has stopped.
    bool IsAlive() const { return alive; }
    /// Its own particles, with those that still wait.
    int LiveCount() const { return swarm.Count(); }
    /// Where they are in the world, the oldest first.
    std::vector<Vector3> Positions() const;

    /// For pools: ends it without a word, and gives it and all systems below it the settings of its template's again.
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
    double clock = 0; // since the first round began
    float owed = 0;   // by the rate: less than one particle
    bool playing = false, fresh = false, alive = false, onCanvas = false;
};

} // namespace Quarrow::Runtime
