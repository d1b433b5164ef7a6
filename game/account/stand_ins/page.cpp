#include "game/account/stand_ins/page.h"

#include "engine/app/input.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace game {

/// Takes the back key for the top page, before the scene is asked.
struct PlatformPage::OpenPages {
    OpenPages()
    {
        World::Current().RunAt(Phase::Input, [this] {
            std::erase_if(pages, [](const Ref<PlatformPage>& page) { return !page; });
            if (!pages.empty() && Service<Input>().TakeBackKey())
                std::function(pages.back()->onBack)(); // A copy, as it ends the page.
        });
    }

    std::vector<Ref<PlatformPage>> pages;
};

PlatformPage::PlatformPage(std::string_view layout) : root(Instantiate(layout))
{
    root->SurviveSceneLoads();
    Service<OpenPages>().pages.push_back(this);
}

PlatformPage::~PlatformPage()
{
    if (root)
        root->Destroy();
}

bool PlatformPage::IsAnyOpen()
{
    return std::ranges::any_of(Service<OpenPages>().pages, [](const Ref<PlatformPage>& page) { return bool(page); });
}

void PlatformPage::OnClick(std::string_view button, std::function<void()> handler)
{
    Part<Button>(button)->onClick.Listen(*this, std::move(handler));
}

void PlatformPage::OnClose(std::function<void()> handler)
{
    onBack = handler;
    OnClick("Close", std::move(handler));
}

} // namespace game
