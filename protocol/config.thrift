// The configuration: all that can be changed about the game without releasing a new version of it. Vantor is the battle
// of many players, Zentide the live tournament. What is called reserved has no effect.
namespace cpp VEXA.Config (constants = "ConfigConstants")

const i32 SchemaVersion = 1
const i32 SchemaVersionMinCompatible = 1
/** Value of InboxCampaign.totalClaims for a campaign without a limit. */
const i32 InboxCampaignTotalClaimsInfinite = -1

/** The whole configuration. Its maps are keyed by the ids of their entries and keep the order of the entries. */
struct Data {
  /** A test bucket may replace them for the players in it. */
  1: required Settings settings,

  /** Needed as soon as there are bundles to download. */
  10: optional BundlePaths bundlePaths,
  /** Reserved. */
  11: optional map<string, PlatformBundle> iosBundles,
  /** The bundles that the game loads, whatever system it runs on. */
  12: optional map<string, PlatformBundle> androidBundles,
  /** Reserved. */
  20: optional map<string, PlatformBundle> webglBundles,
  13: required map<string, Bundle> bundles,
  14: required map<string, Asset> assets,
  /** Reserved. */
  17: required map<string, MusicAsset> musicAssets,
  /** Reserved. */
  18: required map<string, SoundAsset> soundAssets,
  19: required map<AssetType, AssetTypeToCache> assetTypesToCache,
  49: required map<string, AssetCache> assetCaches,

  50: required LegalSettings legalSettings,
  51: required PollSettings pollSettings,
  /** Reserved. */
  52: required ReplaySettings replaySettings,
  53: required DebugSettings debugSettings,

  60: required map<string, DravixData> dravixDatas,
  61: required map<string, ScoreData> scoreDatas,
  62: required map<string, TetrominoData> tetrominoDatas,
  63: required map<string, TrialsData> trialsDatas,
  64: required map<string, TrialGateData> trialGateDatas,

  122: required map<string, InboxDisplay> inboxDisplays,
  210: required map<string, TestBucket> testBuckets,
  /** Reserved. */
  292: required map<string, DownloadableScene> downloadableScenes,
  320: required map<string, Leaderboard> leaderboards,

  /** A template is a list of symbols. When a symbol occurs twice, the later entry counts. */
  330: required map<string, list<TemplateReplacement>> templates,
  378: required map<string, TemplatePrefab> templatePrefabs,

  /** Translations into the player's language. Without them every text shows its own value. */
  382: optional LocalizationData localizationData,
  /** Reserved. */
  385: optional list<string> languagesAvailable,
  /** The texts that the code asks for by id. A missing one shows its id. */
  386: required map<string, LocalizedLabel> labels,

  430: required ShareSheetSettings shareSheetSettings,
  431: required map<string, ShareText> shareText,

  /** By the name of a touch control: one template for each touch sensitivity that players can choose. */
  600: required map<string, list<GestureControlTemplate>> gestureControlTemplates,
  610: required PlayerGridSettings playerGridSettings,

  /** Reserved. */
  620: required list<MainMenuVideos> mainMenuVideos,
  /** Reserved. */
  621: required list<MainMenuVideos> firstTimeSessionVideos,
  630: required list<LeaderboardPrizes> leaderboardPrizes,

  640: required map<string, Theme> themes,
  /** Never empty: the first one stands in for an unknown id. */
  641: required map<string, Avatar> avatars,
  /** New players belong to one of these. */
  645: required map<string, City> cities,
  /** The first one is the reaction that the player can send. */
  647: required map<string, Emoticon> emoticons,

  /** The current tournament is the first one of the player's region whose event is under way. */
  660: optional map<string, ZentideEvent> zentideEvents,
  /** The current season is the first one whose event is in its Main phase. */
  661: optional map<string, VantorSeason> vantorSeasons,
  665: required map<string, Event> events,
  666: required ZentideGameSettings zentideGameSettings,
  680: required list<ZentideNotification> zentideNotifications,
  690: required ZentLobbySettings zentLobbySettings,

  710: required map<string, Region> regions,
  /** Reserved. */
  711: required list<RegionDefinition> regionDefinitions,
  712: required RegionSettings regionSettings,
  720: required map<string, PrizeDrawSet> prizeDrawSets,
  721: required map<string, PrizeDraw> prizeDraws,
  730: required LocationSettings locationSettings,

  /** Reserved. */
  740: optional map<string, Gate> gates,
  /** Reserved. */
  760: required map<string, InboxCampaign> inboxCampaigns,
  /** Reserved. */
  763: required map<string, Booster> boosters,
  764: required map<string, Currency> currencies,

  801: required DateTimeSettings dateTimeSettings,
  802: required map<string, WeekdayNames> weekdayNames,
  803: required map<string, MonthNames> monthNames,

  /** Reserved. */
  900: required ContentDownloadSettings iOSDownloadSettings,
  /** In use on every system. */
  901: required ContentDownloadSettings androidDownloadSettings,
}

// Game rules

/** Marathon is the endless game for one player. The engine has the same modes, numbered from 0. */
enum GameMode {
  Marathon = 1,
  Vantor = 2,
  Zentide = 3,
  Replay = 4,
}

/** What raises the level. The engine has the same modes, numbered from 0. */
enum LevelMode {
  StepsPerLevel = 1,
  LinesPerLevel = 2,
}

