/*
 * Checks that configured avatars and emoticons lead to pictures, and which avatars a player is
 * offered. The first test runs the game with its real configuration, while the second gives
 * AvatarManager a small table with awkward rows.
 */
#include "app/media/AvatarManager.h"
#include "app/media/SpriteDatabaseManager.h"
#include "backend/ConfigManager.h"
#include "runtime/drawing/Sprite.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using ConfiguredSpritesTest = Testing::GameTest;
using AvatarManagerTest = Testing::StageTest;

TEST_F(ConfiguredSpritesTest, EveryAvatarAndEmoticonHasItsPicture) {
    StartAtHome();
    for (const auto& [id, avatar] : ConfigManager::Active().avatars)
        EXPECT_EQ(App().AvatarManager()->GetSpriteFromId(id)->Name(), avatar.path);

    const SpriteDatabaseManager& database = *App().SpriteDatabaseManager();
    for (const auto& [id, emoticon] : ConfigManager::Active().emoticons)
        EXPECT_NE(database.GetSprite(emoticon.path), nullptr) << id;
    // The database isn't limited to emoticons. For an unknown or empty path it answers with null,
    // so callers have to check.
    EXPECT_EQ(database.GetSprite("icons/bell")->Name(), "icons/bell");
    EXPECT_EQ(database.GetSprite("emoticons/missing"), nullptr);
    EXPECT_EQ(database.GetSprite(""), nullptr);
}

TEST_F(AvatarManagerTest, OffersTheActiveAvatarsThatHaveAPortraitInOrder) {
    const std::tuple<const char*, int, const char*, bool> rows[] = {
        {"unicorn", 0, "avatars/unicorn", true}, {"owl", 5, "avatars/owl", true},  {"cat", 5, "avatars/cat", true},
        {"fox", 1, "avatars/fox", false},        {"owl", 0, "avatars/bear", true}, {"frog", 2, "avatars/frog", true}};
    AvatarManagerData data;
    for (const auto& [id, sortOrder, path, active] : rows) {
        // The table is keyed by path and not by id, so that "owl" can appear twice.
        Config::Avatar& avatar = data.avatarsConfig[path];
        std::tie(avatar.avatarID, avatar.sortOrder, avatar.path, avatar.active) = std::tie(id, sortOrder, path, active);
    }
    const Ref<AvatarManager> avatars = AppManager::CreateManager<AvatarManager>();
    // Before Initialize there is no avatar to fall back on, so the answer is null.
    EXPECT_EQ(avatars->GetSpriteFromId("owl"), nullptr);
    avatars->Initialize(data);

    std::vector<std::string> offered;
    for (const AvatarItem& item : avatars->GetAllAvatarItems())
        offered.push_back(item.avatarSprite->Name());
    // The order is by sortOrder, 2 before 5, and the tie between owl and cat keeps the order of
    // the rows. The second row of "owl" adds no item, although its 0 would put it first.
    EXPECT_EQ(offered, (std::vector<std::string>{"avatars/frog", "avatars/owl", "avatars/cat"}));
    // An inactive avatar isn't offered but keeps its picture, so a player who already has it can
    // still be shown.
    EXPECT_EQ(avatars->GetSpriteFromId("fox")->Name(), "avatars/fox");
    // An avatar without a portrait gets the picture of another one, so here the result isn't null.
    EXPECT_EQ(avatars->GetSpriteFromId("unicorn")->Name(), "avatars/owl");
}

} // namespace
} // namespace Quarrow::Vexa
