/*
 * Keeps one mark for each column of a grid mesh and overwrites the marks in turn, as a beam would.
 * In a frame, Update first dims all marks, then draws as many new ones as the elapsed time calls
 * for, and at last bends the mesh to them. Strike and Burst touch no marks: they change the force
 * or the place of the beam, which shows in what is drawn next.
 */
#include "themes/retroosc/RetroOscBeam.h"

#include "runtime/core/Time.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/scene/FieldList.h"

#include <numbers>

namespace Quarrow::Vexa::Theme {

namespace {

constexpr float burstSwing = 2.5f, burstSpeed = 9; // as multiples of the calm ones

} // namespace

const Registered<RetroOscBeam> registeredRetroOscBeam;

void RetroOscBeam::Fields(FieldList& f) {
    using Self = RetroOscBeam;
    f("spot", &Self::spot)("sweepTime", &Self::sweepTime)("waves", &Self::waves)("swing", &Self::swing);
    f("fading", &Self::fading)("afterglow", &Self::afterglow);
    f.Operation("Strike", &Self::Strike).Operation("Burst", &Self::Burst);
}

void RetroOscBeam::OnCreate() {
    mesh = Object().GetComponent<MeshRenderer>();
    // The last vertex must hold the index of its column in uv2.x: 200 there means 201 marks.
    marks.resize(std::size_t(mesh->OwnMesh().vertices.back().uv2.x) + 1);
    force = swing;
    // Draws one full sweep at once, so that the first frame already has a wave.
    for (std::size_t i = 0; i < marks.size(); ++i)
        DrawNext();
}

void RetroOscBeam::Strike(int rows) {
    // From a calm wave, one row leads to 1.85 times the swing. Four rows would lead to 3.05 times,
    // which the limit cuts to 2.5.
    force = std::min(force + swing * (0.45f + 0.4f * float(rows)), swing * burstSwing);
}

void RetroOscBeam::Burst() {
    next = 0;
    force = swing * burstSwing;
    bursting = true;
}

void RetroOscBeam::Update() {
    const float kept = std::exp(-Time::Delta() / fading);
    for (Mark& mark : marks)
        mark.light *= kept;
    // With 201 marks, a sweep of 2 seconds and a frame of 1/60 second, 1.675 marks are due. One is
    // drawn, and 0.675 is carried over to the next frame.
    due += Time::Delta() / sweepTime * float(marks.size()) * (bursting ? burstSpeed : 1);
    for (; due >= 1; --due)
        DrawNext();
    Bend();
}

void RetroOscBeam::DrawNext() {
    constexpr float swelling = 16, decay = 2; // as shares of a sweep: how fast the wave follows the force, which decays
    if (next == marks.size()) {
        next = 0;
        bursting = false;
        force = std::max(force, swing);
    }
    const float step = 1 / float(marks.size());
    // The steps are shares of a sweep, so the number of columns hardly matters: a whole sweep
    // leaves about 14% of the force.
    force -= force * decay * step;
    reached += (force - reached) * swelling * step;
    phase += 2 * std::numbers::pi_v<float> * waves * step;

    const float height = reached * std::sin(phase);
    const float before = next > 0 ? marks[next - 1].height : height;
    marks[next] = {height, height - before, std::min(1.0f, 0.4f + 0.4f * reached / swing)};
    ++next;
    // A gap parts the new wave from the old one.
    for (std::size_t i = next; i < std::min(next + marks.size() / 20, marks.size()); ++i)
        marks[i] = {.height = height};
}

void RetroOscBeam::Bend() const {
    // Heights are worked out from the mesh as it was loaded. From the bent one, each frame would
    // stretch the last result further.
    const std::vector<Vertex>& straight = mesh->mesh->vertices;
    std::vector<Vertex>& bent = mesh->OwnMesh().vertices;
    const float column = straight[1].position.x - straight[0].position.x;
    for (std::size_t i = 0; i < marks.size(); ++i) {
        const Mark& mark = marks[i];
        const Color color = afterglow(mark.light);
        const float steepness = std::hypot(1.0f, mark.rise / column); // keeps a steep beam as broad as a level one
        for (std::size_t row = i; row < bent.size(); row += marks.size()) {
            bent[row].position.y = mark.height + straight[row].position.y * steepness;
            bent[row].color = color;
        }
    }
    const std::size_t latest = next > 0 ? next - 1 : 0; // a burst begins at the left edge
    spot->SetLocalPosition({straight[latest].position.x, marks[latest].height, 0});
}

} // namespace Quarrow::Vexa::Theme
