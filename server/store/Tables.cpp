/*
 * Brings a database to the current schema by running, in one transaction, the scripts that it
 * hasn't had yet. The file's user_version tells how many it has had, so a new file, with 0, takes
 * the same path as an old one. In the finished schema the view this_week reads the mark week_end,
 * and scored_players looks up the scores of that week and of the one 604800 seconds earlier.
 * Moving the mark therefore changes which scores count as this week's, and without it both show as
 * 0. Two triggers keep the mark picture_bytes in step as pictures are added and deleted.
 */
#include "server/store/Tables.h"

#include "engine/base/text/Digest.h"
#include "server/Text.h"
#include "server/store/Database.h"

using namespace engine;

namespace server
{

namespace
{

/// Schema migrations, one for each version. Never change a script that has been released.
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
    R"(
    -- Scores are kept by week, and standings apart from the clans' records, so that a week's end rewrites little.
    CREATE TABLE scores (
        player INTEGER NOT NULL REFERENCES players,
        week INTEGER NOT NULL,                         -- the moment of its end
        score INTEGER NOT NULL,
        PRIMARY KEY (player, week)) WITHOUT ROWID;
    CREATE INDEX scores_by_rank ON scores (week, score DESC, player);
    CREATE VIEW this_week AS SELECT value AS week FROM marks WHERE name = 'week_end';
    INSERT INTO scores SELECT id, week, week_score FROM players, this_week WHERE week_score > 0;
    INSERT INTO scores SELECT id, week - 604800, last_week_score FROM players, this_week WHERE last_week_score > 0;
    DROP INDEX players_by_score;
    ALTER TABLE players DROP COLUMN week_score;
    ALTER TABLE players DROP COLUMN last_week_score;
    CREATE VIEW scored_players AS SELECT id, record, last_active,
        coalesce((SELECT score FROM scores NATURAL JOIN this_week WHERE player = id), 0) AS week_score,
        coalesce((SELECT score FROM scores WHERE player = id AND week = (SELECT week - 604800 FROM this_week)), 0)
            AS last_week_score
        FROM players;

    CREATE TABLE standings (
        clan INTEGER PRIMARY KEY REFERENCES clans ON DELETE CASCADE,
        league INTEGER NOT NULL,
        score INTEGER NOT NULL DEFAULT 0,              -- of its members together
        last_league INTEGER,
        last_place INTEGER,
        last_score INTEGER);
    CREATE INDEX standings_by_rank ON standings (league, score DESC, clan);
    INSERT INTO standings SELECT id, state ->> 'league',
        (SELECT coalesce(sum(week_score), 0) FROM clan_members WHERE clan = clans.id), state ->> '$.lastWeek.league',
        state ->> '$.lastWeek.place', state ->> '$.lastWeek.score' FROM clans;

    CREATE INDEX sessions_by_player ON sessions (player, last_used);
    CREATE INDEX sessions_by_age ON sessions (last_used);
    CREATE INDEX logins_by_player ON logins (player);
    CREATE INDEX requests_by_player ON clan_requests (player);

    ALTER TABLE pictures RENAME TO numbered_pictures;
    CREATE TABLE pictures (
        id INTEGER PRIMARY KEY,
        name TEXT NOT NULL UNIQUE,                     -- random: whoever knows it may see the picture
        player INTEGER NOT NULL REFERENCES players,
        data BLOB NOT NULL);
    INSERT INTO pictures SELECT id, lower(hex(randomblob(16))), player, data FROM numbered_pictures;
    DROP TABLE numbered_pictures;

