// The mossy stones and the kiwis of the NzNature theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"

namespace Quarrow::Vexa {
namespace {

// Helpers that read what the theme has put into the scene: effects by their name, kiwis and leaves
// by the name of their object, stones through the view of their cell. The tests play a ThemedBoard
// for a set time and compare these readings with what a player would see then.
class NzNatureThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/nznature/theme";
    // White with no alpha. Colours are compared in all four channels, so a cell that is
    // transparent but not white doesn't count as unseen.
    static inline const Color unseen{1, 1, 1, 0};

    // Filters the taken particle systems by object name and keeps their order. The list is empty
    // if no effect has that name, and its size tells how often the effect was played.
    static std::vector<Vector3> PlacesOf(std::string_view effect) {
        std::vector<Vector3> places;
        for (const Ref<ParticleSystem>& taken : Taken<ParticleSystem>())
            if (taken->Object().Name() == effect)
                places.push_back(taken->Object().Position());
        return places;
    }
    // The states come in the order of the names below, so the expected lists read Scout, Mother,
    // Chick, Herd. At rest the first three patrol and the herd is idle.
    static std::vector<std::string_view> Kiwis(const ThemedBoard& board) {
        std::vector<std::string_view> states;
        for (const std::string_view kiwi : {"Scout", "Mother", "Chick", "Herd"})
            states.push_back(board.Find(kiwi)->GetComponent<Animator>()->State());
        return states;
    }
    static int LeavesOf(const ThemedBoard& board) {
        return board.Find("Leaves")->GetComponent<ParticleSystem>()->LiveCount();
    }
    static Color ColorOf(const Engine::Monomino& cell) {
        return ViewOf(cell)->Object().GetComponent<SpriteRenderer>()->color;
    }
};

TEST_F(NzNatureThemeTest, OnlyFourRowsStartleTheKiwis) {
    const ThemedBoard two(path, ThemedBoard::Rules(ThemedBoard::block));
    // A block is two columns wide and two rows high, so five of them side by side fill ten columns
    // and clear two rows at once.
    two.Drop({0, 2, 4, 6, 8});
    Frame();
    EXPECT_EQ(PlacesOf("NzNatureRow").size(), 2u);
    EXPECT_TRUE(PlacesOf("NzNatureFourRows").empty());
    EXPECT_EQ(Kiwis(two), (std::vector<std::string_view>{"Patrol", "Patrol", "Patrol", "Idle"}));
    // Three seconds. The two row effects of this board must be gone before the next one is
    // counted, or line effects there would come to more than 4.
    PlayEighths(24);

    const ThemedBoard four(path, ThemedBoard::Rules(ThemedBoard::bar));
    four.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    Frame();
    EXPECT_EQ(PlacesOf("NzNatureRow").size(), 4u);
    // The middle of the four rows: 4.5 lies halfway between columns 0 and 9, and 1.5 halfway
    // between rows 0 and 3. Comparing the whole list also proves that the effect is played just
    // once.
    EXPECT_EQ(PlacesOf("NzNatureFourRows"), std::vector{Vector3(4.5f, 1.5f, -0.5f)});
    EXPECT_EQ(Kiwis(four), (std::vector<std::string_view>(4, "Dash")));
    PlayEighths(24);
    EXPECT_EQ(Kiwis(four), (std::vector<std::string_view>{"Patrol", "Patrol", "Patrol", "Idle"}));
}

TEST_F(NzNatureThemeTest, StonesFlashAsTheyLockAndFadeOutAsTheyAreCleared) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0});
    // The view is looked up by the cell and not by its place, so this stone can still be followed
    // after its row is cleared.
    const Engine::Monomino& stone = board.CellAt(0, 0);
    // A frame of no length shows the flash at its very start. A resting stone is black, so the
    // green below can only come from the flash.
    Frame(0);
    EXPECT_GT(ColorOf(stone).g, 0.5f);
    EXPECT_EQ(ColorOf(stone).a, 1) << "or else it would seem to vanish";
    PlayEighths(8);
    EXPECT_EQ(ColorOf(stone), Color::Black());

    // The block in column 0 lands on the first one and fills rows 2 and 3, while the others fill
    // rows 0 and 1 up to column 7. The block dropped into column 8 later completes those two rows,
    // and the upper stone has to fall from 2 to 0.
    board.Drop({0, 2, 4, 6});
    PlayEighths(10);
    const Engine::Monomino& upper = board.CellAt(0, 2);
    board.Drop({8});
    Frame(0);
    PlayEighths(3);
    EXPECT_LT(ColorOf(stone).a, 0.3f);
    EXPECT_GT(ColorOf(stone).a, 0);
    PlayEighths(4); // it is gone by four fifths of the second, and only then do those above fall
    EXPECT_EQ(ColorOf(stone), unseen);
    EXPECT_GT(ViewOf(upper)->Object().Position().y, 1);
    EXPECT_LT(ViewOf(upper)->Object().Position().y, 2);
    PlayEighths(2);
    EXPECT_FALSE(ViewOf(stone));
    EXPECT_EQ(ViewOf(upper)->Object().Position().y, 0);
}

