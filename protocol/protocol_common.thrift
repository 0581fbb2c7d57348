// The live channel of a tournament event, and the position of a device.
namespace cpp VEXA.Protocol.Common (separator = "leading")

// Live channel. A message on it is the Base64 text of a ZentidePubSubMessage in the compact protocol.

/** News of the event, for everybody in its lobby or its game. */
struct ZentidePubSubMessage {
  1: optional LobbyMessage lobbyMessage,
  2: optional MiniGameMessage miniGameMessage,
  3: required ZentideCounters zentideCounters,
}

/** How many players started and how many are still in: in the whole event, and in the player's own location. */
struct ZentideCounters {
  1: required i32 activePlayersGlobal,
  2: required i32 initialPlayersGlobal,
  3: required i32 activePlayersInLocation,
  4: required i32 initialPlayersInLocation,
}

/** What has just happened in the lobby. */
struct LobbyMessage {
  1: required list<EmoticonMessage> emoticonMessages,
  2: required list<PlayerConnectMessage> playerConnectMessages,
}

/** Reactions of one kind. The client sends its player's own in the same form. */
struct EmoticonMessage {
  /** Id of a configured emoticon. */
  1: required string emoticonID,
  2: required i32 count,
  /** All reactions in this lobby so far. Only the backend sets it. */
  3: optional i32 total,
}

/** A player has entered the lobby. */
struct PlayerConnectMessage {
  1: required LobbySocialInfo lobbySocialInfo,
}

/** A player as the others see them. */
struct LobbySocialInfo {
  1: required string name,
  /** Shown beside the avatar as it stands. */
  2: required string cityID,
  /** Id of a configured avatar. */
  3: required string avatarID,
}

/** Who leads the running game. */
struct MiniGameMessage {
  1: required LobbySocialInfo firstPlayer,
  2: optional LobbySocialInfo secondPlayer,
  3: optional LobbySocialInfo thirdPlayer,
}

// Position

/** Where the device is, in degrees. */
struct GPSLocation {
  1: required double longitude,
  2: required double latitude,
}
