// The behaviour that does what its ThemeRecipe says. Most themes need only other values; a theme that needs more
// derives from this class and overrides a handler.
#pragma once

#include "themes/framework/SharedThemeBehaviour.h"
#include "themes/framework/recipe/CellMotions.h"
#include "themes/framework/recipe/RowContainers.h"
#include "themes/framework/recipe/ThemeRecipe.h"

namespace Quarrow::Vexa::Theme {

class RecipeBoardObject;

class RecipeThemeBehaviour : public SharedThemeBehaviour, public ThemeRecipe {
public:
    static void Fields(FieldList& f);

    /// Empty for the letters of garbage and unremovable rows.
    Gradient GetTrailGradient(Engine::TetrominoLetter letter) const;
    /// White if the recipe has no colour for the letter.
    Color GetMinoColor(Engine::TetrominoLetter letter) const;

protected:
    using Point2Int = Engine::Point2Int;

    /// A cell as it was when its event was raised.
    struct Cell {
        Ref<MonominoObject> view;
        Point2Int point;
        Engine::TetrominoLetter letter;
    };

    // RecipeThemeBehaviour.cpp
    void StartHandler(float duration) override;
    void EndHandler(float duration) override;
    void SpawnTetrominoHandler(Engine::Tetromino& tetromino) override;
    void MoveLeftTetrominoHandler(Engine::Tetromino& tetromino) override;
    void MoveRightTetrominoHandler(Engine::Tetromino& tetromino) override;
    void RotateClockwiseTetrominoHandler(Engine::Tetromino& tetromino) override;
    void RotateCounterClockwiseTetrominoHandler(Engine::Tetromino& tetromino) override;
    void CantMoveHorizontallyHandler(Engine::Tetromino& tetromino, Engine::HorizontalDirection direction,
                                     Engine::HitType hitType) override;
    void CantRotateHandler(Engine::Tetromino& tetromino, Engine::RotationDirection direction) override;
    void HoldHandler(float duration, Engine::Tetromino& tetromino) override;
    void AchieveTSpinHandler(Engine::TSpinType type, int clearedLines) override;
    void ChangeLevelHandler(int level, int fallSteps) override;
    /// Takes an effect from its pool, with its template's settings, and puts it at a point of the world. It doesn't
    /// play yet.
    ParticleSystem& TakeEffect(const Effect& prefab, Vector3 position);
    void MoveCamera(const CameraMove& move) const;

    // RecipeStack.cpp
    void LockTetrominoHandler(float duration, Engine::Tetromino& tetromino, Engine::Monominos monominos,
                              bool createsFullLines) override;
    void MoveDownMonominosHandler(float duration, Engine::Monominos monominos) override;
    void MoveUpMonominosHandler(float duration, Engine::Monominos monominos) override;
    void CreateMonominosHandler(float duration, Engine::CreateMonominoReason reason,
                                Engine::Monominos monominos) override;
    void ClearAllMonominosHandler(float duration, Engine::Monominos monominos) override;
    /// The cell is to go after some seconds.
    virtual void Wipe(Engine::Monomino& monomino, float wait, Timing timing);
    /// Makes the burst of a wiped cell, which doesn't play yet. Called only if the theme has one.
    virtual Ref<ParticleSystem> MakeBurst(Point2Int point);
    /// Ends all that goes on with the cells, and returns their views to the pools.
    void ReturnViews(Engine::Monominos monominos);

    // RecipeClear.cpp
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;

    // RecipeDrop.cpp
    void HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino, Point2Int startPoint,
                                  Point2Int dropPoint, bool createsFullLines) override;

    // RecipeCellSteps.cpp
    /// The cells that have a view.
    static std::vector<Cell> CellsOf(Engine::Monominos monominos);
    /// The view's main sprite, or else the first that is shown.
    static Ref<SpriteRenderer> SpriteOf(const Ref<MonominoObject>& view);
    /// The sprites that steps recolour.
    virtual std::vector<Ref<SpriteRenderer>> PaintedSprites(const Ref<MonominoObject>& view) const {
        return {SpriteOf(view)};
    }
    /// If the new steps change the colour or the scale, earlier steps on it jump to their end. An earlier move goes on
    /// until a new one begins.
    void Play(const CellSteps& steps, const Cell& cell, Timing timing);
    void Play(const CellSteps& steps, Engine::Monominos monominos, Timing timing);

private:
    /// A cleared row, or four that count as one.
    struct Band {
        std::size_t index;
        Vector3 anchor;
        bool isFourRows;
    };
    /// The path of a dropped piece through the world.
    struct Fall;
    /// A step on one cell, with its times in seconds.
    struct Beat;

    template <class Visit>
    void ForEachPool(Visit visit) const;

    void RemoveCells(const std::vector<Cell>& cells, const std::vector<Band>& bands, float duration,
                     Action finishCallback);
    Vector3 AnchorOf(Rows lines) const;
    std::vector<Band> BandsOf(Rows lines) const;
    void PlayClearSound(std::size_t rows) const;
    void PlayClearEffects(Rows lines, const std::vector<Band>& bands, float duration);
    void ThrowConfetti(Rows lines, const std::vector<Cell>& cells);
    void CloseBand(const Band& band, const std::vector<Cell>& cells, float duration);

    /// The next piece is in play: what still celebrates the last one goes on behind all pieces and the ghost. An effect
    /// gets its own place in the drawing order back from its pool.
    void SendEffectsBehindPieces();

    void DrawTrail(const Fall& fall);
    void PlayImpact(const Fall& fall, const LineMinoTrail& trail);
    void PlayBeam(const Fall& fall);

    float WaitOf(const CellStep& step, Point2Int point, Timing timing) const;
    void Paint(const Beat& beat, Color own);
    void Resize(const Beat& beat);
    void Move(const Beat& beat);
    void Announce(const Beat& beat);
    void Animate(const Beat& beat, CellAspect aspect, std::function<void(float)> show);

    Ref<RecipeBoardObject> board;
    CellMotions motions;
    std::vector<Effect> effectsInFront; // those taken since the last piece appeared
    RowContainers containers;
    double clearAllStartTime = 0; // when the last collapse ends
    struct {
        int left = 0, right = 0;
        Color color;
    } lastLock;
};

/// For a theme whose board is of a class of its own.
template <class OwnBoardObject, class Behaviour = RecipeThemeBehaviour>
class WithBoard : public Behaviour {
public:
    /// Null if the board is of another class.
    Ref<OwnBoardObject> Board() const { return this->BaseBoardObject().template As<OwnBoardObject>(); }
};

} // namespace Quarrow::Vexa::Theme
