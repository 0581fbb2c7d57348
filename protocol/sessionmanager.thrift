// Behind the game servers: a service that replays games, and the status of the managers that run game sessions.
include "protocol_realtime.thrift"

namespace cpp VEXA.SessionManager (constants = "Protocol_SessionManagerConstants", separator = "leading")

// The first is a path of the backend, the others are paths of a session manager.
const string GameServer_PushStatusURL = "gameSessionManager/status"
const string GameSessionManager_PollStatusURL = "/admin/status"
const string GameSessionManager_PingURL = "/admin/ping"

// Replay service. It plays each client's inputs on an engine of its own, to compare the outcome with the client's.

/** An input of the client. */
struct PlayerAction {
  /** The client's engine step at the input, which belongs after this step and before the next. */
  1: optional i32 step,
  2: optional protocol_realtime.DravixEventType dravixEventType,
}

/** How far the replay of a client's game has come. */
struct EngineState {
  /** How many steps the engine has made. */
  1: optional i32 step,
  2: optional i32 score,
  3: optional i32 gate,
  4: optional bool gameOver,
}

/** The client already has an engine, in the state given. */
exception AlreadyRegisteredClientException {
  1: optional string clientId,
  2: optional EngineState engineState,
}

/** State of a service or of a session manager. */
enum ServiceStatus {
  NotStarted = 0,
  Booting = 1,
  Ready = 2,
  Ping = 3,
  ShuttingDown = 4,
  Error = 5,
}

/** How the replay service is doing. */
struct EngineServiceState {
  1: required ServiceStatus status,
  2: required i32 createdEngines,
  3: required i32 runningEngines,
  4: required i64 lastUpdate,
  /** The clients that have an engine. */
  5: optional list<string> clientIds,
}

service EngineService {
  /** Builds the client's engine from the rule set dravixDataId of a configuration file. */
  void SetupSession(1: string clientId, 2: string configFilename, 3: string dravixDataId, 4: i32 gameSeed)
      throws (1: AlreadyRegisteredClientException E),
  EngineState ApplyMove(1: string clientId, 2: list<PlayerAction> actions),
  EngineState AdvanceToStep(1: string clientId, 2: i32 step),
  EngineState GetEngineState(1: string clientId),
  list<string> GetClientIds(),
  list<EngineState> GetClientStates(),
  EngineServiceState GetStatus(),
}

// Session managers

/** A session manager: a running instance of the game server. */
struct GameSessionManagerState {
  1: required string instanceId,
  2: required ServiceStatus status,
  3: optional string ipv4,
  /** For the admin paths. */
  4: optional i32 httpPort,
  /** For the players' links. */
  5: optional i32 tcpPort,
  6: required i32 connectedPlayers,
  /** The replay service of this manager. */
  7: optional EngineServiceState engineServiceState,
}

/** A manager tells the backend its state. */
struct GameServer_PushStatusRequest {
  1: optional GameSessionManagerState gameSessionManagerState,
}

/** Whether the backend took it. */
struct GameServer_PushStatusResponse {
  1: required bool success,
}

/** How much to tell: a full answer has the clientIds, one with the engine service the engineServiceState. */
enum PollType {
  Basic = 0,
  Full = 1,
  BasicWithEngineService = 2,
  FullWithEngineService = 3,
}

/** Asks a manager for its state. */
struct GameSessionManager_PollStatusRequest {
  1: required PollType pollType,
}

/** The manager's answer. */
struct GameSessionManager_PollStatusResponse {
  1: required bool success,
  2: required GameSessionManagerState gameSessionManagerState,
  /** The clients of the manager. */
  3: optional list<string> clientIds,
}
