/*
 * Translates the named text messages of a device's store into typed events. Receive looks the name
 * up in a table, logs the line given there, and lets the entry's function parse the JSON and raise
 * the event. The functions in the table are built from pointers to the event members, so one
 * static table serves whichever component receives the message. Parsing errors are thrown as JSON
 * exceptions and end in Receive, which logs them without the message's text.
 */
#include "backend/store/IAPStoreEvents.h"

#include "app/core/Singleton.h"
#include "runtime/core/Log.h"
#include "runtime/format/Format.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace Quarrow::Vexa {

namespace {

using Json = nlohmann::json;
using Store = IAPStoreEvents;

// A store may write null for what it doesn't have.

std::string TextOf(const Json& value) {
    if (value.is_null())
        return "";
    // A string is taken as it is, since dump would add quotes. Other values become their JSON
    // text, so 42 gives "42" and true gives "true".
    return value.is_string() ? value.get<std::string>() : value.dump();
}

/// The members that have a value.
Store::Members MembersOf(const Json& object) {
    Store::Members members;
    if (object.is_null())
        return members;
    // get_ref throws if the value isn't an object, which makes the message malformed. Looping over
    // the Json itself would accept arrays and plain values too.
    for (const auto& [name, value] : object.get_ref<const Json::object_t&>())
        if (!value.is_null())
            members[name] = TextOf(value);
    return members;
}

// For messages that are known, and so logged without a warning, but have no event to raise.
void RaiseNothing(const Store&, const std::string&) {}

auto Raise(Event<> Store::* event) {
    return [=](const Store& store, const std::string&) { (store.*event)(); };
}

// A message without the member is malformed, as at throws. A member that is null is accepted and
// gives an empty text.
auto RaiseText(Event<Store::Text> Store::* event, const char* member = "itemId") {
    return [=](const Store& store, const std::string& message) {
        (store.*event)(TextOf(Json::parse(message).at(member)));
    };
}

// The rounding matters below zero: -2.5 becomes -3 with std::floor, as used for the transactions,
// and -2 with std::trunc, as used for the error code.
auto RaiseInteger(Event<std::int32_t> Store::* event, const char* member, double (*round)(double)) {
    return [=](const Store& store, const std::string& message) {
        // The number is read as a double and clamped before the cast, because casting a double
        // outside the range of int32 is undefined. 3000000000 becomes 2147483647.
        const double number = round(Json::parse(message).at(member).get<double>());
        (store.*event)(std::int32_t(std::clamp<double>(number, INT32_MIN, INT32_MAX)));
    };
}

auto RaiseProducts(Event<const std::vector<Store::Members>&> Store::* event, bool logsEach) {
    return [=](const Store& store, const std::string& message) {
        // Kept in a variable because the loop runs over a reference into it.
        const Json list = Json::parse(message);
        // The event is raised once, after all products are converted. One malformed product
        // therefore means no event at all, not a shorter list.
        std::vector<Store::Members> products;
        for (const Json& product : list.get_ref<const Json::array_t&>()) {
            if (logsEach)
                Log::Info("product " + product.dump());
            products.push_back(MembersOf(product));
        }
        (store.*event)(products);
    };
}

void RaisePurchase(const Store& store, const std::string& message) {
    const Json purchase = Json::parse(message);
    // Only the item's id is required. A missing payload or extra is read as null and becomes an
    // empty text or an empty map.
    const std::string itemId = TextOf(purchase.at("itemId"));
    Log::Info("onProductPurchase: " + itemId);
    store.OnProductPurchase(itemId, TextOf(purchase.value("payload", Json())),
                            MembersOf(purchase.value("extra", Json())));
}

// The message is a bare true or false, not an object. Anything else throws.
void RaisePending(const Store& store, const std::string& message) {
    store.OnProductPendingExists(Json::parse(message).get<bool>());
}

// The message is plain text and is passed on unparsed, so it can't be malformed.
void RaiseFetchFailed(const Store& store, const std::string& message) {
    store.OnUnfinishedTransactionsFetchFailed(message);
}

struct Handler {
    std::string_view name;
    /// For the log: {0} is the name, and {1} the message.
    std::string_view line;
    /// Raises the event. If the message is malformed, this throws a Json::exception before it does.
    std::function<void(const Store&, const std::string& message)> raise;
};

const Handler* HandlerOf(std::string_view name) {
    constexpr std::string_view quiet = "{0}", whole = "{0}: {1}";
    // Built once, at the first message. The views in it point to string literals, which live as
    // long as the program.
    static const Handler handlers[] = {
        {"onBillingSupported", quiet, Raise(&Store::OnBillingSupported)},
        {"onBillingNotSupported", quiet, Raise(&Store::OnBillingNotSupported)},
        {"onProductConsumeStarted", whole, RaiseText(&Store::OnProductConsumeStarted)},
        {"onProductConsume", whole, RaiseText(&Store::OnProductConsume)},
        {"onProductPurchaseAlreadyOwned", whole, RaiseText(&Store::OnProductPurchaseAlreadyOwned)},
        {"onProductPurchaseCancelled", whole, RaiseText(&Store::OnProductPurchaseCancelled)},
        {"onProductPurchaseServiceUnavailable", whole, RaiseText(&Store::OnProductPurchaseServiceUnavailable)},
        {"onProductPurchaseServiceError", whole, RaiseText(&Store::OnProductPurchaseServiceError)},
        {"onProductPurchaseStarted", "onMarketPurchaseStarted: {1}", RaiseText(&Store::OnProductPurchaseStarted)},
        {"onProductPurchase", "", RaisePurchase},
        {"onProductDetailsRefreshed", whole, RaiseProducts(&Store::OnProductDetailsRefreshed, false)},
        {"onUnfinishedTransactionsFetched", whole, RaiseProducts(&Store::OnUnfinishedTransactionsFetched, true)},
        {"onUnfinishedTransactionsFetchFailed", quiet, RaiseFetchFailed},
        {"onRestoreTransactionsFinished", whole,
         RaiseInteger(&Store::OnRestoreTransactionsFinished, "numTransactions", std::floor)},
        {"onRestoreTransactionsStarted", quiet, Raise(&Store::OnRestoreTransactionsStarted)},
        {"onMarketItemsRefreshStarted", quiet, Raise(&Store::OnMarketItemsRefreshStarted)},
        {"onMarketItemsRefreshFailed", quiet, RaiseText(&Store::OnMarketItemsRefreshFailed, "errorMessage")},
        {"onMarketItemsRefreshFinished", whole, RaiseNothing},
        {"onProductPendingExists", quiet, RaisePending},
        {"onUnexpectedStoreError", "OnUnexpectedStoreError",
         RaiseInteger(&Store::OnUnexpectedStoreError, "errorCode", std::trunc)},
        {"onStoreInitialized", quiet, Raise(&Store::OnStoreInitialized)},
        {"onIabServiceStarted", quiet, RaiseNothing},
        {"onIabServiceStopped", quiet, RaiseNothing}};
    // The name must match exactly, including case. An unknown one gives null, which Receive has to
    // check.
    const auto found = std::ranges::find(handlers, name, &Handler::name);
    return found == std::end(handlers) ? nullptr : found;
}

} // namespace

