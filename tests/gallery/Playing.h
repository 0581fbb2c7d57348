// The page "Playing", a scene like that of a game. It plays one move over and over, or, with a full board, shows the
// most that a game ever does. A benchmark can switch to that:
//
//     Page::Open("Playing")->Object().GetComponent<Playing>()->SetFull(true);
#pragma once

#include "runtime/drawing/Camera.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/Text.h"
#include "tests/gallery/CellPicture.h"

namespace Quarrow::Gallery {

class Playing : public Runtime::Component {
public:
    static void Fields(Runtime::FieldList& f);

    /// Whether the page shows 200 cells, a score that changes in every frame, and at least 300 particles.
    void SetFull(bool value);

private:
    void OnStart() override { SetFull(full); }
    void Update() override;
    void LateUpdate() override;

    Runtime::Routine PlayMoves();
    Runtime::Routine Fall();
    Runtime::Routine ClearRows();
    void PlacePiece(float row);
    void ShowScore(int value);

    Ref<Runtime::Camera> camera;
    Ref<CellPicture> board;
    Ref<Runtime::SceneObject> move, piece, storm;
    Ref<Runtime::SpriteRenderer> lane;
    Ref<Runtime::ParticleSystem> burst;
    Ref<Runtime::Text> scoreLabel;
    bool full = false;
    int score = 0;
    float dip = 0; // how far the camera has dipped, in cells
};

} // namespace Quarrow::Gallery
