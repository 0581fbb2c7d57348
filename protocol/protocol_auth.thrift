// Signing the device in, and linking the player to accounts of other services.
namespace cpp VEXA.Protocol.Auth (constants = "Protocol_AuthConstants", separator = "leading")

// The path of each call, below the address of the backend. WhoAmiUrl and GooglePlayLinkUrl have no records.
const string WhoAmiUrl = "authenticate/whoami"
const string AuthUrl = "authenticate/auth"
const string GameCenterLinkUrl = "authenticate/link/gamecenter"
const string GooglePlayLinkUrl = "authenticate/link/googleplay"
const string GoogleSignInLinkUrl = "authenticate/link/googlesignin"
const string UnlinkUrl = "authenticate/unlink"
const string LinkedAccountsUrl = "authenticate/linkedaccounts"

// Sign-in

/** Signs the device in. Every call that links or unlinks an account brings one along. */
struct AuthRequest {
  /** The device authentication token, made once for each install. */
  1: required string dat (secret = "omit"),
  /** Always "VEXA". */
  2: required string gameId,
  /** Always "dat". */
  3: required string grantType,
  4: required DeviceInfo deviceInfo,
}

/** The device that signs in. */
struct DeviceInfo {
  /** The model. */
  1: required string device,
  2: required string cpu,
  3: required string gpu,
  /** In megabytes. */
  4: required i32 ram,
}

/** A new session; the reply to signing in, linking and unlinking. */
struct AuthResponse {
  /** The bearer token of the calls that follow. */
  1: required string sessionToken (secret = "omit"),
  2: required string gamerId,
  /** Unix time in milliseconds. */
  3: required i64 expires,
  /** When absent, the client asks for them before it next needs them. */
  10: optional list<LinkedAccount> linkedAccounts,
}

// Linked accounts

/** The services whose accounts can be linked. */
enum LinkedAccountType {
  GameCenter = 1,
  GooglePlay = 2,
  Facebook = 3,
}

/** The player's account at another service. */
struct LinkedAccount {
  1: required LinkedAccountType linkedAccountType,
  /** The account's id at that service. */
  2: required string externalId,
  3: optional string display,
}

/**
 * The first call of a new install whose player has signed in to the game services: signs the device in and links the
 * account.
 */
struct GoogleSignInLinkRequest {
  /** The token that the game services gave at sign-in. */
  1: required string authToken (secret = "omit"),
  /** Always true here. */
  2: required bool force,
  10: required AuthRequest authRequest,
}

/** Links a game-services account to a player who is already signed in. It goes to GoogleSignInLinkUrl too. */
struct GooglePlayLinkRequest {
  /** The token that the game services gave at sign-in. */
  1: required string authToken (secret = "omit"),
  2: required bool force,
  10: required AuthRequest authRequest,
}

/** Links a Game Center account, proved by the data of its identity verification. The client never does. */
struct GameCenterLinkRequest {
  1: required string playerId,
  2: required string bundleId,
  3: required string salt,
  4: required string publicKeyUrl,
  5: required string signature,
  6: required string timestamp,
  7: required bool force,
  10: required AuthRequest authRequest,
}

/** Removes the link to an account. */
struct UnlinkRequest {
  1: required string externalId,
  2: required LinkedAccountType linkedAccountType,
  3: required bool force,
  10: required AuthRequest authRequest,
}

/** Asks for all accounts that are linked to the player. */
struct LinkedAccountsRequest {}

/** The accounts; none when the list is absent. */
struct LinkedAccountsResponse {
  1: optional list<LinkedAccount> linkedAccounts,
}
