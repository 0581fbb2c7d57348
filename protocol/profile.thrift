// What the backend keeps of a player. Vantor is the battle, Zentide the live tournament.
include "config.thrift"

namespace cpp VEXA.Profile (constants = "ProfileConstants", separator = "leading")

const string EmptyString = "empty"
const string SystemGamerId = "system"

/**
 * Everything about one player. It comes with every reply of the backend: a part that is present replaces the one that
 * the client holds, an absent part changes nothing.
 */
struct Player {
  10: optional BasicInfo basicInfo,
  15: optional PlayerPreferences playerPreferences,
  16: optional AnalyticsInfo analyticsInfo,
  240: optional GdprPreferences gdprPreferences,
  /** All messages, in the order in which the inbox lists them. */
  21: optional list<InboxMessage> inboxMessages,
  /** The client keeps neither these nor boosters, inboxCampaignClaims and leaderboards. */
  30: optional map<string, CurrencyInfo> currencies,
  31: optional map<string, BoosterInfo> boosters,
  32: optional map<string, InboxCampaignClaimInfo> inboxCampaignClaims,
  /** Ids of the A/B test buckets that the player is in; each may override settings of the configuration. */
  110: optional set<string> testBuckets,
  150: optional map<string, Leaderboard> leaderboards,
  160: optional RateUs rateUsConfig,
  /** Opaque to the client, which returns them with every poll. */
  180: optional map<string, string> pollTags,
  170: optional Location location,
  171: optional ZentideInfo zentideInfo,
} (local = "bool FtueFinished = false")

// Identity, settings and whereabouts

/** What the player is barred from. */
enum BanState {
  NonBanned = 0,
  /** Nothing; may even enter live events without being eligible. */
  Blacklisted = 1,
  /** Battles and live events. */
  Banned = 2,
}

/** Who the player is. */
struct BasicInfo {
  1: required string gamerId,
  /** A single space until the player has chosen a name. */
  2: required string name,
  3: required config.DateTimeUTC lastActivity,
  /** Revision of the whole profile. Requests tell the backend which one the client holds. */
  4: required i64 revision,
  6: required i64 schemaVersion,
  7: optional config.DateTimeUTC created,
  10: required BanState banState,
  /** Shown beside the player's avatar as it stands. */
  11: required string cityId,
}

/** The player's settings. Changes go to the backend as a whole record. */
struct PlayerPreferences {
  1: required bool enabledMusic,
  2: required bool enabledSound,
  3: required bool enabledHaptics,
  4: required bool enabledNotifications,
  /** Id of a configured theme. */
  5: required string selectedTheme,
  /** As text it is the variantID of a configured GestureControlTemplate. */
  6: required i16 touchSensitivity,
  /** Notifications of the live tournament. */
  7: required bool enabledZTNotifications,
  /** Id of a configured avatar. */
  8: required string selectedAvatar,
}

/** The player's privacy choices. */
struct GdprPreferences {
  1: required bool disableSharingPersonalInfoToThirdParties,
  2: required bool disablePersonalizedAds,
}

/** How the backend has located the player. */
enum LocationType {
  /** By the network address. */
  IP = 0,
  /** By the position that the device reported. */
  GPS = 1,
}

/** Where the player is. The names are texts for display. */
struct Location {
  3: required string country,
  4: required string state,
  5: required string city,
  6: required string locId,
  7: required LocationType locationType,
}

/** The player's region in the live tournament, and whether it allows prizes. */
struct ZentideInfo {
  /** Id of a configured region; the player sees the live events of this region only. */
  1: required string regionId,
  /** The region's name for display. */
  2: required string regionLabel,
  /** May win prizes. Players who may not cannot enter live events either, unless they are blacklisted. */
  3: required bool eligible,
  /** For analytics only, as is the next field. */
  4: required bool iosEligible,
  5: required bool androidEligible,
  /** Id of the configured RegionDefinition that put the player into the region. */
  6: required string regionDefinitionId,
}

/** Whether to ask for a rating: only when showRateUs is true and the player has neither rated nor refused for good. */
struct RateUs {
  1: required bool hasRated,
  2: required bool hasPressedDontAskAgain,
  /** Counters of the backend. */
  3: required map<string, i32> rateUsChecks,
  4: required bool showRateUs,
}

// Inbox

