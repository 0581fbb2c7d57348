// The living particles of one system. It creates, moves and draws them in a plane that is measured in canvas units.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/particles/ParticleSettings.h"

namespace Quarrow::Runtime {

class Swarm {
public:
    /// The place in the plane where particles start, the rotation of the emitter there, and the direction of gravity.
    struct Source {
        Vector2 position;
        float radians = 0;
        Vector2 down{0, -1};
    };

    explicit Swarm(const ParticleSettings& settings) : settings(settings) {}

    /// Adds a particle that has already lived for `age`. `look` is the index of its sprite and colour, which are random
    /// without it. Returns false if there is no room.
    bool Spawn(const Source& source, float age, std::optional<int> look = {});
    void Step(float seconds, Vector2 down);
    void Clear() { particles.clear(); }
    int Count() const { return int(particles.size()); }
    std::vector<Vector3> Positions(const Matrix4& toWorld) const;

    void Draw(DrawList& list, const Matrix4& toWorld, Color tint, const Material* material);

private:
    struct Particle {
        Vector2 position, velocity, size;
        Color color;
        float age, life; // the particle waits while its age is negative
        float radians, spin;
        float phase; // of sway and flutter, in turns
        std::size_t sprite;
    };
    struct Picture {
        TextureRegion region;
        Vector2 pivot;
    };

    Vector2 PointInShape() const;
    Vector2 StartSize(std::size_t sprite) const;
    void Move(Particle& particle, float seconds, Vector2 down, float damping) const;
    void FindPictures(float pixelsPerUnit);
    Vector2 SizeOf(const Particle& particle, float progress) const;
    Color ColorOf(const Particle& particle, float progress) const;
    void AddQuad(Mesh& mesh, const Particle& particle, const Picture& picture) const;

    const ParticleSettings& settings;
    std::vector<Particle> particles; // from the oldest to the newest
    std::vector<Picture> pictures;   // one for each sprite, found anew at each Draw
};

} // namespace Quarrow::Runtime
