// The page of the small behaviours that layouts and templates name, and the trial scenes of those that need one.

#include "engine/app/cursor.h"
#include "engine/app/input.h"
#include "engine/scene/pool.h"
#include "engine/scene/scene.h"
#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "engine/widget/slider.h"
#include "gallery/gallery.h"
#include "game/core/asset_manager.h"
#include "game/core/audio_manager.h"
#include "game/core/scene_behaviours.h"
#include "game/ui/item_slot.h"
#include "game/ui/placed_copy.h"
#include "game/ui/text_type_writer.h"

namespace gallery {
namespace {

constexpr double LongestShowing = 3;
constexpr double SecondsBetweenShowings = 0.5;

/// Shows its object's name, which is that of the behaviour, on a label.
class Named : public Component {
public:
    VIEWS(name)

private:
    void OnCreated() override { name->SetText(Raw(Owner().name)); }

    View<Label> name;
};

/// Shows a fresh copy of a template, from a pool as effects are, whenever the last one has ended or lasted long enough.
class Replay : public Component {
public:
    std::string shown;
    FIELDS(shown)

private:
    void OnStarted() override { Start(Loop()); }

    Routine Loop()
    {
        for (const auto source = Load<Template>(shown);;) {
            const Ref<Object> stage = Object::Create("Stage", &Owner());
            Pool& pool = stage->Add<Pool>();
            pool.Stock(source);
            const Loan copy = pool.Spawn(shown);
            const double latest = Time().Seconds() + LongestShowing;
            co_await Until([&] { return !copy || Time().Seconds() >= latest; });
            stage->Destroy();
            co_await Seconds(SecondsBetweenShowings);
        }
    }
};

class BehavioursPage : public Component {
public:
    VIEWS(volume, slot, typed, place, upright, countdown)

private:
    static constexpr const char* Placed = "GalleryPlaced";
    static constexpr const char* Heard = "PetAttack"; ///< Its volume is what the slider sets.

    void OnCreated() override
    {
        field = Instantiate("GalleryField");
        slot->SetData({.name = Tr("갤러리").ToString(),
                       .type = Tr("재화").ToString(),
                       .grade = Tr("일반").ToString(),
                       .count = "1"},
                      game::SlotToolTip::Direction::Right);
        volume->onChanged.Listen(*this, [](float) { game::PlaySound(Heard); });
        typed.Owner().Get<Button>()->onClick.Listen(
            *this, [this] { typed->isEnd ? typed->Play(typed->story) : typed->Skip(); });
        upright->onClick.Listen(*this, [] { Service<Scene>().Load("GalleryUpright"); });
        countdown->onClick.Listen(*this, [] { Service<Scene>().Load("GalleryCountdown"); });

        const auto source = game::AssetManager::Instance()->LoadNow<Template>(Placed);
        if (Object* copy = game::GameUtil::LoadTemplate(source.get(), &*place))
            copy->Get<game::ObjectStateWatcher>()->AddCallbackStart(
                [copy] { copy->Get<Image>()->CrossFade(FindSprite({"AtlasUI", "ui_check"})); });
    }

    void OnDeactivated() override
    {
        if (field)
            field->Destroy();
        game::AssetManager::Instance()->ResourceRelease(Placed);
        Service<Sounds>().SetVolume(Heard, 1);
    }

    View<Slider> volume;
    View<game::SlotBase> slot;
    View<game::UITextTypeWriter> typed;
    View<> place;
    View<Button> upright;
    View<Button> countdown;
    Ref<Object> field;
};

/// The buttons of a scene on trial. The back key first frees a locked mouse, then leads to the gallery.
class Trial : public Component {
public:
    VIEWS(reset, next, back, win)

private:
    void OnCreated() override
    {
        game::Continue& round = *Owner().Get<game::Continue>();
        reset->onClick.Listen(*this, [&] { round.Reset(); });
        next->onClick.Listen(*this, [&] { round.Next(); });
        back->onClick.Listen(*this, [] { ToTheGallery(); });
        if (win)
            win->onClick.Listen(*this, [&] { round.WinCondition(); });
    }

    void Tick() override
    {
        if (!Service<Cursor>().locked && Service<Input>().TakeBackKey())
            ToTheGallery();
    }

    static void ToTheGallery() { Service<Scene>().Load("Gallery"); }

    View<Button> reset;
    View<Button> next;
    View<Button> back;
    OptionalView<Button> win;
};

GALLERY_COMPONENT(Named);
GALLERY_COMPONENT(Replay);
GALLERY_COMPONENT(BehavioursPage);
GALLERY_COMPONENT(Trial);

} // namespace
} // namespace gallery
