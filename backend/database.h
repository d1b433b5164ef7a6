#pragma once

#include "backend/backend.h"
#include "engine/app/platform.h"

#include <filesystem>
#include <functional>
#include <span>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

namespace backend {

/// The text of a statement. Only a literal can become one, so no outside text is ever part of it.
struct Sql {
    consteval Sql(const char* text) : text(text) {}

    const char* text;
};

/// Bytes that are no text.
struct Blob {
    std::string_view bytes;
};

struct DatabaseError : std::runtime_error {
    explicit DatabaseError(const std::string& what, std::optional<StorageTrouble> trouble = {})
        : runtime_error(what), trouble(trouble)
    {}

    std::optional<StorageTrouble> trouble; ///< None if it says nothing about the file or its disk.
};

/// A SQLite file that only its owner can read. What was committed survives a kill at any moment; a power cut may
/// take the last commits, but leaves a sound file. Every failure throws a `DatabaseError`.
class Database {
public:
    using Parameter = std::variant<int64_t, int, double, std::string_view, Blob>;
    using Parameters = std::initializer_list<Parameter>;

    /// Each step of the schema leads to the next version. A new file takes them all, and an older one those that it
    /// lacks, all or none. One that a newer program has written is left alone.
    Database(const std::filesystem::path& file, std::span<const Sql> schema);
    Database(const Database&) = delete;
    ~Database();

    /// Throws if the file is damaged anywhere or cannot be written. Both would otherwise show only when it matters.
    void Examine();

    /// Gives the number of rows that were changed.
    int Run(Sql sql, Parameters parameters = {});

    /// `T` is a record whose members are named like the columns, or a number or text for the first column.
    template <class T>
    std::vector<T> Rows(Sql sql, Parameters parameters = {})
    {
        std::vector<T> rows;
        Query(sql, parameters, [&] { return Value::Of(rows.emplace_back()); });
        return rows;
    }

    template <class T>
    std::optional<T> Row(Sql sql, Parameters parameters = {})
    {
        std::vector<T> rows = Rows<T>(sql, parameters);
        return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
    }

    /// All of `work` or, if it throws, nothing.
    void Transact(const std::function<void()>& work);

private:
    /// Only opens the file. Whatever fails after that closes it again.
    explicit Database(const std::filesystem::path& file);
    void Update(std::span<const Sql> schema);
    size_t Version() { return Row<int64_t>("PRAGMA user_version").value_or(0); }
    void SetVersion(size_t version);
    void CheckSoundness();
    void Execute(const char* script);
    void Query(Sql sql, Parameters parameters, const std::function<Value()>& newRow);
    void Check(int result, const char* doing) const;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
    std::unordered_map<const char*, sqlite3_stmt*> prepared;
};

} // namespace backend
