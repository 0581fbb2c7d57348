/*
 * Simulates and draws the particles of one system. Spawn draws a particle's random start values,
 * then ages it with Move, which Step also uses, so a particle born between two steps follows the
 * same laws of motion. Random numbers are drawn only on the way through Spawn; later variation in
 * size and place comes from age and the stored phase. Draw must call FindPictures before it builds
 * quads, and hands over a mesh whenever the texture changes.
 */
#include "runtime/particles/Swarm.h"

#include "runtime/core/Random.h"

#include <glm/trigonometric.hpp>

#include <numbers>

namespace Quarrow::Runtime {

namespace {

constexpr float turn = 2 * std::numbers::pi_v<float>;
/// As many quads as the indices of one mesh can tell apart.
constexpr int mostParticles = 0x10000 / 4;

Vector2 Direction(float radians) {
    return radians == 0 ? Vector2(1, 0) : Vector2(std::cos(radians), std::sin(radians));
}

Vector2 Left(Vector2 direction) {
    return {-direction.y, direction.x};
}

// With a look, the index wraps around: look 5 among 3 sprites gives 2. An empty list also gives 0,
// so callers must check for emptiness before they use the index.
std::size_t Pick(std::size_t count, std::optional<int> look) {
    return count <= 1 ? 0 : std::size_t(look ? *look : Random::Range(0, int(count))) % count;
}

float Factor(const std::optional<Curve>& curve, float progress) {
    return curve ? (*curve)(progress) : 1;
}

} // namespace

// Values such as speed and lifetime are drawn once here and kept, while curves, gravity and drag
// are read from the settings as the particle lives.
bool Swarm::Spawn(const Source& source, float age, std::optional<int> look) {
    if (Count() >= std::min(settings.maxCount, mostParticles))
        return false;

    const Vector2 point = PointInShape(), offset = settings.offset + point;
    const Vector2 right = Direction(source.radians);
    // The centre of the shape has no outward direction, so a particle that starts there takes the
    // angle from the settings.
    const bool outward = settings.outward && point != Vector2();
    // Half the spread lies on either side of the heading: with a spread of 30 degrees, a random
    // value of 0 turns it by -15.
    const float heading = (outward ? std::atan2(point.y, point.x) : glm::radians(settings.angle))
                          + glm::radians(settings.spread) * (Random::Value() - 0.5f);
    const std::size_t sprite = Pick(settings.sprites.size(), look);
    // Lists of equal length are paired, so a sprite keeps its colour. Otherwise each index is
    // picked for itself: look 4 with 3 sprites and 2 colours gives sprite 1 and colour 0.
    const std::size_t color =
        settings.colors.size() == settings.sprites.size() ? sprite : Pick(settings.colors.size(), look);

    // The offset is turned with the emitter. A delay becomes a negative age, which Move counts up
    // before anything moves.
    particles.push_back({.position = source.position + right * offset.x + Left(right) * offset.y,
                         .velocity = Direction(source.radians + heading) * settings.speed.Draw(),
                         .size = StartSize(sprite),
                         .color = settings.colors.empty() ? Color::White() : settings.colors[color],
                         .age = -settings.delay.Draw(),
                         .life = settings.lifetime.Draw(),
                         .radians = source.radians + glm::radians(settings.rotation.Draw()),
                         .spin = glm::radians(settings.spin.Draw()),
                         .phase = Random::Value(),
                         .sprite = sprite});
    Move(particles.back(), age, source.down, std::exp(-settings.drag * age));
    return true;
}

Vector2 Swarm::PointInShape() const {
    const Vector2 extent = settings.area * Vector2(settings.shapeScale);
    if (settings.shape == EmitterShape::Point)
        return {};
    if (settings.shape == EmitterShape::Box)
        return extent * Vector2{Random::Value() - 0.5f, Random::Value() - 0.5f};
    // The square root spreads points evenly over the disc: half the radius encloses a quarter of
    // the area, and a random value of 0.25 gives just that radius. Without it they would crowd at
    // the centre. The remaining shape uses the rim alone.
    const float radius = settings.shape == EmitterShape::Disc ? std::sqrt(Random::Value()) : 1;
    return extent * 0.5f * radius * Direction(turn * Random::Value());
}

// A single drawn size gives the width, and the height follows the sprite's proportions: size 10
// with a sprite of 64 by 32 gives 10 by 5. An explicit height overrides this, and stretched
// particles skip it because their length depends on speed.
Vector2 Swarm::StartSize(std::size_t sprite) const {
    Vector2 size(settings.size.Draw());
    if (settings.height)
        size.y = settings.height->Draw();
    else if (!settings.stretched && !settings.sprites.empty())
        size.y *= settings.sprites[sprite]->Size().y / settings.sprites[sprite]->Size().x;
    return size * settings.sizeScale;
}

void Swarm::Step(float seconds, Vector2 down) {
    // Drag and time are the same for all particles, so the exponential is computed once; Move
    // replaces it only for a particle whose delay ends within this step.
    const float damping = std::exp(-settings.drag * seconds);
    for (Particle& particle : particles)
        Move(particle, seconds, down, damping);
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

void Swarm::Move(Particle& particle, float seconds, Vector2 down, float damping) const {
    particle.age += seconds;
    if (particle.age <= 0)
        return;
    // The age was negative before this step, so only the time since zero counts: from -0.01, a
    // step of 0.03 moves the particle for 0.02.
    if (particle.age < seconds) {
        seconds = particle.age;
        damping = std::exp(-settings.drag * seconds);
    }
    const Vector2 before = particle.velocity;
    // Gravity gained during the step is itself slowed by drag, which the mean of 1 and the damping
    // approximates. Without drag the damping is 1 and the full gravity applies.
    particle.velocity = before * damping + down * (settings.gravity * seconds * (1 + damping) / 2);
    // The mean of old and new velocity is exact under constant acceleration: from rest, gravity 10
    // over 0.1 seconds gives speed 1 and a distance of 0.05.
    particle.position += (before + particle.velocity) * (seconds / 2);
    particle.radians += particle.spin * seconds;
}

// Includes particles that still wait for their delay to end, and leaves out sway.
std::vector<Vector3> Swarm::Positions(const Matrix4& toWorld) const {
    std::vector<Vector3> positions;
    for (const Particle& particle : particles)
        positions.push_back(TransformPoint(toWorld, Vector3(particle.position, 0)));
    return positions;
}

void Swarm::Draw(DrawList& list, const Matrix4& toWorld, Color tint, const Material* material) {
    if (particles.empty())
        return;
    FindPictures(list.PixelsPerUnit(toWorld));

    Mesh& mesh = list.Scratch();
    const Texture* texture = pictures.front().region.texture;
    // A batch has one texture. Particles aren't sorted by texture, so their order is kept, and
    // textures A, A, B, A make three batches.
    const auto flush = [&] {
        list.Add(mesh, toWorld, tint, texture, material);
        mesh.Clear();
    };
    for (const Particle& particle : particles) {
        // Spawn can age a particle past its life before Step removes it. Skipping it keeps
        // progress below 1 and also prevents a division by a life of zero.
        if (particle.age < 0 || particle.age >= particle.life)
            continue;
        // The settings are held by reference, so the sprite list may have become shorter since the
        // particle was made.
        const Picture& picture = pictures[std::min(particle.sprite, pictures.size() - 1)];
        if (picture.region.texture != texture) {
            flush();
            texture = picture.region.texture;
        }
        AddQuad(mesh, particle, picture);
    }
    flush();
}

void Swarm::FindPictures(float pixelsPerUnit) {
    // Each sprite in the one fineness that the largest particle needs.
    pictures.clear();
    for (const std::shared_ptr<Sprite>& sprite : settings.sprites)
        pictures.push_back({sprite->Region(pixelsPerUnit * settings.LargestScaleOf(*sprite)), sprite->Pivot()});
    // Draw relies on at least one picture, even when there are no sprites.
    if (pictures.empty())
        pictures.push_back({{}, Vector2(0.5f)});
}

// The order matters: the width and height curves come last, so they also scale the length that
// speed has added.
Vector2 Swarm::SizeOf(const Particle& particle, float progress) const {
    Vector2 size = particle.size * Factor(settings.sizeOverLife, progress);
    if (settings.stretched)
        size.x = size.x * settings.lengthScale + glm::length(particle.velocity) * settings.speedStretch;
    // The cosine runs from 1 to -1, so the quad narrows, flips over and opens again.
    if (settings.flutter != 0)
        size.y *= std::cos(turn * (particle.phase + particle.age * settings.flutter));
    return size * Vector2(Factor(settings.widthOverLife, progress), Factor(settings.heightOverLife, progress));
}

Color Swarm::ColorOf(const Particle& particle, float progress) const {
    const Color color = settings.colorOverLife ? particle.color * (*settings.colorOverLife)(progress) : particle.color;
    return color.WithAlpha(color.a * Factor(settings.alphaOverLife, progress));
}

void Swarm::AddQuad(Mesh& mesh, const Particle& particle, const Picture& picture) const {
    const float progress = particle.age / particle.life;
    const Vector2 size = SizeOf(particle, progress);
    // Below a speed of 0.001 the direction of travel is meaningless, and normalizing a zero vector
    // would fail, so the particle's own rotation is used.
    const bool alongWay = settings.stretched && glm::dot(particle.velocity, particle.velocity) > 1e-6f;
    const Vector2 right = alongWay ? glm::normalize(particle.velocity) : Direction(particle.radians);
    Vector2 position = particle.position;
    // Sway shifts only the drawn quad; the stored position stays on its path.
    if (settings.sway != Vector2())
        position += settings.sway * Direction(turn * (particle.phase + particle.age * settings.swayRate));

    // The quad is first laid around its pivot at the origin, then its four new vertices, the last
    // in the mesh, are turned and moved into place.
    mesh.AddQuad({-picture.pivot * size, size}, picture.region.uv, ColorOf(particle, progress));
    for (Vertex& vertex : std::span(mesh.vertices).last(4))
        vertex.position = Vector3(position + right * vertex.position.x + Left(right) * vertex.position.y, 0);
}

} // namespace Quarrow::Runtime