    CREATE TABLE feedback (
        time INTEGER NOT NULL,
        player INTEGER NOT NULL REFERENCES players,
        text TEXT NOT NULL);
    CREATE INDEX feedback_by_player ON feedback (player, time);
    INSERT INTO feedback SELECT time, player, pairs ->> 'text' FROM log
        WHERE location = 'Support' AND player IN (SELECT id FROM players) AND pairs ->> 'text' NOT NULL;
    )",
    R"(
    ALTER TABLE clan_members ADD COLUMN joined_at INTEGER NOT NULL DEFAULT 0;
    )",
    R"(
    CREATE TABLE clan_gifts (                          -- what a member has put into the coffers on one day
        player INTEGER NOT NULL REFERENCES players,
        day INTEGER NOT NULL,                          -- since 1970
        clan INTEGER NOT NULL REFERENCES clans,
        currency TEXT NOT NULL,
        time INTEGER NOT NULL,                         -- of the last one
        value INTEGER NOT NULL,
        PRIMARY KEY (player, day, clan, currency)) WITHOUT ROWID;
    INSERT INTO clan_gifts SELECT player, time / 86400, clan, currency, max(time), sum(value) FROM clan_transfers
        GROUP BY player, time / 86400, clan, currency;
    CREATE INDEX gifts_by_clan ON clan_gifts (clan, time);
    DROP TABLE clan_transfers;

    -- Members keep the fee that they chose themselves; the others follow the common one.
    UPDATE clan_members SET fee = 0
        WHERE fee <= (SELECT state ->> 'commonFee' FROM clans WHERE id = clan AND json_valid(state));
    -- The upkeep has premium days, which come first, and standard ones.
    UPDATE clans SET state = json_set(json_remove(state, '$.maintenancePremium'),
        '$.premiumEnds', iif(state ->> 'maintenancePremium', state ->> 'maintenanceEnds', 0)) WHERE json_valid(state);

    ALTER TABLE clan_requests ADD COLUMN time INTEGER NOT NULL DEFAULT 0;
    CREATE TABLE clan_refusals (                       -- of players who asked a clan, and of clans that invited a player
        player INTEGER NOT NULL REFERENCES players,
        clan INTEGER NOT NULL,
        is_invitation INTEGER NOT NULL,
        time INTEGER NOT NULL,
        PRIMARY KEY (player, clan, is_invitation)) WITHOUT ROWID;

    ALTER TABLE sessions ADD COLUMN ends INTEGER;      -- of one whose token was replaced
    CREATE INDEX standings_by_last_place ON standings (last_league, last_place);
    )",
    R"(
    CREATE INDEX pictures_by_player ON pictures (player, id);
    -- Small pictures count as 64 KiB.
    INSERT INTO marks SELECT 'picture_bytes', coalesce(sum(max(length(CAST(data AS BLOB)), 65536)), 0) FROM pictures;
    CREATE TRIGGER picture_added AFTER INSERT ON pictures BEGIN
        UPDATE marks SET value = value + max(length(CAST(new.data AS BLOB)), 65536) WHERE name = 'picture_bytes';
    END;
    CREATE TRIGGER picture_removed AFTER DELETE ON pictures BEGIN
        UPDATE marks SET value = value - max(length(CAST(old.data AS BLOB)), 65536) WHERE name = 'picture_bytes';
    END;
    )",
    R"(
    ALTER TABLE battles DROP COLUMN is_open;           -- a battle can be reported until it has an answer
    )",
    R"(
    ALTER TABLE battles ADD COLUMN is_premium INTEGER NOT NULL DEFAULT 0;   -- the player's account was, at its start
    UPDATE battles SET is_premium = 1 WHERE answer IS NULL AND started <
        (SELECT record ->> 'VipExpiration' FROM players WHERE id = player AND json_valid(record));
    )",
    R"(
    -- Records are long. What lists show of other players has columns of its own, so that none is read for them.
    CREATE TABLE records (
        player INTEGER PRIMARY KEY REFERENCES players,
        record TEXT NOT NULL);                         -- what the client gets as its profile
    INSERT INTO records SELECT id, record FROM players;
    ALTER TABLE players ADD COLUMN name TEXT NOT NULL DEFAULT '';
    ALTER TABLE players ADD COLUMN experience INTEGER NOT NULL DEFAULT 0;
    UPDATE players SET name = name_key;
    UPDATE players SET name = coalesce(record ->> 'NickName', ''), experience = coalesce(record ->> 'Experience', 0)
        WHERE json_valid(record);
    DROP VIEW scored_players;
    ALTER TABLE players DROP COLUMN record;
    CREATE VIEW scored_players AS SELECT id, name, experience, last_active,
        coalesce((SELECT score FROM scores NATURAL JOIN this_week WHERE player = id), 0) AS week_score,
        coalesce((SELECT score FROM scores WHERE player = id AND week = (SELECT week - 604800 FROM this_week)), 0)
            AS last_week_score
        FROM players;
    )",
    R"(
    -- Names are compared by what they look like. Of players whose names look the same now, the first one has the plain
    -- key, so that nobody else gets such a name.
    UPDATE players SET name_key = name_key(name) || char(10) || id;
    UPDATE OR IGNORE players SET name_key = name_key(name) WHERE name_key(name) <> '';
    UPDATE clans SET name_key = name_key(state ->> 'name') || char(10) || id WHERE json_valid(state);
    UPDATE OR IGNORE clans SET name_key = name_key(state ->> 'name') WHERE json_valid(state);
    )",
    R"(
    -- The addresses of web pages hold the digest of a session's token, and this table the digest of that.
    UPDATE sessions SET token = sha512(token);
    ALTER TABLE logins ADD COLUMN origin INTEGER NOT NULL DEFAULT 0;   -- of a device, see Logins::DeviceOrigin
    )",
    R"(
    -- Set when a week ends, since a clan that dissolves later takes its score along.
    INSERT INTO marks SELECT 'last_week_contested', count(*) > 1 FROM standings WHERE last_score > 0;
    )",
    R"(
    INSERT INTO marks VALUES ('server', abs(random() % 4294967296));   -- tells its cookies from those of other servers
    )",
    R"(
    ALTER TABLE sessions ADD COLUMN price_list TEXT NOT NULL DEFAULT '';   -- digest of the options that the game loaded
    )",
    R"(
    CREATE TABLE clan_news (                           -- what others have made of a player's membership
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        player INTEGER NOT NULL REFERENCES players,
        clan INTEGER NOT NULL,
        clan_name TEXT NOT NULL,
        event TEXT NOT NULL,                           -- a ClanEvent
        is_postponed INTEGER NOT NULL DEFAULT 0,       -- an invitation
        UNIQUE (player, clan, event));
    INSERT INTO sqlite_sequence VALUES ('clan_news', 1000000);   -- lower ids are those of notifications in rules.json

    -- Invitations were kept in the records.
    INSERT OR IGNORE INTO clan_news (player, clan, clan_name, event, is_postponed)
        SELECT player, value ->> 'clan', '', 'Invitation', value ->> 'IsShowHoldOverButton' IS 0
        FROM records, json_each(iif(json_valid(record), record, '{}'), '$.ClanNotification')
        WHERE value ->> 'Event' = 'invite';
    UPDATE records SET record = json_set(record, '$.ClanNotification', (SELECT json_group_array(json(value))
            FROM json_each(record, '$.ClanNotification') WHERE value ->> 'Event' <> 'invite'))
        WHERE player IN (SELECT player FROM clan_news);
    )",
    R"(
    ALTER TABLE logins ADD COLUMN proof_name TEXT;     -- of a device, see LoginProof::NameOf
    UPDATE logins SET proof_name = sha512(login) WHERE kind = 'device';
    CREATE INDEX logins_by_proof_name ON logins (proof_name);
    )",
    R"(
    ALTER TABLE clan_gifts ADD COLUMN fee INTEGER NOT NULL DEFAULT 0;   -- what his battles have brought the clan
    ALTER TABLE battles ADD COLUMN clan_fee INTEGER NOT NULL DEFAULT 100;   -- percent, as it was at its start
    )",
};

}

