#include "server/storage/Database.h"

#include "base/Exception.h"
#include "server/Secrets.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <iostream>

namespace Quarrow::Local {

namespace {

struct DatabaseError : Exception {
    DatabaseError(const std::filesystem::path& file, sqlite3* connection)
        : Exception(file.string() + ": " + sqlite3_errmsg(connection)), code(sqlite3_errcode(connection)) {}

    bool IsDamage() const { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB; }

    int code;
};

struct Binder {
    int operator()(std::int64_t number) const { return sqlite3_bind_int64(statement, place, number); }
    int operator()(std::string_view text) const {
        return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
    }
    int operator()(Database::Bytes value) const {
        return sqlite3_bind_blob64(statement, place, value.bytes.data(), value.bytes.size(), SQLITE_STATIC);
    }

    sqlite3_stmt* statement;
    int place;
};

void CreatePrivately(const std::filesystem::path& file) {
    if (const int created = open(file.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR); created >= 0)
        close(created);
}

} // namespace

void Database::Close::operator()(sqlite3* connection) const {
    sqlite3_close_v2(connection);
}

void Database::Close::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

Database::Database(std::filesystem::path ownFile, std::span<const char* const> versions) : file(std::move(ownFile)) {
    Open();
    if (IsDamaged()) {
        PutAside();
        Open();
    }
    // Each commit waits until it is on the disk. The end of the process alone would need no waiting, because the system
    // still writes what it has taken over. But a player who was told a result should find it after a power cut, too.
    RunScript("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON;"
              " PRAGMA temp_store = MEMORY"); // else each step of a transaction writes to a file of its own
    Upgrade(versions);
    sqlite3_wal_hook(connection.get(), AfterCommit, this);
}

Database::~Database() = default;

/// Now and then, the changes in the journal have to be copied into the file. SQLite would do that within a commit,
/// which then takes many times as long.
int Database::AfterCommit(void* database, sqlite3*, const char*, int journalPages) {
    constexpr int fewestPages = 1000;
    auto& own = *static_cast<Database*>(database);
    if (journalPages >= fewestPages && !own.isCopying.exchange(true))
        try {
            own.copying = std::jthread([&own] { own.CopyJournal(); });
        } catch (const std::system_error&) { // There is no thread to be had. The next commit tries again.
            own.isCopying = false;
        }
    return SQLITE_OK;
}

void Database::CopyJournal() {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    const std::unique_ptr<sqlite3, Close> other(opened);
    if (result == SQLITE_OK) // A connection finds the journal when it first reads. What fails is done another time.
        sqlite3_exec(opened, "SELECT 1 FROM sqlite_schema; PRAGMA wal_checkpoint(PASSIVE)", nullptr, nullptr, nullptr);
    isCopying = false;
}

void Database::Open() {
    CreatePrivately(file);
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    connection.reset(opened);
    Check(result);
    // In KiB, so that a look at all players needn't read the file again. It only fails for a damaged file.
    sqlite3_exec(opened, "PRAGMA cache_size = -64000", nullptr, nullptr, nullptr);
}

bool Database::IsDamaged() try {
    return Rows<std::string>("PRAGMA quick_check(1)") != std::vector{std::tuple(std::string("ok"))};
} catch (const DatabaseError& error) {
    if (error.IsDamage())
        return true;
    throw;
}

void Database::PutAside() {
    prepared.clear();
    connection.reset();
    const std::string aside = file.string() + ".damaged-" + RandomHex(4);
    std::filesystem::rename(file, aside);
    // What is left of its journal belongs to it, and would spoil the new file.
    if (const std::string journal = file.string() + "-wal"; std::filesystem::exists(journal))
        std::filesystem::rename(journal, aside + "-wal");
    std::cerr << file.string() << " is damaged, and a new one takes its place. It is kept as " << aside
              << ", from which \"sqlite3 ... .recover\" may save something.\n";
}

void Database::Upgrade(std::span<const char* const> versions) {
    const auto version = [this] { return std::get<0>(Rows<std::int64_t>("PRAGMA user_version").at(0)); };
    if (version() > std::ssize(versions))
        throw Exception(file.string() + " was written by a newer version of the server");
    Transact([&] {
        while (version() < std::ssize(versions))
            RunScript(versions[version()]);
    });
}

int Database::Run(Sql sql, std::initializer_list<Value> values) {
    ForEachRow(sql, values, [](sqlite3_stmt*) {});
    return sqlite3_changes(connection.get());
}

void Database::Transact(const std::function<void()>& changes) {
    const bool isOutermost = sqlite3_get_autocommit(connection.get());
    const std::size_t earlierUndos = undos.size();
    Run("SAVEPOINT step");
    try {
        changes();
        Run("RELEASE step");
    } catch (...) {
        // This fails only when SQLite has already taken everything back by itself.
        sqlite3_exec(connection.get(), isOutermost ? "ROLLBACK" : "ROLLBACK TO step; RELEASE step", nullptr, nullptr,
                     nullptr);
        for (; undos.size() > earlierUndos; undos.pop_back())
            undos.back()();
        throw;
    }
    if (isOutermost)
        undos.clear();
}

void Database::TransactWithoutWaiting(const std::function<void()>& changes) {
    struct Hurry {
        explicit Hurry(Database& database) : database(database) { database.RunScript("PRAGMA synchronous = NORMAL"); }
        ~Hurry() { sqlite3_exec(database.connection.get(), "PRAGMA synchronous = FULL", nullptr, nullptr, nullptr); }
        Database& database;
    };
    const Hurry hurry(*this);
    Transact(changes);
}

void Database::RunScript(const char* script) {
    Check(sqlite3_exec(connection.get(), script, nullptr, nullptr, nullptr));
}

void Database::ForEachRow(Sql sql, std::initializer_list<Value> values,
                          const std::function<void(sqlite3_stmt*)>& read) {
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> statement(Prepare(sql.text), sqlite3_reset);
    int place = 0;
    for (const Value& value : values)
        Check(std::visit(Binder{statement.get(), ++place}, value));
    int result;
    while ((result = sqlite3_step(statement.get())) == SQLITE_ROW)
        read(statement.get());
    Check(result);
}

sqlite3_stmt* Database::Prepare(const char* sql) {
    auto& statement = prepared[sql];
    if (!statement) {
        sqlite3_stmt* made = nullptr;
        Check(sqlite3_prepare_v3(connection.get(), sql, -1, SQLITE_PREPARE_PERSISTENT, &made, nullptr));
        statement.reset(made);
    }
    return statement.get();
}

template <>
std::int64_t Database::Column(sqlite3_stmt* row, int column) {
    return sqlite3_column_int64(row, column);
}

template <>
std::string Database::Column(sqlite3_stmt* row, int column) {
    const void* bytes = sqlite3_column_blob(row, column);
    return {static_cast<const char*>(bytes), std::size_t(sqlite3_column_bytes(row, column))};
}

void Database::Check(int result) const {
    if (result != SQLITE_OK && result != SQLITE_DONE)
        throw DatabaseError(file, connection.get());
}

} // namespace Quarrow::Local
