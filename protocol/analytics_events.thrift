// The events that the client reports to analytics. Vantor is the battle, Zt the live tournament.
//
// Every event names its category in ec and itself in en. These names mean the same wherever they occur:
//   lvl, score         level and score at this moment
//   gridsize           columns, rows and hidden rows of the board, as in "10x40-20"
//   blocks             locked cells on the board; in the live tournament without the garbage
//   gblocks            cells of removable garbage on the board
//   solo_rows          rows cleared so far
//   hdc, finalhdc      hard drops so far, and in the whole game
//   blockrotates       rotations: clockwise and counterclockwise together
//   blockmoves         sideways moves: moveleft and moveright together
//   trial              number of the current gate
//   fscore             points made beyond the goals of the gates
//   zttgrows           garbage rows added as penalties
//   screentime_c       seconds played so far
//   finalscreentime    seconds played in the whole game, or seconds that a view was open
//   rseasonid          the battle season that is on, "" when there is none
//   rstartts           when its main phase starts, in Unix seconds; 0 without a season
//   rexpirationts      when its main phase ends, likewise
namespace cpp VEXA.Analytics.Events (separator = "leading")

// Views. Each has a name; the details of an overlay, a popup or an alert name the screen behind it, if any.

/** A screen has opened. */
struct APPScreenView {
  1: required string ec = "APP",
  2: required string en = "ScreenView",
  3: optional string name,
  /** Always "". */
  4: optional string details,
}

/** A screen has closed. */
struct APPScreenViewLeave {
  1: required string ec = "APP",
  2: required string en = "ScreenViewLeave",
  3: optional string name,
  4: optional double finalscreentime,
}

/** An overlay has opened. */
struct APPOverlayView {
  1: required string ec = "APP",
  2: required string en = "OverlayView",
  3: optional string name,
  4: optional string details,
}

/** An overlay has closed. */
struct APPOverlayViewLeave {
  1: required string ec = "APP",
  2: required string en = "OverlayViewLeave",
  3: optional string name,
  4: optional string details,
  5: optional double finalscreentime,
}

/** A popup has opened. */
struct APPPopupView {
  1: required string ec = "APP",
  2: required string en = "PopupView",
  3: optional string name,
  4: optional string details,
}

/** A popup has closed. */
struct APPPopupViewLeave {
  1: required string ec = "APP",
  2: required string en = "PopupViewLeave",
  3: optional string name,
  4: optional string details,
  5: optional double finalscreentime,
}

/** An alert has opened. */
struct APPAlertView {
  1: required string ec = "APP",
  2: required string en = "AlertView",
  3: optional string name,
  4: optional string details,
}

/** An alert has closed. */
struct APPAlertViewLeave {
  1: required string ec = "APP",
  2: required string en = "AlertViewLeave",
  3: optional string name,
  4: optional string details,
  5: optional double finalscreentime,
}

/** The player has seen a leaderboard or a video of the home screen. */
struct APPContentView {
  1: required string ec = "APP",
  2: required string en = "ContentView",
  /** "Zentide" or "Vantor" for a leaderboard, the name of the file for a video. */
  3: optional string id,
  /** "Leaderboard" or "HomeVideo". */
  4: optional string name,
  /** Who started it: "Manual" for the player, "Automatic" for the client. */
  5: optional string details,
  /** Never set. */
  6: optional double finalscreentime,
  /** For a leaderboard: "Region", "Local" or "None". */
  7: optional string type,
}

// The app

/** The player has left the app. */
struct APPBackground {
  1: required string ec = "APP",
  2: required string en = "Background",
  /** The last view that opened. */
  3: optional string details,
}

/** The player is back in the app. */
struct APPForeground {
  1: required string ec = "APP",
  2: required string en = "Foreground",
  /** The last view that opened. */
  3: optional string details,
}

/** The player has pressed a share button. */
struct APPShare {
  1: required string ec = "APP",
  2: required string en = "Share",
  /** Where the button is: "Lobby", "Inbox" or "HomeScreen". */
  3: optional string details,
  /** The inbox message that the button belongs to. */
  4: optional string id,
}

/** The player has switched automatic downloads on. */
struct APPAutoUpdateOn {
  1: required string ec = "APP",
  2: required string en = "AutoUpdateOn",
  /** The controller of the view with the switch. */
  3: optional string details,
}

/** The player has switched automatic downloads off. */
struct APPAutoUpdateOff {
  1: required string ec = "APP",
  2: required string en = "AutoUpdateOff",
  /** The controller of the view with the switch. */
  3: optional string details,
}

