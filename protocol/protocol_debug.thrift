// Calls that change a player's state on the backend for tests. The client makes none of them.
namespace cpp VEXA.Protocol.Debug (constants = "Protocol_DebugConstants", separator = "leading")

// The path of each call, below the address of the backend.
const string SetGlobalTimeTravel = "debug/globaltimetravel"
const string UnreadAllInboxMessagesUrl = "debug/unreadallinboxmessages"
const string GenerateInboxMessagesUrl = "debug/generateinboxmessages"
const string DepleteCurrencyUrl = "debug/depletecurrency"
const string AddCurrencyUrl = "debug/addcurrency"
const string DepleteBoosterUrl = "debug/depletebooster"
const string AddBoosterUrl = "debug/addbooster"

/** Gives the player more of a configured booster. */
struct AddBoosterRequest {
  1: optional string boosterId,
  2: required i64 amount,
}

/** Uses up a booster. */
struct DepleteBoosterRequest {
  1: optional string boosterId,
}

/** Gives the player more of a configured currency. */
struct AddCurrencyRequest {
  1: optional string currencyId,
  2: required i64 amount,
}

/** Uses up a currency. */
struct DepleteCurrencyRequest {
  1: optional string currencyId,
}

/** Fills the player's inbox with made-up messages. */
struct GenerateInboxMessagesRequest {
  1: optional i32 messageAmount,
}

/** Marks every message of the player as unread. */
struct UnreadAllInboxMessagesRequest {}

/** Moves the clock of the whole backend. */
struct SetGlobalTimeTravelRequest {
  1: required i64 timeSeconds,
}

// Replies that say nothing themselves. The calls on boosters and DepleteCurrencyRequest have no reply record.
struct AddCurrencyResponse {}
struct GenerateInboxMessagesResponse {}
struct UnreadAllInboxMessagesResponse {}
struct SetGlobalTimeTravelResponse {}
