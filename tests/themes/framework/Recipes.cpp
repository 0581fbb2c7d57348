// Themes that are nothing but data play the same short game, and each must look as it is meant to.
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Animator.h"
#include "runtime/text/WorldText.h"
#include "tests/themes/framework/ThemeRound.h"
#include "themes/effects/LineMinoTrail.h"
#include "themes/framework/recipe/DualSpriteThemeBehaviour.h"
#include "themes/framework/recipe/RecipeBoardObject.h"

#include <sstream>

namespace Quarrow::Vexa {
namespace {

using Strings = std::vector<std::string>;
using Testing::Near;

/// Blocks are dropped, until one at the right fills two rows under another; a gate brings two rows of garbage; the
/// board is wiped. Every event lasts a second.
struct SampleTheme {
    // The name is also the folder that the theme's files are written to. RestsOn is the colour of
    // its cells when nothing happens to them, and behaviour is the XML of the theme's behaviour
    // component.
    std::string name, restsOn, behaviour;
    /// "who when what: numbers", with the seconds since the event. `locked` is a cell of the first block. `edge`,
    /// `middle` and `filler` are cleared, the last as it locks. `upper` falls from row 2, and is `risen` later.
    /// `garbage` is in row 1. `top` and `bottom` are wiped. `trail` and `camera` follow the first block, `lens` the
    /// clear.
    Strings film;
    // These are the lines that Effects gives right after the first drop and right after the clear,
    // before a frame passes. They must be sorted and free of duplicates, because Effects collects
    // its lines in a set: two effects that read alike are one line.
    Strings dropEffects, clearEffects;
};

// clang-format off
const std::vector<SampleTheme> sampleThemes{
    {"ConfettiAndDippingCamera", "black", R"(
     <BaseThemeBehaviour lineRemovedPrefab="fx#A, fx#B, fx#C, fx#D" rowClearedPrefab="fx#D, fx#C, fx#B, fx#A"
       confettiPrefab="fx#Confetti" minoTrailPrefab="themes/shared/Trail" hardDropImpactPrefab="fx#A" impactPlace="foot"
       trailGradient="white" vantorClearStagger="0">
       <clearCamera dip="1"/> <clearCamera dip="6" zoom="1.25" duration=".5"/>
     </BaseThemeBehaviour>)",
     {"locked 0 color: .33 .33 .33 1", "locked .5 color: .289 .289 .289 1", "locked 1 color: 0 0 0 1",
      "filler 0 color: 0 0 0 1", "filler .5 color: .578 .578 .578 1", "edge .5 scale: .875 .875", "edge .5 at: .563 0",
      "edge .875 shown: 1", "edge 1 shown: 0",
      "upper .75 at: 0 2", "upper .875 at: 0 .25", "upper 1 at: 0 0",
      "risen 0 at: 0 0", "risen .125 at: 0 2.671", "risen .875 at: 0 2",
      "garbage .125 scale: 0 0", "garbage .25 scale: .016 .016", "garbage .5 scale: 1 1",
      "top 0 shown: 1", "top .25 shown: 0", "bottom .5 shown: 1", "bottom .625 shown: 0",
      "trail .5 top: 19", "trail .5 alpha: 0", "trail .625 shown: 0", "camera .125 moved: 0",
      "lens .125 dip: .25", "lens .125 zoomed: 1", "lens .5 dip: 0", "lens .5 zoomed: 0"},
     {"A at 0.5 -0.5, 2 wide"},
     {"A at 4.5 0", "B at 4.5 1", "C at 4.5 0.5", "Confetti at 4.5 0.5, 60 alive"}},

    {"WhiteFlashes", "black", R"(
     <RecipeThemeBehaviour moveDownDelayFactor=".5" lockFlashColor=".6 .6 .6" collapseEnd="D+fD"
       lineRemovedPrefab="fx#A, fx#B, fx#C, fx#D" rowClearedPrefab="fx#D, fx#C, fx#B, fx#A"
       minoTrailPrefab="themes/shared/Trail" trailEnd="shrink" hardDropImpactPrefab="fx#A">
       <clear color="white"/>
       <collapse moves="true" wait="fD" length="D" ease="cubic-out"/>
       <garbage color="white" wait="D-fD"/> <garbage color="black" wait="D-fD+.2"/>
     </RecipeThemeBehaviour>)",
     {"locked 0 color: .6 .6 .6 1", "filler 0 color: 1 1 1 1", "filler .875 color: 1 1 1 1", "filler 1 shown: 0",
      "upper .5 at: 0 2", "upper 1 at: 0 .25", "upper 1.5 at: 0 0",
      "garbage .125 color: 0 0 0 1", "garbage .25 color: 1 1 1 1", "garbage .5 color: 0 0 0 1",
      "trail .5 top: .843", "trail .5 alpha: 1", "camera .125 moved: 1", "lens .125 zoomed: 0"},
     {"A at 0.5 9.75, 2 wide, 18.5 high"},
     {"A at 4.5 0", "B at 4.5 1", "C at 4.5 0.5"}},

