/*
 * Checks how an update from the server is merged into the player's profile. Merge applies a change
 * and returns the names of the events it raised, in order; the tests compare these and then the
 * whole profile as text. Parts that were sent replace the old ones whole, and the rest stays as it
 * was.
 */
#include "app/profile/ProfileManager.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Names = std::vector<std::string>;

struct ProfileMerge : Testing::StageTest {
    ProfileMerge() {
        for (const auto& [event, name] : {std::pair(&manager.OnBasicInfoUpdated, "basic"),
                                          {&manager.OnInboxMessagesUpdated, "inbox"},
                                          {&manager.OnLocationUpdated, "location"},
                                          {&manager.OnZentideInfoUpdated, "zentide"},
                                          {&manager.OnPlayerUpdated, "player"}})
            event->Add([this, name = name] { raised.push_back(name); });
        manager.OnAnalyticsInfoUpdated.Add([this](const auto& previous, const auto&) {
            // The first update has no previous analytics info, so the two names tell a first
            // update from a later one.
            raised.push_back(previous ? "analytics again" : "analytics");
        });
    }

    static Profile::Player Everything() {
        Profile::Player player;
        player.basicInfo.emplace().gamerId = "first";
        player.analyticsInfo.emplace();
        player.gdprPreferences.emplace();
        player.playerPreferences.emplace();
        player.rateUsConfig.emplace();
        player.inboxMessages.emplace_back();
        player.pollTags["inbox"] = "1";
        player.location.emplace();
        player.zentideInfo.emplace();
        player.testBuckets.insert("control");
        return player;
    }
    Names Merge(Profile::Player change) {
        manager.ApplyUpdate(std::move(change));
        // Empties the list as well, so each merge returns just its own events.
        return std::exchange(raised, {});
    }

    ProfileManager& manager = ProfileManager::Instance();
    Names raised;
};

TEST_F(ProfileMerge, TakesThePartsInTheirOrderAndKeepsNoOthers) {
    EXPECT_EQ(ProfileManager::Player(), nullptr);
    Profile::Player sent = Everything();
    // Access by key creates an entry. Currencies and leaderboards are sent this way but must be
    // missing from the stored profile.
    sent.currencies["coins"];
    sent.leaderboards["season"];
    EXPECT_EQ(Merge(sent), (Names{"basic", "analytics", "inbox", "location", "zentide", "player"}));
    EXPECT_EQ(ProfileManager::Player()->ToString(), Everything().ToString());
    EXPECT_EQ(Merge(sent).at(1), "analytics again");
}

TEST_F(ProfileMerge, ReplacesWhatWasSentWholeAndLeavesTheRest) {
    Merge(Everything());
    // Set on the stored player and never sent, so it shows below that a merge works on the same
    // player and doesn't start a new one.
    ProfileManager::Player()->FtueFinished = true;
    EXPECT_EQ(Merge({}), Names{"player"});

    Profile::Player change, expected = Everything();
    change.basicInfo.emplace();
    // Marks the list as sent although it is empty, so the merge clears the inbox. A list left
    // untouched, as in the empty change above, raises no inbox event.
    change.inboxMessages.Renew();
    EXPECT_EQ(Merge(change), (Names{"basic", "inbox", "player"}));
    expected.basicInfo.emplace();
    expected.inboxMessages.Renew();
    EXPECT_EQ(ProfileManager::Player()->ToString(), expected.ToString());
    EXPECT_TRUE(ProfileManager::Player()->FtueFinished);
}

TEST_F(ProfileMerge, LosesNothingToAListenerThatThrows) {
    // Added after the fixture's own handler, so "basic" is still noted. The exception must neither
    // stop the later events nor lose any part, and is logged once.
    manager.OnBasicInfoUpdated.Add([] { throw Exception("clumsy"); });
    EXPECT_EQ(Merge(Everything()).back(), "player");
    EXPECT_EQ(ProfileManager::Player()->ToString(), Everything().ToString());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

} // namespace
} // namespace Quarrow::Vexa
