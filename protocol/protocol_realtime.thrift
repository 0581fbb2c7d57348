// The link between the client and a game server, and what the game server reports to the backend. Vantor is the battle,
// Zentide the live tournament; both are played over the same link.
include "config.thrift"
include "dravixgesture.thrift"
include "profile.thrift"

namespace cpp VEXA.Protocol.RealTime (constants = "Protocol_RealTimeConstants", separator = "leading")

// The path of each report, below the address of the backend.
const string GameFinish_UpdateGameResultUrl = "realtime/updateGameResult"
const string PlayerFinish_UpdatePlayerResultUrl = "realtime/updatePlayerResult"
const string Analytics_AddWelkoEventUrl = "realtime/addWelkoEvent"
const string Zentide_PushStats = "realtime/zentide/pushStats"
const string Zentide_PrizeDrawPool = "realtime/zentide/updatePrizeDrawPool"

// From the client to the game server

/** One message on the link, with the events that go out together. */
struct ClientMessage {
  /** In the order in which they happened. */
  2: required list<ClientMessagePayload> messages,
  /** Counts the messages of a match from 1, over lost links too. */
  10: optional i32 correlativeId,
}

/** What the client has to tell. */
enum ClientEventType {
  /** Opens a link. */
  PlayerConnect = 0,
  /** An input, or a sign of life without one. */
  Play = 1,
  Ping = 2,
  /** The player leaves the lobby. */
  LobbyDisconnect = 3,
  /** A live-tournament game starts on the player's screen. */
  LobbyStart = 4,
  /** The player quits the running game. */
  InGameExit = 5,
  /** Opens a link in place of a lost one. */
  PlayerReconnect = 6,
}

/** One event, with the payload of its type if there is one. */
struct ClientMessagePayload {
  1: required ClientEventType eventType,
  /** By the device's own clock. */
  2: required config.DateTimeUTC timestamp,
  /** Counts the Play events of a match from 1, so that the server can acknowledge them. -1 for all others. */
  3: required i32 payloadId,
  10: optional PlayEventPayload playEventPayload,
  11: optional PlayerConnectEventPayload playerConnectEventPayload,
  /** Measurements since the last Play event, oldest first. They travel with the next one. */
  13: optional list<DiagnosticPayload> diagnosticPayload,
  /** The capital belongs to the name on the wire. */
  15: optional PlayerReconnectEventPayload PlayerReconnectEventPayload,
}

/** The engine's inputs. The engine itself uses other numbers for the same names. */
enum DravixEventType {
  MoveLeft = 0,
  MoveRight = 1,
  RotateClockwise = 2,
  RotateCounterClockwise = 3,
  HardDrop = 4,
  SoftDropStart = 5,
  SoftDropEnd = 6,
  Hold = 7,
  /** A sign of life without input, also sent when the player's game is over. */
  DoNothing = 8,
}

/** One input. All inputs of a player and the seed of the match are enough to replay the game. */
struct PlayEventPayload {
  /** The engine step at which the input was applied. */
  1: required i32 step,
  2: required DravixEventType dravixEventType,
  /** The player's own boardPosition; -1 until the server has assigned one. */
  3: required i16 battlePosition,
  /** Only for inputs by touch. */
  4: optional dravixgesture.GestureMetadata gestureMetadata,
}

/** Who joins, and with what. The session ids are those that matchmaking gave. */
struct PlayerConnectEventPayload {
  /** The player's gamerId. */
  1: required string playerID,
  2: required string playerSessionID (secret = "omit"),
  /** Fingerprint of the engine, 32 hexadecimal digits. The server refuses any but its own. */
  3: required string engineHash,
  4: required string gameSessionID,
  10: required DeviceAnalyticsInfo deviceAnalyticsInfo,
  11: required PlayerAnalyticsInfo playerAnalyticsInfo,
  12: optional ExtraInfo extraInfo,
}