    {"FadingInLetterColor", "jade", R"(
     <KorvuThemeBehaviour rowClearedPrefab="fx#A, fx#B, fx#C, fx#D"
       letterColors=".5 1 1, .5 1 1, .5 1 1, .5 1 1, .5 1 1, .5 1 1, .5 1 1"/>)",
     {"locked 0 color: 1 1 1 .25", "locked 1 color: .298 .761 .588 1",
      "filler .5 color: 1 1 1 .756", "filler 1 color: 1 1 1 0", "filler 1 shown: 1", "filler 1.125 shown: 0",
      "upper .5 color: .298 .761 .588 .053", "upper .75 at: 0 2", "upper .875 at: 0 0",
      "upper 1 color: .298 .761 .588 1", "garbage .25 color: 1 1 1 .016", "trail 0 shown: 0"},
     {},
     {"B at 4.5 0.5, tinted 0.14902"}},

    {"VanishingByChance", "black", R"(
     <RecipeThemeBehaviour moveDownDelayFactor=".66" clearEnd="D+1">
       <lock trigger="lockMino"/>
       <clear scale="0" effect="fx#Cell" waitByChance=".5fD"/>
       <rowClearedPrefab/> <rowClearedPrefab>fx#A</rowClearedPrefab>
     </RecipeThemeBehaviour>)",
     {"locked 0 color: 0 0 0 1", "locked 0 triggered: 1", "edge 0 scale: 1 1", "edge .375 scale: 0 0",
      "filler .375 scale: 0 0", "edge 1.875 shown: 1", "edge 2 shown: 0", "lens 0 effects: 1", "lens .375 effects: 21"},
     {},
     {"A at 4.5 0.5"}},

    {"BouncingStack", "black", R"(
     <RecipeThemeBehaviour clearEnd="0" hardDropEffectPrefab="fx#A" beamInLetterColor="true"
       letterColors=".5 0 0, .5 0 0, .5 0 0, .5 0 0, .5 0 0, .5 0 0, .5 0 0">
       <clear effect="fx#Cell" effectInLetterColor="true"/>
       <clearCamera zoom="1.0526"/>
       <collapse moves="true" length="D" curve="0 0, .5 1, .75 .8, 1 1"/>
     </RecipeThemeBehaviour>)",
     {"edge 0 shown: 0", "filler 0 shown: 0", "upper .25 at: 0 1", "upper .75 at: 0 .4", "lens .125 zoomed: 1"},
     {"A at 0.5 10, 2 wide, tinted 0.5"},
     {"Cell 20 times, tinted 0.5"}},

    {"GarbageRowByRow", "black", R"(
     <RecipeThemeBehaviour lineRemovedPrefab="fx#A">
       <lock color="black to .5 .5 .5" length=".5" curve="0 0, .5 1, 1 .5"/> <lock color="black" wait=".5"/>
       <collapse moves="true" wait="D"/>
       <garbage color="white" wait="D-fD" waitPerRow=".1"/> <garbage color="black" wait="D-fD+.2" waitPerRow=".1"/>
     </RecipeThemeBehaviour>)",
     {"locked .25 color: .5 .5 .5 1", "locked .5 color: 0 0 0 1", "filler .25 color: 0 0 0 1",
      "upper .875 at: 0 2", "upper 1 at: 0 0", "garbage .25 color: 0 0 0 1", "garbage .375 color: 1 1 1 1"},
     {},
     {"A at 4.5 0", "A at 4.5 1"}},

    {"StretchedFall", "black", R"(
     <EasterBloomsThemeBehaviour lineRemovedPrefab="fx#A, fx#B" vantorClearStagger="0"
       moveDownTranslateCurve="0 0, .5 1.5, 1 1" moveDownScaleCurve="0 1, .5 .5, .9 1.5, 1 1"
       minoTrailPrefab="themes/shared/Trail" trailGradient="white@.5" hardDropImpactPrefab="fx#A"/>)",
     {"edge .375 scale: .125 .125", "upper .375 at: 0 2", "upper .75 at: 0 0", "upper .75 scale: .538 .538",
      "upper .875 scale: 1 1", "edge 1 shown: 1", "edge 1.125 shown: 0", "trail 0 alpha: .5",
      "bottom .75 color: .625 .625 .625 1", "bottom .875 shown: 0"},
     {"A at 0.5 0.5, 2 wide"},
     {"A at 4.5 0", "B at 4.5 1, after 0.05"}},

    {"ColumnByColumn", "white", R"(
     <RecipeThemeBehaviour moveDownDelayFactor=".5" lockFlashColor=".6 .6 .6" lineRemovedPrefab="fx#A"
       rowClearedPrefab="fx#B, fx#B, fx#B, fx#C">
       <lock color="flash to white" length="D"/>
       <clear scale="0" waitPerColumn=".2fD"/>
       <collapse moves="true" wait="fD"/>
       <garbage color="white@0" wait="D-fD"/> <garbage color="white" wait="D-fD+.2"/>
     </RecipeThemeBehaviour>)",
     {"locked .5 color: .8 .8 .8 1", "middle 0 scale: 0 0", "filler .25 scale: 1 1", "filler .375 scale: 0 0",
      "edge .375 scale: 1 1", "edge .5 scale: 0 0", "upper .375 at: 0 2", "upper .5 at: 0 0",
      "garbage .25 color: 1 1 1 0", "garbage .5 color: 1 1 1 1"},
     {},
     {"A at 4.5 0", "A at 4.5 1", "B at 4.5 0.5"}},

    {"SquashedFlat", "black", R"(
     <RecipeThemeBehaviour moveDownDelayFactor=".5" lockFlashColor=".6 .6 .6">
       <clear color="white"/> <clear scale="1 to 1 0 1" length="fD"/>
       <rowClearedPrefab/> <rowClearedPrefab/> <rowClearedPrefab/> <rowClearedPrefab>fx#A</rowClearedPrefab>
       <collapse moves="true" wait="fD" length="D-fD" ease="cubic-in"/>
     </RecipeThemeBehaviour>)",
     {"filler .25 color: 1 1 1 1", "filler .25 scale: 1 .5", "filler .875 scale: 1 0", "upper .75 at: 0 1.75"},
     {},
     {}},

    {"StackFadesToItsPlace", "white", R"(
     <RecipeThemeBehaviour>
       <clear scale="1 to 0" length="fD"/>
       <collapse color="white to white@0" length="fD" ease="cubic-out"/>
       <collapse moves="true" wait="fD"/>
       <collapse color="white@0 to white" wait="fD" length="D-fD" ease="cubic-in"/>
     </RecipeThemeBehaviour>)",
     {"locked 0 color: .33 .33 .33 1", "edge .375 scale: .5 .5", "filler .375 color: 1 1 1 1",
      "upper .375 color: 1 1 1 .125", "upper .625 at: 0 2", "upper .75 at: 0 0", "upper .875 color: 1 1 1 .125"},
     {},
     {}},

    {"FromThePieceOutwards", "black", R"(
     <RecipeThemeBehaviour lineRemovedPrefab="fx#A" rowEffectLength="D+.5">
       <clear scale="0" waitPerColumnFromPiece=".1D"/>
     </RecipeThemeBehaviour>)",
     {"filler 0 scale: 0 0", "middle .375 scale: 1 1", "middle .5 scale: 0 0", "edge .75 scale: 1 1",
      "edge .875 scale: 0 0"},
     {},
     {"A at 4.5 0, for 1.5 s", "A at 4.5 1, for 1.5 s"}},
};
// clang-format on

