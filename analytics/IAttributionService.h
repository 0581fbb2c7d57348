// A service outside the game that finds out which advertisements bring players who stay.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace Quarrow::Analytics {

class IAttributionService {
public:
    /// Names and values, in the order in which they are sent.
    using Attributes = std::vector<std::pair<std::string, std::string>>;

    virtual ~IAttributionService() = default;

    // These come before Initialize. Neither the key nor the secret may be logged.
    virtual void SetApiKey(std::string key) = 0;
    virtual void SetApiSecret(std::string secret) = 0;
    /// Lets the service report each completed purchase by itself.
    virtual void SetReportsPurchases(bool reports) = 0;
    virtual void Initialize() = 0;

    virtual void SendEvent(const std::string& name) = 0;
    virtual void SendEvent(const std::string& name, const Attributes& attributes) = 0;
};

} // namespace Quarrow::Analytics
