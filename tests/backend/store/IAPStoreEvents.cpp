/*
 * Sends the store bridge raw messages, a name and a text each, and checks both traces that they
 * leave: the events raised and the lines logged. The fixture turns each raise of a watched event
 * into one line of text, so a whole table of messages can be compared as plain strings. Receive
 * has to raise and log before it returns, because the checks follow at once. The other tests cover
 * malformed messages, a call that is put off until later, and prices given in millionths.
 */
#include "backend/store/IAPStoreEvents.h"

#include "backend/store/VendorProductPrice.h"
#include "runtime/core/Log.h"
#include "tests/support/StageTest.h"

#include <sstream>

namespace Quarrow::Vexa {
namespace {

using Lines = std::vector<std::string>;

/// Notes what each event tells.
class StoreEvents : public Testing::StageTest {
protected:
    // Subscribes before any message is sent, as an event raised earlier would leave no trace. The
    // names given here begin the expected texts in the tests, so a changed name has to change in
    // both places.
    StoreEvents() {
        Log::Current().OnLine.Add([this](const LogLine& line) { log.push_back(line.message); });
        Note("BillingSupported", store.OnBillingSupported);
        Note("BillingNotSupported", store.OnBillingNotSupported);
        Note("StoreInitialized", store.OnStoreInitialized);
        Note("RestoreTransactionsStarted", store.OnRestoreTransactionsStarted);
        Note("MarketItemsRefreshStarted", store.OnMarketItemsRefreshStarted);
        Note("IabServiceStarted", store.OnIabServiceStarted);
        Note("IabServiceStopped", store.OnIabServiceStopped);
        Note("ProductPendingExists", store.OnProductPendingExists);
        Note("ProductConsumeStarted", store.OnProductConsumeStarted);
        Note("ProductConsume", store.OnProductConsume);
        Note("ProductPurchaseStarted", store.OnProductPurchaseStarted);
        Note("ProductPurchaseAlreadyOwned", store.OnProductPurchaseAlreadyOwned);
        Note("ProductPurchaseCancelled", store.OnProductPurchaseCancelled);
        Note("ProductPurchaseServiceUnavailable", store.OnProductPurchaseServiceUnavailable);
        Note("ProductPurchaseServiceError", store.OnProductPurchaseServiceError);
        Note("ProductPurchase", store.OnProductPurchase);
        Note("MarketItemsRefreshFailed", store.OnMarketItemsRefreshFailed);
        Note("UnfinishedTransactionsFetchFailed", store.OnUnfinishedTransactionsFetchFailed);
        Note("RestoreTransactionsFinished", store.OnRestoreTransactionsFinished);
        Note("UnexpectedStoreError", store.OnUnexpectedStoreError);
        Note("ProductDetailsRefreshed", store.OnProductDetailsRefreshed);
        Note("UnfinishedTransactionsFetched", store.OnUnfinishedTransactionsFetched);
    }

    // Member initialisers run before the constructor's body, so the bridge and both lists exist by
    // the time the handlers are added.
    IAPStoreEvents& store = IAPStoreEvents::Instance();
    Lines raised, log;

private:
    // Deduces the argument types from the event, so one handler fits events with any number of
    // arguments. Each argument is written after a bar: "hat", "p" and the members a=b give
    // "ProductPurchase|hat|p|a=b;". An event without arguments leaves just its name, and an empty
    // argument still leaves its bar, as in "ProductPurchase|hat||".
    template <class... Told>
    void Note(const char* name, Event<Told...>& event) {
        // The handler keeps the pointer and not a copy of the text, so the name has to outlive the
        // subscription, as a string literal does.
        event.Add([this, name](const auto&... told) {
            std::ostringstream line;
            line << name;
            ((line << "|" << Written(told)), ...);
            raised.push_back(line.str());
        });
    }

