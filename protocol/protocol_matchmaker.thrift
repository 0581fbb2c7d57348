// Finding a game server for a battle or a live-tournament game.
include "protocol_common.thrift"

namespace cpp VEXA.Protocol.MatchMaker (constants = "Protocol_MatchMakerConstants", separator = "leading")

// The path of each call, below the address of the backend.
const string MatchMakerStartUrl = "matchmaker/start"
const string MatchMakerSessionStatusUrl = "matchmaker/sessionStatus"

// For game servers, not for the client: the keys of a match's properties, and the path of a report.
const string GamePropertyKey_ConfigURLPrefix = "configUrl_"
const string GamePropertyKey_ClientConfigURLPrefix = "clientConfigUrl_"
const string GamePropertyKey_RealtimeServerAuthToken = "vexaRealtimeServerAuthToken"
const string GamePropertyKey_VexaServerApiUrl = "vexaServerApiUrl"
const string GamePropertyKey_RealtimeS3AccessKeyId = "vexaRealtimeS3AccessKeyId"
const string GamePropertyKey_RealtimeS3AccessKeySecret = "vexaRealtimeS3AccessKeySecret"
const string GamePropertyKey_ZentideEventId = "zentideEventId"
const string GamePropertyKey_ZentideStartLobbyTs = "zentideStartLobbyTs"
const string GamePropertyKey_ZentideStartEventTs = "zentideStartEventTs"
const string GamePropertyKey_TimeTravelOffset = "timeTravelOffset"
const string GamePropertyKey_ZentideGameSeed = "zentideGameSeed"
const string GameFinish_UpdateGameScoreUrl = "realtime/updateScore"

/** How far the search for a game server has come. */
enum MatchMakingStatus {
  MatchFound = 0,
  /** The search has begun; ask for its status. */
  StartPlacement = 1,
  /** The search was given up. */
  StopPlacement = 2,
  /** The search goes on; ask again later. */
  DescribePlacement = 3,
  /** Too late: the game has started without the player. */
  TimeOut = 4,
  /** The player's location does not allow the event. */
  LocationError = 5,
}

/** Looks for a battle. The live tournament has a ZentideMatchRequest, with the same reply. */
struct MatchMakerStartRequest {
  1: optional bool isPlayAgain = false,
}

/** The game server, or the id under which the search goes on. */
struct MatchMakerStartResponse {
  /** Comes with MatchFound. */
  1: optional MatchMakerInfo matchMakerInfo,
  10: required MatchMakingStatus matchMakingStatus,
  /** Names a search that goes on, for a MatchMakerSessionStatusRequest. Without it the search has to start anew. */
  20: optional string placementId,
  /** Comes with live-tournament games. */
  25: optional MatchMakerZentideInfo matchMakerZentideInfo,
}

/** Asks how a search is going. */
struct MatchMakerSessionStatusRequest {
  1: required string placementId,
}

/** The state of the search, with the game server once it is found. */
struct MatchMakerSessionStatusResponse {
  1: required MatchMakingStatus matchMakingStatus,
  2: optional MatchMakerInfo matchMakerInfo,
}

/** The game server to connect to, and the match there. */
struct MatchMakerInfo {
  1: required string matchmakerId,
  2: required string ipAddress,
  /** For TCP. */
  3: required i32 port,
  /** The match, the same for all its players. */
  4: required string gameSessionId,
  /** The player's seat in the match, also after a lost connection. */
  5: required string playerSessionId (secret = "omit"),
}

/** What a live-tournament game has besides its server. */
struct MatchMakerZentideInfo {
  /** The event's leaderboards, of everybody and of the player's region. */
  1: required string globalLeaderboardId,
  2: required string localLeaderboardId,
  /** The channel with news from the lobby and the game, and the player's key to it. */
  5: required string pubNubChannel,
  6: required string pubNubAuthKey (secret = "omit"),
  /** The first message of that channel. */
  10: required protocol_common.ZentidePubSubMessage zentidePubSubMessage,
}
