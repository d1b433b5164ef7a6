#pragma once

#include "engine/widget/button.h"
#include "engine/widget/drop_down.h"
#include "engine/widget/input_field.h"
#include "engine/widget/scroll_view.h"
#include "gallery/gallery.h"
#include "game/core/parse_number.h"

namespace gallery {

using Strings = std::vector<std::string>;

/// A page for developers: a button for each operation, a panel that asks for what it needs, and one for its answer.
class Console : public Component {
public:
    VIEWS(buttons, parameterPanel, operationName, parameters, inputParameter, inputParameter2, ok, cancel, logPanel,
          log, logText, logPanelButton)

protected:
    /// What the parameter panel offers. A text without a hint isn't asked for.
    struct Question {
        Strings list;
        std::string hint1 = "nullable", hint2 = "nullable";
        std::string text1, text2;
    };

    /// What it held at its OK.
    struct Given {
        std::string choice, text1, text2;
    };

    void OnCreated() override;

    /// From here on, the buttons stand under this title.
    void AddGroup(Text title);
    /// An operation may throw: the console then shows why.
    void Add(std::string name, std::function<void()> operation);
    void Add(std::string name, Question question, std::function<void(Given)> operation);
    void Ask(const Question& question, std::function<void(Given)> operation);
    /// A window over the page, until its button or the back key closes it.
    Ref<Object> Open(std::string_view layout);
    /// What stands there already stays below.
    void LogPanelOpen(const Text& text, bool isSuccess);
    void LogPanelOpen(const std::string& text, bool isSuccess) { LogPanelOpen(Raw(text), isSuccess); }
    bool IsLogPanelOpen() const { return logPanel->IsActive(); }
    /// For an operation that has to wait: shows what it gives, or what it throws. Each begins when the last has ended.
    void Await(Task<std::string> operation);

    std::string running; ///< The name of the operation whose button was pressed last.

private:
    void ParameterPanelOK();
    void Run(const std::function<void()>& operation);
    Routine SeeThrough(std::string name, Task<std::string> operation);

    View<> buttons, parameterPanel, logPanel;
    Ref<Object> group;
    View<ScrollView> log;
    View<Label> operationName, logText;
    View<DropDown> parameters;
    View<InputField> inputParameter, inputParameter2;
    View<Button> ok, cancel, logPanelButton;

    std::function<void(Given)> pending;
    Strings offered;
    RoutineGroup operations{this};
};

/// Of all values, to choose from.
template <class Enum>
Strings Names()
{
    const std::vector<std::string_view> names = SplitNames(EnumNames(Enum{}));
    return {names.begin(), names.end()};
}

template <class Number>
Number Parsed(const std::string& text)
{
    const std::optional<Number> number = game::ParseNumber<Number>(text);
    if (!number)
        throw std::invalid_argument(fmt::format("\"{}\" is not a number", text));
    return *number;
}

} // namespace gallery
