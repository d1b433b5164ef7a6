/*
 * Keeps settings in memory and mirrors them to a JSON file. Set and Remove change the map and
 * raise `changed`; a routine then writes the whole map on another thread, one write at a time,
 * until nothing has changed since the last one began. The thread works on copies, so the map needs
 * no lock. Save, which the destructor calls too, blocks until the pending work is done.
 */
#include "engine/store/settings.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/record/json.h"
#include "engine/store/files.h"

#include <nlohmann/json.hpp>

namespace engine {
namespace {

/// A slider that is dragged changes its setting every frame.
constexpr double SecondsBetweenWrites = 0.25;

struct Stores {
    SettingsStore main{World::Current().platform.dataFolder / "settings.json"};
    SettingsStore plain{World::Current().platform.dataFolder / "plain-settings.json"};
};

} // namespace

SettingsStore::SettingsStore(std::filesystem::path file) : file(std::move(file))
{
    try {
        Read();
    } catch (const DataError& error) {
        LogError("{}", error.what());
        std::error_code thenOverwritten;
        // Moved away so that the next write does not replace it. `this->` matters: the parameter
        // of the same name has been moved from.
        std::filesystem::rename(this->file, this->file.string() + ".broken", thenOverwritten);
    }
}

SettingsStore::~SettingsStore()
{
    Save();
}

void SettingsStore::Read()
{
    const std::string name = file.filename();
    const std::optional<std::string> text = ReadFile(file);
    if (std::error_code unknown; !text && std::filesystem::exists(file, unknown))
        throw DataError("{}: cannot be read", name);
    const Json json = ParseJson(text.value_or("{}"), name);
    if (!json.is_object())
        throw DataError("{}: expected an object, found {}", name, json.type_name());

    // The unsigned case must precede the integer one, which is true for unsigned numbers as well.
    // Beyond the signed range, 18446744073709551615 becomes 9223372036854775807.
    for (const auto& [key, value] : json.items()) {
        if (value.is_boolean())
            settings[key] = value.get<bool>();
        else if (value.is_number_unsigned())
            settings[key] = Saturate<int64_t>(value.get<uint64_t>());
        else if (value.is_number_integer())
            settings[key] = value.get<int64_t>();
        else if (value.is_number())
            settings[key] = value.get<double>();
        else if (value.is_string())
            settings[key] = value.get<std::string>();
        else
            LogError("{}/{}: a setting cannot be {}", name, key, value.type_name());
    }
}

void SettingsStore::Set(std::string_view key, Setting value)
{
    // JSON has no word for what is not finite.
    if (double* number = std::get_if<double>(&value); number && !std::isfinite(*number))
        *number = std::isnan(*number) ? 0 : std::copysign(std::numeric_limits<double>::max(), *number);

    // Setting an equal value causes no write, but a new key does, although its entry already
    // equals `value`. The kind counts too: 1 and 1.0 differ.
    const auto [entry, isNew] = settings.try_emplace(std::string(key), value);
    if (std::exchange(entry->second, value) != value || isNew)
        NoteChange();
}

void SettingsStore::Remove(std::string_view key)
{
    if (settings.erase(std::string(key)) > 0)
        NoteChange();
}

void SettingsStore::Save()
{
    // `get` waits for a running write and tells how it went; a failed one is tried once more
    // below.
    if (writing.valid() && !writing.get())
        changed = true;
    if (changed) {
        StartWriting();
        writing.wait();
    }
}

void SettingsStore::NoteChange()
{
    changed = true;
    writer.StartUnlessRunning(WriteChanges());
}

Routine SettingsStore::WriteChanges()
{
    co_await Seconds(0);
    while (changed) {
        // Replacing the future of an unfinished `std::async` would block the game until that write
        // ends.
        co_await Until([this] { return !IsWriting(); });
        StartWriting();
        co_await Seconds(SecondsBetweenWrites);
    }
}

void SettingsStore::StartWriting()
{
    Json json = Json::object();
    for (const auto& [key, setting] : settings)
        std::visit([&](const auto& value) { json[key] = value; }, setting);
    // Cleared once the map is copied, so a change made during the write raises it again.
    changed = false;
    // `replace` puts a substitute for invalid UTF-8, on which `dump` would otherwise throw.
    writing = std::async(std::launch::async, WriteFileAtomically, file,
                         json.dump(2, ' ', false, Json::error_handler_t::replace));
}

bool SettingsStore::IsWriting() const
{
    return writing.valid() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

SettingsStore& MainSettings()
{
    return Service<Stores>().main;
}

SettingsStore& PlainSettings()
{
    return Service<Stores>().plain;
}

} // namespace engine
