// The pages that show whatever the packs hold: a new figure, picture, map, effect or sound appears here by itself.

#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/skeleton/skeleton.h"
#include "engine/sound/sound.h"
#include "engine/widget/image.h"
#include "engine/widget/joystick.h"
#include "engine/widget/label.h"
#include "engine/widget/list_view.h"
#include "engine/widget/slider.h"
#include "engine/widget/toggle.h"
#include "gallery/exhibits/chooser.h"
#include "game/battle/map_binding.h"
#include "game/core/audio_manager.h"
#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

constexpr double FlashSeconds = 0.4;
constexpr double SecondsBetweenShowings = 0.6;
constexpr double LongestShowing = 4;
constexpr float PanningSpeed = 6;

// Gathers the keys of a map for a chooser. An entry called "default" is left out, so it cannot be
// picked by hand.
template <class Map>
std::vector<std::string> NamesIn(const Map& map)
{
    std::vector<std::string> names;
    for (const auto& [name, value] : map)
        if (name != "default")
            names.push_back(name);
    return InNaturalOrder(std::move(names));
}

// Picking a skeleton refills the choosers for animations and skins, whose picks act on the figure.
// The other controls change the figure directly and leave the choosers alone.
class FiguresPage : public Component {
public:
    VIEWS(skeletons, animations, skins, figure, cue, flip, flash, speed)

private:
    void OnCreated() override
    {
        flip->onChanged.Listen(*this, [this](bool on) { figure->flipped = on; });
        flash->onClick.Listen(*this, [this] { flashing.Restart(Flash()); });
        speed->onChanged.Listen(*this, [this](float scale) { figure->timeScale = scale; });
        figure->onEvent.Listen(*this, [this](std::string_view animation, std::string_view event) {
            cue->SetText(Tr("{0}: 이벤트 {1}", animation, event));
        });
        skeletons->Offer(AssetNames("", SkeletonData::Suffix), [this](const std::string& name) { Show(name); });
        skeletons->StartWith("Hero");
    }

    void Show(const std::string& name)
    {
        const auto data = Load<SkeletonData>(name);
        // Comes before the new names are offered, since their callbacks play animations and put on
        // skins of the figure's current data.
        figure->SetData(name);
        animations->Offer(NamesIn(data->animations), [this](const std::string& animation) {
            figure->Play(animation, Repeat::Loop);
            // Two decimals are always shown, so a length of 1.5 seconds reads 1.50.
            cue->SetText(Tr("{0}: {1:0.00}초", animation, figure->LengthOf(animation)));
        });
        skins->Offer(NamesIn(data->skins), [this](const std::string& skin) { PutOn(skin); });
        animations->StartWith("idle");
        skins->StartWith();
    }

    /// A hat takes the place of the hat, and leaves the sword.
    void PutOn(const std::string& skin)
    {
        std::vector<std::string> worn = figure->Skins();
        // Skins with the same stem are taken to fill the same place. This also removes the skin
        // itself if it is already worn, so it is never listed twice.
        std::erase_if(worn, [&](const std::string& other) { return StemOf(other) == StemOf(skin); });
        worn.push_back(skin);
        figure->SetSkins(std::move(worn));
    }

    Routine Flash()
    {
        // As the share grows from 0 to 1, the flash fades from full to none: a share of 0.25
        // leaves 0.75.
        co_await Animate(FlashSeconds, Ease::InQuad, [this](float share) { figure->flash = 1 - share; });
    }

    View<Chooser> skeletons;
    View<Chooser> animations;
    View<Chooser> skins;
    View<Skeleton> figure;
    View<Label> cue;
    View<Toggle> flip;
    View<Button> flash;
    View<Slider> speed;
    RoutineGroup flashing{this};
};

class SpriteCell : public Component {
public:
    void Show(const SpriteName& name)
    {
        const SpritePtr sprite = FindSprite(name);
        picture->SetSprite(sprite);
        // Large ones are shrunk, but none is enlarged.
        picture->Area().SetSize(Box{{}, mostSize}.Nearest(sprite->size));
        caption->SetText(Raw(name.name));
    }

    Vec2 mostSize;
    FIELDS(mostSize)
    VIEWS(picture, caption)

private:
    View<Image> picture;
    View<Label> caption;
};

/// The sprites of an atlas, or the picture files that belong to none.
class PicturesPage : public Component {
public:
    VIEWS(atlases, sprites)

private:
    // The entry that stands for loose pictures, offered first. The pick is compared with it to
    // tell the two cases apart, so no atlas may have this name.
    static constexpr const char* LoosePictures = "*.png";

