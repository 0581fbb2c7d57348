/*
 * Turns one place of a leaderboard into the values that its templates ask for. PromiseImplicits
 * announces each name with its type and DeliverImplicits gives the values, so a name added to one
 * has to be added to the other. A missing place is no error but a row that still loads.
 */
#include "ui/screens/rankings/LeaderboardPositionInfoView.h"

#include "app/profile/ProfileManager.h"
#include "app/util/Util.h"
#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "ui/widgets/PlayerName.h"

namespace Quarrow::Vexa {

const Registered<LeaderboardPositionInfoView> registeredLeaderboardPositionInfoView;

namespace {

const char* const noNumber = "---";

std::string Flag(bool isSet) {
    return isSet ? "YES" : "";
}

} // namespace

void LeaderboardPositionInfoView::Setup(const PositionInfo* row, Ref<IAssetLoader> loader,
                                        const std::vector<std::string>& withTemplates) {
    analyticsInfo = "LeaderboardPositionInfoView";
    TemplateModelView::Setup(row, loader, withTemplates);
}

void LeaderboardPositionInfoView::PromiseImplicits(const AddImplicit& addImplicit) const {
    using enum Config::TemplateSymbolType;
    for (const char* flag : {"lb.player.is.you", "lb.player.is.position.1", "lb.player.is.position.2",
                             "lb.player.is.position.3", "lb.player.is.position.default", "lb.loading"})
        addImplicit(Flag, flag);
    for (const char* text : {"lb.player.name", "lb.player.city.name", "lb.position", "lb.score"})
        addImplicit(String, text);
    addImplicit(AsyncSprite, "lb.player.avatar.image");
    addImplicit(AsyncCurrencyIconSmall, "lb.points.id");
}

void LeaderboardPositionInfoView::DeliverImplicits(Replacements& replacements) {
    const PositionInfo* row = Info();
    isLoading = !row;
    // A waiting row, or one with a negative position, leaves the old value: after position 4 it
    // still shows 5. Before any valid place it is -1.
    if (row && row->position >= 0)
        position = row->position;
    // Null both without a row and for a row without player data. The fields of the player are then
    // left blank.
    const Profile::SocialBasicInfo* player = row && row->player ? &*row->player : nullptr;

    replacements["lb.loading"] = Flag(isLoading);
    replacements["lb.player.is.you"] =
        Flag(player && player->gamerId == ProfileManager::Player()->basicInfo.value().gamerId);
    // Position 0 sets the first of these flags, 7 sets the default one, and -1 sets none.
    replacements["lb.player.is.position.1"] = Flag(position == 0);
    replacements["lb.player.is.position.2"] = Flag(position == 1);
    replacements["lb.player.is.position.3"] = Flag(position == 2);
    replacements["lb.player.is.position.default"] = Flag(position > 2);

    replacements["lb.player.name"] = player ? VisibleName(player->name) : "";
    replacements["lb.player.city.name"] = player ? std::string(player->cityName) : "";
    replacements["lb.player.avatar.image"] =
        player ? std::string(Util::GetFromDictionary(player->avatarID, ConfigManager::Active().avatars).assetId) : "";
    // Widened before the addition, so that the largest int, 2147483647, gives 2147483648 and
    // doesn't overflow.
    replacements["lb.position"] = position < 0 ? noNumber : Util::F()(std::int64_t(position) + 1, "N0");
    // A score of zero looks the same as no score.
    replacements["lb.score"] = row && row->score > 0 ? Util::F()(row->score, "N0") : noNumber;
    // Read during Setup, so SetLeaderboard has to be called before it.
    replacements["lb.points.id"] = leaderboard ? std::string(leaderboard->pointCurrencyId) : "";
}

} // namespace Quarrow::Vexa
