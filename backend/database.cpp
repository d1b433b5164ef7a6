/*
 * Keeps one SQLite connection with its prepared statements, and brings the file's schema up to
 * date on opening. Statements with parameters go through Query, which prepares each text once,
 * binds, steps through the rows and lets ReadRow place the columns by name. Scripts and text built
 * at run time go through Execute. The results of both end in Check, which turns a failure into a
 * DatabaseError and works out what it says about the file or its disk.
 */
#include "backend/database.h"

#include "engine/app/scope_guard.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cstring>

namespace backend {
namespace {

constexpr const char* Setup = R"(
    PRAGMA busy_timeout = 5000;
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;
    PRAGMA foreign_keys = ON;
)";

StorageTrouble TroubleOf(int systemError)
{
    return systemError == ENOSPC || systemError == EDQUOT ? StorageTrouble::Full : StorageTrouble::Unwritable;
}

// SQLite's own code decides where it is clear; for the vaguer ones the system's error does.
// SQLITE_IOERR with ENOSPC becomes Full, and with EACCES Unwritable. Codes such as SQLITE_BUSY or
// SQLITE_CONSTRAINT say nothing about the file and give none.
std::optional<StorageTrouble> TroubleOf(int result, int systemError)
{
    switch (result) {
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB: return StorageTrouble::Damaged;
    case SQLITE_FULL: return StorageTrouble::Full;
    case SQLITE_CANTOPEN:
    case SQLITE_IOERR:
    case SQLITE_PERM:
    case SQLITE_READONLY: return TroubleOf(systemError);
    default: return std::nullopt;
    }
}

/// SQLite would make the file readable by all, and gives its journals the rights of the file.
void CreatePrivately(const std::filesystem::path& file)
{
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    const int created = error ? -1 : open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (created >= 0)
        close(created);
    else if (const int reason = error ? error.value() : errno; reason != EEXIST)
        throw DatabaseError(fmt::format("{}: {}", file.string(), std::strerror(reason)), TroubleOf(reason));
}

// Places count from 1. SQLITE_STATIC makes SQLite keep the pointer without a copy, so the bytes
// have to stay put until Query clears the bindings.
int Bind(sqlite3_stmt* statement, int place, const Database::Parameter& parameter)
{
    // A null pointer would be bound as NULL.
    const auto start = [](std::string_view bytes) { return bytes.empty() ? "" : bytes.data(); };
    return std::visit(
        Overloaded{
            [&](std::integral auto number) { return sqlite3_bind_int64(statement, place, number); },
            [&](double number) { return sqlite3_bind_double(statement, place, number); },
            [&](std::string_view text) {
                return sqlite3_bind_text64(statement, place, start(text), text.size(), SQLITE_STATIC, SQLITE_UTF8);
            },
            [&](Blob blob) {
                return sqlite3_bind_blob64(statement, place, start(blob.bytes), blob.bytes.size(), SQLITE_STATIC);
            },
        },
        parameter);
}

void ReadColumn(sqlite3_stmt* statement, int column, Value into)
{
    std::visit(Overloaded{
                   [&]<std::integral T>(const shape::Plain<T>& plain) {
                       plain.At(into.address) = static_cast<T>(sqlite3_column_int64(statement, column));
                   },
                   [&](const shape::Plain<double>& plain) {
                       plain.At(into.address) = sqlite3_column_double(statement, column);
                   },
                   [&](const shape::Plain<std::string>& plain) {
                       if (const void* bytes = sqlite3_column_blob(statement, column))
                           plain.At(into.address)
                               .assign(static_cast<const char*>(bytes), sqlite3_column_bytes(statement, column));
                   },
                   [](const auto&) { throw DatabaseError("a column can only become a number or a text"); },
               },
               into.type.shape);
}

// A type that is no record takes the first column. Columns without a field of their name are
// skipped, and fields without a column keep their value.
void ReadRow(sqlite3_stmt* statement, Value into)
{
    const auto* record = std::get_if<shape::Record>(&into.type.shape);
    if (!record)
        return ReadColumn(statement, 0, into);
    for (int column = 0; column < sqlite3_column_count(statement); ++column)
        if (const Field* field = record->Find(sqlite3_column_name(statement, column)))
            ReadColumn(statement, column, field->In(into.address));
}

} // namespace

