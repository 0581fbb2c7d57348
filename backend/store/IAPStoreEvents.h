// Turns the messages of a device's store into events. The game sells nothing, so it neither creates this nor listens.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Quarrow::Vexa {

class IAPStoreEvents : public Component {
public:
    using Text = const std::string&;
    using Members = std::map<std::string, std::string>;

    Event<> OnBillingSupported, OnBillingNotSupported, OnStoreInitialized;
    Event<> OnRestoreTransactionsStarted, OnMarketItemsRefreshStarted;
    /// The store's service starts and stops without raising these.
    Event<> OnIabServiceStarted, OnIabServiceStopped;
    Event<bool> OnProductPendingExists;
    // These tell the item's id.
    Event<Text> OnProductConsumeStarted, OnProductConsume;
    Event<Text> OnProductPurchaseStarted, OnProductPurchaseAlreadyOwned, OnProductPurchaseCancelled;
    Event<Text> OnProductPurchaseServiceUnavailable, OnProductPurchaseServiceError;
    /// Tells the item's id, the payload and whatever else the store has added.
    Event<Text, Text, const Members&> OnProductPurchase;
    // These tell the store's explanation.
    Event<Text> OnMarketItemsRefreshFailed, OnUnfinishedTransactionsFetchFailed;
    /// Tells the number of transactions.
    Event<std::int32_t> OnRestoreTransactionsFinished;
    /// Tells the store's error code.
    Event<std::int32_t> OnUnexpectedStoreError;
    Event<const std::vector<Members>&> OnProductDetailsRefreshed, OnUnfinishedTransactionsFetched;

    /// The component is made at first use, and survives a restart.
    static IAPStoreEvents& Instance();
    static void Initialize();

    /// Takes a message of the store, such as "onProductConsume" with {"itemId":"hat"}, and raises its event. A message
    /// that is unknown or malformed is only logged.
    void Receive(const std::string& name, const std::string& message);

    /// Calls the delegate after a tenth of a second.
    void RunLater(Action runLaterDelegate);

private:
    Routine CallLater(Action runLaterDelegate);
};

} // namespace Quarrow::Vexa
