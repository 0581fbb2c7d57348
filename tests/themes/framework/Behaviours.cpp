// What every theme does, and the Base and the debug theme with their own templates.
#include "engine/ScriptedPlayer.h"
#include "runtime/drawing/LineRenderer.h"
#include "runtime/text/WorldText.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/base/BaseThemeBehaviour.h"
#include "themes/camera/CameraVisualEffects.h"
#include "themes/framework/ZentideBackgroundOverlay.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Near;

class TweeningTheme : public Theme::DravixThemeBehaviour {
public:
    using DravixThemeBehaviour::Delay;
    using DravixThemeBehaviour::TweenColor;
    using DravixThemeBehaviour::TweenPosition;
    using DravixThemeBehaviour::TweenScale;

    int completions = 0;

private:
    // This delay is asked for while the theme is ending and must not run. The test sees that in a
    // count that stays at 1.
    void EndHandler(float) override {
        Delay(0, [this] { ++completions; });
    }
};

using ThemeTweenTest = Testing::StageTest;

TEST_F(ThemeTweenTest, TheyFinishExactlySkipWhatIsGoneAndEndWithTheTheme) {
    const Ref<SceneObject> root = Make(R"(<Object at="10 0">
        <Object name="Kept"><SpriteRenderer/></Object> <Object name="Lost"><SpriteRenderer/></Object></Object>)");
    const Ref<SceneObject> kept = root->Find("Kept");
    const auto sprites = root->GetComponentsInChildren<SpriteRenderer>();
    TweeningTheme& theme = *root->AddComponent<TweeningTheme>();
    const Action count = [&] { ++theme.completions; };

    // A curve without keys gives a tween that isn't running even at the start.
    EXPECT_FALSE(theme.TweenPosition(Vector3(0), Vector3(1), 1, Curve(), kept).IsRunning());
    // The curve ends at 0.5, yet the tween must land on the target itself, in world space,
    // although the parent stands at x 10. The elastic scale must end exactly too; its z is 0
    // because a Vector2 has none.
    theme.TweenPosition(Vector3(0), Vector3(1, 2, 3), 0.2f, Curve::Parse("0 0, 1 .5"), kept);
    theme.TweenScale(Vector2(1), Vector2(2), 0.2f, Ease::ElasticOut, kept);
    theme.TweenColor(Color::White(), Color::Black(), 0.2f, Ease::Linear, sprites).Then(count);
    theme.Delay(1, count);
    // One of the two sprites goes before the tween has run. The other must still get its colour
    // and the completion must come. The delay of one second is still waiting at 0.3, so the count
    // is 1.
    root->Find("Lost")->Destroy();
    Play(0.3);
    EXPECT_EQ(kept->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(kept->LocalScale(), Vector3(2, 2, 0));
    EXPECT_EQ(sprites[0]->color, Color::Black());
    EXPECT_EQ(theme.completions, 1);

    // Ending also drops the delay that still waits. New tweens are refused: even one of no length
    // leaves the sprite black.
    theme.EndThemeBehaviour(0);
    EXPECT_FALSE(theme.Delay(0, count).IsRunning());
    EXPECT_FALSE(theme.TweenColor(Color::White(), Color::White(), 0, Ease::Linear, sprites[0]).IsRunning());
    Play(1);
    EXPECT_EQ(theme.completions, 1);
    EXPECT_EQ(sprites[0]->color, Color::Black());
}

class BaseThemeTest : public ThemeTest {
protected:
    using Input = ThemedBoard::Input;
    using Names = std::vector<std::string>;

    static inline const std::string base = "themes/base/theme";

    // Describes the active containers by name and number of children, so that one comparison
    // checks both. Sorting frees the tests from the order of the children.
    static Names Containers(const ThemedBoard& board) {
        Names names;
        for (const Ref<SceneObject>& child : board.hub->Object().Children())
            if (child->IsActive() && child->Name().starts_with("MinoScaleContainer"))
                names.push_back(child->Name() + " holds " + std::to_string(child->ChildCount()));
        std::ranges::sort(names);
        return names;
    }
    static bool IsTaken(std::string_view effect) {
        return std::ranges::any_of(Taken<ParticleSystem>(), [&](auto each) { return each->Object().Name() == effect; });
    }

    void SoundsAndLevels() {
        Engine::DravixData rules = ThemedBoard::Rules();
        rules.stepsPerLevel.assign(15, 500);
        TakeSounds();
        const ThemedBoard board(base, rules);
        const Ref<SpriteRenderer> highlight = board.Find("WaveHighlight")->GetComponent<SpriteRenderer>();
        const Ref<WorldText> label = board.Find("Level")->GetComponent<WorldText>();
        const Vector3 rest = CameraPosition();
        // The inputs below need a falling piece. The tune is in the list because the sounds were
        // emptied before the board was made, not after.
        board.AwaitPiece();
        for (const Input input :
             {Input::MoveLeft, Input::MoveRight, Input::RotateClockwise, Input::RotateCounterClockwise, Input::Hold})
            board.Game().ApplyEvent(input);
        EXPECT_EQ(TakeSounds(),
                  (Names{"base/tune", "base/move", "base/move", "base/rotate", "base/rotate-back", "base/hold"}));
        board.Aim(-3);
        // Throws away the sounds of aiming, so that the next list holds just the landing.
        TakeSounds();
        board.Game().ApplyEvent(Input::HardDrop);
        PlayEighths(1);
        EXPECT_EQ(TakeSounds(), (Names{"base/drop", "base/lock"}));
        EXPECT_EQ(CameraPosition(), rest);
        EXPECT_FALSE(highlight->Enabled());

        // A level takes 500 steps, so this reaches the second one. The highlight is visible two
        // eighths later and switched off after ten.
        board.Advance(500);
        EXPECT_EQ(TakeSounds(), Names{"base/level-up"});
        EXPECT_EQ(label->Content(), "2");
        EXPECT_TRUE(board.Find("Wave")->GetComponent<ParticleSystem>()->IsAlive());
        PlayEighths(2);
        EXPECT_TRUE(highlight->Enabled() && highlight->color.a > 0);
        PlayEighths(8);
        EXPECT_FALSE(highlight->Enabled());
    }

    void SoundsOfRotations() {
        // The using declaration makes the handler's name public for this test. The pointer still
        // belongs to the class that declares the handler, so it can be called on a theme that is
        // no Handlers.
        struct Handlers : Theme::RecipeThemeBehaviour {
            using RecipeThemeBehaviour::AchieveTSpinHandler;
        };
        Engine::DravixData rules = ThemedBoard::Rules();
        for (Engine::TetrominoData& piece : rules.tetrominoSet.tetrominoDatas)
            piece.superRotationPoints.clear(); // so that none can turn
        const ThemedBoard board(base, rules);
        auto& theme = *board.hub->Theme()->ThemeBehaviour().As<Theme::RecipeThemeBehaviour>();
        board.AwaitPiece();
        TakeSounds();
        using enum Engine::TSpinType;
        // Three calls give two sounds, because NoTSpin must stay silent.
        for (const Engine::TSpinType type : {NoTSpin, MiniTSpin, TSpin})
            std::invoke(&Handlers::AchieveTSpinHandler, theme, type, 1);
        board.Game().ApplyEvent(Input::RotateClockwise);
        EXPECT_EQ(TakeSounds(), (Names{"base/spin-mini", "base/spin", "base/blocked"}));
    }

    void Trails(int turns) {
        const ThemedBoard board(base, ThemedBoard::Rules());
        const std::string startAtTop = std::array{"IO", "IOJ", "IO", "IOL"}[std::size_t(turns)];
        const auto check = [&](float, Engine::Tetromino& piece, Engine::Point2Int from, Engine::Point2Int to, bool) {
            // The rectangle spans the centres of the cells and starts as a point. Four cells side
            // by side at 0 to 3 give a size of 3, so the trail is 3 + 1 = 4 wide and its middle is
            // at 1.5.
            Rect cells{{piece.MonominosPoints()[0].x, piece.MonominosPoints()[0].y}, {}};
            for (const Engine::Point2Int cell : piece.MonominosPoints())
                cells = cells.Union({{cell.x, cell.y}, {}});
            const bool atTop = startAtTop.find(NameOf(piece.Letter())) != std::string::npos;
            const float x = float(to.x) + cells.Center().x, top = cells.min.y + cells.size.y;
            const Ref<LineRenderer> line = Taken<LineRenderer>().at(0);
            SCOPED_TRACE(NameOf(piece.Letter()) + std::to_string(turns));
            EXPECT_EQ(line->points, (std::vector<Vector3>{{x, float(to.y) + (atTop ? top : cells.min.y) + 0.5f, 0},
                                                          {x, float(from.y) + top, 0}}));
            EXPECT_EQ(line->width(0), cells.size.x + 1);
            const auto theme = board.hub->Theme()->ThemeBehaviour().As<Theme::Base::BaseThemeBehaviour>();
            const std::map<std::string, Gradient> gradients{{"I", theme->iTrailGradient}, {"J", theme->jTrailGradient},
                                                            {"L", theme->lTrailGradient}, {"O", theme->oTrailGradient},
                                                            {"S", theme->sTrailGradient}, {"T", theme->tTrailGradient},
                                                            {"Z", theme->zTrailGradient}};
            EXPECT_EQ(line->gradient(0.2f), gradients.at(NameOf(piece.Letter()))(0.2f));
        };
        board.Game().Observables().OnHardDropTetromino.Add(check);
        for (int piece = 0; piece < 7; ++piece) {
            board.Aim(1 + piece % 3 * 3);
            for (int i = 0; i < turns; ++i)
                board.Game().ApplyEvent(Input::RotateClockwise);
            board.Game().ApplyEvent(Input::HardDrop);
            // The check reads the first trail that is out, so this one must go back to the pool
            // before the next piece drops.
            for (int i = 0; i < 3; ++i)
                Frame(0.25);
        }
    }

    void TwoRows() {
        const ThemedBoard board(base, ThemedBoard::Rules(ThemedBoard::block));
        board.hub->Object().SetPosition({0.1f, 100.7f, 0}); // rows are no longer whole numbers
        // Eight blocks fill four rows on columns 0 to 7, and the ninth completes the lower two.
        // The upper two slide down and wait for the later block on column 8.
        board.Drop({0, 0, 2, 2, 4, 4, 6, 6, 8});
        EXPECT_EQ(TakeSounds().back(), "base/clear2");
        EXPECT_EQ(Containers(board), (Names{"MinoScaleContainer_0 holds 10", "MinoScaleContainer_1 holds 10"}));
        PlayEighths(7);
        board.Drop({8}); // the cells that are still sliding are in no row
        PlayEighths(1);
        // The two cells in each container are those of the new block. With the sliding ones there
        // would be 10.
        EXPECT_EQ(Containers(board), (Names{"MinoScaleContainer_0 holds 2", "MinoScaleContainer_1 holds 2"}));
        PlayEighths(8);
        EXPECT_EQ(Containers(board), Names());
    }

    void FourRowsAndAWipe() {
        const ThemedBoard board(base, ThemedBoard::Rules(ThemedBoard::bar));
        const Ref<ParticleSystem> meteors = board.Find("Meteors")->GetComponent<ParticleSystem>();
        // Bars on all ten columns complete four rows, and the second bar on column 0 is left for
        // the wipe.
        board.Drop({0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
        EXPECT_EQ(TakeSounds().back(), "base/clear4");
        EXPECT_EQ(Containers(board), Names{"MinoScaleContainer_Dravix holds 40"});
        EXPECT_EQ(board.Find("MinoScaleContainer_Dravix")->Position(), Vector3(4.5f, 1.5f, -0.5f));
        EXPECT_TRUE(IsTaken("BaseRow4") && IsTaken("BaseClear4") && !IsTaken("BaseRow1"));
        EXPECT_TRUE(board.Find("Shower")->GetComponent<ParticleSystem>()->IsAlive());

        const Engine::Monomino& last = board.CellAt(0, 0);
        board.Game().GoVantor();
        EXPECT_EQ(TakeSounds(), Names{"base/wipe"});
        // After seven eighths the meteors race but no cell has burst. At eight the bursts are
        // there while the view still stands, and by 24 both are gone and the speed is back at 1.
        PlayEighths(7);
        EXPECT_GT(meteors->simulationSpeed, 1);
        EXPECT_FALSE(board.Find("BaseCellBurst")) << "the wipe waits for the collapse";
        PlayEighths(1);
        EXPECT_TRUE(board.Find("BaseCellBurst") && ViewOf(last));
        PlayEighths(16);
        EXPECT_FALSE(board.Find("BaseCellBurst") || ViewOf(last));
        EXPECT_EQ(meteors->simulationSpeed, 1);
    }

    /// Plays quickly until four rows have begun to close, and leaves.
    void QuitInAClear() {
        const ThemedBoard board(base, Engine::DravixData());
        Engine::ScriptedPlayer player(board.Game());
        // Counts the components on the board and in the pool, the inactive ones too. Objects that
        // move between the two leave the sum as it is, so a growing sum means that something new
        // was made.
        const auto countParts = [&] {
            return board.hub->Object().GetComponentsInChildren<Component>(Inactive::Include).size()
                   + App().PoolManager()->Object().GetComponentsInChildren<Component>(Inactive::Include).size();
        };
        const std::size_t parts = countParts();
        for (int step = 0; player.ClearsOf(4) == 0; ++step) {
            board.Game().AdvanceStep();
            player.Act();
            // One frame carries the time of four, which keeps the animation level with the game
            // and saves frames.
            if (step % 4 == 0)
                Frame(4 * frameTime);
        }
        Frames(5);
        EXPECT_EQ(countParts(), parts) << "nothing is made during play";
        // The lines below look inside the container, so the helper stops here if there is none.
        ASSERT_FALSE(Containers(board).empty());
        const auto closing =
            board.hub->Object().Find("MinoScaleContainer_Dravix")->GetComponentsInChildren<SpriteRenderer>();
        EXPECT_EQ(closing.size(), 40u);
        for (const Ref<SpriteRenderer>& cell : closing)
            EXPECT_GT(cell->color.r, 0.9f) << "cleared cells turn white";
    }
};

TEST_F(BaseThemeTest, AnswersTheEventsOfAGame) {
    SoundsAndLevels();
    SoundsOfRotations();
    for (int turns = 0; turns < 4; ++turns)
        Trails(turns);
    TwoRows();
    FourRowsAndAWipe();
}

TEST_F(BaseThemeTest, EveryClearedCellThrowsTheStampsOfItsLetter) {
    const Ref<SceneObject> effects = Resources::LoadTemplate("themes/base/effects");
    for (const char* confetti : {"BaseConfetti1", "BaseConfetti2", "BaseConfetti3", "BaseConfetti4"}) {
        std::string letters;
        for (const auto& sprite : effects->Find(confetti)->GetComponent<ParticleSystem>()->sprites)
            letters += sprite->Name().back();
        // The order counts as well as the letters, since the last characters of the names are
        // strung together in list order.
        EXPECT_EQ(letters, "ioszljtgu");
    }
}

TEST_F(BaseThemeTest, LeavesNothingBehindWhenItIsQuitInAClear) {
    const Vector3 rest = CameraPosition();
    const std::size_t roots = Scene::Roots().size();
    // The second round starts with what the first gave back to the pool. The twelve eighths let
    // effects that outlive the board end before roots and taken parts are counted.
    for (int game = 0; game < 2; ++game) {
        QuitInAClear();
        EXPECT_EQ(CameraPosition(), rest);
        PlayEighths(12);
        EXPECT_EQ(Scene::Roots().size(), roots);
        EXPECT_TRUE(Taken<Component>().empty());
    }

    const ThemedBoard board(base, ThemedBoard::Rules());
    board.AwaitPiece();
    // The games before were quit with white cells inside a closing container. Cells on a new board
    // must show nothing of that.
    for (const Ref<MonominoObject>& cell : Scene::FindComponents<MonominoObject>()) {
        EXPECT_EQ(cell->Object().LocalScale(), Vector3(1));
        EXPECT_EQ(cell->Object().GetComponent<SpriteRenderer>()->color, Color::Black());
    }
}

class SharedThemeTest : public ThemeTest {
protected:
    static bool IsVignetteShown() {
        return Scene::FindComponent<VisualEffects::CameraVisualEffects>()->DarkVignetteSprite()->Enabled();
    }

    void Tournament() {
        Engine::DravixData rules = ThemedBoard::Rules(ThemedBoard::block);
        rules.gameMode = Engine::GameMode::Zentide;
        // A block's drop to the floor is worth 36.
        rules.trials = {.transitionDuration = 10, .trialGateDatas = {{300, 3, 72}, {300, 4, 36}}};
        const ThemedBoard board("themes/base/theme", rules);
        Theme::DravixThemeBehaviour& theme = *board.hub->Theme()->ThemeBehaviour();
        const Ref<WorldText> label = board.Find("Level")->GetComponent<WorldText>();

        board.Drop({0});
        EXPECT_FALSE(board.Find("FrenzyGlow") || IsVignetteShown());
        EXPECT_EQ(label->Content(), "1");
        theme.ChangeLevelLabel(3);
        EXPECT_EQ(label->Content(), "3");

        // Two drops are worth 2 * 36 = 72, which starts the first frenzy. The glow can be found
        // only from now on. The second gate asks for 36, so one drop is enough there.
        board.Drop({2});
        const Ref<SceneObject> glow = board.Find("FrenzyGlow");
        const auto expectFrenzy = [&](bool isOn) {
            EXPECT_EQ(glow->GetComponent<ParticleSystem>()->emitting, isOn);
            EXPECT_EQ(glow->GetComponentInChildren<SpriteRenderer>()->Enabled(), isOn);
            EXPECT_EQ(IsVignetteShown(), isOn);
        };
        expectFrenzy(true);
        board.Advance(300);
        expectFrenzy(false);
        // A second break must not leave a second overlay behind, as RoundBreak expects exactly one
        // each time.
        RoundBreak(theme);
        RoundBreak(theme);
        board.Drop({4});
        expectFrenzy(true);
    }

    void RoundBreak(Theme::DravixThemeBehaviour& theme) {
        const Curve straight = Curve::Parse("0 0, 1 1");
        const Vector3 rest = CameraPosition();
        theme.StartTransitionHighlights(0.25f, 30, straight, {0, -4}, straight);
        const auto overlays = Scene::FindComponents<ZentideBackgroundOverlay>();
        ASSERT_EQ(overlays.size(), 1u);
        const Ref<SpriteRenderer> ground = overlays[0]->Object().GetComponent<SpriteRenderer>();
        EXPECT_EQ(ground->color.a, 0) << "the scenery fades";
        // Two eighths are the whole 0.25 seconds of the start, so the camera has moved by the full
        // -4.
        PlayEighths(2);
        EXPECT_TRUE(Near(CameraPosition(), rest + Vector3(0, -4, 0)));
        EXPECT_EQ(Camera::Main()->orthographicSize, 30);

        const Color own = Parse<Color>("night");
        // The finish takes one second and the ground fades around its end: full at six eighths,
        // half at eight, when the camera is back, and switched off at ten.
        theme.FinishTransitionHighlights(1, straight, straight);
        PlayEighths(6);
        EXPECT_TRUE(ground->Enabled());
        EXPECT_EQ(ground->color, own);
        PlayEighths(2);
        EXPECT_NEAR(ground->color.a, 0.5f, 0.001f);
        EXPECT_TRUE(Near(CameraPosition(), rest));
        PlayEighths(2);
        EXPECT_FALSE(ground->Enabled());
        // A clear colour is not taken over as it is: the ground becomes black instead.
        overlays[0]->SetSafeBackgroundColor(Color::Clear());
        EXPECT_EQ(ground->color, Color::Black());
    }

    void LevelInABreak() {
        const Curve straight = Curve::Parse("0 0, 1 1");
        const ThemedBoard board("themes/korvu/theme", ThemedBoard::Rules());
        Theme::DravixThemeBehaviour& theme = *board.hub->Theme()->ThemeBehaviour();
        const Ref<WorldText> label = board.Find("Level")->GetComponent<WorldText>();
        const Color own = label->color;
        EXPECT_NE(own, Parse<Color>("sun"));
        theme.StartTransitionHighlights(0.25f, 30, straight, {}, straight);
        PlayEighths(2);
        EXPECT_EQ(label->color, Parse<Color>("sun")) << "the ground is dark";
        // The finish takes two eighths, and the other two leave time for the ground to fade before
        // the label must have its own colour again.
        theme.FinishTransitionHighlights(0.25f, straight, straight);
        PlayEighths(4);
        EXPECT_EQ(label->color, own);
    }

    void DebugTheme() {
        Engine::DravixData rules = ThemedBoard::Rules(ThemedBoard::block);
        rules.stepsPerLevel.assign(15, 10);
        const ThemedBoard board("themes/debug/theme", rules);
        const Ref<SceneObject> pivot = board.Find("Pivot");
        PlayEighths(4);
        EXPECT_TRUE(Near(pivot->LocalScale(), Vector3(0.505f)));
        EXPECT_TRUE(Near(pivot->LocalRotation() * Vector3(1, 0, 0), FromDegrees({0, 0, 225}) * Vector3(1, 0, 0)));

        const Vector3 rest = CameraPosition();
        // Both columns lie outside 0 to 9, so the piece is pushed against a wall. Multiplying by
        // side makes a bump to either side positive. The two eighths afterwards let it die down
        // before the next.
        for (const auto& [column, side] : {std::pair{-1, -1.0f}, {14, 1.0f}}) {
            board.Aim(column);
            PlayEighths(1);
            EXPECT_GT((CameraPosition().x - rest.x) * side, 0);
            PlayEighths(2);
        }
        board.Advance(20); // a board without a label has levels too
    }
};

TEST_F(SharedThemeTest, ShowsFrenzyTimeRoundBreaksAndBumps) {
    Tournament();
    // The tournament ended in a frenzy with the vignette on. The vignette is found in the scene
    // and not on the board, so it must be switched off when the board goes.
    EXPECT_FALSE(IsVignetteShown());
    Frame();
    LevelInABreak();
    DebugTheme();
}

} // namespace
} // namespace Quarrow::Vexa