class RecipeTest : public ThemeRoundTest {
protected:
    using Notes = std::map<std::string, std::vector<float>>;
    using Subjects = std::map<std::string, std::function<Notes()>>;

    void SetUp() override {
        std::string effects;
        for (const std::string name : {"A", "B", "C", "D", "Cell", "Confetti"})
            effects += "<Object name='" + name + "'><ParticleSystem count='3'/><ReturnParticlesToPool/></Object>";
        resources.Write("fx.xml", "<Object>" + effects + "</Object>");
        resources.Write("board.xml", "<Object><RecipeBoardObject/></Object>");
        ThemeRoundTest::SetUp();
    }

    /// Gives the name of a cell that rests on this colour.
    std::string WriteCell(const std::string& restsOn) const {
        // The name depends on the colour alone, so themes that rest on black write the same file
        // with the same content. The Lock state exists for Watch, whose note triggered tells
        // whether lockMino has reached the cell.
        std::string name = "cell-" + restsOn;
        resources.Write(name + ".xml", "<Object name='" + name
                                           + "' template='themes/shared/Cell'><SpriteRenderer color='" + restsOn
                                           + R"('/>
            <Animator><machine><state name="Idle"/><state name="Lock"/><transition to="Lock" when="lockMino"/></machine>
            </Animator></Object>)");
        return name;
    }
    /// Gives the theme's path.
    std::string Write(const SampleTheme& theme) const {
        const std::string cell = WriteCell(theme.restsOn);
        // Only the jade theme has garbage of another colour than its cells. Its film expects white
        // there, as in garbage .25 color: 1 1 1 .016.
        const std::string garbage = theme.restsOn == "jade" ? WriteCell("white") : cell;
        std::string cells;
        for (const char letter : std::string_view("IOSZLJTGU"))
            cells += std::string("<tetrominos letter='") + letter + "' monomino='"
                     + (letter == 'G' || letter == 'U' ? garbage : cell) + "' previewMonomino='themes/base/cells#o'/>";
        resources.Write(theme.name + "/behaviour.xml", "<Object>" + theme.behaviour + "</Object>");
        resources.Write(theme.name + "/theme.xml", "<DravixThemeData behaviour='" + theme.name + R"(/behaviour'
            boardPrefab="board" audioData="themes/base/audio" tetrominoPrefab="themes/shared/Piece"
            garbageMarkerPrefab="themes/shared/marker/Marker">
            <ghost ghost="themes/shared/Ghost" monomino="themes/shared/GhostCell"/>)"
                                                       + cells + "</DravixThemeData>");
        return theme.name + "/theme";
    }

    // Follows one cell of the engine, not a place on the board, so it still reports on the cell
    // after it has moved. It keeps a reference, so the cell must outlive the function.
    static std::function<Notes()> Watch(const Engine::Monomino& cell) {
        return [&cell] {
            // The view is looked up at each call, since a cell's view can be taken back and given
            // to another cell. Without a view the only note is shown with 0, and a film line about
            // its colour or place then finds no numbers.
            const Ref<MonominoObject> view = ViewOf(cell);
            if (!view)
                return Notes{{"shown", {0}}};
            const SceneObject& object = view->Object();
            const Color color = object.GetComponent<SpriteRenderer>()->color;
            return Notes{{"shown", {1}},
                         {"color", {color.r, color.g, color.b, color.a}},
                         {"scale", {object.Scale().x, object.Scale().y}},
                         {"at", {object.Position().x, object.Position().y}},
                         {"triggered", {float(object.GetComponent<Animator>()->State() == "Lock")}}};
        };
    }
    static Notes NotesOfTrail() {
        const auto lines = Taken<LineRenderer>();
        if (lines.empty())
            return {{"shown", {0}}};
        const float alpha = std::round(lines[0]->gradient(0).a * 10) / 10;
        return {{"shown", {1}}, {"top", {lines[0]->points.at(1).y}}, {"alpha", {alpha}}};
    }
    static std::function<Notes()> WatchCamera() {
        // The camera's place and size are captured when the function is made, so that must happen
        // before any effect moves it. Moved and zoomed are 0 or 1, dip is the signed height above
        // the place at rest. Effects counts the particle systems in use: in VanishingByChance one
        // for the rows at first, and 21 once the 20 cleared cells have theirs.
        return [rest = CameraPosition(), size = Camera::Main()->orthographicSize] {
            return Notes{{"moved", {float(CameraPosition().y > rest.y)}},
                         {"dip", {CameraPosition().y - rest.y}},
                         {"zoomed", {float(Camera::Main()->orthographicSize < size - 0.01f)}},
                         {"effects", {float(Taken<ParticleSystem>().size())}}};
        };
    }

    /// For two seconds, in eighths.
    void Film(const Subjects& subjects) {
        // The first of the 17 frames has no length, so second 0 shows what the event itself has
        // set. Frame 16 is second 2.
        for (int frame = 0; frame <= 16; ++frame) {
            Frame(frame == 0 ? 0 : eighth);
            for (const auto& [who, look] : subjects)
                for (const auto& [what, numbers] : look())
                    film[{who, frame, what}] = numbers;
        }
    }
    void ExpectInFilm(std::string_view line) {
        // For edge .5 scale: .875 .875 there are five words: the time .5 is frame 4, and all after
        // the first three are the two numbers expected. Times must be multiples of an eighth, as
        // the division cuts off the rest: .3 would be read from frame 2.
        const std::vector<std::string_view> words = Split(line, " :");
        const std::vector<float> seen =
            film[{std::string(words[0]), int(ParseNumber<float>(words[1]) / eighth), std::string(words[2])}];
        // A note that was never taken reads as an empty list and ends this line's check here. The
        // lines that follow are still checked, because the assertion leaves only this method.
        ASSERT_EQ(seen.size(), words.size() - 3) << line;
        for (std::size_t i = 0; i < seen.size(); ++i)
            EXPECT_NEAR(seen[i], ParseNumber<float>(words[i + 3]), 0.005f) << line;
    }

    /// Those that are out of their pools and weren't `before`.
    static Strings Effects(const std::vector<Ref<ParticleSystem>>& before = {}) {
        std::set<std::string> lines;
        std::vector<Ref<ParticleSystem>> effects = Taken<ParticleSystem>();
        std::erase_if(effects, [&](const auto& effect) { return std::ranges::count(before, effect) > 0; });
        for (const Ref<ParticleSystem>& effect : effects) {
            const SceneObject& object = effect->Object();
            std::ostringstream line;
            // The place is left out for cells, so the effects of a whole clear become one line.
            // The number counts all effects in the list, as in Cell 20 times for two rows of ten.
            if (object.Name() == "Cell")
                line << "Cell " << effects.size() << " times";
            else
                line << object.Name() << " at " << object.Position().x << " " << object.Position().y;
            // Adds a property only if it differs from its usual value, which keeps the expected
            // lines short: a width of 2 is told as 2 wide, and a width of 1 adds nothing.
            const auto tell = [&](const char* start, float value, float usual, const char* end) {
                if (value != usual)
                    line << ", " << start << value << end;
            };
            tell("", effect->shapeScale.x * effect->sizeScale.y, 1, " wide");
            tell("", effect->shapeScale.y, 1, " high");
            tell("after ", effect->startDelay, 0, "");
            // FromThePieceOutwards sets rowEffectLength to D+.5, and D is the second that a clear
            // lasts here, so its line says for 1.5 s.
            tell("for ", effect->lifetime.to, 1, " s");
            tell("tinted ", effect->StartColor().r, 1, "");
            tell("", float(effect->LiveCount()), 0, " alive");
            lines.insert(line.str());
        }
        return {lines.begin(), lines.end()};
    }

    static Engine::DravixData BlocksWithGarbageAfter(int steps) {
        Engine::DravixData rules = ThemedBoard::Rules(ThemedBoard::block);
        // The goal of 100000 points is out of reach for these few drops, so the gate ends by time
        // after the given steps and brings its two rows of garbage.
        rules.trials = {.transitionDuration = 100,
                        .trialGateDatas = {{steps, 1, 100000, 1, Engine::GatePenaltyType::GarbageUnremovable, 2}}};
        return rules;
    }

    void PlaySample(const SampleTheme& theme) {
        constexpr int gateSteps = 500;
        const ThemedBoard board(Write(theme), BlocksWithGarbageAfter(gateSteps));
        // The watcher must be made before the first drop, as it takes the camera's present place
        // for its rest. The film is emptied because one map serves all themes.
        const auto camera = WatchCamera();
        film.clear();

        board.Drop({0});
        EXPECT_EQ(Effects(), theme.dropEffects);
        Film({{"locked", Watch(board.CellAt(0, 0))}, {"trail", NotesOfTrail}, {"camera", camera}});

        // The first of these lands on the block that is already there and becomes the upper one in
        // rows 2 and 3. The others leave just columns 8 and 9 open in the two lowest rows.
        board.Drop({0, 2, 4, 6});
        PlayEighths(10);
        // The cells are looked up before the clear takes them off the board. Watch follows the
        // cell itself, so upper is still the same one when it has fallen from row 2 to row 0.
        Subjects cleared{{"edge", Watch(board.CellAt(0, 0))},
                         {"middle", Watch(board.CellAt(4, 0))},
                         {"upper", Watch(board.CellAt(0, 2))},
                         {"lens", camera}};
        std::vector<Ref<ParticleSystem>> ofDrop;
        // The filling block doesn't stay on the board long enough for CellAt, so its first cell is
        // caught as it locks. The effects in use at that moment belong to the drop, and leaving
        // them out keeps those of the clear.
        const Subscription onLock = board.Game().Observables().OnLockTetromino.Add(
            [&](float, Engine::Tetromino&, Engine::Monominos cells, bool) {
                cleared["filler"] = Watch(*cells[0]);
                ofDrop = Taken<ParticleSystem>();
            });
        board.Drop({8});
        board.Game().Observables().OnLockTetromino.Remove(onLock);
        EXPECT_EQ(Effects(ofDrop), theme.clearEffects);
        Film(cleared);
        ExpectAtRest(board);

        // One step past the end of the gate the garbage has come. It fills rows 0 and 1 and lifts
        // the upper block back to rows 2 and 3, so risen is the cell that was upper, and garbage
        // lies in the top row of the two.
        board.Advance(gateSteps - board.Game().Step() + 1);
        Film({{"risen", Watch(board.CellAt(0, 2))}, {"garbage", Watch(board.CellAt(0, 1))}});

        // Both cells are taken before the wipe, while they still have a place. One is in the
        // highest of the four rows, the other in the lowest, so their lines show whether the wipe
        // goes from the top down.
        const Subjects wiped{{"top", Watch(board.CellAt(0, 3))}, {"bottom", Watch(board.CellAt(0, 0))}};
        board.Game().GoVantor();
        Film(wiped);

        for (const std::string& line : theme.film)
            ExpectInFilm(line);
    }

    /// Three clears in one frame, a fourth while the stack is on its way, pieces that take the views just freed,
    /// and garbage that lifts the stack before it has fallen.
    void PlayHurriedly(const SampleTheme& theme) {
        constexpr int gateSteps = 2000;
        // The files are those that PlaySample wrote, so it must have played this theme before.
        const ThemedBoard board(theme.name + "/theme", BlocksWithGarbageAfter(gateSteps));
        // Five blocks in each of four places make columns 0 to 7 ten rows high. Each of the three
        // at column 8 then completes two rows, which leaves four rows of 8 cells.
        board.Drop({0, 0, 0, 0, 0, 2, 2, 2, 2, 2, 4, 4, 4, 4, 4, 6, 6, 6, 6, 6, 8, 8, 8});
        PlayEighths(7);
        // After 0.875 seconds this block completes two more rows, which leaves 16 cells, while the
        // first clears are still being shown.
        board.Drop({8});
        PlayEighths(1);
        board.Drop({0, 2, 4});
        board.Advance(gateSteps - board.Game().Step() + 1);
        PlayEighths(18);
        // 16 cells that were left and 12 of the last three blocks are 28; the garbage adds two
        // full rows of ten.
        EXPECT_EQ(board.Game().GetBoardMonominos().size(), 28u + 20);
        ExpectAtRest(board);
    }

    // Keyed by subject, number of the eighth, and note, so locked .5 color is found under locked,
    // 4 and color.
    std::map<std::tuple<std::string, int, std::string>, std::vector<float>> film;
};