/** Who comes back: the seat is the one of the first connection. */
struct PlayerReconnectEventPayload {
  1: required string playerSessionID (secret = "omit"),
}

/** The app that the player uses. */
struct DeviceAnalyticsInfo {
  1: required string applicationVersion,
  /** In lower case, such as "android". */
  2: required string deviceOS,
  3: optional string buildNumber,
}

/** Who asked for the match. */
enum ZentideConnectType {
  /** The player. */
  Manual = 0,
  /** The screen of the live event, by itself. */
  Automatic = 1,
}

/** What analytics has to know of the match. */
struct PlayerAnalyticsInfo {
  /** The id under which analytics gathers the player's events of the match. */
  1: required string instanceID,
  /** Only in the live tournament. */
  2: optional ZentideConnectType zentideConnectType,
}

/** The player's device and settings. */
struct ExtraInfo {
  /** Of the device. */
  1: required string model,
  /** In pixels, like the height. */
  2: optional i16 screenWidth,
  3: optional i16 screenHeight,
  4: optional bool vibrationEnabled,
  /** The touchSensitivity of the preferences. */
  5: optional i16 sensitivity,
  6: optional string themeId,
  7: optional bool musicEnabled,
  8: optional bool soundEnabled,
}

/** How smoothly the game runs, measured over 60 frames. Times are in seconds, sizes in bytes. */
struct DiagnosticPayload {
  /** The engine step at the end of the measurement. */
  1: required i32 step,
  /** The mean. */
  2: required double frameTime,
  3: required double frameTimeStddev,
  /** The shortest frame time. */
  4: required double deltaMin,
  /** The longest frame time. */
  5: required double deltaMax,
  6: required i64 usedHeapSize,
  /** The size of the script heap, and how much of it is in use. */
  7: required i64 monoHeapSize,
  8: required i64 monoUsedSize,
  9: required i64 totalAllocatedMemory,
  10: required i64 totalReservedMemory,
  11: required double batteryLevel,
}

// From the game server to the client

/** What the game server has to tell. The client ignores Pong, End, PlayerAssigned, OutOfSync and Ping. */
enum ServerEventType {
  /** Somebody else has joined the lobby. */
  PlayerConnected = 0,
  /** The server has let this player in. */
  PlayerIsConnected = 1,
  LobbyCountdown = 2,
  /** The countdown of the lobby is called off. */
  LobbyReset = 3,
  GameCountdown = 4,
  /** Somebody is out of the match. */
  PlayerLost = 5,
  Pong = 6,
  ScoreUpdate = 7,
  End = 8,
  PlayerAssigned = 9,
  YouLost = 10,
  YouWin = 11,
  OutOfSync = 12,
  /** This player has earned a prize draw of the live event. */
  PrizeDrawAchieved = 13,
  /** The server has taken this player back. */
  PlayerIsReconnected = 14,
  Ping = 15,
  MessagePayloadAck = 16,
  /** This player's result of the battle. */
  VantorSessionResult = 17,
}

/** One message on the link: an event with the payload of its type if there is one, or an error. */
struct ServerMessage {
  /** Means nothing when there is an error. */
  1: required ServerEventType eventType,
  2: optional RealTimeError error,
  3: optional i32 correlativeId,
  4: required config.DateTimeUTC timestamp,
  10: optional PlayerConnectedEventPayload playerConnectedEventPayload,
  11: optional PlayerIsConnectedEventPayload playerIsConnectedEventPayload,
  12: optional LobbyCountdownEventPayload lobbyCountdownEventPayload,
  13: optional LobbyResetEventPayload lobbyResetEventPayload,
  14: optional GameCountdownEventPayload gameCountdownEventPayload,
  15: optional PlayerLostEventPayload playerLostEventPayload,
  17: optional ScoreUpdateEventPayload scoreUpdateEventPayload,
  18: optional PlayerAssignedPayload playerAssignedPayload,
  19: optional VantorSessionResultEventPayload vantorSessionResultPayload,
  20: optional PrizeDrawAchievedPayload prizeDrawAchievedPayload,
  21: optional MessagePayloadAckPayload messagePayloadAckPayload,
  22: optional PlayerIsReconnectedPayload playerIsReconnectedPayload,
}

