#pragma once

#include "game/game.h"

namespace game {

/// The words whose lines the player does not want to see. They are kept on the device: `Service<ChatBlockList>()`.
class ChatBlockList {
public:
    ChatBlockList();

    const std::vector<std::string>& Blocks() const { return blocks; }
    /// Whether the line holds one of the words, in whatever place.
    bool GetBlockFilter(std::string_view line) const;

    /// A word is listed only once.
    void AddBlockItem(const std::string& word);
    void RemoveBlockItem(std::string word);

private:
    void SaveList() const;

    std::vector<std::string> blocks;
};

} // namespace game
