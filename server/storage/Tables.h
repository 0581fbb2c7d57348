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
)"};

} // namespace Quarrow::Local