/** A player of the match. */
struct RealTimePlayer {
  /** The player's gamerId. */
  1: required string playerID,
  10: optional string name,
  /** The player's board; -1 while there is none. */
  11: required i16 battlePosition,
  20: optional i32 skinId,
  /** Id of a configured avatar. */
  21: optional string avatarID,
  30: optional i32 score,
  /** Place on the battle's leaderboard, shown as it stands. */
  31: optional i32 rank,
}

/** Who has joined the lobby. */
struct PlayerConnectedEventPayload {
  1: required RealTimePlayer player,
  /** With this one. */
  2: required i32 currentNumberPlayers,
}

/** Who is out of the match. */
struct PlayerLostEventPayload {
  1: required RealTimePlayer player,
  /** Without this one. */
  2: required i32 currentNumberPlayers,
}

/** The match that this player has got into. */
struct PlayerIsConnectedEventPayload {
  /** The seed of every player's engine. */
  1: required i32 gameSeed,
  2: required i32 maxPlayers,
  3: required i32 currentNumberPlayers,
  /** By slot, this player included. */
  4: required map<i8, RealTimePlayer> playersInGame,
  /** This player's board. */
  5: required i16 boardPosition,
}

/** The lobby is about to close. */
struct LobbyCountdownEventPayload {
  1: required i32 closesInMillis,
}

/** The countdown of the lobby is called off. The client does not read the fields. */
struct LobbyResetEventPayload {
  1: required RealTimePlayer player,
  2: required i32 currentNumberPlayers,
}

/** The game is about to start. */
struct GameCountdownEventPayload {
  /** Until the start. */
  1: required i32 closesInMillis,
  /** By slot. The values in their order are the first leaderboard. */
  2: required map<i8, RealTimePlayer> playersInGame,
}

/** The new leaderboard of the battle. */
struct ScoreUpdateEventPayload {
  /** At most five, this player among them, or the client ignores the update. */
  1: required list<RealTimePlayer> playersInGame,
}

/** The client does not read it. */
struct PlayerAssignedPayload {
  1: required RealTimePlayer realtimePlayer,
}

/** How the battle went for this player. Places count from 0. */
struct VantorSessionResultEventPayload {
  /** Place in this battle. */
  1: required i32 sessionRank,
  /** Points on the leaderboard of the season, and the place that they give. */
  2: required i64 leaderboardPoints,
  3: required i32 leaderboardPosition,
}

/** What the player has earned. */
struct PrizeDrawAchievedPayload {
  /** Id of a configured prize draw. */
  1: required string prizeDrawID,
}

/** The server has every Play event up to this one; the client need not keep them to send them again. */
struct MessagePayloadAckPayload {
  1: required i32 payloadId,
}

/** Where the player comes back to. */
struct PlayerIsReconnectedPayload {
  /** False while the match is still in its lobby. */
  1: required bool isGameStateStarted,
}

/** What is wrong. */
enum RealTimeErrorReason {
  Other = 0,
  /** The client and the server have different engines. */
  EngineHashMismatch = 1,
  MatchAlreadyStarted = 2,
  UserNotConnected = 3,
  CountdownAlreadyStarted = 4,
  MaxPlayersReached = 5,
  UserAlreadyConnected = 6,
  /** The player's seat is gone. */
  UserNotReconnected = 7,
}

/** Why the server refuses the player or ends the link. */
struct RealTimeError {
  1: required RealTimeErrorReason reason,
  2: required string errorDetails,
}

// Results, from the game server to the backend

