#pragma once

#include "backend/database.h"

namespace backend {

/// All that the services store. Records and lists are MessagePack; whatever would let one sign in is only a hash.
/// Players have files of every version. So a change, such as a new column, is a further step, and none is ever altered.
constexpr Sql Schema[] = {
    R"(
    CREATE TABLE IF NOT EXISTS players (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        provider TEXT NOT NULL,
        user_hash TEXT NOT NULL,
        record BLOB NOT NULL,
        UNIQUE (provider, user_hash));

    CREATE TABLE IF NOT EXISTS nicknames (
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
        nick TEXT NOT NULL UNIQUE COLLATE NOCASE);

    -- As the client sent them.
    CREATE TABLE IF NOT EXISTS lists (
        player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
        key TEXT NOT NULL,
        bytes BLOB NOT NULL,
        UNIQUE (player, key));

    -- A player's newest is the one that counts; the others are kept to tell their devices why they are out.
    CREATE TABLE IF NOT EXISTS sessions (
        id INTEGER PRIMARY KEY,
        token_hash TEXT NOT NULL UNIQUE,
        player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
        has_read_player INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX IF NOT EXISTS sessions_of_player ON sessions (player);

    -- What the last requests were told, for when they come again.
    CREATE TABLE IF NOT EXISTS answers (
        player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
        number INTEGER NOT NULL,
        request TEXT NOT NULL,
        members BLOB NOT NULL,
        PRIMARY KEY (player, number)) WITHOUT ROWID;

    CREATE TABLE IF NOT EXISTS scores (
        player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
        board TEXT NOT NULL,
        period TEXT NOT NULL,
        score REAL NOT NULL,
        PRIMARY KEY (player, board, period)) WITHOUT ROWID;
    CREATE INDEX IF NOT EXISTS scores_in_order ON scores (board, period, score);

    CREATE TABLE IF NOT EXISTS access_tokens (
        token_hash TEXT PRIMARY KEY,
        provider TEXT NOT NULL,
        member TEXT NOT NULL,
        expires TEXT NOT NULL);
)",
    R"(
    -- For a ranking that pays its reward when the period is over. A paid score stays, so no period is paid twice.
    ALTER TABLE scores ADD COLUMN is_unpaid INTEGER NOT NULL DEFAULT 0;
    CREATE INDEX unpaid_scores ON scores (player) WHERE is_unpaid;

    -- Until now the player's record named the unpaid period of each board, as a short text (0xaa) of ten letters.
    UPDATE scores SET is_unpaid = 1 WHERE instr(
        (SELECT record FROM players WHERE id = player), CAST(board || x'aa' || period AS BLOB));
    -- Later ones are from a clock that was ahead, and their periods are yet to come.
    UPDATE scores SET is_unpaid = 1 WHERE period > (SELECT min(period) FROM scores AS unpaid
        WHERE unpaid.player = scores.player AND unpaid.board = scores.board AND unpaid.is_unpaid);
)",
};

} // namespace backend