/** The rules of a game. The server replays games by them, so every value counts exactly. */
struct DravixData {
  1: required string dravixDataID,
  2: required GameMode gameMode,
  /** Engine steps per second. */
  5: required i32 stepGranulation,
  /** Column in which the pivot of a new piece appears. */
  6: required i16 startPositionX,
  /** Row in which the pivot of a new piece appears, counted from 0 at the bottom. */
  7: required i16 startPositionY,
  8: optional double themeStartDurationDeprecated,
  /** Engine steps that a landed piece waits before it locks. */
  9: required i32 lockSteps,
  /** Engine steps between a lock and the next piece. */
  10: required i32 nextTetrominoSteps,
  /** The level rises no further than this. */
  11: required i32 maxLevel,
  /** Ids in tetrominoDatas, exactly one for each of the letters I, O, S, Z, L, J and T. */
  20: required list<string> tetrominoSet,
  21: required string scoreDataID,
  /** Gravity sub-steps for a fall by one row, at each level from the first; at least 1. The last entry repeats. */
  28: required list<i32> fallSpeedPerLevel,
  /** Gravity sub-steps in one engine step. */
  33: required i8 normalSpeedFactor,
  /** Gravity sub-steps in one engine step during soft drop. */
  34: required i8 softDropSpeedFactor,
  /** Never leave it out: a game without gates names a set that has none. */
  35: optional string trialsDataID,
  /** Engine steps from the switch to battle mode until the board is cleared; 0 or less: there is no such switch. */
  36: required i16 goVantorTransitionSteps,
  30: required LevelMode levelMode,
  /** Needed for LevelMode.StepsPerLevel: engine steps to play at each level from the first; the last entry repeats. */
  31: optional list<i32> stepsPerLevel,
  /** Needed for LevelMode.LinesPerLevel: lines to clear at each level from the first; the last entry repeats. */
  32: optional list<i32> linesPerLevel,
}

/** A piece. Its points are offsets from the pivot while it faces north, y upwards, in flat lists of x, y, x, y ... */
struct TetrominoData {
  1: required string tetrominoDataID,
  /** I, O, S, Z, L, J or T; G is a garbage cell and U an unremovable one. */
  5: required string letter,
  /** Cells from the pivot to the middle of the piece, on which previews are centred. */
  6: required double centeringOffsetX,
  7: required double centeringOffsetY,
  /** The cells of the piece. */
  8: required list<i16> monominosPoints,
  /** The corners that decide about a T-spin, first the two in front, then the two behind. Only T needs them. */
  9: required list<i16> tSpinPoints,
  /**
   * Eight values for each rotation test: a point for facing north, east, south and west. A turn moves the pivot by the
   * point of the old facing minus that of the new one; the first test that leads to a free place counts.
   */
  10: required list<i16> superRotationPoints,
}

/** What moves are worth. The lists of line scores and all-clear bonuses start with the entry for no cleared line. */
struct ScoreData {
  1: required string scoreDataID,
  /** Points per row. */
  2: required i16 SoftDropScore,
  /** Points per row. */
  3: required i16 HardDropScore,
  4: required list<i32> NoTSpinLineScores,
  5: required list<i32> MiniTSpinLineScores,
  6: required list<i32> TSpinLineScores,
  /** Reserved. */
  7: required list<i32> comboScores,
  /** Share of the line score that a back-to-back lock earns on top. */
  8: required double backToBackFactor,
  /** Takes the place of allClearBonuses for a back-to-back lock. */
  9: required i32 allClearBackToBackBonus,
  /** Earned on top by clearing the whole board. */
  10: required list<i32> allClearBonuses,
  /** Whether line scores and all-clear bonuses are multiplied by the level. */
  11: required bool useLevelMultiplier,
}

/** What becomes of the falling piece at the end of a gate. */
enum FallingTetrominoAction {
  Discard = 0,
  /** It comes back as the next piece. */
  MoveToQueue = 1,
}

/** The gates of a game: timed sections, each with a score to reach. Falling short costs garbage rows. */
struct TrialsData {
  1: required string trialsDataID,
  /** Engine steps of the break after each gate. In a tournament at least 750, which its show takes. */
  5: required i16 transitionDuration,
  /** Discard when absent. */
  7: optional FallingTetrominoAction fallingTetrominoAction,
  /** Ids in trialGateDatas in the order of play. An id may occur more than once. */
  6: required list<string> gates,
}

/** The garbage for a missed score. */
enum TrialPenaltyType {
  NoPenalty = 0,
  /** The hole of each row is in a random column. */
  GarbageRandom = 1,
  /** The holes of all rows are in the same random column. */
  GarbageWell = 2,
  /** Rows that cannot be cleared. */
  GarbageUnremovable = 3,
}

/** One gate, and the garbage for missing its score. */
struct TrialGateData {
  1: required string trialGateDataID,
  /** Length in engine steps, at least 1. */
  5: required i16 duration,
  /** The level of the game from the start of the gate. */
  10: required i8 level,
  /** Points to score within the gate to escape its penalty. */
  11: required i32 scoreGoal,
  /** Multiplies the points beyond the goal. */
  12: required double frenzyFactor,
  20: required TrialPenaltyType penaltyType,
  /** Rows for a gate without any points; otherwise the missing share of them, rounded up. */
  21: required i8 penaltyAmount,
}

// Touch control and camera

/**
 * What the touch control makes of a finger's movements at one touch sensitivity. Distances are fractions of the width
 * of the screen, times are in seconds, and an absent value counts as 0.
 */
struct GestureControlTemplate {
  1: required string controlID,
  /** The touch sensitivity in decimal digits, without leading zeros. */
  2: required string variantID,
  /** A tap ends closer than this to where it began. */
  10: optional double clickMaxDistance,
  /** A tap takes less than this. */
  11: optional double clickMaxTime,
  /** A sideways flick, which moves the piece by one column, is at least this long. */
  20: optional double swipeMinDistance,
  /** A vertical swipe, for hard drop or hold, takes less than this. Soft drop does not start earlier. */
  21: optional double swipeMaxTime,
  /** A sideways flick takes less than this. */
  22: optional double swipeMaxTimeSides,
  /** Sideways drag per column. A fast finger needs less, down to 0.6 of it. */
  30: optional double sideMoveDistance,
  /** A drag is sideways when its width times this exceeds its height; with a negative value it always is. */
  31: optional double sideMoveMaxYFactor,
  /** Shortest vertical swipe, and shortest drag downwards that starts soft drop. */
  40: optional double downMoveDistance,
}