/** Reports a game that is over. */
struct UpdateGameResultRequest {
  1: required string gameSessionID,
  /** Vantor or Zentide. */
  2: required config.GameMode gameMode,
  /** Only in the live tournament. */
  3: optional string zentideEventID,
  /** The seed of every player's engine. */
  20: required i32 gameSeed,
  21: required config.DateTimeUTC gameStartTime,
  22: required config.DateTimeUTC gameEndTime,
}

/** Whether the backend took the report; the rest explains a refusal. */
struct UpdateGameResultResponse {
  1: required bool success,
  10: optional i32 errorCode,
  11: optional string message,
}

/** Reports how players of a game did. */
struct UpdatePlayerResultRequest {
  1: required string gameSessionID,
  /** Vantor or Zentide. */
  2: required config.GameMode gameMode,
  3: required config.DateTimeUTC gameStartTime,
  /** Fingerprint of the engine that the game ran on. */
  4: required string engineHash,
  5: required list<UpdatePlayerResultPayload> updatePlayerResultPayloads,
}

/** How one player did, in the payload of the game's mode. */
struct UpdatePlayerResultPayload {
  1: required string playerID,
  /** Where the object store has the file on this player's game. */
  2: required string s3FilePath,
  10: optional UpdatePlayerResultVantorPayload updatePlayerResultVantorPayload,
  11: optional UpdatePlayerResultZentidePayload updatePlayerResultZentidePayload,
}

/** A player's battle. */
struct UpdatePlayerResultVantorPayload {
  /** Place in the battle. */
  1: required i32 position,
  2: required i32 score,
  /** The engine step at which the player's game ended. */
  3: optional i32 lastEngineStep,
  4: required profile.DravixStats dravixStats,
}

/** A player's live-tournament game. */
struct UpdatePlayerResultZentidePayload {
  1: required string zentideEventID,
  2: required bool winner = false,
  /** The engine step at which the player's game ended. */
  3: required i32 lastEngineStep,
  /** The last gate that the player reached. */
  4: required i32 lastTrialGate,
  5: required i32 score,
  6: required profile.DravixStats dravixStats,
}

/** Whether the backend took the report; code and message explain a refusal. */
struct UpdatePlayerResultResponse {
  1: required bool success,
  10: optional i32 errorCode,
  11: optional string message,
  /** By player id. */
  20: optional map<string, UpdatePlayerResultLeaderboardInfo> leaderboardInfo,
}

/** Where the game has put the player on the leaderboard. */
struct UpdatePlayerResultLeaderboardInfo {
  1: required i64 leaderboardPoints,
  2: required i32 leaderboardPosition,
}

// A running live-tournament game, from the game server to the backend

/** Reports who has played and who is still in. */
struct ZentidePushStatsRequest {
  1: required string zentideEventID,
  2: required string gameSessionID,
  /** Those still in the game. */
  3: required list<ZentideActivePlayer> currentPlayers,
  /** The ids of all who took part. */
  4: required list<string> totalPlayers,
}

/** A player who is still in the game. */
struct ZentideActivePlayer {
  1: required string playerID,
  2: required i32 score,
}

/** How many are still in and how many have played, as the backend counts them. */
struct ZentidePushStatsResponse {
  1: required i32 currentNumberPlayers,
  2: required i32 totalNumberPlayers,
}

/** Tells which players to notify of which prize draw. */
struct ZentideUpdatePrizeDrawPoolRequest {
  1: required string zentideEventId,
  /** Player ids, by the id of the prize draw. */
  5: required map<string, list<string>> prizeDrawNotifications,
}

/** The update was taken. */
struct ZentideUpdatePrizeDrawPoolResponse {}

/** What the game server is told about a player who gets a seat. */
struct GameliftPlayerData {
  1: required string name,
  2: required bool shouldNotifyPrizeDraw,
  /** Id of a configured avatar. */
  3: required string avatarID,
}

