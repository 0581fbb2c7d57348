// What the client reports to analytics from its start until the player is signed in. Until then nobody knows who plays,
// so these events belong to the launch, not to a player. Each names its category in ec and itself in en.
namespace cpp VEXA.Analytics.Events.Launch (separator = "leading")

/** The client has started. Always the first event. */
struct AppLaunch {
  1: required string ec = "App",
  2: required string en = "Launch",
}

/** The device is new: it had no authentication token yet. */
struct AppFreshInstall {
  1: required string ec = "App",
  2: required string en = "FreshInstall",
}

/** Never sent. */
struct AppAuthSetup {
  1: required string ec = "App",
  2: required string en = "AuthSetup",
}

/** Never sent. */
struct AppAuthRequest {
  1: required string ec = "App",
  2: required string en = "AuthRequest",
}

/** The player is signed in. Always the last event. */
struct AppAuthSuccess {
  1: required string ec = "App",
  2: required string en = "AuthSuccess",
}

// Errors, with the contents that the events of the same names have in analytics_events.thrift

/** Something went wrong in the client. */
struct ERRORClient {
  1: required string ec = "ERROR",
  2: required string en = "Client",
  3: optional string details,
  4: optional string reason,
}

/** A call to the backend has failed. */
struct ERRORNetwork {
  1: required string ec = "ERROR",
  2: required string en = "Network",
  3: optional string details,
  4: optional string reason,
  /** The endpoint of the other event. */
  5: optional string url,
}