/** The view of many boards side by side. Distances are in board cells. */
struct PlayerGridSettings {
  /** From one column of boards to the next. */
  1: required double positionOffsetX,
  /** From one row of boards to the next. */
  2: required double positionOffsetY,
  /** Multiplies the finger's movement while all boards are in view. */
  10: required double dragSensitivity,
  /** How far the camera moves along its line of sight to bring all boards into view. */
  11: required double zoomOutOffset,
  /** Seconds that this camera movement takes. */
  12: required double zoomAnimationDuration,
}

// Settings

/** Limits, times, addresses and texts from all over the game. */
struct Settings {
  40: required i32 playerNameMaxLength,
  /** All other characters vanish from a name while it is typed. */
  42: required string playerNameAllowedCharacters,

  /** Reserved. */
  104: required i32 playerDropInactivityTimeMs,
  /** When a player's last input is more than this many engine steps old, an empty one is sent. */
  110: required i32 realtimeHeartbeatSteps,
  120: required i32 clientPingRateMs,
  /** Shortest time between two batches of messages to the battle server. */
  121: required i32 clientSendBatchRateMs,
  /** The tournament banner shows a countdown when the lobby opens in less than this. */
  124: required i32 zentideBannerCountdownSeconds,
  /** Reserved. */
  126: required i32 zentideClientPlayersUpdateRateMs,
  /** Shortest time in seconds between two searches for the current tournament. */
  127: required double zentideEventRefreshRate,
  /** Reserved. */
  128: required double playerSettingsSaveDelaySeconds,
  /** Shortest time between two requests to turn notifications on, and between the first start and the first request. */
  129: required double showTurnOnNotificationModalDelayMinutes,
  /** Id in dravixDatas: the rules of a marathon. */
  130: required string defaultDravixDataSolo,
  /** Id in dravixDatas: the rules of a battle. */
  131: required string defaultDravixDataVantor,
  /** The tournament lobby closes this long before the game starts. */
  132: required i8 zentideLobbySafeCloseSeconds,
  /** Finger positions sent along with an input; older ones are left out. */
  133: required i32 maxGestureSamplesPerDravixEvent,
  /** How often the search for a battle is repeated when the one that was found has already started. */
  134: required i32 lobbyConnectMaxRetries,
  135: required i32 lobbyConnectRetryDelayMs,
  /** The tournament banner names the weekday when the lobby opens in less than this, and the date before that. */
  136: required i32 zentideBannerWeekDaySeconds,
  /** The tournament banner says that it is today when the lobby opens in less than this and on the same day. */
  137: required i32 zentideBannerTodaySeconds,
  138: required LocalizedString playerBannedMessage,
  /** Reserved. */
  139: required bool enablePreemptiveDownloader,
  /** Id in themes: stands in for a theme that is missing. */
  140: required string fallbackThemeId,

  /** Pause before the winners board is asked for again while it is not final. Fractions of a second are dropped. */
  202: required i32 zentideWinnerLeaderboardUpdateRateMs,
  /** How often the winners board is asked for before the player sees an error. */
  203: required i32 zentideWinnerLeaderboardRetries,
  204: optional string leaderboardRegionNameDeprecated,

  /** Reserved. */
  210: required string iosStoreUrl,
  /** Where players rate the game. */
  211: required string androidStoreUrl,

  /** Video feed of the home screen. */
  230: required string videosUrl,
  /** Video feed of the home screen for new players, who see only the first video. */
  231: required string FTUEVideosUrl,
  /** Video feed of the tournament lobby. */
  232: required string ZTVideosUrl,
  /** Video feed of the introduction for new players. */
  233: required string OBVideosUrl,
  /** Video feed for the winners of a tournament. */
  234: required string ZTWinVideosUrl,
  /** Video feed for the losers of a tournament. */
  235: required string ZTLoseVideosUrl,
  /** The video in the tournament lobby starts at the age of the lobby plus this. */
  240: required i32 playTimeOffsetInSeconds,
  /** How far the lobby's video may stray from the lobby's age before it is set right; 0 or less: any distance. */
  241: required i32 maxAllowedOffsetInSeconds,
  /** Reserved. */
  242: required i32 maxDroppedFramesAllowed,
  /** Bits per second. Of the versions of a video, the best one within this limit plays. */
  243: required i32 maxVideoBitrate,

  /** Reserved. */
  252: required i32 playerDropInactivityTimeCheckMs,
  /** A connection to the battle server is given up after this long without a message. */
  254: required i32 peerInactivityMs,
  /** An attempt to connect to the battle server is given up after this long without a message. */
  256: required i32 clientSocketSetupTimeoutMs,
  /** How long a player who was cut off from a battle tries to return, in addition to peerInactivityMs. */
  257: required i32 vantorDisconnectedInactivityMs,
  /** How long a player who was cut off from a tournament tries to return, in addition to peerInactivityMs. */
  258: required i32 zentideDisconnectedInactivityMs,

  /** From 0 to 1. */
  259: required double homescreenMusicVolume,
  /** Id in cities: where new players belong until they share their location. */
  260: required string playerDefaultCityId,
  /** Seconds of waiting for the results of a game before a loading indicator appears. */
  262: required double zentideWinnerLoadingDelay,

  /** The buttons, title and text of the alert that offers notifications to new players. */
  290: required LocalizedString notificationDecideLaterButton,
  291: required LocalizedString notificationGetNotifiedButton,
  292: required LocalizedString notificationConfirmTitle,
  293: required LocalizedString notificationConfirmDesc,
}

