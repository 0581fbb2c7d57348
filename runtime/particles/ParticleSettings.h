// All that can be said about a particle system. Each setting is a field of its name, and may be changed at any time.
// Lengths are in canvas units, of which a cell of the board has 24; times in seconds; angles in degrees, from the right
// and counter-clockwise.
#pragma once

#include "runtime/drawing/Sprite.h"
#include "runtime/motion/Curve.h"

namespace Quarrow::Runtime {

/// Each particle draws its own value. Written as "60 110", or as one number.
struct Range {
    Range(float value = 0) : from(value), to(value) {}
    Range(float from, float to) : from(from), to(to) {}
    static Range Parse(std::string_view text);

    float Draw() const;
    float Max() const { return std::max(from, to); }
    Range operator*(float factor) const { return {from * factor, to * factor}; }

    float from, to;
};

/// Written as "time count".
struct Burst {
    static Burst Parse(std::string_view text);

    float time;
    int count;
};

enum class EmitterShape { Point, Box, Disc, Ring };
constexpr std::string_view NamesOf(EmitterShape) {
    return "point box disc ring";
}

enum class ParticleSpace { Local, World };
constexpr std::string_view NamesOf(ParticleSpace) {
    return "local world";
}

struct ParticleSettings {
    // When particles come. One round of emission takes `duration`.
    bool playOnEnable = false;
    float startDelay = 0; // from Play to the first round; read by Play
    float duration = 0;
    bool looping = false;
    bool prewarm = false;      // a looping one starts as if it had long been running
    bool emitting = true;      // without it the rounds go on but bring nothing; Emit still works
    int count = 0;             // at the start of a round
    std::vector<Burst> bursts; // later in it, in their order
    float rate = 0;            // a second
    int maxCount = 320;
    float simulationSpeed = 1;
    bool unscaled = false;
    bool destroyWhenStopped = false; // its whole object

    // Where they start. The shape spans area x shapeScale, so with the default area the scale counts cells.
    EmitterShape shape = EmitterShape::Point;
    Vector2 area{Sprite::unitsPerWorldUnit};
    Vector3 shapeScale{1};                      // z has no effect
    Vector2 offset;                             // of its middle from the object
    ParticleSpace space = ParticleSpace::Local; // in the world they stay behind when the object moves

    // What each gets at its birth.
    Range delay; // unseen until then
    Range lifetime = 1;
    Range speed;
    float angle = 90, spread = 360; // the middle and the width of the fan of directions
    bool outward = false;           // the middle of the fan points away from that of the shape
    Range size = 6;                 // the width
    std::optional<Range> height;    // without it, the sprite keeps its proportions
    Vector2 sizeScale{1};
    Range rotation, spin;
    /// The fields "sprite" and "color". One of each by chance; in lists of the same length they come as pairs.
    /// Art that touches its sprite's edge has a hard one there, which moves by whole pixels; so has having no sprite.
    std::vector<std::shared_ptr<Sprite>> sprites;
    std::vector<Color> colors;

    // What acts on all that live.
    float gravity = 0; // down in the world
    float drag = 0;    // speed falls to 1/e in 1/drag seconds
    Vector2 sway;      // how far they swing about their path
    float swayRate = 0.5f;
    float flutter = 0; // turns a second about their own x axis, as paper does
    /// Factors, over the life from 0 to 1.
    std::optional<Curve> sizeOverLife, widthOverLife, heightOverLife, alphaOverLife;
    std::optional<Gradient> colorOverLife;
    /// Points the sprite's right side along the way: `size` thick, size x lengthScale + speed x speedStretch long.
    bool stretched = false;
    float lengthScale = 1, speedStretch = 0;

    /// How many times its own size the largest particle shows the sprite; the less so, if it is drawn out one way.
    float LargestScaleOf(const Sprite& sprite) const;
    /// The first of the colours; setting it leaves only that one.
    Color StartColor() const { return colors.empty() ? Color::White() : colors.front(); }
    void SetStartColor(Color color) { colors.assign(1, color); }
    /// Gravity as a share of the earth's, with a cell for a metre.
    void SetGravityModifier(float share) { gravity = share * 9.81f * Sprite::unitsPerWorldUnit; }
};

} // namespace Quarrow::Runtime