// A new migration goes to the end of Versions, because a script's place in the array is the
// version that it starts from. It runs on filled tables, so a NOT NULL column that it adds needs a
// default. SQLite won't drop a column that an index or a view still uses: the second script drops
// players_by_score before week_score, and the eighth drops scored_players before record. What is
// still needed from a column must be copied out before that, as records takes over the profiles
// there.
void PrepareTables(Database& database)
{
    // SQLite keeps such functions with the connection and not in the file, so they have to be
    // defined anew for each connection, and here before the scripts that call them. The tenth
    // script hashes the stored session tokens once more, and the fifteenth derives proof_name from
    // the login of each device. Without the definition those scripts would fail with an unknown
    // function, and the whole migration would be rolled back.
    database.Define("sha512", Sha512);
    // The ninth script needs it to rebuild the unique keys in two steps. Say players 3 and 7 have
    // names that both give the key k. First they get k, a line feed and their id, so that no new
    // key can clash with an old one that is still to be replaced. Then the plain k is tried for
    // both: the row that comes first gets it, and OR IGNORE leaves the other with its longer key.
    // A player whose name gives an empty key keeps the longer one as well.
    database.Define("name_key", NameKey);
    database.Define("name_letters", NameLetters);
    // Takes the write lock before the version is read. A second server starting on the same file
    // waits here for up to the five seconds of the busy timeout, and then reads the version that
    // the first has written instead of running the same scripts again. Foreign keys are already
    // enforced and can't be switched off within a transaction, so the scripts must respect them.
    // That is why the second one copies feedback from the log only for players that exist: the
    // log's player column refers to no table.
    Transaction transaction(database);
    // SQLite gives 0 for a file in which the number was never set, which is how a new database
    // comes to run the scripts from the first. The conversion to an unsigned type turns a negative
    // number into a huge one, so the check below refuses that too.
    const auto version = size_t(database.Number("PRAGMA user_version"));
    // With the 16 scripts here, a file of version 16 passes and has nothing left to run, while one
    // of version 17 is refused. If it went on, the number would be set back to 16 below, and the
    // newer server would later run its seventeenth script a second time on tables that already
    // have its changes. Throwing here ends the transaction with nothing changed.
    if (version > std::size(Versions))
        throw std::runtime_error("The database was written by a newer server");

    // Version n means that the scripts with indexes 0 to n - 1 have run, so the next one is
    // Versions[n]. A file of version 14 gets the scripts 14 and 15, which add proof_name and the
    // clan fees. The order matters, as later scripts build on earlier ones: the last adds a column
    // to clan_gifts, which the fourth made out of clan_transfers. There, transfers of one player,
    // clan and currency at 90000 and 100000 both fall on day 1, so they become one row with the
    // time 100000 and the sum of their values.
    for (size_t next = version; next < std::size(Versions); ++next)
        database.RunScript(Versions[next]);
    database.RunScript(("PRAGMA user_version = " + std::to_string(std::size(Versions))).c_str());
    // The changes and the new version become valid together. If a script fails, RunScript throws,
    // this line isn't reached and the destructor rolls back to the old version with the old
    // tables, so the next start can try again from there. This matters for scripts that can't be
    // repeated: a second run of the tenth would hash the tokens twice, and no session would be
    // found by its token any more.
    transaction.Commit();
}

}