/** An A/B test: other settings for some of the players, whom the server chooses. */
struct TestBucket {
  1: required string testBucketId,
  /** Reserved. */
  2: required i32 priority,
  /** Reserved. */
  3: optional set<string> conflictingTestBucketIds,
  /** Takes the place of all settings, not only of those that differ. */
  11: optional Settings settings,
}

/** Web pages that the game links to. */
struct LegalSettings {
  1: required string termsOfServiceUrl,
  2: required string privacyPolicyUrl,
  /**
   * Placeholders: {0} version of the app, {1} version of the configuration, {2} code, {3} model and {4} system of the
   * device, {5} id of the player.
   */
  3: required string customerSupportUrl,
  /** When empty, there is no button for it. */
  4: required string legalUrl,
}

/** How often the game asks the server for news of the player. */
struct PollSettings {
  /** From the end of one poll to the start of the next. */
  1: required double playerIntervalSeconds,
}

/** How the device finds out where the player is. */
struct LocationSettings {
  1: required double desiredAccuracyInMeters,
  /** A shorter move is not reported. */
  2: required double updateDistanceInMeters,
  /** Whole seconds that the location service has to start; a fraction is dropped. */
  3: required double maxWaitLocationTimeout,
}

/** Switches for debugging aids. All count as on until a configuration has been loaded. */
struct DebugSettings {
  /** Reserved. */
  1: required bool EnableLabels,
  2: required bool EnableLogs,
  /** Reserved. */
  3: required bool EnableDebugPopup,
  /** Reserved. */
  4: required bool EnableReporter,
  /** Reserved. */
  5: required bool EnableRedScreenOfDeath,
}

// Texts and dates

/** A text for players: its translation if there is one for the key, otherwise its own value. */
struct LocalizedString {
  1: required string key,
  2: optional string value,
}

/** The translations into one language. */
struct LocalizationData {
  /** Reserved. */
  1: required string language,
  /** By the key of the text. The value of the entry is the translation; an entry without one leaves the text blank. */
  10: required map<string, LocalizedString> strings,
}

/** A text that the code asks for by id. */
struct LocalizedLabel {
  1: required string labelId,
  2: required LocalizedString labelText,
}

/** A moment, to the second. */
struct DateTimeUTC {
  /** Whole seconds since the start of 1970; negative before it. */
  1: required i64 epochSeconds,
}

/** How dates and times are written. The fields from dateWeekdayName on are ids in weekdayNames and monthNames. */
struct DateTimeSettings {
  /** d or dd. */
  1: required string dateDayPattern,
  /** M or MM for the number, MMM for the short name, MMMM for the full one. */
  2: required string dateMonthPattern,
  /** yy or yyyy. */
  3: required string dateYearPattern,
  /** ddd for the short name, dddd for the full one. */
  4: required string dateWeekdayPattern,
  /** h or hh for the hour of 12, H or HH for that of 24, mm for minutes, tt for the designator, : for the separator. */
  5: required string timePattern,
  6: required LocalizedString timeSeparator,
  7: required LocalizedString amDesignator,
  8: required LocalizedString pmDesignator,
  /** The whole date, with {day}, {month} and {year} in their places. */
  9: required LocalizedString datePattern,
  10: required string dateWeekdayName,
  11: required string dateWeekdayNameShort,
  12: required string dateMonthName,
  13: required string dateMonthNameShort,
  /** The names that months have beside the number of a day. */
  14: required string dateMonthGenitive,
  15: required string dateMonthGenitiveShort,
}

/** One set of names for the days of the week, full or short. */
struct WeekdayNames {
  1: required string weekdayNamesID,
  2: required LocalizedString monday,
  3: required LocalizedString tuesday,
  4: required LocalizedString wednesday,
  5: required LocalizedString thursday,
  6: required LocalizedString friday,
  7: required LocalizedString saturday,
  8: required LocalizedString sunday,
}

/** One set of names for the months, full or short, in one grammatical case. */
struct MonthNames {
  1: required string monthNamesID,
  2: required LocalizedString january,
  3: required LocalizedString february,
  4: required LocalizedString march,
  5: required LocalizedString april,
  6: required LocalizedString may,
  7: required LocalizedString june,
  8: required LocalizedString july,
  9: required LocalizedString august,
  10: required LocalizedString september,
  11: required LocalizedString october,
  12: required LocalizedString november,
  13: required LocalizedString december,
  /** The thirteenth month of calendars that have one. */
  14: required LocalizedString meton,
}

// Content to download

/** The type of an asset decides in which cache it is kept. */
enum AssetType {
  Unique = 0,
  Prefab = 1,
  Sound = 2,
  Music = 3,
  Quest = 4,
  Environment = 5,
  Font = 6,
  Image = 7,
  ImageSmall = 8,
  ImageLarge = 9,
}

/** A single piece of content. Most records that show a picture or an object name one by its id. */
struct Asset {
  1: required string assetId,
  /** Id in androidBundles. */
  10: required string bundleId,
  /** Within the folder Assets/AssetBundles of the bundle. */
  11: required string assetPath,
  12: required AssetType assetType,
}

/** Keeps assets loaded that are no longer in use. The one that has been out of use longest goes first. */
struct AssetCache {
  1: required string assetCacheId,
  /** How many assets it keeps; none when 0 or less. */
  10: required i32 cacheDepth,
}

/** The cache for the assets of one type. */
struct AssetTypeToCache {
  1: required AssetType assetType,
  10: optional string assetCacheId,
}

