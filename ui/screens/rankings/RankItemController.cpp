/*
 * Fills one row template from a player's entry and the place it is given. Setup writes the texts,
 * then picks the backgrounds by place and the avatar by id. SetupWaiting and SetupEmpty change
 * only a few parts, so whatever the last Setup wrote stays underneath. Setup takes the empty slot
 * away again, which lets one row go through the three states in any order.
 */
#include "ui/screens/rankings/RankItemController.h"

#include "app/core/AppManager.h"
#include "app/media/AvatarManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "protocol/protocol_leaderboard.h"
#include "runtime/format/Format.h"
#include "ui/widgets/PlayerName.h"

namespace Quarrow::Vexa {

const Registered<RankItemController> registeredRankItemController;

namespace {

// The last 0 keeps a digit for zero, so 0 shows as 0 and 1234567 as 1,234,567.
constexpr const char* wholeNumber = "{0:#,###,###,##0}";

// A place that the list of prizes doesn't name wins 0, which Setup writes as $0.
std::int32_t PrizeOf(int position) {
    const auto& prizes = ConfigManager::Active().leaderboardPrizes;
    const auto found = std::ranges::find(prizes, position, &Config::LeaderboardPrizes::Rank);
    return found != prizes.end() ? found->PoolPrize : 0;
}

// Without a sprite the image is switched off, so a row that is filled again doesn't keep the
// background of its former place.
void ShowSprite(const Ref<Image>& image, const std::shared_ptr<Sprite>& sprite) {
    if (!image)
        return;
    image->SetSprite(sprite);
    image->SetEnabled(bool(sprite));
}

} // namespace

void RankItemController::SpriteByRank::Fields(FieldList& f) {
    f("rankRange", &SpriteByRank::rankRange);
    f("rankSprite", &SpriteByRank::rankSprite)("rankCellSprite", &SpriteByRank::rankCellSprite);
}

void RankItemController::Fields(FieldList& f) {
    using Self = RankItemController;
    f("rank", &Self::rank)("gamerName", &Self::gamerName)("points", &Self::points)("prize", &Self::prize);
    f("locationText", &Self::locationText)("locationContainer", &Self::locationContainer);
    f("rankBackground", &Self::rankBackground)("rankCellBackground", &Self::rankCellBackground);
    f("toolTipContainer", &Self::toolTipContainer)("avatar", &Self::avatar);
    f("nonEligiblePrizeIcon", &Self::nonEligiblePrizeIcon)("spritesByRank", &Self::spritesByRank);
    f("currentPlayerBadge", &Self::currentPlayerBadge)("divisor", &Self::divisor);
    f("emptySlot", &Self::emptySlot)("emptySlotText", &Self::emptySlotText)("emptyText", &Self::emptyText);
    f.Operation("ShowToolTip", &Self::ShowToolTip).Operation("HideToolTip", &Self::HideToolTip);
}

void RankItemController::Setup(const Row& row, int position, bool showLocation) {
    // An entry without a player is shown with the default values of SocialBasicInfo rather than
    // refused.
    const Profile::SocialBasicInfo player = row.player.value_or(Profile::SocialBasicInfo());
    ShowPart(emptySlot, false);
    rank->SetContent(Format(wholeNumber, position));
    gamerName->SetContent(VisibleName(player.name));
    points->SetContent(Format(wholeNumber, row.score));
    if (prize) {
        prize->SetContent("$" + Format(wholeNumber, PrizeOf(position)));
        prize->Object().SetActive(showLocation);
    }

    ShowPart(nonEligiblePrizeIcon, row.eligible == false);
    if (locationText)
        locationText->SetContent(player.cityName);
    ShowPart(locationContainer, showLocation);
    HideToolTip();
    ShowPart(currentPlayerBadge, player.gamerId == ProfileManager::Player()->basicInfo.value().gamerId);
    ShowPlace(position);
    avatar->SetSprite(App().AvatarManager()->GetSpriteFromId(player.avatarID));
}

void RankItemController::ShowPlace(int position) {
    const auto look = std::ranges::find_if(
        spritesByRank, [position](const SpriteByRank& entry) { return entry.rankRange.Contains(position); });
    // Outside every range both sprites are null, which turns both backgrounds off. Ranges that
    // overlap are settled by their order in the template.
    const SpriteByRank sprites = look != spritesByRank.end() ? *look : SpriteByRank();
    ShowSprite(rankCellBackground, sprites.rankCellSprite);
    ShowSprite(rankBackground, sprites.rankSprite);
}

void RankItemController::SetupWaiting() {
    rank->SetContent("");
    points->SetContent("");
}

// The text is copied here, so SetEmptyText has to come before this call to have an effect on it.
void RankItemController::SetupEmpty() {
    ShowPart(emptySlot, true);
    if (emptySlotText)
        emptySlotText->SetContent(emptyText);
}

void RankItemController::ShowPart(const Ref<SceneObject>& part, bool shown) {
    if (part)
        part->SetActive(shown);
}

} // namespace Quarrow::Vexa
