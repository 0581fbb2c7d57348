// Fetching leaderboards, those of the battle (Vantor) and those of the live tournament (Zentide).
include "config.thrift"
include "profile.thrift"

namespace cpp VEXA.Protocol.Leaderboard (constants = "Protocol_LeaderboardConstants", separator = "leading")

// The path of each call, below the address of the backend. All are answered with a LeaderboardFetchResponse.
const string LeaderboardFetchDailyUrl = "leaderboard/daily"
const string LeaderboardFetchGamerUrl = "leaderboard/fetchbygamer"
const string LeaderboardFetchPageUrl = "leaderboard/fetchbypage"
const string LeaderboardFetchWinnersUrl = "leaderboard/fetchwinners"

// Requests

/** Fetches a battle leaderboard for the player who asks. The call for the daily board has the same form. */
struct LeaderboardFetchByGamerRequest {
  /** Id of a configured leaderboard. */
  1: required string leaderboardId,
  /** One of the views that the configuration gives the board. */
  2: required config.LeaderboardViewType leaderboardViewType,
}

/** Fetches a further page of a battle leaderboard, in the view of the pages before. */
struct LeaderboardFetchByPageRequest {
  1: required string leaderboardId,
  2: required config.LeaderboardViewType leaderboardViewType,
  /** The prevPageId or nextPageId of a page fetched before. */
  3: required string pageId,
}

/** Which leaderboard to fetch. */
enum LeaderboardRequestType {
  CurrentVantorLeaderboard = 0,
  PreviousVantorLeaderboard = 1,
  GlobalZentideLeaderboard = 2,
  LocalZentideLeaderboard = 3,
  /** The board that leaderboardEventId names. */
  GivenLeaderbordEventId = 4,
}

/** Fetches the top of a live-tournament leaderboard. */
struct LeaderboardFetchWinnersRequest {
  1: required LeaderboardRequestType leaderboardRequestType,
  /** A leaderboard id from the MatchMakerZentideInfo of the match; only with GivenLeaderbordEventId. */
  2: optional string leaderboardEventId,
}

// Reply

/** Whether places can still change. */
enum LeaderboardStatus {
  Open = 1,
  Closed = 2,
}

/** A part of a leaderboard, best player first. */
struct LeaderboardFetchResponse {
  /** Players on the whole board. */
  1: required i32 totalPlayers,
  /** From first place on when winners were asked for, else a page from anywhere on the board. */
  2: required list<LeaderboardPositionInfo> positions,
  3: required LeaderboardStatus leaderboardStatus,
  4: required string leaderboardEventId,
  /** The player who asks, even when outside the positions listed. */
  5: optional LeaderboardPositionInfo requestedPlayerInfo,
  /** A whole number as text, like nextPageId. Absent when there is no such page. */
  6: optional string prevPageId,
  7: optional string nextPageId,
  /** When the board becomes final. */
  15: optional config.DateTimeUTC closeTime,
}

/** One player's place on a leaderboard. */
struct LeaderboardPositionInfo {
  /** 0 is first place. */
  1: required i32 position,
  2: required profile.SocialBasicInfo player,
  3: required i64 score,
  /** The player has won on this board. */
  10: optional bool winner,
  /** The last engine step of the player's live-tournament game. */
  11: optional i32 lastStep,
  /** The last gate reached in that game. */
  12: optional i32 lastTrialGate,
  /** May win prizes; a prize passes over players who may not. */
  15: optional bool eligible = true,
}