/** When to download a bundle. */
struct Bundle {
  1: required string bundleId,
  /** Above 0: before it is needed, lowest first. Otherwise: when it is needed. */
  10: required i32 priority,
  /** Reserved. */
  11: required bool keepInMemory,
  /** Reserved. */
  20: required bool iosPrebundle,
  /**
   * Whether it comes with the game, on every system, so that players needn't download it. PrebundledContent.h must name
   * its path, too.
   */
  21: required bool androidPrebundle,
}

/** Where bundles are downloaded from. */
struct BundlePaths {
  /** Reserved. */
  1: required string iosPath,
  /** Start of the address on every system. The path of the bundle follows directly, without a slash in between. */
  2: required string androidPath,
  /** Reserved. */
  3: required string webglPath,
}

/** A file with assets, made for one platform. */
struct PlatformBundle {
  1: required string bundleId,
  /** End of the address. A bundle that comes with the game is recognised by it and not downloaded. */
  10: required string path,
  /** CRC-32 of the file, from 0 to 4294967295. */
  11: required i64 crc,
  /** Ids of the bundles that must be loaded along with this one. They may not depend on it in turn. */
  12: required list<string> dependencies,
  /** In bytes. */
  13: required i32 size,
  /** Bundles with the same key count as one. When empty or absent, id and CRC make up the key. */
  14: optional string identifierKey,
}

/**
 * Asks players before larger downloads: with the initial dialog the first time, later with the ongoing one unless they
 * allow automatic downloads. In both bodies, {0} stands for the size of the download and {1} for totalDownloadBytes.
 */
struct ContentDownloadSettings {
  1: required LocalizedString initialTitle,
  2: required LocalizedString initialBody,
  3: required LocalizedString initialButton,
  /** Names the switch for automatic downloads. */
  4: required LocalizedString initialAutomaticDisplay,
  10: required LocalizedString ongoingTitle,
  11: required LocalizedString ongoingBody,
  12: required LocalizedString ongoingButton,
  /** Names the switch for automatic downloads. */
  13: required LocalizedString ongoingAutomaticDisplay,
  /** Neither dialog asks about a download up to this size. */
  14: required i64 ongoingThresholdBytes,
  /** Reserved. */
  20: required LocalizedString settingsAutomaticDisplay,
  /** Reserved. */
  21: required bool automaticDefault,
  30: required bool showInitialDialog,
  31: required bool showOngoingDialog,
  /** Size of all content together. */
  40: required i64 totalDownloadBytes,
}

// Templated views: objects whose texts and pictures the configuration fills in. A record with such a view names the
// asset that is the object, the templates that fill it in, and the assets to load before it is shown.

/** A symbol of a template and what to put in its place. */
struct TemplateReplacement {
  /** Without the braces around it where it is used. */
  2: required string symbolId,
  /**
   * A text, the id of an asset, currency or templatePrefab, a flag, or milliseconds since 1970: whatever belongs there.
   * For a text, a translation with the key Templates.(template id).(symbol id) takes precedence.
   */
  10: required string replacement,
}

/** A templated view to be put into others. */
struct TemplatePrefab {
  1: required string templatePrefabId,
  10: required string assetId,
  11: required list<string> templateIds,
  /** Reserved: the view around it names the assets to load. */
  12: optional list<TemplatePrefetch> templatePrefetch,
}

/** What a symbol of a template stands for. */
enum TemplateSymbolType {
  CurrencyIconSmall = 4,
  CurrencyIconLarge = 5,
  FontMaterial = 6,
  FontGradient = 55,
  Prefab = 7,
  Sprite = 8,
  AsyncSprite = 40,
  Skeleton = 9,
  AsyncCurrencyIconSmall = 43,
  AsyncCurrencyIconLarge = 44,
  TemplatePrefab = 45,
  TemplatePrefabList = 46,
  Store = 10,
  PopupMessage = 11,
  Leaderboard = 15,
  DownloadableScene = 69,
  ShowcaseList = 74,
  CurrencyText = 16,
  Event = 17,
  EventList = 67,
  EventPhases = 68,
  Transform = 18,
  String = 19,
  URL = 20,
  Color = 21,
  Flag = 22,
  IAPProduct = 53,
  DateTime = 57,
  Number = 58,
  ShowCondition = 80,
  StoreFront = 71,
  CostCurrencyImageOffer = 77,
  CostCurrencyImageLargeOffer = 78,
  Gates = 90,
  GatesList = 91,
}

/** An asset to load before a templated view is shown. */
struct TemplatePrefetch {
  /** Prefab for an object or Sprite for a picture; nothing else can be loaded this way. */
  1: required TemplateSymbolType type,
  /** Id in assets. */
  2: required string id,
}

// Themes, avatars, currencies and sharing

/** A look of the board. The game has to bring along a theme with the same id. */
struct Theme {
  1: required string themeID,
  2: required LocalizedString name,
  /** Lowest first. */
  3: required i32 sortOrder,
  /** Whether players can choose it. */
  4: required bool active,
}

/** A portrait for players to choose. */
struct Avatar {
  1: required string avatarID,
  /** Lowest first. */
  2: required i32 sortOrder,
  /** Name of a sprite that comes with the game. */
  3: required string path,
  /** Whether players can choose it. Those who already have it keep it. */
  4: required bool active,
  /** Id in assets: the same portrait for templated views. */
  5: required string assetId,
}

/** A reaction that players send from the tournament lobby. */
struct Emoticon {
  1: required string emoticonID,
  /** Name of a sprite that comes with the game. */
  3: required string path,
}

/** The icons of a currency. */
struct Currency {
  1: required string currencyId,
  /** Reserved. */
  2: required LocalizedString name,
  /** Reserved. */
  3: required i32 rechargePeriodMs,
  /** Reserved. */
  4: required i64 rechargeCap,
  /** Id in assets. */
  6: required string smallAssetId,
  /** Id in assets. */
  7: required string largeAssetId,
}