TEST_F(RecipeTest, ThemesOfDataAloneLookAsTheyAreWritten) {
    for (const SampleTheme& theme : sampleThemes) {
        SCOPED_TRACE(theme.name);
        PlaySample(theme);
        Frame();
        PlayHurriedly(theme);
        Frame();
    }
}

TEST_F(RecipeTest, EffectsGoOnBehindTheNextPieceAndItsGhost) {
    resources.Write("party.xml", R"(<Object><ParticleSystem sortingOrder="55" lifetime="2"/><ReturnParticlesToPool/>
        <Object name="Inner"><ParticleSystem sortingOrder="58" lifetime="2"/></Object></Object>)");
    const ThemedBoard board(Write({"Party", "black", "<RecipeThemeBehaviour rowClearedPrefab='party'/>", {}, {}, {}}),
                            ThemedBoard::Rules(ThemedBoard::block));
    const int ghost = Resources::LoadTemplate("themes/shared/GhostCell")->GetComponent<SpriteRenderer>()->sortingOrder;
    // The second round takes the effect from its pool after its orders were lowered, so it shows
    // that they are back at 55 and 58.
    for (int round = 0; round < 2; ++round) {
        board.Drop({0, 2, 4, 6, 8});
        const auto party = Taken<ParticleSystem>();
        ASSERT_EQ(party.size(), 1u);
        const auto parts = party[0]->Object().GetComponentsInChildren<ParticleSystem>();
        ASSERT_EQ(parts.size(), 2u);
        EXPECT_EQ(parts[0]->sortingOrder, 55);
        EXPECT_EQ(parts[1]->sortingOrder, 58);
        board.AwaitPiece();
        for (const Ref<ParticleSystem>& part : parts)
            EXPECT_LT(part->sortingOrder, ghost);
        // Three seconds outlast the particles' lifetime of two, after which the effect must be
        // back in its pool.
        PlayEighths(24);
        EXPECT_FALSE(party[0]->Object().IsActive());
    }
}