TEST_F(NzNatureThemeTest, GarbageStaysUnseenWhileTheStackRises) {
    constexpr int gateSteps = 200;
    Engine::DravixData rules = ThemedBoard::Rules(ThemedBoard::block);
    rules.gameMode = Engine::GameMode::Zentide;
    rules.trials = {.transitionDuration = 120,
                    .trialGateDatas = {{gateSteps, 1, 100000, 1, Engine::GatePenaltyType::GarbageUnremovable, 2}}};
    const ThemedBoard board(path, rules);
    std::vector<const Engine::Monomino*> garbage;
    // The list is replaced at each report, whatever its reason, and points to the game's own
    // cells.
    board.Game().Observables().OnCreateMonominos.Add([&](float, Engine::CreateMonominoReason, Engine::Monominos cells) {
        garbage.assign(cells.begin(), cells.end());
    });
    // Going on by single steps stops the game right where the garbage appears, before any frame
    // shows it. The limit of 400 steps makes a gate that brings no garbage fail below instead of
    // looping for ever.
    while (garbage.empty() && board.Game().Step() < 2 * gateSteps)
        board.Advance(1);
    ASSERT_FALSE(garbage.empty());
    // This also holds for an empty list, which is why the list is asserted to have cells first.
    const auto allAre = [&](Color color) {
        return std::ranges::all_of(garbage, [&](const auto* cell) { return ColorOf(*cell) == color; });
    };
    EXPECT_TRUE(allAre(unseen));
    PlayEighths(1);
    EXPECT_TRUE(allAre(unseen));
    PlayEighths(1);
    // After a quarter of a second the cells are on their way: neither all unseen nor all black.
    // After half a second they have arrived.
    EXPECT_FALSE(allAre(unseen));
    EXPECT_FALSE(allAre(Color::Black()));
    PlayEighths(2);
    EXPECT_TRUE(allAre(Color::Black()));
}

TEST_F(NzNatureThemeTest, ADropScattersLeavesWhereTheTrailBegins) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({2});
    const std::vector<Vector3> places = PlacesOf("NzNatureImpact");
    ASSERT_EQ(places.size(), 1u);
    // The block covers columns 2 and 3, whose middle is 2.5.
    EXPECT_EQ(places[0].x, 2.5f);
    EXPECT_LT(places[0].y, 2) << "it isn't halfway up the trail";
}

TEST_F(NzNatureThemeTest, ANewLevelUnfoldsTheTreesAndLeavesFall) {
    Engine::DravixData rules = ThemedBoard::Rules();
    // The first level lasts 100 steps. The 90 steps below stop short of its end, and 20 more pass
    // it, while the second level is far too long to end in this test.
    rules.stepsPerLevel = {100, 100000};
    const ThemedBoard board(path, rules);
    const auto trees = board.Find("Trees")->GetComponent<Animator>();
    board.Advance(90);
    Frame();
    EXPECT_EQ(trees->State(), "Sway");
    EXPECT_EQ(LeavesOf(board), 0);
    board.Advance(20);
    Frame();
    EXPECT_EQ(trees->State(), "Unfold");
    EXPECT_GT(LeavesOf(board), 0);
}

} // namespace
} // namespace Quarrow::Vexa