/** What the share button shares: an id in shareText for each place that has one. */
struct ShareSheetSettings {
  /** The button in the tournament lobby is off for this many seconds before the game. */
  1: required double disableLobbyButtonTime,
  2: required string shareZentideLobby,
  3: required string shareWinnerInboxMessage,
  4: required string shareHomeScreen,
}

/** Something to share. */
struct ShareText {
  1: required string shareTextID,
  2: required LocalizedString title,
  /** {0} stands for the prize money: what a winner has won, otherwise what the current tournament offers. */
  3: required LocalizedString text,
  /** Title of the system's list of apps to share with. */
  4: required LocalizedString pickerTitleText,
  /** Shared along with the text, on every system. */
  5: required string androidUrl,
  /** Reserved. */
  6: required string iosUrl,
}

// Events

/** Which phases of an event are meant. */
enum EventPhases {
  PreviewMainRecap = 0,
  Main = 1,
  Preview = 2,
  PreviewMain = 3,
  Recap = 4,
  MainRecap = 5,
}

/** A period of time by the server's clock, in three phases that follow one another: Preview, Main and Recap. */
struct Event {
  1: required string eventId,
  10: required DateTimeUTC previewStartTime,
  11: required DateTimeUTC mainStartTime,
  12: required DateTimeUTC mainEndTime,
  13: required DateTimeUTC recapEndTime,
  /** From one start to the next, at least the length of the event; 0 or less: it happens once. */
  14: required i32 repeatSeconds,
  /** This event only counts while that one is under way. Empty: it always counts. */
  15: required string parentEventId,
}

// Live tournament

/** A tournament for one region. It is announced in the Preview phase of its event; lobby and game are in Main. */
struct ZentideEvent {
  1: required string zentideEventId,
  2: required string eventId,
  /** Reserved. */
  3: required EventPhases eventPhases,
  /** Id in regions. */
  4: required string regionId,
  /** Id in dravixDatas: the rules of the game. */
  6: required string dravixDataId,
  10: required string title,
  11: required string description,
  /** Seconds from the start of Main to the start of the game. */
  12: required i32 lobbyDuration,
  13: optional string rulesLink,
  /** Text of the link to the rules; the address itself when empty or absent. */
  14: optional string rulesLabel,
  20: required string prizeDrawSetId,
  /** The templated view with the details of the tournament. */
  30: required string assetId,
  31: required list<string> templateIds,
  32: optional list<TemplatePrefetch> templatePrefetch,
}

/** A reminder of a tournament, shown by the device. */
struct ZentideNotification {
  1: required string zentideEventId,
  /** Seconds before the start of Main; after it when negative. */
  2: required i16 offset,
  3: required string title,
  4: required string text,
}

/**
 * How other players' reactions (emoticons) and the portraits of those who join fly through the tournament lobby. Both
 * arrive in batches. Times are in seconds.
 */
struct ZentLobbySettings {
  /** The reactions of a batch are spread over this time. */
  1: required double emoticonsUpdateTime,
  /** Longest flight; the actual one is random. */
  2: required double emoticonMaxTimeOnScreen,
  /** Shortest flight. */
  3: required double emoticonMinTimeOnScreen,
  /** Longest pause between two reactions of a batch. */
  4: required double emoticonsMaxDelay,
  /** Each reaction is delayed by a random time of up to this. */
  5: required double emoticonsRandomOffset,
  /** Most reactions of one kind in a batch. */
  6: required i32 emoticonsListLimit,
  /** Pause between two batches of the player's own reactions. */
  7: required i32 reactionSendRateMs,
  /** The portraits of a batch are spread over this time. */
  10: required double portraitUpdateTime,
  /** Longest flight; the actual one is random. */
  11: required double portraitMaxTimeOnScreen,
  /** Shortest flight. */
  12: required double portraitMinTimeOnScreen,
  /** Longest pause between two portraits of a batch. */
  13: required double portraitMaxDelay,
  /** Each portrait is delayed by a random time of up to this. */
  14: required double portraitRandomOffset,
  /** Most portraits in a batch. */
  15: required i32 portraitListLimit,
}

/** The clock of a tournament game. */
struct ZentideGameSettings {
  /** Seconds left when it starts to warn. */
  1: required i32 clockWarningTime,
  /** Reserved. */
  2: required i32 clockDangerTime,
}

/** The prizes of a tournament. Their total has to fit into 32 bits. */
struct PrizeDrawSet {
  1: required string prizeDrawSetId,
  /** Ids in prizeDraws. */
  2: required list<string> prizes,
  /** Number pattern for the amounts, with the sign of the currency. */
  5: required string currencyFormat,
  /** Reserved. */
  6: required string currencyISOCode,
}

/** How a prize is won. */
enum PrizeDrawType {
  /** The server awards it; the player learns of it after the game. */
  Winner = 1,
  /** By finishing a certain gate. */
  Round = 2,
  /** By ending up among the best. Players who may not win prizes are passed over. */
  Top = 3,
  /** The server awards it; the player learns of it at once. */
  Points = 4,
}

/** A prize, with templated views for the summary after the game, for the moment it is won, and for the list. */
struct PrizeDraw {
  1: required string prizeDrawId,
  /** Lowest first. */
  5: required i8 sortOrder,
  10: required PrizeDrawType type,
  /** For Round the number of the gate, for Top the number of winning places, for Points the score to reach. */
  11: required i32 value,
  12: required LocalizedString nameLabel,
  /** What the player has to do for it. */
  13: required LocalizedString objectiveLabel,
  /** Id in assets. */
  14: required string icon,
  /** What each winner gets, in whole units of the currency. */
  20: required i32 amount,
  21: required i32 maxWinners,
  /** Reserved. */
  30: optional string analyticsId,
  40: required string summaryAssetId,
  41: required list<string> summaryTemplateIds,
  42: optional list<TemplatePrefetch> summaryTemplatePrefetch,
  43: required string notificationAssetId,
  44: required list<string> notificationTemplateIds,
  45: optional list<TemplatePrefetch> notificationTemplatePrefetch,
  46: required string listAssetId,
  47: required list<string> listTemplateIds,
  48: optional list<TemplatePrefetch> listTemplatePrefetch,
}

