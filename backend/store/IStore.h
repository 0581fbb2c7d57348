// What a device's store could do for the game, and the store of a device that has none.
#pragma once

#include "runtime/scene/Component.h"

#include <map>
#include <string>
#include <vector>

namespace Quarrow::Vexa {

class IStore {
public:
    using Members = std::map<std::string, std::string>;

    virtual ~IStore() = default;

    virtual void Setup() = 0;
    virtual void PurchaseItem(const std::string& vendorProductId) = 0;
    virtual bool ConsumeItem(const Members& productExtra) = 0;
    virtual std::string GetTransactionId(const Members& productExtra) = 0;
    virtual void RefreshProductDetails(const std::vector<std::string>& productIds) = 0;
    virtual void FetchUnfinishedTransactions() = 0;
};

class StoreiOS : public Runtime::Component, public IStore {
public:
    void Setup() override {}
    void PurchaseItem(const std::string&) override {}
    bool ConsumeItem(const Members&) override { return true; }
    std::string GetTransactionId(const Members&) override { return ""; }
    void RefreshProductDetails(const std::vector<std::string>&) override {}
    void FetchUnfinishedTransactions() override {}
};

/// Would buy what an offer names.
class StoreBuyOfferTask {};

} // namespace Quarrow::Vexa
