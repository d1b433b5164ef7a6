/*
 * A popup in which the player edits the blocked words. Each row shows one word and carries its own
 * removal call; the popup passes additions and removals to the shared block list, which stores
 * them, and then refreshes its rows from that list.
 */
#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "engine/widget/list_view.h"
#include "game/chat/chat_block_list.h"
#include "game/chat/chat_input.h"
#include "game/chat/chat_panel.h"
#include "game/core/audio_manager.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

class ChatBlockItem : public Component {
public:
    void SetData(const std::string& word, std::function<void()> onRemove)
    {
        text->SetText(Raw(word));
        removeWord = std::move(onRemove);
    }

    VIEWS(text, remove)

private:
    void OnCreated() override
    {
        // A copy is called, as the list may fill this row anew meanwhile.
        remove->onClick.Listen(*this, [this] {
            const auto call = removeWord;
            call();
        });
    }

    View<Label> text;
    View<Button> remove;
    std::function<void()> removeWord;
};

class UIPopup_ChatBlock : public UIPop {
public:
    void Open() override
    {
        words->Show<ChatBlockItem>(list.Blocks().size(), [this](ChatBlockItem& row, int index) {
            const std::string& word = list.Blocks()[index];
            // The word is captured by value, since the reference into the list does not outlast a
            // change to it.
            row.SetData(word, [this, word] { Remove(word); });
        });
        Refresh();
    }

    void Refresh() override
    {
        // The count follows the list after each change, and the hint for an empty list is switched
        // along with it.
        words->SetCount(list.Blocks().size());
        empty.SetActive(list.Blocks().empty());
    }

    VIEWS(words, empty, entry, close, dimmer)

private:
    void OnCreated() override
    {
        for (const View<Button>& button : {close, dimmer})
            button->onClick.Listen(*this, [this] { ClosePopup(); });
        entry->onSend.Listen(*this, [this](const std::string& word) { Add(word); });
    }

    /// Under the chat panel the stick stays hidden.
    void OnDeactivated() override
    {
        // The teardown is tested first, so the chat panel is not looked up while the world is
        // going away.
        if (!World::Current().IsTearingDown() && !Hud<ChatPanel>().IsShowChatPanel())
            UIPop::OnDeactivated();
    }

    void Add(const std::string& word)
    {
        list.AddBlockItem(word);
        Refresh();
        // A new word is appended at the end. The refresh must come first, so that the furthest
        // offset already includes its row.
        words->ScrollTo(words->MostOffset());
    }

    void Remove(const std::string& word)
    {
        PlaySound(Sfx::Click);
        // The list must change before the refresh, which reads the count from it.
        list.RemoveBlockItem(word);
        Refresh();
    }

    // The same object that filters incoming lines, so a change here works from the next message
    // on; lines already in a log stay.
    ChatBlockList& list = Service<ChatBlockList>();
    View<ListView> words;
    View<> empty;
    View<ChatInputFieldControl> entry;
    View<Button> close;
    View<Button> dimmer;
};

} // namespace

COMPONENT(ChatBlockItem);
COMPONENT(UIPopup_ChatBlock);

} // namespace game