    void OnCreated() override
    {
        std::vector<std::string> offered = AssetNames("", ".atlas.json");
        offered.insert(offered.begin(), LoosePictures);
        atlases->Offer(std::move(offered), [this](const std::string& chosen) {
            const bool areLoose = chosen == LoosePictures;
            const std::vector<std::string> names = areLoose ? LooseFiles() : InNaturalOrder(SpriteNamesIn(chosen));
            // Names and atlas are captured as copies, because the list can ask for cells after
            // this callback has returned and its locals are gone.
            sprites->Show<SpriteCell>(names.size(), [=, atlas = areLoose ? "" : chosen](SpriteCell& cell, int i) {
                cell.Show({atlas, names[i]});
            });
        });
        atlases->StartWith("AtlasIcon");
    }

    static std::vector<std::string> LooseFiles()
    {
        std::vector<std::string> files;
        for (const std::string& name : Service<Assets>().NamesEndingIn(".png"))
            if (name.find('@') == name.npos) // Or it is an atlas page.
                files.push_back(name + ".png");
        return files;
    }

    View<Chooser> atlases;
    View<ListView> sprites;
};

/// Shows a map, over which the stick moves the camera. A stage map is offered once for each of its places.
class MapsPage : public Component {
public:
    VIEWS(maps, stick)

private:
    void OnCreated() override
    {
        std::vector<std::string> names;
        // Enters a map in both the list and the lookup under the same name, so that a pick leads
        // back to its map and place. Names must differ, or a later entry would replace an earlier
        // one in the lookup.
        const auto offer = [&](const std::string& map, int64_t code) {
            names.push_back(NameOf(map, code));
            choices[names.back()] = {map, code};
        };
        const auto stageMaps =
            game::TableManager::Instance()->mapInfoData.Where(&game::TableData::MapInfo::type, "stage");
        for (const auto* place : stageMaps)
            offer(place->addressablePath, place->code);
        // Maps that no stage uses are added with code 0, which stands for having no place. The
        // others are already in the list, once for each place.
        for (const std::string& map : AssetNames("Map", Template::Suffix))
            if (std::ranges::none_of(stageMaps, [&](const auto* place) { return place->addressablePath == map; }))
                offer(map, 0);

        maps->Offer(std::move(names), [this](const std::string& name) {
            // Looked up in the member, as the local list of names has been moved away by the time
            // a pick is made.
            const auto& [map, code] = choices.at(name);
            Show(map, code);
        });
        maps->StartWith();
    }

    void OnDeactivated() override
    {
        // The map is created without naming a parent, so the page removes it itself when it is
        // left.
        if (scenery)
            scenery->Destroy();
    }

    void Tick() override
    {
        // The camera follows itself, which keeps its view within the map's bounds.
        Camera& camera = *Camera::Main();
        camera.follow = camera.Owner();
        // Scaled by the time since the last frame, so the speed is 6 units a second at any frame
        // rate.
        camera.Owner().position += stick->Direction() * (PanningSpeed * Time().Delta());
    }

    void Show(const std::string& map, int64_t code)
    {
        // The new map is created and stored first, and only then is the old one destroyed. On the
        // first call there is no old one, and the test skips this.
        if (const Ref<Object> before = std::exchange(scenery, Instantiate(map)))
            before->Destroy();
        // The camera's bounds come from the map's binding, so a map without one leaves them
        // unchanged. Dressing needs the code of a place, which a bare map lacks.
        if (auto* binding = scenery->Get<game::MapBinding>()) {
            Camera::Main()->bounds = binding->bounding->Bounds();
            if (code != 0)
                binding->Dress(code);
        }
    }

    static std::string NameOf(const std::string& map, int64_t code)
    {
        // The code in front keeps the places of a shared map apart: place 12 of a map called Cave
        // becomes 12.Cave, and a bare map stays Cave.
        return code == 0 ? map : fmt::format("{}.{}", code, map);
    }

    View<Chooser> maps;
    View<Joystick> stick;
    Ref<Object> scenery;
    std::map<std::string, std::pair<std::string, int64_t>> choices; ///< A map and the code of its place, by name.
};

class EffectsPage : public Component {
public:
    VIEWS(effects, spot, size)

private:
    void OnCreated() override
    {
        size->onChanged.Listen(*this, [this](float scale) { spot->scale = {scale, scale}; });
        effects->Offer(AssetNames("VFX", Template::Suffix),
                       [this](const std::string& name) { showing.Restart(Loop(name)); });
        effects->StartWith();
    }

