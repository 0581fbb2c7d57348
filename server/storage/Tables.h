// What the server keeps between starts.
#pragma once

namespace Quarrow::Local {

/// For Database. A version that players have is never edited: changes come as a further one.
inline constexpr const char* Tables[] = {
    R"(
CREATE TABLE players (
    id TEXT PRIMARY KEY,                    -- the gamer id
    name TEXT NOT NULL COLLATE NOCASE,      -- this and the columns up to the profile repeat what it says
    banned INTEGER NOT NULL,
    region TEXT NOT NULL,
    country TEXT NOT NULL,
    state TEXT NOT NULL,
    city TEXT NOT NULL,
    profile BLOB NOT NULL                   -- a Player record in the compact encoding
) STRICT, WITHOUT ROWID;
CREATE INDEX players_by_name ON players (name);

CREATE TABLE devices (
    token TEXT PRIMARY KEY,                 -- the digest of the token with which the device signs in
    player TEXT NOT NULL REFERENCES players
) STRICT, WITHOUT ROWID;

CREATE TABLE solo_games (
    player TEXT NOT NULL REFERENCES players,
    session TEXT NOT NULL,
    score INTEGER NOT NULL,
    level INTEGER NOT NULL,
    time INTEGER NOT NULL,                  -- of the report, in seconds since 1970
    PRIMARY KEY (player, session)
) STRICT, WITHOUT ROWID;

CREATE TABLE battles (
    session TEXT PRIMARY KEY,
    report BLOB NOT NULL                    -- an UpdateGameResultRequest in the compact encoding
) STRICT, WITHOUT ROWID;

CREATE TABLE battle_results (
    session TEXT NOT NULL,
    player TEXT NOT NULL REFERENCES players,
    report BLOB NOT NULL,                   -- an UpdatePlayerResultRequest with this player alone
    points INTEGER NOT NULL,                -- in the season after the battle, as the player was told
    position INTEGER NOT NULL,              -- likewise, counted from 0
    PRIMARY KEY (session, player)
) STRICT, WITHOUT ROWID;

CREATE TABLE season_points (
    number INTEGER PRIMARY KEY,             -- anew with each change: who reached their points earlier has a lower one
    board TEXT NOT NULL,                    -- the id of the season's leaderboard
    start INTEGER NOT NULL,                 -- of the season, in seconds since 1970
    player TEXT NOT NULL REFERENCES players,
    points INTEGER NOT NULL,
    UNIQUE (board, start, player)
) STRICT;

PRAGMA user_version = 1;
)",
    R"(
CREATE TABLE account_links (
    service INTEGER NOT NULL,               -- a LinkedAccountType
    account TEXT NOT NULL,                  -- the digest of the token that the service gave the player
    player TEXT NOT NULL REFERENCES players,
    PRIMARY KEY (service, account),
    UNIQUE (player, service)
) STRICT, WITHOUT ROWID;

PRAGMA user_version = 2;
)",
    R"(
CREATE TABLE player_cards (
    player TEXT PRIMARY KEY REFERENCES players,
    card BLOB NOT NULL                      -- a LeaderboardPositionInfo in the compact encoding: what others see of them
) STRICT, WITHOUT ROWID;                    -- a player of an older version gets a card with the next change

CREATE TABLE rankings (
    id INTEGER PRIMARY KEY,
    board TEXT NOT NULL,                    -- this and the start as in season_points
    start INTEGER NOT NULL,
    place TEXT NOT NULL,                    -- such as "city Auckland", or empty for the whole world
    UNIQUE (board, start, place)
) STRICT;

CREATE TABLE ranked_players (               -- each ranking in its order
    ranking INTEGER NOT NULL,
    minus_points INTEGER NOT NULL,          -- the points with the opposite sign, because most points come first
    number INTEGER NOT NULL,                -- of the row in season_points
    PRIMARY KEY (ranking, minus_points, number)
) STRICT, WITHOUT ROWID;

CREATE TABLE ranking_blocks (               -- a ranking is divided into blocks, so that nobody has to count all its rows
    ranking INTEGER NOT NULL,
    minus_points INTEGER NOT NULL,          -- this and the number are where the block begins; the next one ends it
    number INTEGER NOT NULL,
    size INTEGER NOT NULL,                  -- how many ranked players are in it
    PRIMARY KEY (ranking, minus_points, number)
) STRICT, WITHOUT ROWID;

CREATE TABLE tickets (                      -- what players have sent to the help desk
    number INTEGER PRIMARY KEY AUTOINCREMENT,
    time INTEGER NOT NULL,                  -- in seconds since 1970
    request TEXT NOT NULL                   -- JSON, as it came
) STRICT;

CREATE TEMP VIEW places AS
    SELECT id AS player, '' AS place FROM players WHERE NOT banned
    UNION SELECT id, 'region ' || region FROM players WHERE NOT banned AND region <> ''
    UNION SELECT id, 'country ' || country FROM players WHERE NOT banned AND country <> ''
    UNION SELECT id, 'state ' || state FROM players WHERE NOT banned AND state <> ''
    UNION SELECT id, 'city ' || city FROM players WHERE NOT banned AND city <> '';
INSERT INTO rankings (board, start, place)
    SELECT DISTINCT board, start, place FROM season_points JOIN places USING (player);
INSERT INTO ranked_players (ranking, minus_points, number)
    SELECT id, -points, number FROM season_points JOIN places USING (player) JOIN rankings USING (board, start, place);
INSERT INTO ranking_blocks (ranking, minus_points, number, size)
    SELECT ranking, iif(position = 0, -9223372036854775807, minus_points), number, min(256, total - position) FROM (
        SELECT *, row_number() OVER (PARTITION BY ranking ORDER BY minus_points, number) - 1 AS position,
            count(*) OVER (PARTITION BY ranking) AS total FROM ranked_players)
    WHERE position % 256 = 0;
DROP VIEW places;

PRAGMA user_version = 3;
)",
    R"(
CREATE TABLE cup_results (                  -- the record of a cup itself is in the table of the battles
    session TEXT NOT NULL,
    player TEXT NOT NULL REFERENCES players,
    report BLOB NOT NULL,                   -- an UpdatePlayerResultRequest with this player alone
    PRIMARY KEY (session, player)
) STRICT, WITHOUT ROWID;

CREATE TABLE cup_winners (                  -- of the latest cup
    position INTEGER PRIMARY KEY,           -- from 0
    player BLOB NOT NULL                    -- a LeaderboardPositionInfo in the compact encoding
) STRICT;

PRAGMA user_version = 4;
)",
    R"(
ALTER TABLE battles ADD COLUMN number INTEGER NOT NULL DEFAULT 0;   -- the latest has the highest

PRAGMA user_version = 5;
)"};

} // namespace Quarrow::Local