TEST_F(RecipeTest, TwoLooksShowOneSpriteOfEachCellAndFlashTheOther) {
    resources.Write("two/cell.xml", R"(<Object name="i"><SpriteRenderer color="black"/>
        <DualSpriteMonominoObject mainSprite="#" altSprite="#Alt"/>
        <Object name="Alt"><SpriteRenderer color="black" enabled="false"/></Object></Object>)");
    const SampleTheme theme{"Two", "black", R"(<DualSpriteThemeBehaviour>
        <garbage color="white" wait="D-fD"/> <garbage color="black" wait="D-fD+.2"/>
        </DualSpriteThemeBehaviour>)", {}, {}, {}};
    const std::string path = Write(theme);
    std::string xml = *Resources::ReadFile(path + ".xml");
    // Write names the cell cell-black, and each turn swaps one such name for the cell above. The
    // 12 characters include the quotes, and as the new name doesn't contain the old one, the loop
    // ends.
    for (std::size_t at; (at = xml.find("'cell-black'")) != xml.npos;)
        xml.replace(at, 12, "'two/cell'");
    resources.Write(path + ".xml", xml);

    constexpr int gateSteps = 500;
    const ThemedBoard board(path, BlocksWithGarbageAfter(gateSteps));
    const auto behaviour = Scene::FindComponent<Theme::DualSpriteThemeBehaviour>();
    const auto sprites = [&](int x, int y) {
        const auto cell = ViewOf(board.CellAt(x, y)).As<DualSpriteMonominoObject>();
        return std::pair(cell->MainSprite(), cell->AltSprite());
    };
    const auto expectAlt = [&](int x, int y, bool alt) {
        EXPECT_EQ(sprites(x, y).first->Enabled(), !alt);
        EXPECT_EQ(sprites(x, y).second->Enabled(), alt);
    };
    board.Drop({0});
    // A frame without length applies the first moment of the flash, before it fades.
    Frame(0);
    EXPECT_GT(sprites(0, 0).first->color.r, 0);
    EXPECT_EQ(sprites(0, 0).second->color, Color::Black()) << "hidden sprites don't flash with a lock";
    expectAlt(0, 0, false);
    // The switch holds for cells on the board, for blocks that lock later and for the garbage, as
    // the next checks show.
    behaviour->UseAltSprites(true);
    expectAlt(0, 0, true);
    board.Drop({2});
    expectAlt(2, 0, true);

    board.Advance(gateSteps - board.Game().Step() + 1);
    expectAlt(0, 0, true);
    PlayEighths(2);
    // The garbage flash colours both sprites, also the main one that is hidden now. This differs
    // from the flash of a lock, which left the hidden sprite black.
    EXPECT_EQ(sprites(0, 0).first->color, Color::White());
    EXPECT_EQ(sprites(0, 0).second->color, Color::White());
    PlayEighths(2);
    EXPECT_EQ(sprites(0, 0).second->color, Color::Black());
}

