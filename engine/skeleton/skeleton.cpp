/*
 * Dresses, times and poses a figure from skeleton data. SetData loads the data, and SetSkins works
 * out from it which looks each slot wears and where each bone rests. While the figure is active,
 * Playback advances its track in the animation phase, and listeners hear of events and ends. Pose
 * combines the track's time, the bones and the looks only when asked, as Draw does. The track and
 * the worn looks point into the data, so neither may be read once it was swapped.
 */
#include "engine/skeleton/skeleton.h"

#include "engine/asset/assets.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr std::string_view DefaultSkin = "default";
/// Poses are taken at fixed times, so that the same ones come again and the renderer can reuse its turned pictures.
constexpr Ticks PoseTicks = TicksPerSecond / 30;

float PoseTime(const AnimationTrack& track)
{
    const Ticks time = track.Elapsed();
    // Rounds down to a multiple of PoseTicks, except at the very end: with a PoseTicks of 4 and a
    // length of 10, time 9 gives 8 but 10 stays 10, so the last pose is reached.
    return static_cast<float>(ToSeconds(time == track.Animation()->length ? time : time - time % PoseTicks));
}

/// What the animation makes of a bone or slot, if it has keys for it.
template <class Timelines, class Sample>
auto SampleTrack(const AnimationTrack& track, Timelines timelines, size_t target, Sample sample)
{
    // Without keys this default stands: no movement for a bone, full opacity for a slot.
    decltype(sample({}, 0)) value;
    if (const SkeletonData::Animation* animation = track.Animation())
        if (const auto keys = (animation->*timelines).find(target); keys != (animation->*timelines).end())
            value = sample(keys->second, PoseTime(track));
    return value;
}

} // namespace

COMPONENT(Skeleton);

/// Keeps time for the active skeletons of a World.
struct Skeleton::Playback {
    Playback()
    {
        World::Current().RunAt(Phase::Animation, [this] {
            active.ForEach([passed = Time().lastFrame](Skeleton& skeleton) {
                LogFailureOf([&] { skeleton.Advance(passed); },
                             [&] { return "a listener to the skeleton of " + skeleton.Owner().Path(); });
            });
        });
    }

    Roster<Skeleton> active;
};

void Skeleton::OnCreated()
{
    // SetData takes off all skins, so the ones from the fields are put aside first.
    std::vector<std::string> firstSkins = std::move(skins);
    SetData(asset);
    SetSkins(std::move(firstSkins));
    if (!firstAnimation.empty())
        Play(firstAnimation, firstRepeat);
}

void Skeleton::OnActivated()
{
    Drawable::OnActivated();
    Service<Playback>().active.Add(*this, playbackSeat);
}

void Skeleton::OnDeactivated()
{
    Service<Playback>().active.Remove(playbackSeat);
    Drawable::OnDeactivated();
}

void Skeleton::SetData(std::string_view assetName)
{
    asset = std::string(assetName);
    data = asset.empty() ? nullptr : Load<SkeletonData>(asset);
    // The track still points into the old data, so it is cleared before anything reads it.
    Stop();
    SetSkins({});
}

void Skeleton::SetSkins(std::vector<std::string> names)
{
    skins = std::move(names);
    if (!data)
        return;

    worn.assign(data->slots.size(), nullptr);
    joints.clear();
    for (const SkeletonData::Bone& bone : data->bones)
        joints.push_back(bone.rest.position);
    if (const auto skin = data->skins.find(DefaultSkin); skin != data->skins.end())
        Wear(skin->second);

    for (const std::string& name : skins) {
        if (const auto skin = data->skins.find(name); skin != data->skins.end())
            Wear(skin->second);
        else
            LogError("{}{}: no skin \"{}\" for {}", asset, SkeletonData::Suffix, name, Owner().Path());
    }
}

void Skeleton::Wear(const SkeletonData::Skin& skin)
{
    // Replaces all looks of the slot and doesn't merge them: where a skin has only an "open" look,
    // the default skin's others are gone from that slot.
    for (const auto& [slot, looks] : skin.slots)
        worn[slot] = &looks;
    for (const auto& [bone, position] : skin.joints)
        joints[bone] = position;
}

bool Skeleton::HasSkin(std::string_view name) const
{
    return data && data->skins.contains(name);
}

