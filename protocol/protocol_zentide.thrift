// Entering a live-tournament event, and reacting in its lobby.
include "protocol_common.thrift"

namespace cpp VEXA.Protocol.Zentide (constants = "Protocol_ZentideConstants", separator = "leading")

// The path of each call, below the address of the backend.
const string ZentideMatchUrl = "zentide/match"
const string ZentideReactionUrl = "zentide/reaction"

/** Looks for a game of the event. Answered with a MatchMakerStartResponse. */
struct ZentideMatchRequest {
  /** Id of a configured live event. */
  1: required string zentideEventId,
  /** Absent without permission to locate the device. */
  2: optional protocol_common.GPSLocation location,
}

/** Passes on the reactions that the player has made since the last call. */
struct ZentideReactionRequest {
  /** Id of a configured live event. */
  1: required string zentideEventID,
  2: required list<protocol_common.EmoticonMessage> emoticons,
}

/** The reactions were taken. The lobby's channel brings the new totals. */
struct ZentideReactionResponse {}
