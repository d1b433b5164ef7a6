/*
 * Holds the player's blocked words in memory and writes the whole list to the preferences after
 * each real change.
 */
#include "game/chat/chat_block_list.h"

#include "engine/record/json.h"
#include "game/core/prefs_util.h"

namespace game {
namespace {

constexpr std::string_view StoredKey = "saved_chat_block_list";

struct ChatBlockInfoData {
    std::vector<std::string> blocks;
    FIELDS(blocks)
};

} // namespace

ChatBlockList::ChatBlockList()
{
    try {
        // With nothing stored, the default is an empty object, and fields this version does not
        // know are skipped.
        blocks =
            FromJson<ChatBlockInfoData>(PrefsUtil::GetString(StoredKey, "{}"), "block list", UnknownKeys::Skip).blocks;
    } catch (const DataError&) {
        // A list that cannot be read is an empty one, until the next change replaces it.
    }
}

bool ChatBlockList::GetBlockFilter(std::string_view line) const
{
    // Plain substring search in which case counts: "ad" hides a line with "bad", but not one with
    // "Ad".
    return std::ranges::any_of(blocks, [line](const std::string& word) { return line.find(word) != line.npos; });
}

void ChatBlockList::AddBlockItem(const std::string& word)
{
    if (std::ranges::count(blocks, word) > 0)
        return;
    blocks.push_back(word);
    SaveList();
}

// The word is a copy, as a reference into the list would change under the erase.
void ChatBlockList::RemoveBlockItem(std::string word)
{
    if (std::erase(blocks, word) > 0)
        SaveList();
}

void ChatBlockList::SaveList() const
{
    PrefsUtil::SetString(StoredKey, ToJson(ChatBlockInfoData{blocks}));
}

} // namespace game
