#pragma once

#include "game/game.h"

#include <unordered_map>

namespace game {

NAMED_ENUM(Language, Korean, English, Japanese, ChineseTraditional)

/// One text in every language. Its key is the Korean text as code, tables and layouts spell it, or a term.
struct LocalizedData {
    std::string key;
    std::string kr;
    std::string en;
    std::string jp;
    std::string cntw;
    FIELDS(key, kr, en, jp, cntw)

    const std::string& In(Language language) const;
};

/// What one localization file holds, ready to be looked up.
class Translations {
public:
    /// Without any rows.
    Translations() = default;
    /// Throws a `DataError` that names `source` if the file is broken or has no rows. The first row of a key wins.
    Translations(std::string_view json, const std::string& source);

    /// White space around the text and the kind of its line breaks may differ from the key's.
    const LocalizedData* Find(std::string_view text) const;
    /// A text that is no key stands for itself.
    std::string Translate(std::string_view text, Language language) const;

    /// Takes over the rows of keys that it lacks.
    void FillGapsFrom(const Translations& other) { rows.insert(other.rows.begin(), other.rows.end()); }

    std::string version = "0.0.0";

private:
    const LocalizedData* FindExactly(const std::string& key) const;

    std::unordered_map<std::string, LocalizedData> rows;
};

} // namespace game