/** What the tournament tells the players of a region. */
struct Region {
  /** Has the same placeholders as LegalSettings.customerSupportUrl. */
  4: required string faqHyperlink,
  5: required string rulesHyperlink,
  /** Text of the link to the rules. */
  6: required string rulesLabel,
  /** Asks players to confirm where they are. */
  7: required string zentideLocationPopup,
}

/** What holds for all regions. The regionBanned texts warn players who may enter a tournament but win no prizes. */
struct RegionSettings {
  1: required LocalizedString regionBannedTitle,
  2: required LocalizedString regionBannedDescription,
  3: required LocalizedString regionBannedButtonAction,
  /** Id in regions. Players whose own region has no tournaments are offered those of this one. */
  4: required string defaultZentideRegionId,
}

// Battle seasons and leaderboards

/** A season of the battle. It lasts as long as the Main phase of its event. */
struct VantorSeason {
  1: required string vantorSeasonId,
  2: required string eventId,
  /** Reserved. */
  3: required EventPhases eventPhases,
  4: required string leaderboardId,
}

/** Whose scores a leaderboard compares. */
enum LeaderboardViewType {
  Global = 0,
  Region = 1,
  City = 2,
  State = 3,
  Country = 4,
  County = 5,
}

/** A leaderboard that the server keeps, with the templated view of its rows. */
struct Leaderboard {
  1: required string leaderboardId,
  /** Reserved. */
  10: optional list<string> eventIds,
  /** Reserved. */
  11: optional EventPhases eventPhases,
  /** The views that players can switch between, in this order. The screen needs one for each of its tabs. */
  12: optional list<LeaderboardViewType> leaderboardViewTypes,
  /** Id in currencies: its icon stands beside the scores. */
  13: optional string pointCurrencyId,
  14: optional string rowAssetId,
  15: optional list<string> rowTemplateIds,
  16: optional list<TemplatePrefetch> rowTemplatePrefetch,
  /** Reserved. */
  29: required LocalizedString display,
  /** Reserved. */
  44: optional LocalizedString previewText,
  /** Reserved. */
  45: optional LocalizedString recapText,
  /** Stands in the row of a player who isn't on the leaderboard yet. */
  46: optional LocalizedString joinText,
}

/** The prize for a place on the winners board of a tournament. */
struct LeaderboardPrizes {
  /** Counted from 1. A place has one entry at most; without one it wins nothing. */
  1: required i32 Rank,
  /** In whole dollars. */
  2: required i32 PoolPrize,
}

// Inbox

/** How a message looks, in two templated views: the preview in the inbox and the full message. */
struct InboxDisplay {
  1: required string inboxDisplayId,
  10: required string previewAssetId,
  11: required list<string> previewTemplateIds,
  12: optional list<TemplatePrefetch> previewTemplatePrefetch,
  13: required string fullAssetId,
  14: required list<string> fullTemplateIds,
  15: optional list<TemplatePrefetch> fullTemplatePrefetch,
}

// Gates: conditions for something to be available

/** A condition. It has exactly one of these members. */
union Gate {
  2: OperatorGate operator,
  4: DisabledGate disabled,
  5: NoOpGate noOp,
  6: EventGate event,
  7: TestBucketGate testBucket,
  8: ClientVersionGate clientVersion,
  9: LanguageGate language,
  10: RegionGate region,
  11: RegionDefinitionGate regionDefinition,
}

/** How a gate combines others. */
enum GateOp {
  /** True when all gates are. */
  AND = 1,
  /** True when any gate is. */
  OR = 2,
  /** True when the first gate is not. */
  NOT = 3,
  /** The second gate if the first is true, else the third, or true when there are not exactly three gates. */
  IF = 4,
}

/** Combines other gates. */
struct OperatorGate {
  1: required GateOp op,
  2: required list<Gate> gates,
}

/** Never true. */
struct DisabledGate {}

/** Always true. */
struct NoOpGate {}

/** True while any of the events is in one of the phases. Without events it is always true. */
struct EventGate {
  /** Ids in events. */
  1: required list<string> id,
  2: required EventPhases phases,
}

/** True for the players in any of the test buckets. */
struct TestBucketGate {
  /** Ids in testBuckets. */
  1: required list<string> id,
}

/** True for some versions of the app. They have two to four numbers, and 1.2 comes before 1.2.0. */
struct ClientVersionGate {
  /** Only versions before this one. */
  1: optional string lt,
  /** Only this version and later ones. */
  2: optional string gte,
}

/** True when the game is in any of the languages. */
struct LanguageGate {
  /** Names of languages; upper and lower case differ. */
  1: required list<string> lang,
}

/** True for players in any of the tournament regions. */
struct RegionGate {
  /** Ids in regions. */
  1: required list<string> regionId,
}

/** True for players whom the server has given any of the region definitions. */
struct RegionDefinitionGate {
  1: required list<string> regionDefinitionId,
}

// Reserved: the root has a place for these records, but nothing reads them

/** A piece of music in a bundle. */
struct MusicAsset {
  1: required string musicAssetId,
  10: required string assetPath,
  11: required string bundleId,
  /** In the same bundle. */
  12: required string introAssetPath,
}

/** A sound in a bundle. */
struct SoundAsset {
  1: required string soundAssetId,
  10: required string assetPath,
  11: required string bundleId,
}

/** How games are replayed. */
struct ReplaySettings {
  1: required string fallbackThemeId,
}