class BoardReactionTest : public Testing::StageTest {
protected:
    // Builds a new board with the given reactions and the parts they can name, such as #Sparks,
    // and points the members at it. The sparks live 100 seconds, so within a test LiveCount only
    // adds up. Initialize already sets off the reactions to start.
    void Start(const std::string& reactions) {
        root = Make("<Object><RecipeBoardObject>" + reactions + R"(</RecipeBoardObject>
            <Object name="Sparks"> <ParticleSystem count="7" lifetime="100"/> </Object>
            <Object name="Sky"> <SpriteRenderer material="sprite"/> </Object>
            <Object name="Bird">
              <Animator><machine><state name="Sit"/><state name="Fly"/><transition to="Fly" when="Dravix"/></machine>
              </Animator>
              <AnimationPlayer> <clip name="Nod"> <track add="position.y">0 0, 1 1</track> </clip> </AnimationPlayer>
            </Object>
            <Object name="Label"> <WorldText>3</WorldText> </Object>
            <Object name="Grid"> <MeshRenderer/> </Object></Object>)");
        board = root->GetComponent<Theme::RecipeBoardObject>();
        sparks = root->GetComponentInChildren<ParticleSystem>();
        sky = root->GetComponentInChildren<SpriteRenderer>();
        board->Initialize();
    }

