#pragma once

#include "engine/base/numbers.h"
#include "engine/routine/routine.h"

#include <filesystem>
#include <future>
#include <map>

namespace engine {

/// Small values by key that outlast the program. A change is written within a moment, off the game's thread.
class SettingsStore {
public:
    using Setting = std::variant<bool, int64_t, double, std::string>;

    /// A broken file is an error; it is set aside, and the store starts empty.
    explicit SettingsStore(std::filesystem::path file);
    ~SettingsStore();

    bool Has(std::string_view key) const { return settings.contains(key); }

    /// None if the key is absent or holds another kind of value. All numbers are one kind.
    template <class T>
    std::optional<T> Get(std::string_view key) const
    {
        const auto found = settings.find(key);
        if (found == settings.end())
            return std::nullopt;
        return std::visit([](const auto& held) { return As<T>(held); }, found->second);
    }

    void Set(std::string_view key, Setting value);
    void Remove(std::string_view key);

    /// Everything is on the disk when this returns.
    void Save();

private:
    template <class T>
    static constexpr bool IsNumber = std::is_arithmetic_v<T> && !std::same_as<T, bool>;

    template <class T, class Held>
    static std::optional<T> As(const Held& held)
    {
        if constexpr (std::same_as<T, Held>)
            return held;
        else if constexpr (!IsNumber<T> || !IsNumber<Held>)
            return std::nullopt;
        else if constexpr (std::integral<T>)
            return Saturate<T>(held);
        else
            return static_cast<T>(held);
    }

    void Read();
    void NoteChange();
    Routine WriteChanges();
    void StartWriting();
    bool IsWriting() const;

    std::filesystem::path file;
    std::map<std::string, Setting, std::less<>> settings;
    bool changed = false;
    std::future<bool> writing;
    RoutineGroup writer{nullptr, Step::RealTime};
};

/// A key in one of the two stores means nothing in the other.
SettingsStore& MainSettings();
SettingsStore& PlainSettings();

} // namespace engine
