/*
 * Loads a localization file into a map by key and looks texts up in it, each time less strictly:
 * first as given, then trimmed, then with line feeds for its line breaks. Only the text is changed
 * for this, while the keys stay as the file spells them. A text without a row is translated to
 * itself.
 */
#include "game/core/translations.h"

#include "engine/record/json.h"
#include "game/core/plain_text.h"

namespace game {
namespace {

struct LocalizedDataList {
    std::string version = "0.0.0";
    std::vector<LocalizedData> localizedList;
    FIELDS(version, Keyed(LenientRows(localizedList), "LocalizedList"))
};

std::string WithLineFeeds(std::string text)
{
    // A "\r\n" is replaced as a pair, so "a\r\nb" becomes "a\nb" and not two breaks. For a '\r' at
    // the very end, `text[at + 1]` reads the terminating null, which a string allows.
    for (size_t at = text.find('\r'); at != text.npos; at = text.find('\r', at))
        text.replace(at, text[at + 1] == '\n' ? 2 : 1, "\n");
    return text;
}

} // namespace

const std::string& LocalizedData::In(Language language) const
{
    switch (language) {
    case Language::Korean: return kr;
    case Language::English: return en;
    case Language::Japanese: return jp;
    case Language::ChineseTraditional: return cntw;
    }
}

Translations::Translations(std::string_view json, const std::string& source)
{
    auto file = FromJson<LocalizedDataList>(json, source, UnknownKeys::Skip);
    version = file.version;
    // The key is copied because the row itself is moved. `try_emplace` does not touch the entry
    // that a duplicate key already has.
    for (LocalizedData& row : file.localizedList)
        if (!row.key.empty())
            rows.try_emplace(std::string(row.key), std::move(row));
    // Rows without a key were skipped above, so a file that has only those fails too.
    if (rows.empty())
        throw DataError("{}: there are no texts in it", source);
}

const LocalizedData* Translations::Find(std::string_view text) const
{
    if (const LocalizedData* row = FindExactly(std::string(text)))
        return row;
    const std::string trimmed(GameUtil::Trim(text));
    if (const LocalizedData* row = FindExactly(trimmed))
        return row;
    return FindExactly(WithLineFeeds(trimmed));
}

const LocalizedData* Translations::FindExactly(const std::string& key) const
{
    const auto found = rows.find(key);
    return found == rows.end() ? nullptr : &found->second;
}

std::string Translations::Translate(std::string_view text, Language language) const
{
    const LocalizedData* row = Find(text);
    return row ? row->In(language) : std::string(text);
}

} // namespace game
