// A row of a season's leaderboard: a templated view of one player's place.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

/// Without a place it is a row that waits for its data. It then keeps the position of its last use.
class LeaderboardPositionInfoView : public TemplateModelView<Protocol::Leaderboard::LeaderboardPositionInfo> {
public:
    using PositionInfo = Protocol::Leaderboard::LeaderboardPositionInfo;

    using TemplateModelView::Setup;
    void Setup(const PositionInfo* row, Ref<IAssetLoader> loader,
               const std::vector<std::string>& withTemplates) override;
    void PromiseImplicits(const AddImplicit& addImplicit) const override;

    /// The board of the row, which decides the icon of its points.
    void SetLeaderboard(std::shared_ptr<const Config::Leaderboard> value) { leaderboard = std::move(value); }
    bool IsLoading() const { return isLoading; }

private:
    void DeliverImplicits(Replacements& replacements) override;

    std::shared_ptr<const Config::Leaderboard> leaderboard;
    int position = -1;
    bool isLoading = false;
};

} // namespace Quarrow::Vexa
