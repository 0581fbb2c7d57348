// Sends the events for the attribution service to the deployment's address, each as a JSON object:
//
//     {"event":"vantor_match_5","attributes":{"registered_user_id":"..."}}
#pragma once

#include "analytics/IAttributionService.h"
#include "runtime/scene/Component.h"

#include <deque>

namespace Quarrow::Analytics {

/// The events go out one after another. One that can't be delivered is dropped. Without an address, nothing is sent.
class WebAttribution : public Runtime::Component, public IAttributionService {
public:
    void SetApiKey(std::string key) override { apiKey = std::move(key); }
    void SetApiSecret(std::string secret) override { apiSecret = std::move(secret); }
    /// There are none to report, because the game sells nothing.
    void SetReportsPurchases(bool) override {}
    void Initialize() override;

    void SendEvent(const std::string& name) override { SendEvent(name, {}); }
    void SendEvent(const std::string& name, const Attributes& attributes) override;

private:
    Runtime::Routine SendPending();

    std::string apiKey, apiSecret, authorization;
    std::deque<std::string> pending;
    Runtime::RoutineHandle sending;
};

} // namespace Quarrow::Analytics
