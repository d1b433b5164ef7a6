#pragma once

#include <string>

namespace engine {

/// Makes Korean syllables from the keys of the two-set keyboard, for machines without an input method.
class HangulComposer {
public:
    /// Takes the Latin letter on the key, and gives what is finished by it. Any other sign finishes all, and follows.
    std::u32string Type(char32_t key);
    /// Takes back the last key; false if nothing is being composed.
    bool Erase();
    std::u32string Finish();

    /// The syllable or single letter that is still open.
    std::u32string Pending() const;

private:
    std::u32string letters;
};

} // namespace engine
