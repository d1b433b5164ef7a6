/*
 * Turns operations into buttons and shows how each one ends. A press notes the operation's name
 * and runs it, at once or after the parameter panel has asked for its input. What it throws lands
 * in the log panel, and work that has to wait is queued and reports there when it is done.
 */
#include "gallery/exhibits/console.h"

#include "engine/app/input.h"
#include "game/account/stand_ins/page.h"
#include "game/ui/ui_manager.h"

namespace gallery {
namespace {

/// Whether the player has pressed it, and not to close a page of the platform or a popup, which lie over all that a
/// console shows.
bool TakeBackKey()
{
    // The order counts: the key is taken only if no platform page is open, and a popup then has
    // the first claim on it. If one closes, the console's own panels stay.
    return !game::PlatformPage::IsAnyOpen() && Service<Input>().TakeBackKey() &&
           !game::UIManager::Instance()->BackOutOfPopup();
}

} // namespace

void Console::OnCreated()
{
    ok->onClick.Listen(*this, [this] { ParameterPanelOK(); });
    cancel->onClick.Listen(*this, [this] { parameterPanel.SetActive(false); });
    logPanelButton->onClick.Listen(*this, [this] { logPanel.SetActive(false); });
    Service<Pointers>().onTyping.Listen(*this, [this](const InputEvent&) {
        // The log panel is asked first, so with both open, one press closes the log and leaves the
        // parameters.
        for (const View<>& panel : {logPanel, parameterPanel})
            if (panel->IsActive() && TakeBackKey())
                panel.SetActive(false);
    });
}

Ref<Object> Console::Open(std::string_view layout)
{
    Object& window = Instantiate(layout, &Owner());
    window.FindNamed("Close")->Get<Button>()->onClick.Listen(window, [&window] { window.Destroy(); });
    // The window itself owns the listener, not the console.
    Service<Pointers>().onTyping.Listen(window, [&window](const InputEvent&) {
        if (TakeBackKey())
            window.Destroy();
    });
    return window;
}

void Console::AddGroup(Text title)
{
    Object& section = Instantiate("GalleryOperations", buttons->FindNamed("Content"));
    section.FindNamed("Title")->Get<Label>()->SetText(std::move(title));
    // Later calls of Add() put their buttons here. Without a group they go straight into the
    // content.
    group = *section.FindNamed("Operations");
}

void Console::Add(std::string name, std::function<void()> operation)
{
    Object& object = Instantiate("GalleryOperation", group ? group.Get() : buttons->FindNamed("Content"));
    object.name = name;
    Button& button = *object.Get<Button>();
    button.SetText(Raw(name));
    button.onClick.Listen(*this, [this, name, operation] {
        // Set before the run, since Ask(), Await() and the report of an error all take the name
        // from here.
        running = name;
        Run(operation);
    });
}

void Console::Add(std::string name, Question question, std::function<void(Given)> operation)
{
    // Question and operation are copied into the button's listener, so each press asks afresh with
    // the first texts.
    Add(name, [=, this] { Ask(question, operation); });
}

void Console::Ask(const Question& question, std::function<void(Given)> operation)
{
    pending = std::move(operation);
    offered = question.list;
    std::vector<Text> options;
    std::ranges::transform(offered, std::back_inserter(options), Raw);
    parameterPanel.SetActive(true);
    operationName->SetText(Raw(running));
    parameters.SetActive(!options.empty());
    if (!options.empty())
        parameters->SetOptions(std::move(options));
    inputParameter.SetActive(!question.hint1.empty());
    inputParameter->placeholder = Raw(question.hint1);
    // Set even if the field is hidden, because ParameterPanelOK() reads both fields: a text
    // without a hint reaches the operation as the question gave it.
    inputParameter->SetValue(question.text1);
    inputParameter2.SetActive(!question.hint2.empty());
    inputParameter2->placeholder = Raw(question.hint2);
    inputParameter2->SetValue(question.text2);
}

void Console::LogPanelOpen(const Text& text, bool isSuccess)
{
    // A closed panel counts as read, and its old text is replaced. In an open one the new text
    // goes on top.
    const bool isRead = !logPanel->IsActive();
    logText->SetText(isRead ? text : text + Raw("\n\n") + logText->GetText());
    logPanelButton->SetText(Raw(isSuccess ? "success" : "error"));
    logPanelButton->SetLook(isSuccess ? "buyButton" : "dangerButton");
    logPanel.SetActive(true);
    log->ScrollTo({});
}

void Console::Await(Task<std::string> operation)
{
    // The name is copied now, since another button may change it before this operation gets its
    // turn.
    operations.Enqueue(SeeThrough(running, std::move(operation)));
}

Routine Console::SeeThrough(std::string name, Task<std::string> operation)
{
    try {
        // The await stands inside the try, so an error thrown after a wait is caught here; Run()
        // catches only what is thrown at once.
        LogPanelOpen(fmt::format("{} success\n{}", name, co_await std::move(operation)), true);
    } catch (const std::exception& error) {
        LogPanelOpen(fmt::format("{} fail\n{}", name, error.what()), false);
    }
}

void Console::ParameterPanelOK()
{
    parameterPanel.SetActive(false);
    // Without a list the drop-down is hidden and its selection means nothing, so the choice is
    // empty.
    const std::string choice = offered.empty() ? "" : offered[parameters->Selected()];
    Run([&] { pending({choice, inputParameter->Value(), inputParameter2->Value()}); });
}

void Console::Run(const std::function<void()>& operation)
{
    try {
        operation();
    } catch (const std::exception& error) {
        LogPanelOpen(running + " fail\n" + error.what(), false);
    }
}

} // namespace gallery
