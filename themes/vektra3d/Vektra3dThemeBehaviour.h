// Neon cubes over a glowing grid. The stack doesn't slide: it appears below the gap.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class VektraBoardObject;
}

namespace Quarrow::Vexa::Theme::NeonFuture {

class Vektra3dThemeBehaviour : public WithBoard<VektraBoardObject> {
public:
    Vektra3dThemeBehaviour();

protected:
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;
    void UpdateTetrominoHandler(Engine::Tetromino& tetromino) override;
    /// The falling piece is gone until the next gate.
    void StartGateTransitionHandler(float duration) override;
    void ChangeBoardHandler(Engine::ChangeBoardReason reason, Engine::Monominos board) override;
    void HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino, Point2Int startPoint,
                                  Point2Int dropPoint, bool createsFullLines) override;
    /// The cell flashes until its turn comes.
    void Wipe(Engine::Monomino& monomino, float wait, Timing timing) override;
    /// The higher the row, the more of the board's tint has the burst.
    Ref<ParticleSystem> MakeBurst(Point2Int point) override;
};

} // namespace Quarrow::Vexa::Theme::NeonFuture