// Analytics events, from the game server to the backend
//
// The payloads use the names of analytics_events.thrift for the same things, and a few of their own:
//   vantorpartstart, partstart  players at the start of the game
//   partremaining               players still in the game
//   vantor_rows, ztrows         rows that the player cleared
//   ztgcrows                    garbage rows that the player cleared
//   gurblocks                   cells of garbage that cannot be removed

/** Adds events of some players. */
struct AddWelkoEventRequest {
  1: required list<PlayerWelkoEvent> playerWelkoEvents,
}

/** The events were taken. */
struct AddWelkoEventResponse {}

/** The events of one player, with what the player's client said when it connected. */
struct PlayerWelkoEvent {
  1: required string playerID,
  2: required list<WelkoEvent> welkoEvents,
  5: required DeviceAnalyticsInfo deviceAnalyticsInfo,
  6: required PlayerAnalyticsInfo playerAnalyticsInfo,
}

/** GameVantor stands for the battle, GameZt for the live tournament, MiniGame for the game after the lobby. */
enum WelkoEventType {
  GameVantorLobbyThreshold = 0,
  GameVantorLobbyDisconnect = 1,
  GameVantorLobbyCancel = 2,
  GameVantorLobbyThresholdCountdown = 3,
  GameVantorLobbyStartCountdown = 4,
  GameVantorLobbyAbort = 5,
  GameVantorMiniGameDisconnect = 6,
  GameVantorLevelUp = 7,
  GameVantorRowClear = 8,
  GameVantorHoldBlock = 9,
  GameVantorBlockout = 10,
  GameVantorQuit = 11,
  GameVantorWinner = 12,
  GameVantorEnd = 13,
  GameVantorEnter = 14,
  GameVantorLobbyConnect = 15,
  GameVantorLobbyDisconnectSilent = 36,
  GameVantorLobbyReconnectSilent = 37,
  GameVantorMiniGameDisconnectSilent = 38,
  GameVantorMiniGameReconnectSilent = 39,
  GameZtWin = 16,
  GameZtLobbyEnter = 17,
  GameZtLobbyAbort = 18,
  GameZtLobbyDisconnect = 19,
  GameZtEnter = 20,
  GameZtTrialPass = 21,
  GameZtTrialFail = 22,
  GameZtRowClear = 23,
  GameZtMiniGameDisc = 24,
  GameZtHoldBlock = 25,
  GameZtQuit = 26,
  GameZtBlockout = 27,
  GameZtMiniCountDownDisc = 28,
  GameZtFrenzy = 29,
  GameZtTrialStart = 30,
  GameZtPrizeUnlock = 31,
  GameZtLobbyDisconnectSilent = 32,
  GameZtLobbyReconnectSilent = 33,
  GameZtMiniGameDisconnectSilent = 34,
  GameZtMiniGameReconnectSilent = 35,
}

/** One event, with the payload of its type if there is one. It may also bring the common payload of its mode. */
struct WelkoEvent {
  1: required WelkoEventType welkoEventType,
  /** How long the game had been on screen. */
  3: required i32 screentime,
  /** Replaced by gameVantorCommonPayload and no longer sent. */
  5: optional i32 vantor_part_remain_deprecated,
  6: required string gameSessionId,
  7: required i64 timestampMillis,
  11: optional GameVantorMiniGameDisconnectPayload gameVantorMiniGameDisconnectPayload,
  12: optional GameVantorLevelUpPayload gameVantorLevelUpPayload,
  13: optional GameVantorRowClearPayload gameVantorRowClearPayload,
  14: optional GameVantorHoldBlockPayload gameVantorHoldBlockPayload,
  15: optional GameVantorBlockoutPayload gameVantorBlockoutPayload,
  16: optional GameVantorQuitPayload gameVantorQuitPayload,
  17: optional GameVantorWinnerPayload gameVantorWinnerPayload,
  18: optional GameVantorEndPayload gameVantorEndPayload,
  19: optional GameVantorEnterPayload gameVantorEnterPayload,
  20: optional GameZtHoldBlockPayload gameZtHoldBlockPayload,
  21: optional GameZtCommonPayload gameZtCommonPayload,
  22: optional GameZtLobbyEnterPayload gameZtLobbyEnterPayload,
  23: optional GameZtRowClearPayload gameZtRowClearPayload,
  24: optional GameZtTrialPassPayload gameZtTrialPassPayload,
  25: optional GameZtTrialFailPayload gameZtTrialFailPayload,
  26: optional GameVantorCommonPayload gameVantorCommonPayload,
  27: optional GameZtFrenzyPayload gameZtFrenzyPayload,
  28: optional GameZtWinPayload gameZtWinPayload,
  29: optional GameZtMiniGameDiscPayload gameZtMiniGameDiscPayload,
  30: optional GameZtBlockoutPayload gameZtBlockoutPayload,
  31: optional GameZtQuitPayload gameZtQuitPayload,
  32: optional GameZtPrizeUnlock gameZtPrizeUnlock,
}

