#include "engine/scene/template.h"
#include "engine/widget/drop_down.h"
#include "game/core/localized_manager.h"
#include "game/startup/app_config.h"
#include "game/ui/ask.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double RestartDelay = 0.5;

struct Choice {
    Language language;
    std::string_view name; ///< In that language itself.
};

constexpr Choice Choices[] = {
    {Language::Korean, "한국어"},
    {Language::English, "ENGLISH"},
    {Language::Japanese, "日本語"},
    {Language::ChineseTraditional, "中文(繁體)"},
};

/// Makes the drop-down on its object offer the languages. A change saves and restarts the game.
class LocalizedSelectLanguage : public Component {
public:
    bool onlyDebugShow = false;                       ///< Players of the live services do not get to see it.
    std::vector<std::string> listHideObjectOnRelease; ///< What else is hidden then: names of things beside it.
    FIELDS(onlyDebugShow, listHideObjectOnRelease)

private:
    void OnCreated() override
    {
        picker = Owner().Get<DropDown>();
        std::vector<Text> names;
        for (const Choice& choice : Choices)
            names.push_back(Raw(choice.name));
        picker->SetOptions(std::move(names));
        picker->onChanged.Listen(*this, [this](int index) { Start(ShowAlert(Choices[index].language)); });
    }

    void OnActivated() override
    {
        ShowCurrent();
        if (onlyDebugShow && Service<AppConfig>().rodiLive)
            Hide();
    }

    void Hide()
    {
        Owner().SetActive(false);
        for (const std::string& name : listHideObjectOnRelease)
            if (Object* object = Owner().Parent() ? Owner().Parent()->FindNamed(name) : nullptr)
                object->SetActive(false);
            else
                LogError("{}: there is no \"{}\" beside it", Owner().Path(), name);
    }

    void ShowCurrent()
    {
        const Language current = LocalizedManager::Instance()->CurLanguage();
        picker->Select(std::ranges::find(Choices, current, &Choice::language) - Choices, Notify::Nobody);
    }

    /// Asks in the language that was picked, as the player may not read the other one.
    Routine ShowAlert(Language picked)
    {
        const auto say = [=](std::string_view key) {
            return Raw(LocalizedManager::Instance()->Translate(key, picked));
        };
        if (!co_await Ask({.text = say("게임 재시작 후 언어변경이 적용됩니다."),
                           .type = SystemMessageType::OKCANCEL,
                           .okText = say("네"),
                           .cancelText = say("아니오"),
                           .title = say("알림")},
                          true))
            co_return ShowCurrent();
        LocalizedManager::Instance()->ChangeGameLanguage(picked);
        LocalizedManager::Instance()->CallLater("restart", RestartDelay, [] { UIManager::Instance()->MoveIntro(); });
    }

    View<DropDown> picker;
};

} // namespace

COMPONENT(LocalizedSelectLanguage);

} // namespace game