/** The player has agreed to a download. */
struct APPUpdateAccept {
  1: required string ec = "APP",
  2: required string en = "UpdateAccept",
  /** What asked for the download. */
  3: optional string details,
}

/** The player has declined a download. */
struct APPUpdateDecline {
  1: required string ec = "APP",
  2: required string en = "UpdateDecline",
  /** What asked for the download. */
  3: optional string details,
}

// Notifications

/** The player has asked for notifications on the onboarding screen. */
struct APPOnBoardingGetNotified {
  1: required string ec = "APP",
  2: required string en = "OnBoardingGetNotified",
}

/** The player has closed the onboarding screen. */
struct APPOnBoardingClose {
  1: required string ec = "APP",
  2: required string en = "OnBoardingClose",
}

/** The player wants notifications of the live tournament. */
struct APPAskNotificationGetNotified {
  1: required string ec = "APP",
  2: required string en = "AskNotificationGetNotified",
}

/** The player wants to decide later on notifications of the live tournament. */
struct APPAskNotificationDecideLater {
  1: required string ec = "APP",
  2: required string en = "AskNotificationDecideLater",
}

/** The player has allowed notifications on iOS. Never sent. */
struct APPIosNotificationPermissionGranted {
  1: required string ec = "APP",
  2: required string en = "IosNotificationPermissionGranted",
}

/** The player has refused notifications on iOS. Never sent. */
struct APPIosNotificationPermissionDenied {
  1: required string ec = "APP",
  2: required string en = "IosNotificationPermissionDenied",
}

/** The player has accepted the offer to turn notifications on. */
struct APPTurnOnNotificationEnable {
  1: required string ec = "APP",
  2: required string en = "TurnOnNotificationEnable",
}

/** The offer to turn notifications on has led the player to the settings of the system. */
struct APPTurnOnNotificationGotoSettings {
  1: required string ec = "APP",
  2: required string en = "TurnOnNotificationGotoSettings",
}

/** The player is back from the settings of the system. */
struct APPTurnOnNotificationReturnFromSettings {
  1: required string ec = "APP",
  2: required string en = "TurnOnNotificationReturnFromSettings",
}

/** The player has closed the offer to turn notifications on. */
struct APPTurnOnNotificationClose {
  1: required string ec = "APP",
  2: required string en = "TurnOnNotificationClose",
}

/** The system lets the game show notifications. */
struct APPSystemNotificationsOn {
  1: required string ec = "APP",
  2: required string en = "SystemNotificationsOn",
}

/** The system keeps the game from showing notifications. */
struct APPSystemNotificationsOff {
  1: required string ec = "APP",
  2: required string en = "SystemNotificationsOff",
}

// Errors

/** Something went wrong in the client. */
struct ERRORClient {
  1: required string ec = "ERROR",
  2: required string en = "Client",
  /** The stack trace, or what the failed web request said. */
  3: optional string details,
  /** The message. */
  4: optional string reason,
}

/** A call to the backend has failed. */
struct ERRORNetwork {
  1: required string ec = "ERROR",
  2: required string en = "Network",
  /** The errorDetails of the error. */
  3: optional string details,
  /** The name of its ErrorReason. */
  4: optional string reason,
  /** The whole URL. */
  5: optional string endpoint,
}

// The home screen and the inbox

/** The player has muted the video of the home screen. */
struct PLAYERHomeVideoMute {
  1: required string ec = "PLAYER",
  2: required string en = "HomeVideoMute",
}

/** The player has turned the sound of the video on again. */
struct PLAYERHomeVideoUnMute {
  1: required string ec = "PLAYER",
  2: required string en = "HomeVideoUnMute",
}

/** The player has opened the details of a live event before its start. */
struct PLAYERZtInfo {
  1: required string ec = "PLAYER",
  2: required string en = "ZtInfo",
  /** When the preview ends, in Unix seconds as text. */
  3: optional string details,
}

/** The player has opened the choice of themes. */
struct PLAYERThemeOptions {
  1: required string ec = "PLAYER",
  2: required string en = "ThemeOptions",
}

/** The player has picked a theme to look at. */
struct PLAYERThemeReview {
  1: required string ec = "PLAYER",
  2: required string en = "ThemeReview",
  /** The name that the player sees. */
  3: optional string name,
}

/** The player has decided against the theme. */
struct PLAYERThemeCancel {
  1: required string ec = "PLAYER",
  2: required string en = "ThemeCancel",
  /** The name that the player sees. */
  3: optional string name,
}

