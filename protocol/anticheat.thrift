// Rule events of a game, for detecting bots. The client neither makes nor reads them.
namespace cpp VEXA.AntiCheat (separator = "leading")

/** What has happened. */
enum AntiCheatEventType {
  EngineLevelUp = 1,
  SpawnTetromino = 2,
  ScoreUpdate = 3,
  /** A piece goes into the hold. */
  Hold = 4,
  /** The held piece comes back into play. */
  ReturnHeld = 5,
  ClearLines = 6,
  AchieveTSpin = 7,
  ZentideFinishGate = 8,
  ZentideWin = 9,
}

/** What kind of T-spin a piece locked with. */
enum AntiCheatTSpinType {
  NoTSpin = 1,
  TSpin = 2,
  MiniTSpin = 3,
}

/** One event. The type tells which of the optional fields are set. */
struct AntiCheatEvent {
  1: required AntiCheatEventType type,
  /** The engine step at which it happened. */
  2: required i32 step,
  10: optional i32 level,
  11: optional i8 tetrominoLetter,
  12: optional i32 score,
  /** One entry a line. */
  13: optional list<i8> clearedLines,
  14: optional AntiCheatTSpinType tSpinType,
  /** Garbage that a missed gate costs. */
  15: optional i32 penaltyAmount,
  /** Gate of a live-tournament game. */
  16: optional i32 gate,
}
