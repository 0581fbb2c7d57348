// The result of a solo game.
include "config.thrift"

namespace cpp VEXA.Protocol.Game (constants = "Protocol_GameConstants", separator = "leading")

// The path of the call, below the address of the backend.
const string GameSolo_AddResultUrl = "game/solo/addGameResult"

/** Reports a solo game once it is over. */
struct GameSoloAddResultRequest {
  /** A GUID made when the game started. Analytics knows the game by the same id. */
  1: required string gameSessionID,
  10: required i32 score,
  11: required i32 level,
  /** By the server's clock. */
  20: required config.DateTimeUTC gameSessionStartDate,
}

/** Whether the backend took the result; the rest explains a refusal. */
struct GameSoloAddResultResponse {
  1: required bool success,
  10: optional i32 errorCode,
  11: optional string message,
}