/** A message to the player. Its texts fill the templates that its display names. */
struct InboxMessage {
  1: required string inboxMessageId,
  /** When it was sent. Without it the message shows no age. */
  2: optional config.DateTimeUTC timestamp,
  3: required string title,
  4: required string body,
  /** Without effect: the inbox keeps the order of the profile. */
  5: required i32 priority,
  /** Shown in the list of messages, unless empty. */
  6: optional string previewBody,
  /** While unread, it makes the read-all button available. */
  7: required bool bulkReadable,
  8: required bool unread,
  /** Id of a configured InboxDisplay. */
  9: required string inboxDisplayId,
  /** Reported when the player claims the message's prize. */
  10: required string analyticsId,
  11: optional string bodyHeader,
  /** The prize as text. */
  20: optional string prizeDisplay,
  /** Id of a configured live event. */
  21: optional string zentideEventId,
  /** Id of a configured prize draw. */
  22: optional string prizeDrawId,
  23: optional config.DateTimeUTC zentideGameStartTime,
  /** The one run of the live event that the message is about. */
  24: optional string zentideInstanceId,
  /** The player has sent the form that claims the prize. */
  25: optional bool formCompleted,
}

/** How far the player has claimed an inbox campaign. */
struct InboxCampaignClaimInfo {
  1: required string inboxCampaignId,
  2: required i32 claimIndex,
  3: required config.DateTimeUTC claimTime,
  4: required config.DateTimeUTC beginTime,
  5: optional i32 nextClaimIndex,
  6: optional config.DateTimeUTC nextClaimTime,
}

// Statistics

/** The player's past as analytics needs it. Some counts have milestones, which are reported when reached. */
struct AnalyticsInfo {
  1: optional string previousSoloGameId,
  2: optional i32 previousSoloGameLevel,
  3: optional i32 previousSoloGameScore,
  4: optional string previousVantorGameId,
  5: optional i32 previousVantorGameLevel,
  6: optional i32 previousVantorGameScore,
  7: optional i32 vantorGameCount,
  8: optional i32 soloGameCount,
  9: optional i32 zentideGameCount,
  /** At least once so far, like the next two. Reported when they turn true. */
  15: optional bool hasChangedTheme = false,
  16: optional bool hasSeenLeaderboard = false,
  /** Another battle after a battle. */
  17: optional bool hasPlayedAgain = false,
}

/** How often each kind of clear happened in a game. */
struct DravixStats {
  /** Four lines at once. */
  1: required i32 dravixes,
  2: required i32 threeLineClears,
  3: required i32 twoLineClears,
  4: required i32 singleLineClears,
  5: required i32 miniTSpins,
  6: required i32 tSpins,
  7: required i32 tSpinsDouble,
  8: required i32 tSpinsTriple,
}

/** The player's standing in a leaderboard; the board itself is a config.Leaderboard. */
struct Leaderboard {
  1: required string leaderboardId,
  10: required i32 totalPlayers,
  11: required i32 yourPlacement,
  14: required bool finished,
  16: required i64 yourScore,
  20: optional ZentideStatsField zentStats,
}

/** The player's live-tournament game behind a place in a leaderboard. */
struct ZentideStatsField {
  1: required string locationName,
  /** How many gates the game had. */
  2: required i32 gatesAmount,
  /** The last gate that the player reached. */
  3: required i32 finalGate,
  4: required i64 score,
  5: required i32 position,
  /** Position among the players of the same location. */
  6: required i32 locationPosition,
  7: required DravixStats dravixStats,
  8: required string gameType,
}

/** A player's whole past. No message carries it. */
struct PlayerStats {
  1: required History history,
}

/** Counters over all games of a player. */
struct History {
  /** Days on which the player was active. */
  1: required i32 activeDays,
  2: required i32 soloPlaysCount,
  3: required i32 vantorPlaysCount,
  4: required i32 zentidePlaysCount,
  5: required i32 zentideWinsCount,
  6: required i32 zentideTopWinsCount,
  7: required config.DateTimeUTC zentideFirstWinDate,
}

// Possessions

/** What the player has of a configured currency. */
struct CurrencyInfo {
  1: required string currencyId,
  10: optional config.DateTimeUTC lastRechargeTime,
  11: required i64 amount,
}

/** What the player has of a configured booster. */
struct BoosterInfo {
  1: required string boosterId,
  10: required i64 amount,
}

// Other players

/** A player as leaderboards show them to everybody. */
struct SocialBasicInfo {
  1: required string gamerId,
  2: required string name,
  3: required config.DateTimeUTC lastActivity,
  /** Id of a configured avatar. */
  5: required string avatarID,
  6: required string cityName,
}
