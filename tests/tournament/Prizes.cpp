// The prizes of a tournament: who gets them, and how they are shown.
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "runtime/controls/ScrollView.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/PrizeDrawBag.h"
#include "tournament/results/UIPrizeDrawsSummaryPopupController.h"

namespace Quarrow::Vexa {
namespace {

// Feeds a bag of prizes in the three ways it knows, by single awards, by finished gates and by the
// rows of a leaderboard, and then opens the popup that sums it up. The tests read two lists: what
// the bag holds now, and what it has announced through its event. The two can differ, since a
// prize may be held before it is announced. Each case makes a bag of its own, so that no prize
// carries over.
class PrizeTest : public ScreenTest {
protected:
    void SetUp() override { StartAtHome(); }

    /// The configured set, which has champion (Winner), top-3, top-10, third-gate (Round) and high-score (Points).
    std::shared_ptr<PrizeDrawBag> MakeBag() {
        const auto bag = std::make_shared<PrizeDrawBag>(ConfigManager::Active().prizeDrawSets.at("cup"));
        // Every bag made here reports to the one list of the fixture, so a test that makes several
        // has to clear it in between.
        bag->OnPrizeDrawAchieved.Add([this](const Config::PrizeDraw& draw) { announced.push_back(draw.prizeDrawId); });
        return bag;
    }
    static Words Won(const PrizeDrawBag& bag) {
        Words ids;
        for (const Config::PrizeDraw& draw : bag.CurrentPrizeDraws())
            ids.push_back(draw.prizeDrawId);
        return ids;
    }
    Words announced;
};

TEST_F(PrizeTest, TheServerAwardsEachPrizeOnceAndOnlyThoseOfTheSet) {
    const auto bag = MakeBag();
    for (const char* id : {"high-score", "third-gate", "champion"})
        bag->AchievePrizeDraw(id);
    EXPECT_EQ(Won(*bag), (Words{"high-score", "third-gate", "champion"}));
    EXPECT_EQ(announced, (Words{"high-score", "champion"})) << "the one for the gate waits for its end";

    // Neither a second award of the same prize nor an id outside the set adds to the bag or is
    // announced.
    bag->AchievePrizeDraw("high-score");
    bag->AchievePrizeDraw("car");
    EXPECT_EQ(Won(*bag).size(), 3u);
    EXPECT_EQ(announced.size(), 2u);
}

TEST_F(PrizeTest, ThePrizeForAGateIsAnnouncedWhenTheGateIsOverAndTheServerHasAwardedIt) {
    // The award comes before the gate is over, with it, and after it.
    for (const int awardedAfter : {1, 3, 4}) {
        const auto bag = MakeBag();
        announced.clear();
        for (int gate = 1; gate <= 5; ++gate) {
            // The gate ends before the award of the same turn, so for 3 the award finds the gate
            // already over.
            bag->TriggerAchievementForFinishRound(gate);
            if (gate == awardedAfter)
                bag->AchievePrizeDraw("third-gate");
            // Awarded after 1, the prize is announced at gate 3; awarded after 4, at gate 4. The
            // list isn't cleared between gates, so a second announcement would show up at a later
            // one.
            EXPECT_EQ(announced, gate < std::max(3, awardedAfter) ? Words() : Words{"third-gate"});
        }
    }
}

TEST_F(PrizeTest, TopPrizesPassOverThoseWhoCannotWin) {
    const std::string own = ProfileManager::Player()->basicInfo->gamerId;
    // Positions count from 0. At 3 with row 1 passed over, the player is third of those who can
    // win (0, 2, 3); at 11 without 0 and 9 he is tenth. Rows behind him, as 4 and 5, change
    // nothing, and at -1 he is on no row at all.
    const std::tuple<int, std::set<int>, Words> cases[] = {
        {0, {}, {"top-3", "top-10"}}, {2, {}, {"top-3", "top-10"}},
        {3, {}, {"top-10"}},          {3, {1}, {"top-3", "top-10"}},
        {3, {4, 5}, {"top-10"}},      {10, {}, {}},
        {11, {0, 9}, {"top-10"}},     {-1, {}, Words()},
    };
    for (const auto& [position, ineligible, expected] : cases) {
        PrizeDrawBag::Rows rows(12);
        for (int row = 0; row < int(rows.size()); ++row) {
            rows[std::size_t(row)].position = row;
            rows[std::size_t(row)].eligible = !ineligible.contains(row);
            rows[std::size_t(row)].player.emplace().gamerId = row == position ? own : "other";
        }
        const auto bag = MakeBag();
        bag->CheckLeaderboardPrizeDraws(rows);
        EXPECT_EQ(Won(*bag), expected) << position;
    }
}

TEST_F(PrizeTest, TheSummaryShowsAllPrizesInTheirOrderAndThenTheVideo) {
    const auto bag = MakeBag();
    // They are awarded in another order than the set has, to show that the popup goes by the set.
    for (const char* id : {"high-score", "third-gate", "champion", "top-10", "top-3"})
        bag->AchievePrizeDraw(id);
    TakeSounds();
    UI().ShowPopup<UIPrizeDrawsSummaryPopupController>(ViewModelID::UIPrizeDrawsSummaryPopupView, false, bag);
    PlayUntilShown("UIPrizeDrawsSummaryPopupView");
    Play(2);
    EXPECT_EQ(std::ranges::count(TakeSounds(), "item"), 5);
    EXPECT_EQ(Texts(), (Words{"Your prizes", "You can claim them in your inbox.", "Champion", "Win the cup", "$1,000",
                              "Top 3", "Finish among the first three", "$200", "Top 10", "Finish among the first ten",
                              "$40", "Third gate", "Get through the third gate", "$50", "High score",
                              "Score 5,000 points", "$50", "Continue"}));
    Press("Continue");
    PlayUntilShown("UIZentideEndGameVideoPopupView");
}

TEST_F(PrizeTest, ManyPrizesScrollWhileTheSheetStaysOnTheScreen) {
    Resize({540, 960});
    Config::PrizeDrawSet set = ConfigManager::Active().prizeDrawSets.at("cup");
    // This is a copy, so the active configuration keeps its own prizes. One place now wins the
    // same prize twelve times, more than fit on the sheet.
    set.prizes = std::vector<std::string>(12, "top-3");
    const auto bag = std::make_shared<PrizeDrawBag>(set);
    PrizeDrawBag::Rows winner(1);
    winner[0].player.emplace().gamerId = ProfileManager::Player()->basicInfo->gamerId;
    bag->CheckLeaderboardPrizeDraws(winner);
    UI().ShowPopup<UIPrizeDrawsSummaryPopupController>(ViewModelID::UIPrizeDrawsSummaryPopupView, true, bag);
    const Ref<SceneObject> popup = PlayUntilShown("UIPrizeDrawsSummaryPopupView");
    // Switching the list off and on in mid-appearance must neither lose nor double a prize, hence
    // the count of twelve below.
    popup->Find("Prizes")->SetActive(false); // while they appear
    popup->Find("Prizes")->SetActive(true);
    Play(5);
    EXPECT_LT(popup->Find("Sheet")->Size().y, popup->Size().y - 20);
    const Ref<ScrollView> list = popup->Find("Prizes")->GetComponent<ScrollView>();
    EXPECT_EQ(list->content->ChildCount(), 12);
    EXPECT_TRUE(popup->Find("Prizes/More")->IsActive());
    // 0 is the lower end, where nothing more is left to hint at; the frame lets the hint follow.
    list->SetNormalizedPosition(Vertical, 0);
    Frame();
    EXPECT_FALSE(popup->Find("Prizes/More")->IsActive());
}

} // namespace
} // namespace Quarrow::Vexa