/** A screen that is downloaded as a templated view. */
struct DownloadableScene {
  1: required string downloadableSceneID,
  10: required string assetId,
  11: required list<string> templateIds,
  12: optional list<TemplatePrefetch> templatePrefetch,
  13: required bool scrollable,
  20: required bool showHud,
  21: required bool showTab,
  22: required bool showNav,
  23: required LocalizedString title,
  24: required LocalizedString subtitle,
  25: required list<string> currencyIds,
}

/** A video for the main menu or a player's first session. */
struct MainMenuVideos {
  1: required string title,
  2: required i32 order,
  3: required string url,
}

/** A city that players can come from. */
struct City {
  1: required string cityID,
  3: required LocalizedString name,
}

/** Something that helps in a game. */
struct Booster {
  1: required string boosterId,
  2: required LocalizedString display,
}

/** Decides which players belong to a region. */
struct RegionDefinition {}

/** Gifts that players can claim from their inbox again and again. */
struct InboxCampaign {
  1: required string inboxCampaignId,
  16: required i32 recapSeconds,
  24: optional Gate gate,
  32: required i32 claimIntervalMinutes,
  /** InboxCampaignTotalClaimsInfinite when there is no limit. */
  33: optional i32 totalClaims,
  34: optional DateTimeUTC claimStartTime,
  35: optional bool autoAdvance,
}

// Reserved: no other record holds these

/** The versions of a configuration. */
struct Header {
  /** Version of these definitions. */
  1: required i32 schemaVersion,
  /** Version of the content. */
  2: required i32 configVersion,
}

/** The address that belongs to a build of the game. */
struct WebClientUrl {
  1: required i32 buildNumber,
  2: required string url,
}

/** A place with its picture. */
struct Location {
  1: required string locationId,
  2: required LocalizedString display,
  3: required string imageAssetId,
  4: required i32 displayOrder,
  5: required i32 section,
  10: required bool hideInUi,
  11: required string analyticsLabel,
}

/** Levels to choose from when debugging. */
struct DebugRaidBossOption {
  10: required i32 displayOrder,
  11: required list<i32> levels,
}

/** Shows a leaderboard in the profile of a player. */
struct PlayerProfileLeaderboardShowcase {
  1: required string leaderboardId,
  10: required LocalizedString display,
  11: required i32 displayOrder,
  12: required list<string> eventIds,
  13: required EventPhases eventPhases,
}

/** A named gate for templates. */
struct TemplateGate {
  1: required string gateId,
  2: required string gates,
}

/** When something can be claimed from the inbox. */
struct InboxSchedule {
  1: required string inboxScheduleId,
  10: required i32 claimStart,
  11: required i32 claimStep,
  12: required i32 claimMax,
}

/** The schedules of an inbox campaign. */
struct RewardScheduleGroup {
  1: required string inboxCampaignId,
  10: required list<string> inboxScheduleIds,
  21: optional Gate gate,
}

enum LootItemType {
  Nothing = 0,
  Currency = 1,
  InboxCampaign = 2,
  Booster = 3,
}

/** A gift in an inbox message. */
struct GiftMessageReward {
  1: required string giftMessageRewardId,
  10: required LootItemType type,
  /** Id of the currency, campaign or booster. */
  11: required string id,
  12: required i32 amount,
}

/** What a popup leaves out. */
enum PopupMessageTheme {
  Classic = 0,
  HideClose = 1,
  HideBackground = 2,
  HideAll = 3,
}

/** The screens on which a popup may appear. */
enum PopupMessageTriggerGroup {
  Any = 0,
  StoreActivityMap = 1,
  ActivityMapCampaignMapDungeonQuest = 2,
  DungeonQuest = 3,
  AllyMission = 4,
  ActivityMapCampaignMap = 5,
  ActivityMap = 6,
  CampaignMap = 7,
}

/** A message that opens by itself, as a templated view. */
struct PopupMessage {
  1: required string popupMessageId,
  10: required i32 displayOrder,
  11: required string assetId,
  12: required list<string> templateIds,
  13: optional list<TemplatePrefetch> templatePrefetch,
  20: required PopupMessageTriggerGroup triggerGroup,
  21: required list<string> eventIds,
  22: required EventPhases eventPhases,
  25: required string triggerContext,
  26: required bool instant,
  30: required i32 repeatSeconds,
  31: required i32 maxShown,
  40: required bool disabled,
  55: optional PopupMessageTheme theme,
}

/** Limits for popup messages that wait for their turn. */
struct PopupMessageSettings {
  1: required i32 globalQueueMax,
  2: required i32 globalQueueCooldownSeconds,
}

/** A message that the server sends to the device. */
struct PushMessage {
  1: required string pushMessageId,
  3: required LocalizedString message,
  4: required bool enabled,
  5: optional i32 cooldownSeconds,
}

/** A text to show to players. */
struct DisplayMessage {
  1: required string id,
  3: required LocalizedString message,
}

enum ClientPlatform {
  iOS = 0,
  Android = 1,
}

/** Tells players that their version of the game is too old. */
struct ForcedUpgrade {
  1: required ClientPlatform clientPlatform,
  10: required string minClientVersion,
  11: required string minClientBuild,
  23: required LocalizedString title,
  24: required LocalizedString details,
  25: required LocalizedString buttonText,
  30: required string url,
  50: required DateTimeUTC battleTime,
  51: required DateTimeUTC globalTime,
}

// Reserved: only the names are taken

struct ABTest {}
struct AlternateClientConfig {}
struct ConfigInboxMessage {}
struct GhostSettings {}
struct GhostsBehaviour {}
struct PlayerInboxMessage {}
struct RateUsConfig {}
struct RealTimeGhost {}
struct VantorScoreBracket {}
