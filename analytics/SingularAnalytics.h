// Tells the attribution service that the game has started, who plays it, and which milestones the player reaches.
#pragma once

#include "analytics/IAttributionService.h"
#include "analytics/ThirdPartyAnalyticsModule.h"

namespace Quarrow::Analytics {

class SingularAnalytics : public ThirdPartyAnalyticsModule {
public:
    static constexpr const char *ClassName = "SingularAnalytics", *gamerIdKey = "registered_user_id";

    /// The service must outlive the module.
    explicit SingularAnalytics(IAttributionService& sdk);

    void Initialize() override;
    void SetGamerId(const std::string& gamerId) override;
    void SetAnalyticsInfo(const OptionalInfo& info) override { SetAnalyticsInfo(std::nullopt, info); }
    /// Reports what the player has done for the first time, and the 1st, 5th, 10th and 20th battle or the 2nd, 5th and
    /// 10th tournament game. Without a previous info, nothing is known to be new.
    void SetAnalyticsInfo(const OptionalInfo& previous, const OptionalInfo& current) override;
    void SendZentideGameStart(const VantorSeasonAnalyticsInfo&) override;
    void SendZentideWin() override;
    /// Positions count from 1.
    void SendZentideWinPosition(int position) override;

    void SendSingularEvents(const std::string& name, const IAttributionService::Attributes& args = {});

private:
    void SendMilestone(const std::string& name);

    IAttributionService& sdk;
};

} // namespace Quarrow::Analytics