    Ref<SceneObject> root;
    Ref<Theme::RecipeBoardObject> board;
    Ref<ParticleSystem> sparks;
    Ref<SpriteRenderer> sky;
};

TEST_F(BoardReactionTest, EachEventHasItsOwn) {
    Start(R"(<reaction on="few-rows" emit="#Sparks" count="2" countPerRow="1"/>
             <reaction on="rows-cleared" emit="#Sparks" countPerRow="10"/>
             <reaction on="four-rows" animators="#Bird" trigger="Dravix" clips="#Bird"/>
             <reaction on="hard-drop" play="#Sparks"/>
             <reaction on="start, level-up" tinted="#Sky" tints="sun, coral, jade"/>)");
    const Ref<SceneObject> bird = root->Find("Bird");

    // Three rows bring 2 + 3 * 1 sparks from few-rows and 3 * 10 from rows-cleared.
    board->OnClearLines(3);
    Frame();
    EXPECT_EQ(sparks->LiveCount(), 5 + 30);
    EXPECT_EQ(bird->GetComponent<Animator>()->State(), "Sit");
    // Four rows don't count as few: they bring 40 sparks from rows-cleared, and the hard drop
    // plays the system's own 7, on top of the 35 there are.
    board->OnClearLines(4);
    board->OnHardDrop();
    Frame();
    EXPECT_EQ(sparks->LiveCount(), 35 + 40 + 7);
    EXPECT_EQ(bird->GetComponent<Animator>()->State(), "Fly");
    EXPECT_TRUE(bird->GetComponent<AnimationPlayer>()->IsPlaying());

    // Start and level-up share one reaction and so one place in the list of tints. Initialize has
    // shown sun; three level-ups go on to coral and jade and back to sun.
    for (const char* tint : {"sun", "coral", "jade", "sun"}) {
        EXPECT_EQ(sky->color, Parse<Color>(tint));
        board->OnLevelUp();
    }
}

