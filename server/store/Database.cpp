/*
 * Wraps one SQLite connection so that failures become exceptions and statements are prepared only
 * once. A query takes its cached statement, binds the values and hands it to a Rows, which steps
 * it and resets it when it dies. Two queries with the same literal share one statement, so the
 * Rows of the first must be gone before the second begins. Transaction and Savepoint run their own
 * SQL the same way and undo their work in the destructor unless told to keep it.
 */
#include "server/store/Database.h"

#include <sqlite3.h>

#include "engine/base/Files.h"

namespace server
{

namespace
{

// Reads the error that the connection holds, so it must be called before another SQLite call on
// that connection replaces it.
[[noreturn]] void Fail(sqlite3* database)
{
    const std::string file = sqlite3_db_filename(database, "main");
    const int error = sqlite3_errcode(database);
    const std::string text = "The database " + file + " can't be used: " + sqlite3_errmsg(database) + "." +
        (error == SQLITE_READONLY ? engine::OwnerSentence(file) : "");
    // A type of its own lets IsIntact tell a damaged file from a failure such as a lock, which
    // passes through it.
    if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB)
        throw DamagedDatabase(text);
    throw std::runtime_error(text);
}

}

Rows::~Rows()
{
    if (!m_statement)
        return;
    // A statement that has been stepped takes no new values until it is reset. The result is
    // ignored, as it only repeats an error that Next has already thrown.
    sqlite3_reset(m_statement);
    sqlite3_clear_bindings(m_statement);
}

bool Rows::Next()
{
    int result = sqlite3_step(m_statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE)
        Fail(sqlite3_db_handle(m_statement));
    return result == SQLITE_ROW;
}

int64_t Rows::Long(int column) const { return sqlite3_column_int64(m_statement, column); }

std::string Rows::Text(int column) const
{
    auto text = reinterpret_cast<const char*>(sqlite3_column_text(m_statement, column));
    // The length is asked for after the text, since fetching the text may convert it. Null gives
    // an empty string too; IsNull tells them apart.
    return text ? std::string(text, sqlite3_column_bytes(m_statement, column)) : std::string();
}

bool Rows::IsNull(int column) const { return sqlite3_column_type(m_statement, column) == SQLITE_NULL; }

Database::Database(const std::filesystem::path& file)
{
    if (sqlite3_open(file.c_str(), &m_database) != SQLITE_OK)
    {
        // The message belongs to the handle, so it is copied before the handle is closed. SQLite
        // usually gives a handle even when opening fails.
        std::string reason = sqlite3_errmsg(m_database);
        sqlite3_close(m_database);
        throw std::runtime_error(
            "Can't open the database " + file.string() + ": " + reason + "." + engine::OwnerSentence(file));
    }
    try
    {
        Prepare();
    }
    catch (...)
    {
        // The destructor doesn't run for an object whose constructor throws.
        sqlite3_close(m_database);
        throw;
    }
}

void Database::Prepare()
{
    // A server that was killed a moment ago may still hold the file.
    sqlite3_busy_timeout(m_database, 5000);
    RunScript("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON;"
              "PRAGMA temp_store = MEMORY; PRAGMA cache_size = -16000;");
}

Database::~Database()
{
    // SQLite refuses to close a connection that still has statements.
    for (const auto& [sql, statement] : m_statements)
        sqlite3_finalize(statement);
    sqlite3_close(m_database);
}

int64_t Database::LastId() const { return sqlite3_last_insert_rowid(m_database); }

int Database::Changes() const { return sqlite3_changes(m_database); }

void Database::RunScript(const char* sql)
{
    if (sqlite3_exec(m_database, sql, nullptr, nullptr, nullptr) != SQLITE_OK)
        Fail(m_database);
}

void Database::Define(const char* name, std::string (*function)(std::string_view))
{
    const auto call = [](sqlite3_context* context, int, sqlite3_value** values) {
        auto text = reinterpret_cast<const char*>(sqlite3_value_text(*values));
        const auto defined = reinterpret_cast<decltype(function)>(sqlite3_user_data(context));
        const std::string result = defined({text ? text : "", size_t(sqlite3_value_bytes(*values))});
        sqlite3_result_text(context, result.data(), int(result.size()), SQLITE_TRANSIENT);
    };
    if (sqlite3_create_function(
            m_database, name, 1, SQLITE_UTF8, reinterpret_cast<void*>(function), call, nullptr, nullptr) != SQLITE_OK)
        Fail(m_database);
}

bool Database::IsInTransaction() const { return !sqlite3_get_autocommit(m_database); }

sqlite3_stmt* Database::Prepared(const char* sql)
{
    // The map compares addresses, not texts. A failed preparation leaves a null entry, which the
    // next call tries to fill again.
    sqlite3_stmt*& statement = m_statements[sql];
    if (!statement && sqlite3_prepare_v3(m_database, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr))
        Fail(m_database);
    return statement;
}

void Database::Bind(sqlite3_stmt* statement, int place, int64_t value)
{
    if (sqlite3_bind_int64(statement, place, value) != SQLITE_OK)
        Fail(sqlite3_db_handle(statement));
}

void Database::Bind(sqlite3_stmt* statement, int place, std::string_view value)
{
    if (sqlite3_bind_text(statement, place, value.data(), int(value.size()), SQLITE_TRANSIENT) != SQLITE_OK)
        Fail(sqlite3_db_handle(statement));
}

Transaction::Transaction(Database& database) : m_database(database) { m_database.Run("BEGIN IMMEDIATE"); }

Transaction::~Transaction()
{
    if (!m_open)
        return;
    try
    {
        m_database.Run("ROLLBACK");
    }
    catch (const std::exception&)
    {
        // SQLite has already rolled back by itself, as it does when the disk is full.
    }
}

void Transaction::Commit()
{
    m_database.Run("COMMIT");
    // Reached only if COMMIT succeeded; after a failure the destructor still rolls back.
    m_open = false;
}

Savepoint::Savepoint(Database& database) : m_database(database) { m_database.Run("SAVEPOINT part"); }

Savepoint::~Savepoint()
{
    if (!m_open)
        return;
    try
    {
        m_database.Run("ROLLBACK TO part");
        // ROLLBACK TO undoes the changes but leaves the savepoint itself open.
        m_database.Run("RELEASE part");
    }
    catch (const std::exception&)
    {
        // The whole transaction is gone; its commit will fail.
    }
}

void Savepoint::Keep()
{
    m_database.Run("RELEASE part");
    m_open = false;
}

}
