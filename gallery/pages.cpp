#include "gallery/pages.h"

#include "engine/app/input.h"
#include "engine/scene/view.h"
#include "engine/widget/clips.h"
#include "engine/widget/label.h"
#include "engine/widget/toggle.h"
#include "game/core/localized_manager.h"

namespace gallery {
namespace {

constexpr double TipSeconds = 4;

/// Holds the open pages, and the banner and the tooltip that lie over them all.
class Desk : public game::BelongSingletons<Desk> {
public:
    Object& Open(std::string_view layout)
    {
        for (const Ref<Object>& page : pages)
            if (page->name == layout)
                return *page;

        Object& page = Instantiate(layout);
        pages.push_back(page);
        for (const char* name : {"Close", "Dimmer"})
            if (Object* closer = page.FindNamed(name))
                closer->Get<Button>()->onClick.Listen(page, [this, &page] { Close(page); });
        return page;
    }

    void Close(const Object& page)
    {
        while (std::ranges::count(pages, &page, &Ref<Object>::Get) > 0) {
            Start(Leave(pages.back()));
            pages.pop_back();
        }
    }

    void Announce(Text message)
    {
        banner->SetText(std::move(message));
        banner.SetActive(true);
        bannerShown.Restart(PlayBanner());
    }

    void ShowTip(Text text, const Rect& target, Side side)
    {
        tip->SetText(std::move(text));
        tip.SetActive(true);
        PlaceBeside(tip->Area(), target.OnScreen(), side);
        tipShown.Restart(HideTipLater());
    }

    VIEWS(banner, tip)

private:
    void OnCreated() override
    {
        Service<Pointers>().onTouch.Listen(*this, [this](Pressable*) { tip.SetActive(false); });
    }

    void Tick() override
    {
        if (!pages.empty() && Service<Input>().TakeBackKey())
            Close(*pages.back());
    }

    static Routine Leave(Ref<Object> page)
    {
        co_await page->Get<Clips>()->Play("out").Finished();
        page->Destroy();
    }

    Routine PlayBanner()
    {
        co_await banner.Owner().Get<Clips>()->Play("show").Finished();
        banner.SetActive(false);
    }

    Routine HideTipLater()
    {
        co_await Seconds(TipSeconds);
        tip.SetActive(false);
    }

    View<Label> banner;
    View<Label> tip;
    std::vector<Ref<Object>> pages; ///< The newest last.
    RoutineGroup bannerShown{this};
    RoutineGroup tipShown{this};
};

/// Makes its button open a page, in place of the one that it stands on.
class Opener : public Component {
public:
    std::string page;
    FIELDS(page)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            Desk::Instance()->Close(Owner().FindAbove<Canvas>()->Owner());
            OpenPage(page);
        });
    }
};

/// A tab for each language, in their order.
class LanguageTabs : public Component {
    void OnCreated() override
    {
        game::LocalizedManager& texts = *game::LocalizedManager::Instance();
        ToggleGroup& tabs = *Owner().Get<ToggleGroup>();
        tabs.Select(static_cast<int>(texts.CurLanguage()));
        tabs.onChanged.Listen(*this, [&](int index) { texts.ChangeGameLanguage(static_cast<game::Language>(index)); });
    }
};

} // namespace

GALLERY_COMPONENT(Desk);
GALLERY_COMPONENT(Opener);
GALLERY_COMPONENT(LanguageTabs);

Object& OpenPage(std::string_view layout)
{
    return Desk::Instance()->Open(layout);
}

void Announce(Text message)
{
    Desk::Instance()->Announce(std::move(message));
}

void ShowTip(Text text, const Rect& target, Side side)
{
    Desk::Instance()->ShowTip(std::move(text), target, side);
}

} // namespace gallery
