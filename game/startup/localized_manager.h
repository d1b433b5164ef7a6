#pragma once

#include "game/core/singletons.h"

namespace game {

enum class Language { Korean, English, Japanese, ChineseTraditional };
ENUM_NAMES(Language, Korean, English, Japanese, ChineseTraditional)

/// Keeps the translations and the player's language. Once it exists, every `Tr` text is said in that language.
class LocalizedManager : public Singletons<LocalizedManager> {
public:
    Language CurLanguage() const { return curLanguage; }
    /// Stores the choice at once; all labels follow.
    void ChangeGameLanguage(Language language);

private:
    Language curLanguage = Language::English;
};

} // namespace game
