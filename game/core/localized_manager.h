#pragma once

#include "game/core/singletons.h"
#include "game/core/translations.h"

namespace game {

/// The one in which this device starts the game: Japanese, Traditional Chinese, or else English.
Language SystemLanguage();

/// Keeps the translations and the player's language. Once it exists, every `Tr` text is said in that language.
class LocalizedManager : public Singletons<LocalizedManager> {
public:
    Language CurLanguage() const { return curLanguage; }
    /// Stores the choice at once; all labels follow.
    void ChangeGameLanguage(Language language);
    /// Without it every text shows as its key. Each start begins with it.
    void UseLocalizedHelper(bool isUsed);
    std::string Translate(std::string_view key, Language language) const
    {
        return translations->Translate(key, language);
    }

    /// Of the translations in use.
    const std::string& DataVersion() const { return translations->version; }
    /// Uses a downloaded file from now on, and at later starts. One that is broken or not newer changes nothing.
    void UpdateLocalizedData(std::string_view json);

private:
    void OnCreated() override;
    void LoadLocalizeData();
    void ChooseLanguage();
    /// Throws a `DataError` if the file is broken.
    bool TakeIfNewer(std::string_view json, const std::string& source);
    void TellLabels() const;

    Language curLanguage = Language::English;
    bool usesLocalizedHelper = true;
    /// Shared with the labels' translator, which outlives this manager.
    std::shared_ptr<const Translations> translations = std::make_shared<Translations>();
};

} // namespace game
