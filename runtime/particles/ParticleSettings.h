// The settings of a particle system. Each is a template field of its name, and may be changed at any time. Lengths are
// in canvas units, of which a cell of the board has 24. Times are in seconds, and angles in degrees, counter-clockwise
// from the right.
#pragma once

#include "runtime/drawing/Sprite.h"
#include "runtime/motion/Curve.h"

namespace Quarrow::Runtime {

/// Each particle gets a random value from the range, which is written as "60 110", or as one number.
struct Range {
    Range(float value = 0) : from(value), to(value) {}
    Range(float from, float to) : from(from), to(to) {}
    static Range Parse(std::string_view text);

    float Draw() const;
    float Max() const { return std::max(from, to); }

    float from, to;
};

/// Emits a number of particles at a certain time of each round. Written as "time count".
struct Burst {
    static Burst Parse(std::string_view text);

    float time;
    int count;
};

enum class EmitterShape { Point, Box, Disc, Ring };

enum class ParticleSpace { Local, World };

struct ParticleSettings {
    // These decide when particles are emitted. A round of emission takes `duration`.
    bool playOnEnable = false;
    float startDelay = 0; // from Play to the first round; a change counts at the next Play
    float duration = 0;
    bool looping = false;
    bool prewarm = false;      // a looping system starts as if it had long been running
    bool emitting = true;      // if false, the rounds go on without particles, but Emit still works
    int count = 0;             // how many particles come at the start of a round
    std::vector<Burst> bursts; // later in the round, in the order of their times
    float rate = 0;            // particles per second
    int maxCount = 320;
    float simulationSpeed = 1;
    bool destroyWhenStopped = false; // destroys the whole object

    // These decide where particles start. The shape's size is area x shapeScale, so with the default area, the scale
    // counts cells of the board.
    EmitterShape shape = EmitterShape::Point;
    Vector2 area{Sprite::unitsPerWorldUnit};
    Vector3 shapeScale{1};                      // z has no effect
    Vector2 offset;                             // from the object to the middle of the shape
    ParticleSpace space = ParticleSpace::Local; // in the world, particles stay behind when the object moves

    // Each particle is given these when it is emitted.
    Range delay; // how long the particle waits, unseen, before its life begins
    Range lifetime = 1;
    Range speed;
    float angle = 90, spread = 360; // the middle and the width of the fan of directions
    bool outward = false;           // the middle of the fan points away from the middle of the shape
    Range size = 6;                 // the width
    std::optional<Range> height;    // without it, the sprite keeps its proportions
    Vector2 sizeScale{1};
    Range rotation, spin;
    /// The fields "sprite" and "color". Each particle gets a random one of each. If both lists are equally long, they
    /// come in pairs. Where the art touches the edge of its sprite, the particle has a hard edge, which moves by whole
    /// pixels. Without a sprite, all its edges are hard.
    std::vector<std::shared_ptr<Sprite>> sprites;
    std::vector<Color> colors;

    // These act on all living particles.
    float gravity = 0; // the acceleration downwards in the world
    float drag = 0;    // speed falls to 1/e in 1/drag seconds
    Vector2 sway;      // how far particles swing about their path
    float swayRate = 0.5f;
    float flutter = 0; // turns per second about the particle's own x axis, as paper does
    /// These multiply the size, the alpha and the colour over a particle's life, which goes from 0 to 1.
    std::optional<Curve> sizeOverLife, widthOverLife, heightOverLife, alphaOverLife;
    std::optional<Gradient> colorOverLife;
    /// Turns each particle's right side to where it is flying. The particle is `size` thick, and as long as size x
    /// lengthScale + speed x speedStretch.
    bool stretched = false;
    float lengthScale = 1, speedStretch = 0;

    /// The scale at which the largest particle shows the sprite. If width and height differ in scale, the smaller one
    /// counts.
    float LargestScaleOf(const Sprite& sprite) const;
    /// The first of the colours. Setting it removes all others.
    Color StartColor() const { return colors.empty() ? Color::White() : colors.front(); }
    void SetStartColor(Color color) { colors.assign(1, color); }
    /// Sets the gravity as a share of the earth's, with a cell of the board for a metre.
    void SetGravityModifier(float share) { gravity = share * 9.81f * Sprite::unitsPerWorldUnit; }
};

} // namespace Quarrow::Runtime