/** The player has sent the form that claims the prize of an inbox message. */
struct INBOXPrizeClaimInfo {
  1: required string ec = "INBOX",
  2: required string en = "PrizeClaimInfo",
  /** The analyticsId of the message. */
  3: optional string id,
  /** Never set, like ztid: the event line carries both anyway. */
  4: optional string iid,
  /** The objective of the prize draw, as the player sees it. */
  5: optional string name,
  /** Always "individual". */
  6: optional string itmtyp,
  7: optional string ztid,
}

// Season

/** Another battle season is on, or the configuration has changed. */
struct GAMEEventChange {
  1: required string ec = "GAME",
  2: required string en = "EventChange",
  3: optional string rseasonid,
  4: optional i64 rstartts,
  5: optional i64 rexpirationts,
  /** Always 0. */
  6: optional i64 rpoints,
}

// Solo game, in the order of play

/** The game is set up and counts down to its start. */
struct GAMESoloCountDown {
  1: required string ec = "GAME",
  2: required string en = "SoloCountDown",
}

/** Tells the season in which the game is played. */
struct GAMESoloStart {
  1: required string ec = "GAME",
  2: required string en = "SoloStart",
  3: optional string rseasonid,
  4: optional i64 rstartts,
  5: optional i64 rexpirationts,
}

/** The game has started. */
struct GAMESoloEnter {
  1: required string ec = "GAME",
  2: required string en = "SoloEnter",
  3: optional string gridsize,
  4: optional i64 blocks,
  5: optional i64 lvl,
  /** Always 0. */
  6: optional i64 score,
  /** Never set. */
  7: optional i64 solo_rows,
}

/** A level has begun, the first one included. */
struct GAMESoloLevelUp {
  1: required string ec = "GAME",
  2: required string en = "SoloLevelUp",
  3: optional i64 hdc,
  4: optional double screentime_c,
  5: optional i64 lvl,
  6: optional i64 score,
  7: optional string gridsize,
  8: optional i64 blocks,
  /** Without the rows that led to this level. */
  9: optional i64 solo_rows,
  10: optional i64 blockrotates,
  11: optional i64 blockmoves,
  12: optional i64 moveright,
  13: optional i64 moveleft,
  14: optional i64 clockwise,
  15: optional i64 counterclockwise,
}

/** The player has cleared rows. */
struct GAMESoloRowClear {
  1: required string ec = "GAME",
  2: required string en = "SoloRowClear",
  /** Only the rows of this clear. */
  3: optional i64 solo_rows,
  4: optional i64 hdc,
  5: optional double screentime_c,
  6: optional i64 lvl,
  7: optional i64 score,
  8: optional string gridsize,
  9: optional i64 blocks,
  10: optional i64 blockrotates,
  11: optional i64 blockmoves,
  12: optional i64 moveright,
  13: optional i64 moveleft,
  14: optional i64 clockwise,
  15: optional i64 counterclockwise,
}

/** The player has put a piece on hold. */
struct GAMESoloHoldBlock {
  1: required string ec = "GAME",
  2: required string en = "SoloHoldBlock",
  /** The letter of the piece. */
  3: optional string name,
  4: optional i64 hdc,
  5: optional double screentime_c,
  6: optional i64 lvl,
  7: optional i64 score,
  8: optional string gridsize,
  9: optional i64 blocks,
  10: optional i64 blockrotates,
  11: optional i64 blockmoves,
  12: optional i64 moveright,
  13: optional i64 moveleft,
  14: optional i64 clockwise,
  15: optional i64 counterclockwise,
  16: optional i64 solo_rows,
}

/** The game is paused. */
struct GAMESoloPause {
  1: required string ec = "GAME",
  2: required string en = "SoloPause",
  3: optional double screentime_c,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 hdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
  15: optional i64 solo_rows,
}

/** The game goes on. */
struct GAMESoloContinue {
  1: required string ec = "GAME",
  2: required string en = "SoloContinue",
  /** The length of the pause. */
  3: optional double screentime_c,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 hdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
  15: optional i64 solo_rows,
}

/** The player has quit during a pause. */
struct GAMESoloQuit {
  1: required string ec = "GAME",
  2: required string en = "SoloQuit",
  3: optional double finalscreentime,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 finalhdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
  15: optional i64 solo_rows,
}

/** The board has filled up. */
struct GAMESoloBlockout {
  1: required string ec = "GAME",
  2: required string en = "SoloBlockout",
  3: optional double finalscreentime,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 finalhdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
  15: optional i64 solo_rows,
}