TEST_F(BoardReactionTest, AReactionMayWait) {
    Start(R"(<reaction on="spawn" wait=".25" tinted="#Sky" tints="coral"/>)");
    board->OnSpawn();
    Frame(0.125);
    EXPECT_EQ(sky->color, Color::White());
    Frame(0.125);
    EXPECT_EQ(sky->color, Parse<Color>("coral"));
}

TEST_F(BoardReactionTest, WhatEventsBringDependsOnTheRows) {
    // A called operation gets the number of rows as its argument, here Emit with 3. The curve
    // stands still at .5, and perRow adds its share for each row: .5 * (1 + 3 * 1) is 2.
    Start(R"(<reaction on="few-rows" call="#Sparks" operation="Emit"/>
             <reaction on="few-rows"> <run sets="material" property="_Bend" sprites="#Sky" curve="0 .5" perRow="1"/>
             </reaction>)");
    board->OnClearLines(3);
    EXPECT_EQ(sparks->LiveCount(), 3);
    EXPECT_EQ(sky->OwnMaterial().GetFloat("_Bend"), 2);
}

TEST_F(BoardReactionTest, TintsReachEverythingThatIsDrawn) {
    Start(R"(<reaction on="spawn" tinted="#Sky, #Sparks, #Label, #Grid" tints="coral"/>)");
    board->OnSpawn();
    const Color coral = Parse<Color>("coral");
    EXPECT_EQ(sky->color, coral);
    EXPECT_EQ(sparks->StartColor(), coral);
    EXPECT_EQ(root->GetComponentInChildren<WorldText>()->color, coral);
    EXPECT_EQ(root->GetComponentInChildren<MeshRenderer>()->color, coral);
}

TEST_F(BoardReactionTest, RunsFollowTheirCurveAndComeToRest) {
    // The functions read the members sky and sparks when they're called, so each time they see the
    // board that the latest Start has built.
    const std::vector<std::pair<std::string, std::function<float()>>> targets{
        {"sets='alpha' sprites='#Sky'", [&] { return sky->color.a; }},
        {"sets='color' sprites='#Sky' colors='black to white'", [&] { return sky->color.g; }},
        {"sets='material' sprites='#Sky' property='_Glow'", [&] { return sky->OwnMaterial().GetFloat("_Glow"); }},
        {"sets='scroll' sprites='#Sky' property='_MaskTex'",
         [&] { return sky->OwnMaterial().GetTextureOffset("_MaskTex").x; }},
        {"sets='speed' effects='#Sparks'", [&] { return sparks->simulationSpeed; }}};
    for (const auto& [target, value] : targets) {
        SCOPED_TRACE(target);
        // The rest of .8 differs from the curve's last value of 1, so the final check can tell
        // coming to rest from stopping at the end of the curve.
        Start("<reaction on='level-up'><run curve='0 0, .5 1' rest='.8' " + target + "/></reaction>");
        Frame(0.125);
        board->OnLevelUp();
        EXPECT_EQ(value(), 0);
        Frame(0.125);
        Frame(0.125);
        // A quarter of a second is half way along the curve.
        EXPECT_EQ(value(), 0.5f);
        Frame(0.125);
        Frame(0.125);
        EXPECT_FLOAT_EQ(value(), 0.8f);
    }
}

// Each component lacks something or has an expression that can't be read: an event to react to,
// something to tint, a target to call or set, a change for the lock, points in a curve, a complete
// sum, a known unit. It must throw while it's being made, not when an event first needs the part.
TEST_F(BoardReactionTest, FaultsOfThemeDataShowWhenItIsLoaded) {
    for (const std::string component : {
             "<RecipeBoardObject><reaction count='1'/></RecipeBoardObject>",
             "<RecipeBoardObject><reaction on='start' tints='sun'/></RecipeBoardObject>",
             "<RecipeBoardObject><reaction on='start' operation='Play'/></RecipeBoardObject>",
             "<RecipeBoardObject><reaction on='start'><run curve='0 1'/></reaction></RecipeBoardObject>",
             "<RecipeThemeBehaviour><lock wait='D'/></RecipeThemeBehaviour>",
             "<RecipeThemeBehaviour><lock moves='true' curve=''/></RecipeThemeBehaviour>",
             "<RecipeThemeBehaviour clearEnd='D+'/>",
             "<RecipeThemeBehaviour clearEnd='2E'/>",
         })
        EXPECT_ANY_THROW(Make("<Object>" + component + "</Object>")) << component;
}

} // namespace
} // namespace Quarrow::Vexa