    // Takes the name by value: the routine goes on after the call has returned, when a reference
    // to the caller's string might no longer hold.
    Routine Loop(std::string name)
    {
        Pool& pool = Owner().GetOrAdd<Pool>();
        pool.Stock(Load<Template>(name));
        Loan effect;
        // The loop below never ends by itself, so this gives the effect back when the routine is
        // ended from outside in the middle of a showing. The loan is declared before it, and so
        // still exists when it runs.
        const ScopeGuard clear([&] { effect.GiveBack(); });
        for (size_t turn = 0;; ++turn) {
            effect = pool.Spawn(name, {}, &*spot);
            Particles* particles = effect ? effect->Get<Particles>() : nullptr;
            // Each turn plays the next phase and starts over after the last: with 3 phases, turns
            // 0 to 3 play phases 0, 1, 2 and 0.
            if (particles)
                particles->Play(particles->phases.empty() ? ""
                                                          : particles->phases[turn % particles->phases.size()].name);
            const double latest = Time().Seconds() + LongestShowing;
            // Ends when the effect is gone, its particles have stopped, or 4 seconds have passed.
            // The time limit is needed for effects that loop, and for those without particles,
            // which give no other sign of being finished.
            co_await Until(
                [&] { return !effect || (particles && !particles->IsPlaying()) || Time().Seconds() >= latest; });
            effect.GiveBack();
            co_await Seconds(SecondsBetweenShowings);
        }
    }

    View<Chooser> effects;
    View<> spot;
    View<Slider> size;
    RoutineGroup showing{this};
};

/// Volume, pause and end of all sounds of one category.
struct Mixer {
    View<Slider> volume;
    View<Toggle> pause;
    View<Button> stop;
    VIEWS(volume, pause, stop)
};

// Sorts the sounds into two lists, effects and music, and remembers the last one picked from
// either. The volume slider acts on that one sound, while the two mixers act on whole categories.
class SoundsPage : public Component {
public:
    VIEWS(effects, music, effectMixer, musicMixer, silence, chosenName, chosenVolume)

private:
    void OnCreated() override
    {
        Sounds& sounds = Service<Sounds>();
        std::vector<std::string> effectIds;
        std::vector<std::string> musicIds;
        for (const std::string& id : AssetNames("", Sound::Suffix)) {
            // A playlist counts as music even if its category says otherwise. Everything that is
            // neither goes to the effects, whatever its category.
            const Sound::File& file = Load<Sound>(id)->file;
            (file.category == "music" || !file.playlist.empty() ? musicIds : effectIds).push_back(id);
        }
        // This handler outlives OnCreated, so of the names captured by reference it may use only
        // the page's members and the service behind sounds, never a local such as effectIds.
        effects->Offer(effectIds, [&](const std::string& id) {
            Choose(id);
            sounds.Play(id);
        });
        music->Offer(musicIds, [this](const std::string& id) {
            Choose(id);
            // Music is started through the game's audio manager, while effects are played directly
            // by the sound service.
            game::AudioManager::Instance()->PlayBGM(id);
        });
        chosenVolume->onChanged.Listen(*this, [&](float volume) { sounds.SetVolume(chosen, volume); });
        silence->onClick.Listen(*this, [] { game::AudioManager::Instance()->StopAll(); });
        // Selects the first effect without playing it. The ids were offered as a copy, so they are
        // still here to read, and there must be at least one.
        Choose(effectIds.front());
        Bind(effectMixer, "effect");
        Bind(musicMixer, "music");
    }

    void Choose(const std::string& id)
    {
        chosen = id;
        chosenName->SetText(Raw(id));
        // The slider only mirrors the stored volume here. If listeners were told, the value just
        // read would be written back to the sound.
        chosenVolume->SetValue(Service<Sounds>().Volume(id), Notify::Nobody);
    }

    /// Or the other pages would be silent.
    void OnDeactivated() override
    {
        for (const char* category : {"effect", "music"})
            game::AudioManager::Instance()->PauseCategory(category, false);
    }

    // The handlers keep the category as a view, not as a string of their own, so callers must pass
    // characters that outlive the page's controls, as the literals in OnCreated do.
    void Bind(const Mixer& mixer, std::string_view category)
    {
        // Set before the listener is added, so that showing the current volume does not also write
        // it back.
        mixer.volume->SetValue(Service<Sounds>().CategoryVolume(category));
        mixer.volume->onChanged.Listen(*this,
                                       [=](float volume) { Service<Sounds>().SetCategoryVolume(category, volume); });
        mixer.pause->onChanged.Listen(
            *this, [=](bool isOn) { game::AudioManager::Instance()->PauseCategory(category, isOn); });
        mixer.stop->onClick.Listen(*this, [=] { game::AudioManager::Instance()->StopCategory(category); });
    }

    View<Chooser> effects;
    View<Chooser> music;
    View<Label> chosenName;
    View<Slider> chosenVolume;
    std::string chosen;
    Mixer effectMixer;
    Mixer musicMixer;
    View<Button> silence;
};

} // namespace

GALLERY_COMPONENT(FiguresPage);
GALLERY_COMPONENT(SpriteCell);
GALLERY_COMPONENT(PicturesPage);
GALLERY_COMPONENT(MapsPage);
GALLERY_COMPONENT(EffectsPage);
GALLERY_COMPONENT(SoundsPage);

} // namespace gallery