/** The player leaves the game, after quitting or after a blockout. */
struct GAMESoloEnd {
  1: required string ec = "GAME",
  2: required string en = "SoloEnd",
  3: optional double finalscreentime,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 finalhdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
}

/** The player wants another game; the counts are those of the last one. */
struct GAMESoloPlayAgain {
  1: required string ec = "GAME",
  2: required string en = "SoloPlayAgain",
  3: optional double finalscreentime,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 finalhdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
}

// Battle

/** The player has chosen a battle. Only the fields of the season are ever set. */
struct GAMEVantorStart {
  1: required string ec = "GAME",
  2: required string en = "VantorStart",
  3: optional string gridsize,
  4: optional i64 blocks,
  5: optional double screentime_c,
  6: optional i64 vantorpartstart,
  7: optional string rseasonid,
  8: optional i64 rstartts,
  9: optional i64 rexpirationts,
}

/** Matchmaking has failed. */
struct GAMEVantorPreLobbyPopupError {
  1: required string ec = "GAME",
  2: required string en = "VantorPreLobbyPopupError",
  /** The name of the error. */
  3: optional string details,
}

/** The connection was lost in the lobby. */
struct GAMEVantorLobbyPopupError {
  1: required string ec = "GAME",
  2: required string en = "VantorLobbyPopupError",
  /** What the link said, or else the name of the reason. */
  3: optional string details,
}

/** The connection was lost during the game. */
struct GAMEVantorMiniGamePopupError {
  1: required string ec = "GAME",
  2: required string en = "VantorMiniGamePopupError",
  /** What the link said, or else the name of the reason. */
  3: optional string details,
}

/** The player wants another battle; the counts are those of the last one. */
struct GAMEVantorPlayAgain {
  1: required string ec = "GAME",
  2: required string en = "VantorPlayAgain",
  3: optional double finalscreentime,
  4: optional i64 lvl,
  5: optional i64 score,
  6: optional string gridsize,
  7: optional i64 blocks,
  8: optional i64 finalhdc,
  9: optional i64 blockrotates,
  10: optional i64 blockmoves,
  11: optional i64 moveright,
  12: optional i64 moveleft,
  13: optional i64 clockwise,
  14: optional i64 counterclockwise,
}

// Live tournament

/** The player has accepted the terms. */
struct GAMEZtAcceptTerms {
  1: required string ec = "GAME",
  2: required string en = "ZtAcceptTerms",
}

/** The player has declined the terms. */
struct GAMEZtDeclineTerms {
  1: required string ec = "GAME",
  2: required string en = "ZtDeclineTerms",
}

/** Matchmaking has failed. */
struct GAMEZtPreLobbyPopupError {
  1: required string ec = "GAME",
  2: required string en = "ZtPreLobbyPopupError",
  /** The name of the error. */
  3: optional string details,
}

/** The connection was lost in the lobby. */
struct GAMEZtLobbyPopupError {
  1: required string ec = "GAME",
  2: required string en = "ZtLobbyPopupError",
  /** What the link said, or else the name of the reason. */
  3: optional string details,
}

/** The connection was lost during the game. */
struct GAMEZtMiniGamePopupError {
  1: required string ec = "GAME",
  2: required string en = "ZtMiniGamePopupError",
  /** What the link said, or else the name of the reason. */
  3: optional string details,
}

/** The game has started. */
struct GAMEZtStart {
  1: required string ec = "GAME",
  2: required string en = "ZtStart",
  3: optional string rseasonid,
  4: optional i64 rstartts,
  5: optional i64 rexpirationts,
}

/** The player has opened the pause menu. The game goes on behind it. */
struct GAMEZtPause {
  1: required string ec = "GAME",
  2: required string en = "ZtPause",
  /** Players at the start of the game. */
  3: optional i64 ztpartstart,
  /** Players still in the game. */
  4: optional i64 ztpartremain,
  5: optional i64 score,
  6: optional i64 fscore,
  7: optional i64 zttgrows,
  8: optional double screentime_c,
  9: optional i64 hdc,
  10: optional i64 blockrotates,
  11: optional i64 blockmoves,
  12: optional i64 moveright,
  13: optional i64 moveleft,
  14: optional i64 counterclockwise,
  15: optional i64 clockwise,
  16: optional string gridsize,
  17: optional i64 blocks,
  18: optional i64 gblocks,
  19: optional i64 lvl,
  20: optional i64 trial,
}