// Analytics events of a battle

/** For any event of a battle. */
struct GameVantorCommonPayload {
  1: required i32 partremaining,
}

/** The player has entered the game. */
struct GameVantorEnterPayload {
  1: required string gridsize,
  2: required i32 blocks,
  3: required i32 vantorpartstart,
}

/** The player has reached a new level. */
struct GameVantorLevelUpPayload {
  1: required i32 hdc,
  2: required string gridsize,
  3: required i32 blocks,
  4: required i32 blockrotates,
  5: required i32 blockmoves,
  6: required i32 moveright,
  7: required i32 moveleft,
  8: required i32 vantorpartstart,
  9: required i32 lvl,
  10: required i32 score,
  11: required i32 clockwise,
  12: required i32 counterclockwise,
}

/** The player has cleared rows. */
struct GameVantorRowClearPayload {
  1: required i32 vantor_rows,
  2: required i32 clockwise,
  3: required i32 counterclockwise,
  4: required i32 lvl,
}

/** The player has put a piece on hold. */
struct GameVantorHoldBlockPayload {
  /** The letter of the piece. */
  1: required string name,
  2: required i32 hdc,
  3: required string gridsize,
  4: required i32 blocks,
  5: required i32 blockrotates,
  6: required i32 blockmoves,
  7: required i32 moveright,
  8: required i32 moveleft,
  9: required i32 vantorpartstart,
  10: required i32 lvl,
  11: required i32 score,
  12: required i32 clockwise,
  13: required i32 counterclockwise,
}

/** The player has lost the connection during the game. */
struct GameVantorMiniGameDisconnectPayload {
  1: required string gridsize,
  2: required i32 blocks,
  3: required i32 blockrotates,
  4: required i32 blockmoves,
  5: required i32 moveright,
  6: required i32 moveleft,
  7: required i32 vantorpartstart,
  8: required i32 lvl,
  9: required i32 score,
  10: required i32 clockwise,
  11: required i32 counterclockwise,
}

/** The player's board has filled up. */
struct GameVantorBlockoutPayload {
  1: required string gridsize,
  2: required i32 blocks,
  3: required i32 blockrotates,
  4: required i32 blockmoves,
  5: required i32 moveright,
  6: required i32 moveleft,
  7: required i32 finalhdc,
  8: required i32 vantorpartstart,
  9: required i32 lvl,
  10: required i32 score,
  11: required i32 clockwise,
  12: required i32 counterclockwise,
}

/** The player has quit. */
struct GameVantorQuitPayload {
  1: required string gridsize,
  2: required i32 blocks,
  3: required i32 blockrotates,
  4: required i32 blockmoves,
  5: required i32 moveright,
  6: required i32 moveleft,
  7: required i32 finalhdc,
  8: required i32 vantorpartstart,
  9: required i32 lvl,
  10: required i32 score,
  11: required i32 clockwise,
  12: required i32 counterclockwise,
}

