#include "server/store/Tables.h"

#include "server/store/Database.h"

namespace server
{

namespace
{

/// Each script leads from one version of the tables to the next. Scripts that have been in use are never changed.
constexpr const char* Versions[]{
    R"(
    CREATE TABLE players (
        id INTEGER PRIMARY KEY,
        name_key TEXT NOT NULL UNIQUE,                 -- the name in lower case
        record TEXT NOT NULL,                          -- what the client gets as its profile
        changed_at INTEGER NOT NULL DEFAULT 0,
        last_active INTEGER NOT NULL DEFAULT 0,
        moderator INTEGER NOT NULL DEFAULT 0,
        chat_ban_until INTEGER NOT NULL DEFAULT 0,
        week_score INTEGER NOT NULL DEFAULT 0,
        last_week_score INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX players_by_score ON players (week_score DESC);

    CREATE TABLE logins (
        kind TEXT NOT NULL,                            -- device, email or a social network
        login TEXT NOT NULL,                           -- device ids as digests
        password TEXT,                                 -- salted hash
        player INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (kind, login)) WITHOUT ROWID;

    CREATE TABLE sessions (
        token TEXT PRIMARY KEY,                        -- digest
        player INTEGER NOT NULL REFERENCES players,
        send_profile INTEGER NOT NULL DEFAULT 0,
        last_used INTEGER NOT NULL) WITHOUT ROWID;

    CREATE TABLE battles (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        player INTEGER NOT NULL REFERENCES players,
        room TEXT NOT NULL,
        started INTEGER NOT NULL,
        is_open INTEGER NOT NULL DEFAULT 1,
        events TEXT NOT NULL DEFAULT '{}',             -- totals
        last_batch TEXT NOT NULL DEFAULT '[]',
        answer TEXT,                                   -- to the report of its end
        rewards TEXT NOT NULL DEFAULT '{}');           -- for watched advertising
    CREATE INDEX battles_by_player ON battles (player, id);

    CREATE TABLE clans (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        name_key TEXT NOT NULL UNIQUE,
        state TEXT NOT NULL,
        changed_at INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE clan_members (
        player INTEGER PRIMARY KEY REFERENCES players,
        clan INTEGER NOT NULL REFERENCES clans,
        rank INTEGER NOT NULL,
        fee REAL NOT NULL DEFAULT 0,
        week_score INTEGER NOT NULL DEFAULT 0,
        last_week_score INTEGER NOT NULL DEFAULT 0,
        total_score INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX members_by_clan ON clan_members (clan);
    CREATE TABLE clan_requests (
        clan INTEGER NOT NULL REFERENCES clans,
        player INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (clan, player)) WITHOUT ROWID;
    CREATE TABLE clan_transfers (
        id INTEGER PRIMARY KEY,
        clan INTEGER NOT NULL REFERENCES clans,
        player INTEGER NOT NULL REFERENCES players,
        time INTEGER NOT NULL,
        currency TEXT NOT NULL,
        value INTEGER NOT NULL);
    CREATE INDEX transfers_by_clan ON clan_transfers (clan, time);

    CREATE TABLE chat (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        room TEXT NOT NULL,
        sender INTEGER NOT NULL REFERENCES players,
        text TEXT NOT NULL,
        time INTEGER NOT NULL);
    CREATE INDEX chat_by_room ON chat (room, id);

    CREATE TABLE friends (
        player INTEGER NOT NULL REFERENCES players,
        other INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (player, other)) WITHOUT ROWID;
    CREATE TABLE black_list (
        player INTEGER NOT NULL REFERENCES players,
        other INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (player, other)) WITHOUT ROWID;

    CREATE TABLE payments (
        receipt TEXT PRIMARY KEY,
        player INTEGER NOT NULL REFERENCES players,
        product TEXT NOT NULL) WITHOUT ROWID;
    CREATE TABLE answered_notifications (
        player INTEGER NOT NULL REFERENCES players,
        notification INTEGER NOT NULL,
        PRIMARY KEY (player, notification)) WITHOUT ROWID;

    CREATE TABLE pictures (
        id INTEGER PRIMARY KEY,
        player INTEGER NOT NULL REFERENCES players,
        data BLOB NOT NULL);
    CREATE TABLE log (
        time INTEGER NOT NULL,
        player INTEGER,
        location TEXT NOT NULL,
        action TEXT NOT NULL,
        pairs TEXT NOT NULL);
    CREATE TABLE marks (                               -- single values of the server itself
        name TEXT PRIMARY KEY,
        value INTEGER NOT NULL) WITHOUT ROWID;
    )",
};

}

void PrepareTables(Database& database)
{
    Transaction transaction(database);
    int version = 0;
    {
        Rows rows = database.Query("PRAGMA user_version");
        rows.Next();
        version = rows.Int(0);
    }
    if (version > int(std::size(Versions)))
        throw std::runtime_error("The database was written by a newer server");

    for (size_t next = version; next < std::size(Versions); ++next)
        database.RunScript(Versions[next]);
    database.RunScript(("PRAGMA user_version = " + std::to_string(std::size(Versions))).c_str());
    transaction.Commit();
}

}
