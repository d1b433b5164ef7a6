#include "engine/scene/template.h"
#include "engine/widget/drop_down.h"
#include "game/core/localized_manager.h"
#include "game/startup/app_config.h"
#include "game/ui/ask.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double RestartDelay = 0.5;

/// Its texts are never translated: whoever picks a language can read that one.
struct Choice {
    Language language;
    std::string_view name;
    std::string_view question;
};

constexpr Choice Choices[] = {
    {Language::Korean, "한국어", "게임 재시작 후 언어변경이 적용됩니다."},
    {Language::English, "ENGLISH", "The language change will take effect after restarting the game."},
    {Language::Japanese, "日本語", "ゲームの再起動後、言語変更が適用されます。"},
    {Language::ChineseTraditional, "中文(繁體)", "語言更改將在重新啟動遊戲後生效。"},
};

/// Makes the drop-down on its object offer the languages. A change saves and restarts the game.
class LocalizedSelectLanguage : public Component {
public:
    bool onlyDebugShow = false; ///< Players of the live services do not get to see it.
    FIELDS(onlyDebugShow)

private:
    void OnCreated() override
    {
        picker = Owner().Get<DropDown>();
        std::vector<Text> names;
        for (const Choice& choice : Choices)
            names.push_back(Raw(choice.name));
        picker->SetOptions(std::move(names));
        picker->onChanged.Listen(*this, [this](int index) { Start(ShowAlert(Choices[index])); });
    }

    void OnActivated() override
    {
        ShowCurrent();
        if (onlyDebugShow && Service<AppConfig>().rodiLive)
            Owner().SetActive(false);
    }

    void ShowCurrent()
    {
        const Language current = LocalizedManager::Instance()->CurLanguage();
        picker->Select(std::ranges::find(Choices, current, &Choice::language) - Choices, Notify::Nobody);
    }

    Routine ShowAlert(Choice choice)
    {
        if (!co_await Ask({Raw(choice.question), SystemMessageType::OKCANCEL}, true))
            co_return ShowCurrent();
        LocalizedManager::Instance()->ChangeGameLanguage(choice.language);
        LocalizedManager::Instance()->CallLater("restart", RestartDelay, [] { UIManager::Instance()->MoveIntro(); });
    }

    View<DropDown> picker;
};

} // namespace

COMPONENT(LocalizedSelectLanguage);

} // namespace game