    // Serves the types that a stream can print itself. A bool comes out as 1 or 0, hence
    // "ProductPendingExists|1". For members and lists of members the overloads below win, since a
    // plain function is preferred to an equally good template.
    static auto Written(const auto& plain) { return plain; }
    // Ends each pair with a semicolon, in the order in which the container gives them. No members
    // give an empty text.
    static std::string Written(const IAPStoreEvents::Members& members) {
        std::string text;
        for (const auto& [name, value] : members)
            text += name + "=" + value + ";";
        return text;
    }
    // The brackets keep an empty entry visible: one with members followed by one without gives
    // "(id=hat;price=1.5;)()".
    static std::string Written(const std::vector<IAPStoreEvents::Members>& list) {
        std::string text;
        for (const IAPStoreEvents::Members& members : list)
            text += "(" + Written(members) + ")";
        return text;
    }
};

// The rows also pin how values are read. An itemId of 7 becomes the text "7", a payload or extra
// that is null counts as absent, a null member is left out, and a nested object stays as its JSON
// text. Whole numbers are cut towards zero, 2.9 to 2 and -1.9 to -1, and 1e300 is held at the
// largest int. Messages without data accept any text, such as "?".
TEST_F(StoreEvents, EachMessageIsLoggedAndRaisesItsEvent) {
    // The null sale has to vanish from the members, while the empty second object has to stay in
    // the list as an entry of its own.
    const std::string hat = R"({"itemId":"hat"})", products = R"([{"id":"hat","price":1.5,"sale":null},{}])";
    // An empty raised text means that no event may come, as for onMarketItemsRefreshFinished. The
    // log is compared line by line, and its wording doesn't always repeat the message's name:
    // onProductPurchaseStarted is logged as onMarketPurchaseStarted.
    const struct {
        std::string name, message, raised;
        Lines log;
    } cases[] = {
        {"onBillingSupported", "", "BillingSupported", {"onBillingSupported"}},
        {"onBillingNotSupported", "?", "BillingNotSupported", {"onBillingNotSupported"}},
        {"onProductConsumeStarted", hat, "ProductConsumeStarted|hat", {"onProductConsumeStarted: " + hat}},
        {"onProductConsume", R"({"itemId":7})", "ProductConsume|7", {R"(onProductConsume: {"itemId":7})"}},
        {"onProductPurchaseAlreadyOwned",
         hat,
         "ProductPurchaseAlreadyOwned|hat",
         {"onProductPurchaseAlreadyOwned: " + hat}},
        {"onProductPurchaseCancelled", hat, "ProductPurchaseCancelled|hat", {"onProductPurchaseCancelled: " + hat}},
        {"onProductPurchaseServiceUnavailable",
         hat,
         "ProductPurchaseServiceUnavailable|hat",
         {"onProductPurchaseServiceUnavailable: " + hat}},
        {"onProductPurchaseServiceError",
         hat,
         "ProductPurchaseServiceError|hat",
         {"onProductPurchaseServiceError: " + hat}},
        {"onProductPurchaseStarted", hat, "ProductPurchaseStarted|hat", {"onMarketPurchaseStarted: " + hat}},
        {"onProductPurchase", hat, "ProductPurchase|hat||", {"onProductPurchase: hat"}},
        {"onProductPurchase",
         R"({"itemId":"hat","payload":"p","extra":{"a":"b","c":null,"d":{"e":1}}})",
         R"(ProductPurchase|hat|p|a=b;d={"e":1};)",
         {"onProductPurchase: hat"}},
        {"onProductPurchase",
         R"({"itemId":"hat","payload":null,"extra":null})",
         "ProductPurchase|hat||",
         {"onProductPurchase: hat"}},
        {"onProductDetailsRefreshed",
         products,
         "ProductDetailsRefreshed|(id=hat;price=1.5;)()",
         {"onProductDetailsRefreshed: " + products}},
        {"onUnfinishedTransactionsFetched",
         R"([{"id":"hat"}])",
         "UnfinishedTransactionsFetched|(id=hat;)",
         {R"(onUnfinishedTransactionsFetched: [{"id":"hat"}])", R"(product {"id":"hat"})"}},
        {"onUnfinishedTransactionsFetchFailed",
         "{no JSON",
         "UnfinishedTransactionsFetchFailed|{no JSON",
         {"onUnfinishedTransactionsFetchFailed"}},
        {"onRestoreTransactionsFinished",
         R"({"numTransactions":2.9})",
         "RestoreTransactionsFinished|2",
         {R"(onRestoreTransactionsFinished: {"numTransactions":2.9})"}},
        {"onRestoreTransactionsStarted", "", "RestoreTransactionsStarted", {"onRestoreTransactionsStarted"}},
        {"onMarketItemsRefreshStarted", "", "MarketItemsRefreshStarted", {"onMarketItemsRefreshStarted"}},
        {"onMarketItemsRefreshFailed",
         R"({"errorMessage":"offline"})",
         "MarketItemsRefreshFailed|offline",
         {"onMarketItemsRefreshFailed"}},
        {"onMarketItemsRefreshFinished", "3", "", {"onMarketItemsRefreshFinished: 3"}},
        {"onProductPendingExists", "true", "ProductPendingExists|1", {"onProductPendingExists"}},
        {"onUnexpectedStoreError", R"({"errorCode":-1.9})", "UnexpectedStoreError|-1", {"OnUnexpectedStoreError"}},
        {"onUnexpectedStoreError",
         R"({"errorCode":1e300})",
         "UnexpectedStoreError|2147483647",
         {"OnUnexpectedStoreError"}},
        {"onStoreInitialized", "", "StoreInitialized", {"onStoreInitialized"}},
        {"onIabServiceStarted", "", "", {"onIabServiceStarted"}},
        {"onIabServiceStopped", "", "", {"onIabServiceStopped"}}};
    for (const auto& each : cases) {
        // The rows share one bridge and one fixture, so the traces of the row before have to go
        // first.
        raised.clear();
        log.clear();
        store.Receive(each.name, each.message);
        // An empty list and a list holding one empty line are different, so a row without an event
        // needs its own branch.
        EXPECT_EQ(raised, each.raised.empty() ? Lines() : Lines{each.raised});
        EXPECT_EQ(log, each.log);
    }
}

// Covers text that is no JSON, a root of the wrong kind, a missing itemId, an extra that is an
// array, and list entries that aren't objects. Types aren't converted here: the text "2" is no
// number of transactions, and 1 is no bool.
TEST_F(StoreEvents, AMalformedMessageIsLoggedAndRaisesNothing) {
    const std::pair<const char*, const char*> cases[] = {
        {"onProductConsume", ""},
        {"onProductConsume", "{"},
        {"onProductConsume", "[]"},
        {"onProductConsume", "{}"},
        {"onProductPurchase", R"({"payload":"p"})"},
        {"onProductPurchase", R"({"itemId":"hat","extra":[1]})"},
        {"onProductDetailsRefreshed", "{}"},
        {"onProductDetailsRefreshed", "[1]"},
        {"onUnfinishedTransactionsFetched", "[{},1]"},
        {"onRestoreTransactionsFinished", R"({"numTransactions":"2"})"},
        {"onProductPendingExists", "1"},
        {"onUnexpectedStoreError", "null"}};
    for (const auto& [name, message] : cases) {
        store.Receive(name, message);
        // Exactly one error is expected for each message, so the errors of the message before must
        // already have been taken.
        EXPECT_EQ(TakeErrors(), Lines{std::string("The store's message ") + name + " is malformed"}) << message;
    }
    store.Receive("onSomethingElse", "{}");
    EXPECT_EQ(log.back(), "The store sent an unknown message: onSomethingElse");
    // Nothing clears this list during the test, so one check at the end covers all the messages
    // above, the unknown one included.
    EXPECT_EQ(raised, Lines());
}

TEST_F(StoreEvents, TheBridgeIsMadeOnceAndCallsLater) {
    EXPECT_EQ(&IAPStoreEvents::Instance(), &store);
    EXPECT_EQ(store.Object().Path(), "- Singletons/StoreEvents");
    bool isCalled = false;
    store.RunLater([&] { isCalled = true; });
    // The call is still waiting after 0.05 and has been made after 0.15 in all, so the delay has
    // to end between the two.
    Play(0.05);
    EXPECT_FALSE(isCalled);
    Play(0.1);
    EXPECT_TRUE(isCalled);
}

// 1990000 millionths make 1.99, compared with a float's tolerance because 1.99 has no exact binary
// form.
TEST(VendorProductPrice, IsReadFromMillionths) {
    VendorProductPrice price;
    price.Setup("NZD", "1990000", "$1.99");
    EXPECT_EQ(price.GetPriceMicros(), 1'990'000);
    EXPECT_FLOAT_EQ(price.GetPrice(), 1.99f);
    // The whole text has to be a number, so even a trailing space spoils it. The last one has too
    // many digits for 64 bits. All of them give 0 instead of an exception.
    for (const char* text : {"", "1.99", "1990000 ", "$2", "99999999999999999999"})
        EXPECT_EQ(VendorProductPrice::GetPriceAsFloatFromPriceMicros(text), 0) << text;
}

} // namespace
} // namespace Quarrow::Vexa
