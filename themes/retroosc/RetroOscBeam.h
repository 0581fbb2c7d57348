// A beam that draws a wave from left to right, again and again, while what it has drawn fades slowly. The wave decays
// until the beam begins anew, or until something strikes it:
//
//     <MeshRenderer texture="retroosc/trace"> <mesh area="0 -.3 10 .6" cells="200 2"/> </MeshRenderer>
//     <RetroOscBeam spot="#Spot" sweepTime="2.6" waves="4.3" swing="1.3" afterglow="0 jade@0, 1 white"/>
#pragma once

#include "app/Names.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class MeshRenderer;
}

namespace Quarrow::Vexa::Theme {

/// Bends the mesh on its object, which must be a grid. The grid's height is the breadth of the beam with its halo.
///
/// Operations: Strike(rows), Burst.
class RetroOscBeam : public Component {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    /// Lets the wave swell from here on, and more so for each cleared row.
    void Strike(int rows);
    /// Sends the beam back to the left, from where it draws a high and bright wave in a fraction of the usual time.
    void Burst();

protected:
    void OnCreate() override;
    void Update() override;

private:
    /// What the beam drew at one column of the grid.
    struct Mark {
        float height = 0, rise = 0; // the latter from the column before
        float light = 0;            // from 0 to 1
    };

    void DrawNext();
    void Bend() const;

    Ref<SceneObject> spot; // is kept where the beam is
    float sweepTime = 2;   // in seconds
    float waves = 4;       // in one sweep
    float swing = 1;       // the height of the wave when nothing has struck it
    float fading = 1;      // the seconds in which the light falls to 1/e
    Gradient afterglow;    // the colours from no light to full light

    Ref<MeshRenderer> mesh;
    std::vector<Mark> marks;
    std::size_t next = 0;         // the mark to draw next
    float due = 0;                // the part of a mark that the beam is behind
    float force = 0, reached = 0; // the height that the wave is driven to, and the one that it has
    float phase = 0;
    bool bursting = false;
};

} // namespace Quarrow::Vexa::Theme
