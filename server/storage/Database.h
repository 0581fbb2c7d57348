// A small interface to a SQLite database. Only one thread may use it at a time.
//
//     for (const auto& [name, age] : database.Rows<std::string, std::int64_t>("SELECT name, age FROM cats")) ...
#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Quarrow::Local {

class Database {
public:
    /// The text of a statement. It has to be a constant, so that no value can ever be pasted into it.
    class Sql {
    public:
        consteval Sql(const char* text) : text(text) {}

    private:
        friend Database;
        const char* text;
    };
    struct Bytes {
        std::string_view bytes;
    };
    using Value = std::variant<std::int64_t, std::string_view, Bytes>;

    /// Opens the file, or creates one that only its owner can read. `versions` has a script for each version of the
    /// tables, which changes the version before it and sets user_version to its own number. The missing ones are run.
    ///
    /// A damaged file is kept under another name, which is reported on the standard error stream, and a new one takes
    /// its place. Throws when the file can't be opened, or when a newer version of the server has written it.
    Database(std::filesystem::path file, std::span<const char* const> versions);
    ~Database();
    Database(const Database&) = delete;

    /// Runs a statement with these values for ?1, ?2 and so on. Returns how many rows it has changed.
    int Run(Sql sql, std::initializer_list<Value> values = {});
    /// All rows that the statement finds. A column is read as a std::int64_t or, be it text or bytes, as a std::string.
    template <class... Columns>
    std::vector<std::tuple<Columns...>> Rows(Sql sql, std::initializer_list<Value> values = {}) {
        std::vector<std::tuple<Columns...>> rows;
        ForEachRow(sql, values, [&rows](sqlite3_stmt* statement) {
            int column = 0;
            rows.push_back(std::tuple<Columns...>{Column<Columns>(statement, column++)...});
        });
        return rows;
    }

    /// Does all of the changes in one transaction, or none of them when something throws. Once this returns, they
    /// outlast the end of the process and a power cut. It may be called within `changes`.
    void Transact(const std::function<void()>& changes);
    /// The same for changes that a power cut may take back, as long as nothing later has been written: this doesn't
    /// wait for the disk. It must not be called within `changes`.
    void TransactWithoutWaiting(const std::function<void()>& changes);
    /// Within a transaction: takes back a change in memory, should the transaction fail.
    void OnUndo(std::function<void()> undo) { undos.push_back(std::move(undo)); }

private:
    struct Close {
        void operator()(sqlite3* connection) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    void Open();
    bool IsDamaged();
    void PutAside();
    void Upgrade(std::span<const char* const> versions);

    static int AfterCommit(void* database, sqlite3*, const char*, int journalPages);
    void CopyJournal();

    void RunScript(const char* script);
    void ForEachRow(Sql sql, std::initializer_list<Value> values, const std::function<void(sqlite3_stmt*)>& read);
    sqlite3_stmt* Prepare(const char* sql);
    template <class T>
    static T Column(sqlite3_stmt* row, int column);
    void Check(int result) const;

    const std::filesystem::path file;
    std::unique_ptr<sqlite3, Close> connection;
    std::map<const char*, std::unique_ptr<sqlite3_stmt, Close>> prepared; // by the address of the text
    std::vector<std::function<void()>> undos;
    std::atomic<bool> isCopying = false;
    std::jthread copying; // ends before the connection closes
};

template <>
std::int64_t Database::Column(sqlite3_stmt* row, int column);
template <>
std::string Database::Column(sqlite3_stmt* row, int column);

} // namespace Quarrow::Local
