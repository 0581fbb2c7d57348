// What a board looks like after it was hidden in the middle of an effect.
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa {
namespace {

using Theme::RecipeBoardObject;

template <class T>
Ref<T> Part(const SceneObject& board, std::string_view name) {
    // The name may be a path, such as Backdrop/Sky.
    return board.Find(name)->GetComponent<T>();
}

void ClearFour(RecipeBoardObject& board) {
    board.OnClearLines(4);
}
void LevelUp(RecipeBoardObject& board) {
    board.OnLevelUp();
}

// Start sets off one effect of the theme, and value reads a single number that the effect changes,
// with flags as 0 or 1. Rest is that number when no effect runs, so KangarooIdle rests at 1
// because it's active then.
const struct HiddenEffect {
    const char* theme;
    void (*start)(RecipeBoardObject&);
    float (*value)(const SceneObject& board);
    float rest;
} hiddenEffects[]{
    {"anime", LevelUp,
     [](auto& board) { return Part<SpriteRenderer>(board, "Backdrop/Sky")->OwnMaterial().GetFloat("_Blend"); }, 0},
    {"ausnature", LevelUp, [](auto& board) { return float(board.Find("KangarooIdle")->IsActive()); }, 1},
    {"easterblooms", LevelUp, [](auto& board) { return Part<ParticleSystem>(board, "InWell")->gravity; }, 0},
    {"eastergreetings", ClearFour,
     [](auto& board) { return float(Part<SpriteRenderer>(board, "WellShine")->Enabled()); }, 0},
    {"korvu", LevelUp, [](auto& board) { return Part<ParticleSystem>(board, "NearClouds")->simulationSpeed; }, 1},
    {"retroosc", LevelUp, [](auto& board) { return Part<SpriteRenderer>(board, "Well")->color.g; }, 1},
};

TEST_F(ThemeTest, AnEffectIsOverWhenItsBoardComesBack) {
    for (const auto& [theme, start, value, rest] : hiddenEffects) {
        SCOPED_TRACE(theme);
        const ThemedBoard themed("themes/" + std::string(theme) + "/theme", ThemedBoard::Rules());
        const auto board = themed.hub->Object().GetComponentInChildren<RecipeBoardObject>();
        start(*board);
        PlayEighths(3);
        // The effect must be under way after 0.375 seconds, or the last expectation would hold for
        // a board on which nothing ever began.
        EXPECT_NE(value(board->Object()), rest);
        board->Object().SetActive(false);
        PlayEighths(1);
        board->Object().SetActive(true);
        PlayEighths(1);
        // The comparison is exact: an eighth of a second after its return the board must stand at
        // rest, neither resuming the effect nor easing out of it.
        EXPECT_EQ(value(board->Object()), rest);
    }
}

} // namespace
} // namespace Quarrow::Vexa
