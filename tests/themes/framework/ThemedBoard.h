// A hub on a theme of the test's choice, whose engine the test steps itself.
#pragma once

#include "app/pools/VexaPoolManager.h"
#include "game/board/DravixHub.h"
#include "game/board/ViewSlots.h"
#include "runtime/drawing/Camera.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/Resources.h"
#include "tests/support/game/GameTest.h"
#include "themes/camera/CameraController.h"
#include "themes/framework/DravixTheme.h"
#include "themes/framework/DravixThemeData.h"

namespace Quarrow::Vexa {

// Sets up a hub for one theme and drives its engine by hand, so that game time and drawn time run
// apart. Advance, AwaitPiece and the helpers built on them move only the engine; what a view does
// over time goes on when the test plays frames, as with PlayEighths of ThemeTest below. A test
// therefore drops pieces first and then plays as long as the effect needs. Rules and Bars give
// data that can be changed until the constructor copies it.
class ThemedBoard {
public:
    using Input = Engine::DravixEventType;

    /// Every event lasts exactly a second, and all pieces have one shape, if it is given.
    static Engine::DravixData Rules(const std::vector<Engine::Point2Int>& shape = {}) {
        Engine::DravixData rules;
        // Levels of 100000 steps keep a short test on the first one; tests about levels put in
        // shorter ones. An empty shape leaves the default pieces alone.
        rules.stepGranulation = rules.nextTetrominoSteps = 64;
        rules.stepsPerLevel.assign(15, 100000);
        for (Engine::TetrominoData& piece : rules.tetrominoSet.tetrominoDatas)
            if (!shape.empty())
                piece.monominosPoints = shape;
        return rules;
    }
    // Points count from the pivot at the lower left. A block dropped at column 2 covers 2 and 3,
    // so five blocks at even columns fill two rows, while standing bars need ten drops to fill
    // four.
    static inline const std::vector<Engine::Point2Int> block{{0, 0}, {1, 0}, {0, 1}, {1, 1}},
        bar{{0, 0}, {0, 1}, {0, 2}, {0, 3}};

    /// The usual rules, but all pieces are bars, which appear lying.
    static Engine::DravixData Bars() {
        Engine::DravixData rules;
        const Engine::TetrominoData bar = Engine::CreateDefaultTetrominoSet().tetrominoDatas[0];
        for (Engine::TetrominoData& piece : rules.tetrominoSet.tetrominoDatas) {
            piece.monominosPoints = bar.monominosPoints;
            // rowOfBars turns some of the bars, so the rotation points have to belong to the same
            // shape.
            piece.superRotationPoints = bar.superRotationPoints;
        }
        return rules;
    }
    /// What to do before the drops of four such bars, so that the last of them fills a row.
    static inline const std::array<std::vector<Input>, 4> rowOfBars{{
        {Input::MoveLeft, Input::MoveLeft, Input::MoveLeft},
        {Input::MoveRight},
        {Input::RotateClockwise, Input::MoveRight, Input::MoveRight, Input::MoveRight, Input::MoveRight,
         Input::MoveRight, Input::MoveLeft},
        {Input::RotateCounterClockwise, Input::MoveRight, Input::MoveRight, Input::MoveRight, Input::MoveRight,
         Input::MoveRight, Input::MoveRight},
    }};

    ThemedBoard(const std::string& theme, const Engine::DravixData& rules) {
        const auto data = std::make_shared<const Engine::DravixData>(rules);
        hub->Setup(0, HubComponents::NextQueue | HubComponents::Holder,
                   Engine::DravixPlayer(0, 7, data, Engine::DravixEngineOptions::None), 7, data,
                   Resources::Require<Theme::DravixThemeData>(theme), Scene::FindComponent<Theme::CameraController>(),
                   App().PoolManager(), App().Audio());
        if (rules.HasTrials())
            hub->SetupZentide();
        // Without gravity the pieces move only by the events a test applies, so the steps it takes
        // to wait don't change where they land.
        Game().SetGravity(false);
    }
    ~ThemedBoard() {
        hub->Dispose();
        hub->Object().Destroy();
    }

    Engine::DravixEngine& Game() const { return hub->Player().Engine(); }

    void Advance(int steps) const {
        for (int i = 0; i < steps; ++i)
            Game().AdvanceStep();
    }
    void AwaitPiece() const {
        // Returns at once if a piece is falling already. There is no limit, so the game must still
        // be able to bring a piece.
        while (Game().CurrentPhase() != Engine::DravixPhaseLabel::Falling)
            Game().AdvanceStep();
    }
    /// Brings the next piece's pivot over a column.
    void Aim(int column) const {
        // Pieces appear with the pivot in column 4: column 0 takes four moves to the left, column
        // 6 two to the right, column 4 none.
        AwaitPiece();
        for (int i = 0; i < std::abs(column - 4); ++i)
            Game().ApplyEvent(column < 4 ? Input::MoveLeft : Input::MoveRight);
    }
    /// Does this to the next piece.
    void Enter(const std::vector<Input>& inputs) const {
        AwaitPiece();
        for (const Input input : inputs)
            Game().ApplyEvent(input);
    }
    /// No frame passes.
    void Drop(std::initializer_list<int> columns) const {
        // Aim waits for each piece, which also steps the engine through a clear caused by the drop
        // before. Nothing is stepped after the last drop, so a test sees the moment right after
        // it.
        for (const int column : columns) {
            Aim(column);
            Game().ApplyEvent(Input::HardDrop);
        }
    }

    // The reference stays with the cell, not with the place: tests keep it and ask for its view
    // after the cell has moved down.
    const Engine::Monomino& CellAt(int x, int y) const {
        for (const Engine::Monomino* cell : Game().GetBoardMonominos())
            if (cell->Point() == Engine::Point2Int{x, y})
                return *cell;
        throw Exception("No cell is there");
    }
    Ref<SceneObject> Find(std::string_view name) const { return hub->Object().Find(name); }

    // Created before the constructor's body runs, which needs it for Setup.
    const Ref<DravixHub> hub = Resources::LoadTemplate("game/DravixHub")->Instantiate()->GetComponent<DravixHub>();
};

class ThemeTest : public Testing::GameTest {
protected:
    // An eighth has an exact binary value, so eight frames add up to exactly a second and tests
    // can compare positions without a tolerance.
    static constexpr float eighth = 0.125f;

    void SetUp() override { StartAtHome(); }

    void PlayEighths(int count) {
        for (int i = 0; i < count; ++i)
            Frame(eighth);
    }

    /// Those that are out of their pools.
    template <class T>
    static std::vector<Ref<T>> Taken() {
        // Pooled objects are children of the pool manager in use as well as at rest; being active
        // is what tells them apart. The pools are shared, so with two boards alive the effects of
        // both are found.
        std::vector<Ref<T>> taken;
        for (const Ref<SceneObject>& child : App().PoolManager()->Object().Children())
            if (const Ref<T> component = child->GetComponent<T>(); component && child->IsActive())
                taken.push_back(component);
        return taken;
    }

    static Vector3 CameraPosition() { return Camera::Main()->Object().Position(); }
};

} // namespace Quarrow::Vexa
