/*
 * Checks that preferences are equal only if all eight settings are, and that an absent text or
 * record differs from an empty one.
 */
#include "protocol/PlayerPreferences.h"

#include <gtest/gtest.h>

namespace VEXA::Profile {
namespace {

TEST(PlayerPreferences, AreEqualWhenEverySettingIs) {
    const PlayerPreferences preferences(true, true, true, true, "theme", 3, true, "avatar");
    EXPECT_EQ(PlayerPreferences(preferences), preferences);

    // Each change touches a single setting, so a comparison that left one out would fail here and
    // the message would show which. The texts differ only in case.
    const std::function<void(PlayerPreferences&)> changes[] = {
        [](auto& p) { p.enabledMusic = false; },           [](auto& p) { p.enabledSound = false; },
        [](auto& p) { p.enabledHaptics = false; },         [](auto& p) { p.enabledNotifications = false; },
        [](auto& p) { p.selectedTheme = "Theme"; },        [](auto& p) { p.touchSensitivity = 4; },
        [](auto& p) { p.enabledZTNotifications = false; }, [](auto& p) { p.selectedAvatar = "Avatar"; },
    };
    for (const auto& change : changes) {
        PlayerPreferences changed = preferences;
        change(changed);
        EXPECT_NE(changed, preferences) << changed.ToString();
    }
}

TEST(PlayerPreferences, DifferFromAbsentOnes) {
    PlayerPreferences empty;
    empty.selectedTheme = "";
    EXPECT_NE(empty, PlayerPreferences());
    EXPECT_EQ(PlayerPreferences(), PlayerPreferences());

    // Both hold nothing that was set, yet a record that isn't there has to differ from a new one.
    const std::optional<PlayerPreferences> none, some = PlayerPreferences();
    EXPECT_NE(none, some);
    EXPECT_EQ(none, std::optional<PlayerPreferences>());
}

} // namespace
} // namespace VEXA::Profile