void Skeleton::Play(std::string_view name, Repeat repeat)
{
    if (const auto* animation = Require(name))
        track = {*animation, repeat};
}

std::string_view Skeleton::Playing() const
{
    return track.Animation() ? track.Animation()->name : std::string_view();
}

bool Skeleton::HasAnimation(std::string_view name) const
{
    return data && data->animations.contains(name);
}

float Skeleton::LengthOf(std::string_view name) const
{
    const auto* animation = Require(name);
    return animation ? static_cast<float>(ToSeconds(animation->length)) : 0;
}

std::optional<float> Skeleton::FirstEventTime(std::string_view name) const
{
    const auto* animation = Require(name);
    if (!animation || animation->events.empty())
        return std::nullopt;
    // The loader refuses events out of order, so the first is the earliest.
    return static_cast<float>(ToSeconds(animation->events.front().time));
}

const SkeletonData::Animation* Skeleton::Require(std::string_view animation) const
{
    if (!data)
        return nullptr;
    if (const auto found = data->animations.find(animation); found != data->animations.end())
        return &found->second;
    LogError("{}{}: no animation \"{}\" for {}", asset, SkeletonData::Suffix, animation, Owner().Path());
    return nullptr;
}

void Skeleton::Advance(Ticks passed)
{
    if (timeScale <= 0)
        return;
    std::vector<AnimationTrack::Notice> notices;
    // The track has moved on completely before a listener is called, so a listener can replace it
    // with Play.
    track.Advance(ToTicks(ToSeconds(passed) * timeScale), notices);
    if (notices.empty())
        return;

    const auto played = data; // The notices point into it, and a listener may swap it.
    for (const auto& [animation, event] : notices) {
        // Playing another animation doesn't end this loop: the notices left of the old one are
        // still told.
        if (!IsActive() || data != played)
            return;
        if (event)
            onEvent(animation->name, event->name);
        else
            onCompleted(animation->name);
    }
}

Affine Skeleton::Facing() const
{
    return Affine::Of({}, 0, {flipped ? -1.f : 1.f, 1});
}

std::vector<Affine> Skeleton::PlaceBones() const
{
    std::vector<Affine> places;
    places.reserve(data->bones.size());
    for (const auto& [parent, rest] : data->bones) {
        // Parents come first, so `places` already holds the parent's, and its size is this bone's
        // index.
        const size_t bone = places.size();
        const BonePose move = SampleTrack(track, &SkeletonData::Animation::bones, bone, PoseAt);
        // The animation's position and rotation are added to the rest, while its scale multiplies:
        // a joint at x 10 moved by 2 comes to 12.
        const Affine local =
            Affine::Of(joints[bone] + move.position, rest.rotation + move.rotation, rest.scale * move.scale);
        // Only bones without a parent are mirrored here; the others inherit it through their
        // parent.
        places.push_back((parent ? places[*parent] : Facing()) * local);
    }
    return places;
}

std::vector<Skeleton::Part> Skeleton::Pose() const
{
    if (!data)
        return {};
    const std::vector<Affine> places = PlaceBones();
    std::vector<Part> parts;
    parts.reserve(worn.size());
    for (size_t slot = 0; slot < worn.size(); ++slot) {
        if (!worn[slot])
            continue;
        const SlotState state = SampleTrack(track, &SkeletonData::Animation::slots, slot, StateAt);
        // A look that the slot lacks gives way to the usual one, but one that is there without a
        // sprite shows nothing.
        auto look = worn[slot]->find(state.look);
        if (look == worn[slot]->end())
            look = worn[slot]->find("");
        if (look == worn[slot]->end() || !look->second || state.opacity <= 0)
            continue;
        const auto& [bone, flashes] = data->slots[slot];
        parts.push_back({look->second, places[bone], {tint.Faded(state.opacity), flashes ? flash : 0}});
    }
    return parts;
}

void Skeleton::Draw(Painter& painter) const
{
    for (const Part& part : Pose())
        painter.Draw(part.sprite, part.place, part.shade);
}

std::optional<Box> Skeleton::Bounds() const
{
    // Taken from the data and not from the pose, so it stays put while the figure moves.
    return data && data->bounds ? std::optional(Facing() * *data->bounds) : std::nullopt;
}

} // namespace engine
