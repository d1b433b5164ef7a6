/*
 * Finds the newest usable translations and the player's language, and hands both to the engine's
 * translator. At creation the built-in file is read first, then the saved copy; the language is
 * chosen next, and `TellLabels` passes on the result. A later change of table, language or switch
 * must end in `TellLabels` too, since the translator holds its own copies.
 */
#include "game/core/localized_manager.h"

#include "engine/asset/assets.h"
#include "engine/draw/fonts.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "engine/widget/text.h"
#include "game/core/version.h"

namespace game {
namespace {

constexpr const char* BuiltinFile = "LocalizedDataFile.json";
constexpr std::string_view LanguageSetting = "SELECTLANGUAGE";

/// How the names of the systems' locales begin. All others start in English, the Korean ones too.
constexpr std::pair<std::string_view, Language> FirstLanguages[] = {
    {"ja", Language::Japanese},
    {"zh_TW", Language::ChineseTraditional},
    {"zh_HK", Language::ChineseTraditional},
    {"zh_MO", Language::ChineseTraditional},
    {"zh_Hant", Language::ChineseTraditional},
};

Typeface TypefaceOf(Language language)
{
    switch (language) {
    case Language::Japanese: return Typeface::Japanese;
    case Language::ChineseTraditional: return Typeface::TraditionalChinese;
    // English has no typeface of its own here and shares the Korean one.
    default: return Typeface::Korean;
    }
}

std::filesystem::path SavedCopy()
{
    const Platform& platform = World::Current().platform;
    return platform.dataFolder / (platform.facts.IsMobile() ? "" : "testResource") / "LocalizedData.json";
}

} // namespace

Language SystemLanguage()
{
    // An entry fits by its beginning, so "zh_TW" and "zh_Hant_TW" both match, while a bare "zh"
    // falls through to English.
    for (const auto& [start, language] : FirstLanguages)
        if (World::Current().platform.facts.language.starts_with(start))
            return language;
    return Language::English;
}

void LocalizedManager::OnCreated()
{
    LoadLocalizeData();
    ChooseLanguage();
    TellLabels();
}

void LocalizedManager::LoadLocalizeData()
{
    LogFailureOf([this] { TakeIfNewer(Service<Assets>().Bytes(BuiltinFile).value_or(""), BuiltinFile); },
                 [] { return "loading the translations"; });
    try {
        // The copy counts only if it is newer than the built-in file, so an updated game is not
        // held back by an old download.
        if (const std::optional<std::string> saved = ReadFile(SavedCopy()))
            TakeIfNewer(*saved, SavedCopy().string());
    } catch (const DataError& error) {
        LogWarning("{}; the built-in translations are used", error.what());
        // With an error code `remove` does not throw, so a copy that cannot be deleted does not
        // stop the start.
        std::error_code staysUnused;
        std::filesystem::remove(SavedCopy(), staysUnused);
    }
}

void LocalizedManager::ChooseLanguage()
{
    const std::string& locale = World::Current().platform.facts.language;
    // With no stored choice, an English device stores nothing and keeps the initial value, while a
    // Korean one stores English.
    if (const auto stored = FromName<Language>(PlainSettings().Get<std::string>(LanguageSetting).value_or("")))
        curLanguage = *stored;
    else if (!locale.starts_with("en"))
        ChangeGameLanguage(SystemLanguage());
}

void LocalizedManager::ChangeGameLanguage(Language language)
{
    curLanguage = language;
    PlainSettings().Set(LanguageSetting, NameOf(language));
    PlainSettings().Save();
    TellLabels();
}

void LocalizedManager::UseLocalizedHelper(bool isUsed)
{
    usesLocalizedHelper = isUsed;
    TellLabels();
}

void LocalizedManager::UpdateLocalizedData(std::string_view json)
{
    try {
        if (!TakeIfNewer(json, "the downloaded translations"))
            return;
    } catch (const DataError& error) {
        return LogWarning("{}; version {} stays in use", error.what(), DataVersion());
    }
    TellLabels();
    // Without the copy, the next start only has to download them again.
    std::ignore = WriteFileAtomically(SavedCopy(), json);
}

bool LocalizedManager::TakeIfNewer(std::string_view json, const std::string& source)
{
    // A broken file throws here, before any member has changed, so the old table stays in use. An
    // equal version counts as not newer.
    auto offered = std::make_shared<Translations>(json, source);
    if (VersionCompare(offered->version, DataVersion()) <= 0)
        return false;
    // The host's file is written for every version of the game, and may not know all of this one's texts.
    offered->FillGapsFrom(*translations);
    // Replaces the pointer, not the table: a translator that still holds the old one can go on
    // reading it.
    translations = std::move(offered);
    return true;
}

void LocalizedManager::TellLabels() const
{
    // With the switch off the keys themselves are shown, in the Korean typeface whatever the
    // language.
    Service<Fonts>().SetTypeface(TypefaceOf(usesLocalizedHelper ? curLanguage : Language::Korean));
    if (!usesLocalizedHelper)
        return Service<Translator>().Use({});
    Service<Translator>().Use([translations = translations, language = curLanguage](std::string_view key) {
        return translations->Translate(key, language);
    });
}

} // namespace game