IAPStoreEvents& IAPStoreEvents::Instance() {
    SceneObject& holder = SingletonManager::Instance();
    // Looks for an existing component first, so that further calls return the same one instead of
    // adding another.
    if (const Ref<IAPStoreEvents> found = holder.GetComponentInChildren<IAPStoreEvents>())
        return *found;
    Initialize();
    return *SceneObject::Create("StoreEvents", holder)->AddComponent<IAPStoreEvents>();
}

void IAPStoreEvents::Initialize() {
    Log::Info("Initializing StoreEvents ...");
}

void IAPStoreEvents::Receive(const std::string& name, const std::string& message) {
    const Handler* handler = HandlerOf(name);
    if (!handler)
        return Log::Warning("The store sent an unknown message: " + name);
    // An empty line means that the entry logs for itself: onProductPurchase writes only the item's
    // id, not the whole message. The line is written before parsing, so it also appears for a
    // malformed message.
    if (!handler->line.empty())
        Log::Info(Format(handler->line, name, message));
    try {
        handler->raise(*this, message);
    } catch (const Json::exception&) { // whose text might quote a receipt, and errors are reported
        Log::Error("The store's message " + name + " is malformed");
    }
}

void IAPStoreEvents::RunLater(Action runLaterDelegate) {
    StartRoutine(CallLater(std::move(runLaterDelegate)));
}

// Takes the delegate by value, so that it lives in the routine's frame during the wait. It is
// called unchecked and must not be empty.
Routine IAPStoreEvents::CallLater(Action runLaterDelegate) {
    co_await Seconds(0.1);
    runLaterDelegate();
}

} // namespace Quarrow::Vexa
