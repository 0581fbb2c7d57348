// Calls for development. Every player may make them, so there are none when players come from other machines.
#include "config/DateTimes.h"
#include "protocol/protocol_debug.h"
#include "server/Secrets.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::Debug;
using Profile::Player;

namespace {

// A hundred years either way is 3,155,695,200 seconds, too many for 32 bits.
constexpr std::int64_t mostSecondsOfTravel = std::chrono::seconds(std::chrono::years(100)).count();
// Bounds both a single change and what a player can hold, so a change of this size downward
// empties any holding that AddTo has bounded.
constexpr std::int64_t mostAmount = 1'000'000'000'000;
constexpr int mostMessages = 200;

// The functions below call this ahead of their edits, so a refused call leaves the world and the
// profile as they were.
void Require(bool condition, std::string complaint) {
    if (!condition)
        throw Refusal{ErrorReason::RequestSpecific, std::move(complaint)};
}

/// The seconds are how far the server is ahead of its clock; 0 brings it back.
void TravelInTime(Call& call, const SetGlobalTimeTravelRequest& request) {
    Require(-mostSecondsOfTravel <= request.timeSeconds && request.timeSeconds <= mostSecondsOfTravel, "Too far");
    // The shift is replaced, not added to: asking for 3600 twice still leaves the server one hour
    // ahead.
    call.world.timeTravel = std::chrono::seconds(request.timeSeconds);
}

// The number appears only in the title; the random id is what tells messages apart. The message
// names the first configured display, or none if there are no displays.
Profile::InboxMessage MadeUpMessage(const Call& call, std::size_t number) {
    const auto& displays = call.Data().inboxDisplays;
    Profile::InboxMessage message(RandomHex(8), "Message " + std::to_string(number), "This is what news looks like.", 0,
                                  true, true, displays.empty() ? "" : displays.begin()->first, "debug");
    message.timestamp = Config::FromDateTime(call.world.Now());
    return message;
}

void GenerateMessages(Call& call, const GenerateInboxMessagesRequest& request) {
    call.Edit([&](Player& player) {
        auto& inbox = player.inboxMessages;
        // Without an amount one message is made, and with zero or less none. The size is checked
        // anew each time: an inbox of 198 that is asked for 5 more gets 2, and one that already
        // has 200 or more stays as it is. New messages go to the front.
        for (int made = 0; made < request.messageAmount.value_or(1) && std::ssize(inbox) < mostMessages; ++made)
            inbox.insert(inbox.begin(), MadeUpMessage(call, inbox.size() + 1));
    });
}

void UnreadMessages(Call& call, const UnreadAllInboxMessagesRequest&) {
    call.Edit([](Player& player) {
        for (Profile::InboxMessage& message : player.inboxMessages)
            message.unread = true;
    });
}

// The change is bounded before it is added, so the sum can't overflow as long as the held amount
// is in range. The sum is then bounded too: 5 held and a change of -8 give 0, not -3.
void AddTo(std::int64_t& held, std::int64_t amount) {
    held = std::clamp<std::int64_t>(held + std::clamp(amount, -mostAmount, mostAmount), 0, mostAmount);
}

void AddCurrency(Call& call, const AddCurrencyRequest& request) {
    Require(call.Data().currencies.contains(request.currencyId), "There is no such currency");
    call.Edit([&](Player& player) {
        Profile::CurrencyInfo& held = player.currencies[request.currencyId];
        // Written each time, because the entry may have been missing until now.
        held.currencyId = request.currencyId;
        AddTo(held.amount, request.amount);
    });
}

void AddBooster(Call& call, const AddBoosterRequest& request) {
    Require(call.Data().boosters.contains(request.boosterId), "There is no such booster");
    call.Edit([&](Player& player) {
        Profile::BoosterInfo& held = player.boosters[request.boosterId];
        held.boosterId = request.boosterId;
        AddTo(held.amount, request.amount);
    });
}

// Goes through AddCurrency with the greatest possible deduction, which AddTo stops at 0. An
// unknown currency is therefore refused here in the same way.
void DepleteCurrency(Call& call, const DepleteCurrencyRequest& request) {
    AddCurrencyRequest takeAll(-mostAmount);
    takeAll.currencyId = request.currencyId;
    AddCurrency(call, takeAll);
}

void DepleteBooster(Call& call, const DepleteBoosterRequest& request) {
    AddBoosterRequest takeAll(-mostAmount);
    takeAll.boosterId = request.boosterId;
    AddBooster(call, takeAll);
}

} // namespace

Endpoints DebugCalls() {
    using namespace Protocol_DebugConstants;
    // No row names an access, so all of these need a session. The request type of each row is
    // deduced from its function, and as the functions return nothing, the replies carry an empty
    // record.
    return {{SetGlobalTimeTravel, TravelInTime},         {GenerateInboxMessagesUrl, GenerateMessages},
            {UnreadAllInboxMessagesUrl, UnreadMessages}, {AddCurrencyUrl, AddCurrency},
            {DepleteCurrencyUrl, DepleteCurrency},       {AddBoosterUrl, AddBooster},
            {DepleteBoosterUrl, DepleteBooster}};
}

} // namespace Quarrow::Local