/** The player has won. */
struct GameVantorWinnerPayload {
  1: required string gridsize,
  2: required i32 blocks,
  3: required i32 hdc,
  4: required i32 blockrotates,
  5: required i32 blockmoves,
  6: required i32 moveright,
  7: required i32 moveleft,
  8: required i32 vantorpartstart,
  9: required i32 lvl,
  10: required i32 score,
  11: required i32 clockwise,
  12: required i32 counterclockwise,
}

/** The game is over. */
struct GameVantorEndPayload {
  1: required i32 finalhdc,
  2: required string gridsize,
  3: required i32 blocks,
  4: required i32 hdc,
  5: required i32 blockrotates,
  6: required i32 blockmoves,
  7: required i32 moveright,
  8: required i32 moveleft,
  9: required i32 vantorpartstart,
  10: required i32 lvl,
  11: required i32 score,
  12: required i32 clockwise,
  13: required i32 counterclockwise,
}

// Analytics events of a live-tournament game

/** For any event of a live-tournament game. */
struct GameZtCommonPayload {
  1: required i32 score,
  2: required i32 fscore,
  3: required i32 zttgrows,
  4: required i32 hdc,
  5: required i32 blockrotates,
  6: required i32 blockmoves,
  7: required i32 moveright,
  8: required i32 moveleft,
  9: required i32 counterclockwise,
  10: required i32 clockwise,
  11: required string gridsize,
  12: required i32 blocks,
  13: required i32 gblocks,
  14: required i32 lvl,
  15: required i32 partstart,
  16: required i32 partremaining,
  17: required i32 trial,
  18: required i32 gurblocks,
}

/** The player has entered the lobby. */
struct GameZtLobbyEnterPayload {
  1: required ZentideConnectType connectType,
  2: required i32 countdownlenght,
}

/** The player has cleared rows. */
struct GameZtRowClearPayload {
  1: required i32 ztrows,
  2: required i32 ztgcrows,
}

/** The player has put a piece on hold. */
struct GameZtHoldBlockPayload {
  /** The letter of the piece. */
  1: required string name,
  2: required i32 ztrows,
  3: required i32 ztgcrows,
}

/** The player has passed a gate. */
struct GameZtTrialPassPayload {
  /** Points made within the gate. */
  1: required i32 tscore,
  /** Time spent in the gate. */
  2: required i32 ttime,
  5: required i32 ztrows,
  6: required i32 ztgcrows,
}

/** The player has missed the goal of a gate. */
struct GameZtTrialFailPayload {
  /** Points made within the gate. */
  1: required i32 tscore,
  /** Time spent in the gate. */
  2: required i32 ttime,
  /** Garbage rows that this costs. */
  4: required i32 ztfgrows,
  5: required i32 ztrows,
  6: required i32 ztgcrows,
  /** Garbage rows that this costs and that cannot be removed. */
  7: required i32 ztfgurrows,
}

/** The player goes on scoring beyond the goal of a gate. */
struct GameZtFrenzyPayload {
  1: required i32 finalscreentime,
  5: required i32 ztrows,
  6: required i32 ztgcrows,
}

/** The player has unlocked a prize draw. */
struct GameZtPrizeUnlock {
  /** Of the prize draw, like the rest. */
  1: required string id,
  2: required string details,
  3: required string name,
}

/** The player has lost the connection during the game. */
struct GameZtMiniGameDiscPayload {
  1: required i32 ztrows,
  2: required i32 ztgcrows,
}

/** The player's board has filled up. */
struct GameZtBlockoutPayload {
  1: required i32 ztrows,
  2: required i32 ztgcrows,
}

/** The player has quit. */
struct GameZtQuitPayload {
  1: required i32 ztrows,
  2: required i32 ztgcrows,
}

/** The player has won. */
struct GameZtWinPayload {
  1: required i32 ztrows,
  2: required i32 ztgcrows,
}