Database::Database(const std::filesystem::path& file) : connection(nullptr, sqlite3_close)
{
    CreatePrivately(file);
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    // Even a failed open can give a handle. It is stored before the check, because the message is
    // read from it and it has to be closed.
    connection.reset(opened);
    Check(result, file.c_str());
}

Database::Database(const std::filesystem::path& file, std::span<const Sql> schema) : Database(file)
{
    Execute(Setup);
    Transact([&] { Update(schema); });
}

Database::~Database()
{
    // sqlite3_close refuses while statements are left, and the connection is closed after this
    // body.
    for (const auto& [sql, statement] : prepared)
        sqlite3_finalize(statement);
}

void Database::Update(std::span<const Sql> schema)
{
    const size_t version = Version();
    const size_t newest = schema.size();
    if (version == newest)
        return;
    if (version > newest)
        throw DatabaseError(fmt::format("version {} is newer than this program", version), StorageTrouble::Newer);

    CheckSoundness();
    try {
        // The version is the number of steps taken. With 5 steps and a file at version 3, the
        // steps at index 3 and 4 run and 5 is stored. The caller's transaction covers both, so a
        // failure leaves version 3.
        for (const Sql& step : schema.subspan(version))
            Execute(step.text);
    } catch (const DatabaseError& error) {
        // It is not what its version says.
        throw DatabaseError(error.what(), error.trouble.value_or(StorageTrouble::Damaged));
    }
    SetVersion(newest);
}

void Database::SetVersion(size_t version)
{
    Execute(fmt::format("PRAGMA user_version = {}", version).c_str());
}

void Database::CheckSoundness()
{
    if (const auto flaw = Row<std::string>("PRAGMA quick_check(1)"); flaw != "ok")
        throw DatabaseError(flaw.value_or("unreadable"), StorageTrouble::Damaged);
}

void Database::Examine()
{
    CheckSoundness();
    // Written even though it stays the same.
    SetVersion(Version());
}

void Database::Execute(const char* script)
{
    Check(sqlite3_exec(connection.get(), script, nullptr, nullptr, nullptr),
          sqlite3_db_filename(connection.get(), nullptr));
}

int Database::Run(Sql sql, Parameters parameters)
{
    Query(sql, parameters, {});
    return sqlite3_changes(connection.get());
}

void Database::Transact(const std::function<void()>& work)
{
    Run("BEGIN IMMEDIATE");
    const ScopeGuard undoUnlessCommitted([this] {
        // Some errors, such as a full disk, can make SQLite roll back by itself, and after COMMIT
        // there is nothing to undo. In both cases autocommit is on again.
        if (!sqlite3_get_autocommit(connection.get()))
            sqlite3_exec(connection.get(), "ROLLBACK", nullptr, nullptr, nullptr);
    });
    work();
    Run("COMMIT");
}

void Database::Query(Sql sql, Parameters parameters, const std::function<Value()>& newRow)
{
    // The key is the literal's address, not its text. The reference stays valid when the map
    // grows.
    sqlite3_stmt*& statement = prepared[sql.text];
    if (!statement)
        Check(sqlite3_prepare_v2(connection.get(), sql.text, -1, &statement, nullptr), sql.text);
    // Resetting, after a failure too, ends the statement's read and frees it for its next use.
    // Clearing drops the pointers into the caller's parameters.
    const ScopeGuard reset([&] {
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
    });

    int place = 0;
    for (const Parameter& parameter : parameters)
        Check(Bind(statement, ++place, parameter), sql.text);
    int result = SQLITE_OK;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW)
        if (newRow)
            ReadRow(statement, newRow());
    Check(result, sql.text);
}

void Database::Check(int result, const char* doing) const
{
    // An extended code keeps its basic one in the low byte: SQLITE_IOERR_WRITE is 778, and 778 &
    // 0xff gives 10, which is SQLITE_IOERR.
    if (result != SQLITE_OK && result != SQLITE_DONE)
        throw DatabaseError(fmt::format("{}: {}", doing, sqlite3_errmsg(connection.get())),
                            TroubleOf(result & 0xff, sqlite3_system_errno(connection.get())));
}

} // namespace backend
