#include "engine/scene/template.h"
#include "engine/scene/view.h"
#include "engine/widget/label.h"
#include "engine/widget/list_view.h"
#include "game/chat/chat.h"
#include "game/chat/chat_lines.h"

namespace game {
namespace {

/// A reader who is no farther than this from the newest line is taken along to the next.
constexpr float FollowDistance = 20;

/// Shows the current log in a list. It works only while it is open, and measures each line once.
class ChatView : public Component {
public:
    VIEWS(lines, sample)

private:
    struct Row {
        int64_t number;
        Text text;
        float height;
    };

    void OnCreated() override
    {
        lines->lengthOf = [this](int index) { return rows[index].height; };
        lines->Show<Label>(0, [this](Label& label, int index) { label.SetText(rows[index].text); });
        chat->onChanged.Listen(*this, [this] { isStale = true; });
    }

    void OnActivated() override
    {
        shownType.reset();
        isStale = true;
    }

    void LateTick() override
    {
        if (std::exchange(isStale, false))
            CatchUp();
    }

    void CatchUp()
    {
        lines.Owner().Get<Rect>()->LayOutNow();
        const bool isNewLog = std::exchange(shownType, chat->CurrentChatType()) != chat->CurrentChatType();
        const bool follows = isNewLog || lines->MostOffset().y - lines->Offset().y <= FollowDistance;
        const ChatLog& log = chat->LogOf(*shownType);

        // What the reader is looking at stays in its place when the oldest lines go.
        float offset = lines->Offset().y;
        while (!rows.empty() && (isNewLog || log.empty() || rows.front().number < log.front().number)) {
            offset -= rows.front().height;
            rows.pop_front();
        }
        for (size_t index = rows.size(); index < log.size(); ++index)
            rows.push_back(Measured(log[index]));

        lines->SetCount(rows.size());
        lines->ScrollTo({0, follows ? lines->MostOffset().y : offset});
    }

    Row Measured(const ChatLine& line) const
    {
        const Text text = ChatText(line.text);
        sample->SetText(text);
        return {line.number, text, sample->NaturalHeight(lines.Owner().Get<Rect>()->Size().x)};
    }

    ChattingControlManager* const chat = ChattingControlManager::Instance();
    View<ListView> lines;
    View<Label> sample; ///< A row that is never shown, to measure with.
    std::deque<Row> rows;
    std::optional<ChatType> shownType;
    bool isStale = false;
};

} // namespace

COMPONENT(ChatView);

} // namespace game
