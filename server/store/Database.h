#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace server
{

/// The rows that a statement gives. Columns count from 0.
class Rows
{
public:
    explicit Rows(sqlite3_stmt* statement) : m_statement(statement) {}
    Rows(Rows&& other) noexcept : m_statement(std::exchange(other.m_statement, nullptr)) {}
    ~Rows();

    bool Next();
    int64_t Long(int column) const;
    int Int(int column) const { return int(Long(column)); }
    std::string Text(int column) const;
    bool IsNull(int column) const;

private:
    sqlite3_stmt* m_statement;
};

/// Thrown when the file holds no database that SQLite can read.
class DamagedDatabase final : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// One SQLite file. Statements are prepared once and get their values bound, so no outside text becomes SQL.
/// Belongs to one thread at a time. Throws on every failure.
class Database
{
public:
    explicit Database(const std::filesystem::path& file);
    ~Database();
    Database(const Database&) = delete;

    /// `sql` must be a literal: it is the statement's key.
    template<class... Values> Rows Query(const char* sql, const Values&... values)
    {
        sqlite3_stmt* statement = Prepared(sql);
        int place = 0;
        (Bind(statement, ++place, values), ...);
        return Rows(statement);
    }

    template<class... Values> void Run(const char* sql, const Values&... values)
    {
        Rows rows = Query(sql, values...);
        while (rows.Next())
        {
        }
    }

    /// The first column of the first row, as a number; 0 without a row.
    template<class... Values> int64_t Number(const char* sql, const Values&... values)
    {
        Rows rows = Query(sql, values...);
        return rows.Next() ? rows.Long(0) : 0;
    }

    int64_t LastId() const;
    int Changes() const;   // rows that the last statement changed
    void RunScript(const char* sql);
    /// Gives the database's scripts a function of one text.
    void Define(const char* name, std::string (*function)(std::string_view));
    bool IsInTransaction() const;

private:
    void Prepare();
    sqlite3_stmt* Prepared(const char* sql);
    static void Bind(sqlite3_stmt* statement, int place, int64_t value);
    static void Bind(sqlite3_stmt* statement, int place, int value) { Bind(statement, place, int64_t{value}); }
    static void Bind(sqlite3_stmt* statement, int place, std::string_view value);

    sqlite3* m_database = nullptr;
    std::map<const char*, sqlite3_stmt*> m_statements;
};

/// A transaction. It is rolled back unless Commit() is called.
class Transaction
{
public:
    explicit Transaction(Database& database);
    ~Transaction();
    void Commit();
    /// SQLite rolls a transaction back by itself after some failures, such as a full disk.
    bool IsAlive() const { return m_database.IsInTransaction(); }

private:
    Database& m_database;
    bool m_open = true;
};

/// A savepoint within a transaction. It is rolled back unless Keep() is called.
class Savepoint
{
public:
    explicit Savepoint(Database& database);
    ~Savepoint();
    void Keep();

private:
    Database& m_database;
    bool m_open = true;
};

}
