// The flowers and the fireflies of the EasterBlooms theme.
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/Resources.h"
#include "tests/support/StageTest.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/easterblooms/EasterBloomsBoardObject.h"

namespace Quarrow::Vexa {
namespace {

using Runtime::ParticleSystem;

class EasterBloomsTest : public Testing::StageTest {
protected:
    // Builds the board from markup with as many flowers as asked for, and lists them by name as
    // #Flower0, #Flower1 and so on. Both emitters have a lifetime of 9 seconds, so no firefly dies
    // while a test counts them.
    Ref<Theme::EasterBloomsBoardObject> MakeBoard(int flowerCount) {
        std::string names, objects;
        for (int i = 0; i < flowerCount; ++i) {
            const std::string name = "Flower" + std::to_string(i);
            names += (i > 0 ? ", #" : "#") + name;
            objects += "<Object name='" + name + "'><SpriteRenderer/></Object>";
        }
        const Ref<SceneObject> object =
            Make("<Object><EasterBloomsBoardObject fireflies='#Near, #Far' flowerGrowCurve='0 0, 1 1' flowers='" + names
                 + "'/><Object name='Near'><ParticleSystem lifetime='9'/></Object>"
                   "<Object name='Far'><ParticleSystem lifetime='9'/></Object>"
                 + objects + "</Object>");
        const auto board = object->GetComponent<Theme::EasterBloomsBoardObject>();
        board->Initialize();
        return board;
    }

    /// From the smallest to the largest.
    static std::vector<float> Sizes(const Component& board) {
        std::vector<float> sizes;
        for (const Ref<SceneObject>& child : board.Object().Children())
            if (child->Name().starts_with("Flower"))
                sizes.push_back(child->LocalScale().x);
        std::ranges::sort(sizes);
        return sizes;
    }
    static std::ptrdiff_t OpenFlowers(const Component& board) {
        return std::ranges::count_if(Sizes(board), [](float size) { return size > 0; });
    }
};

TEST_F(EasterBloomsTest, EachRowOpensAQuarterOfTheFlowersAndTheyCloseAgain) {
    // A quarter is rounded down before it is multiplied by the rows: 7 flowers give 1, so two rows
    // open 2, and 3 flowers give none. Five rows of 8 flowers would open 10, but there are only 8.
    for (const auto& [flowers, rows, opened] :
         {std::tuple(12, 1, 3), {12, 3, 9}, {12, 4, 12}, {7, 2, 2}, {3, 4, 0}, {8, 5, 8}}) {
        SCOPED_TRACE(std::to_string(rows) + " rows and " + std::to_string(flowers) + " flowers");
        const auto board = MakeBoard(flowers);
        EXPECT_EQ(OpenFlowers(*board), 0);
        board->OnClearLines(rows);
        Play(1.5);
        EXPECT_EQ(OpenFlowers(*board), opened);
        // The wait grows with the number of flowers, by 0.6 seconds for twelve, and leaves them at
        // no more than about their full size.
        Play(0.05 * opened);
        for (const float size : Sizes(*board))
            EXPECT_LT(size, 1.05f);
        Play(1.6);
        EXPECT_EQ(OpenFlowers(*board), 0);
    }
}

TEST_F(EasterBloomsTest, AFlowerThatOpensAnewKeepsWhatItHadAndTheEndStopsIt) {
    const auto board = MakeBoard(4);
    board->OnClearLines(4);
    Play(1);
    const float before = Sizes(*board).front();
    board->OnClearLines(4);
    Play(4);
    // One opening of four flowers would be over by now: by the waits of the test above, 1.5 + 0.2
    // + 1.6 = 3.3 seconds. The second clear must therefore not let them shrink below what they
    // had.
    EXPECT_GE(Sizes(*board).front(), before);

    board->OnClearLines(4);
    Play(0.5);
    // Teardown comes in the middle of the growth, and the sizes must stay exactly as they are from
    // then on.
    board->Teardown();
    const std::vector<float> stopped = Sizes(*board);
    Play(1);
    EXPECT_EQ(Sizes(*board), stopped);
}

TEST_F(EasterBloomsTest, FirefliesRiseInFiveBurstsAtANewLevel) {
    const auto board = MakeBoard(4);
    const std::vector<Ref<ParticleSystem>> emitters = board->Object().GetComponentsInChildren<ParticleSystem>();
    board->OnLevelUp();
    constexpr float earth = 9.81f * 24;
    double now = 0;
    // Each burst adds 6 fireflies per emitter, up to 30 after the fifth. Negative gravity lifts
    // them, and weakens by 0.015 a burst, from -0.15 to -0.09, until it ends at about three
    // seconds.
    for (const auto& [time, count, gravity] :
         {std::tuple(0.1, 6, -0.15f), {0.3, 12, -0.135f}, {0.9, 30, -0.09f}, {2.9, 30, -0.09f}, {3.1, 30, 0}}) {
        // The times count from the new level, so only the difference to the last one is played,
        // such as 0.2 seconds between 0.1 and 0.3.
        Play(time - std::exchange(now, time));
        for (const Ref<ParticleSystem>& emitter : emitters) {
            EXPECT_EQ(emitter->LiveCount(), count) << time;
            EXPECT_NEAR(emitter->gravity, gravity * earth, 0.01f) << time;
        }
    }
}

using EasterBloomsThemeTest = ThemeTest;

TEST_F(EasterBloomsThemeTest, TheGardenGrowsAfterEachClearAndKeepsItsHeight) {
    const ThemedBoard board("themes/easterblooms/theme", ThemedBoard::Rules(ThemedBoard::block));
    const Ref<SceneObject> stem = board.Find("Inside/Stems")->Children().front();
    for (int clear = 0; clear < 3; ++clear) {
        // Growth takes time, so the stem first gets 2.5 seconds to settle. Another second must
        // then leave its height exactly the same.
        PlayEighths(20);
        const float height = stem->Scale().y;
        PlayEighths(8);
        EXPECT_EQ(stem->Scale().y, height);
        // Five blocks side by side clear both of their rows, so the board is empty again for the
        // next round.
        board.Drop({0, 2, 4, 6, 8});
        PlayEighths(20);
        EXPECT_GT(stem->Scale().y, height + 0.01f);
    }
}

} // namespace
} // namespace Quarrow::Vexa
