/*
 * Reads a skeleton from JSON and samples its animations. The text is parsed into a File, whose
 * parts refer to each other by name; the constructor then checks it, replaces the names by indexes
 * and throws a DataError at the first thing that doesn't fit. Lengths and events become ticks,
 * while keys keep their seconds. Because each timeline read here has keys and has them in order,
 * PoseAt and StateAt can search it without checking again.
 */
#include "engine/skeleton/skeleton_data.h"

#include "engine/base/log.h"
#include "engine/record/json.h"

namespace engine {
namespace {

template <class T>
using Named = std::map<std::string, T>;

/// A skeleton as it is written, where things know each other by name.
struct File {
    struct Bone {
        std::string name;
        std::string parent;
        BonePose rest;
        FIELDS(name, parent, rest)
    };

    struct Slot {
        std::string name;
        std::string bone;
        bool flashes = true;
        FIELDS(name, bone, flashes)
    };

    struct Skin {
        Named<Named<std::string>> slots;
        Named<Vec2> joints;
        FIELDS(slots, joints)
    };

    struct Cue {
        float time = 0;
        std::string name;
        FIELDS(time, name)
    };

    struct Animation {
        float length = 0;
        std::vector<Cue> events;
        Named<std::vector<BoneKey>> bones;
        Named<std::vector<SlotKey>> slots;
        FIELDS(length, events, bones, slots)
    };

    std::string atlas;
    std::optional<Box> bounds;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    Named<Skin> skins;
    Named<Animation> animations;
    FIELDS(atlas, bounds, bones, slots, skins, animations)
};

// With the same name twice, the first entry is found.
size_t IndexOf(const std::string& name, const auto& list, const std::string& place)
{
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.name == name; });
    if (found == list.end())
        throw DataError("{}: there is no \"{}\"", place, name);
    return found - list.begin();
}

bool RunsInOrder(const auto& keys, float length)
{
    // Equal times are allowed. In a sorted list the last key is the latest, so it alone is held
    // against the length.
    return std::is_sorted(keys.begin(), keys.end(), [](const auto& a, const auto& b) { return a.time < b.time; }) &&
           (keys.empty() || keys.back().time <= length);
}

template <class Key>
auto ReadTimelines(const Named<std::vector<Key>>& written, const auto& targets, float length, const std::string& place)
{
    std::map<size_t, std::vector<Key>> timelines;
    for (const auto& [target, keys] : written) {
        // An empty timeline is refused because Between reads at least one key.
        if (keys.empty() || !RunsInOrder(keys, length))
            throw DataError("{}.{}: needs keys, in order and within the length", place, target);
        timelines[IndexOf(target, targets, place)] = keys;
    }
    return timelines;
}

SkeletonData::Animation ReadAnimation(const File& file, const std::string& name, const std::string& place)
{
    const File::Animation& written = file.animations.at(name);
    // Tested in ticks, since a length that comes to none would keep a looping
    // AnimationTrack::Advance from ever returning.
    if (ToTicks(written.length) <= 0)
        throw DataError("{}: needs a length", place);
    if (!RunsInOrder(written.events, written.length))
        throw DataError("{}.events: must be in order and within the length", place);

    SkeletonData::Animation animation{
        .name = name,
        .length = ToTicks(written.length),
        .bones = ReadTimelines(written.bones, file.bones, written.length, place + ".bones"),
        .slots = ReadTimelines(written.slots, file.slots, written.length, place + ".slots")};
    for (const File::Cue& event : written.events)
        animation.events.push_back({ToTicks(event.time), event.name});
    return animation;
}

SkeletonData::Skin ReadSkin(const File& file, const File::Skin& written, const std::string& place)
{
    SkeletonData::Skin skin;
    for (const auto& [slot, sprites] : written.slots) {
        // The entry is made even if no sprites are listed; worn, such a skin empties a slot that
        // the default skin filled.
        SkeletonData::Looks& looks = skin.slots[IndexOf(slot, file.slots, place + ".slots")];
        for (const auto& [look, sprite] : sprites)
            looks[look] = FindSprite({file.atlas, sprite});
    }
    for (const auto& [bone, position] : written.joints)
        skin.joints[IndexOf(bone, file.bones, place + ".joints")] = position;
    return skin;
}

float Paced(Pace pace, float share)
{
    // All four begin at 0 and end at 1. A share of 0.25 gives about 0.156 for Smooth, 0.0625 for
    // Faster, 0.4375 for Slower and 0.25 for Even.
    switch (pace) {
    case Pace::Smooth: return share * share * (3 - 2 * share);
    case Pace::Faster: return share * share;
    case Pace::Slower: return share * (2 - share);
    case Pace::Even: break;
    }
    return share;
}

/// The keys before and after a time, and how far it has come from one to the other.
template <class Key>
std::tuple<const Key&, const Key&, float> Between(std::span<const Key> keys, float time)
{
    // Finds the first key later than `time`: with keys at 0, 1 and 3, time 2 lies between the last
    // two, with a share of 0.5. Before the first key or after the last, both references are the
    // same key and the share is 0. Otherwise `to` is later than `time` and `from` is not, so the
    // divisor can't be 0 even if some keys have equal times.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    const Key& from = next == keys.begin() ? *next : next[-1];
    const Key& to = next == keys.end() ? from : *next;
    return {from, to, &from == &to ? 0 : (time - from.time) / (to.time - from.time)};
}

} // namespace

SkeletonData::SkeletonData(std::string_view assetName, std::string_view text) : name(assetName)
{
    const std::string source = name + std::string(Suffix);
    const auto file = FromJson<File>(text, source);
    bounds = file.bounds;

    for (const File::Bone& bone : file.bones) {
        // Holds only the bones before this one, so a parent has to be written ahead of its
        // children. It must be made before the push_back, which would let the bone itself in.
        const std::span earlier(file.bones.data(), bones.size());
        bones.push_back({.rest = bone.rest});
        if (!bone.parent.empty())
            bones.back().parent = IndexOf(bone.parent, earlier, source + ": before the bone " + bone.name);
    }
    for (const File::Slot& slot : file.slots)
        slots.push_back({IndexOf(slot.bone, file.bones, source + ": slots." + slot.name), slot.flashes});
    for (const auto& [key, skin] : file.skins)
        skins[key] = ReadSkin(file, skin, source + ": skins." + key);
    for (const auto& [key, animation] : file.animations)
        animations[key] = ReadAnimation(file, key, source + ": animations." + key);
}

BonePose PoseAt(std::span<const BoneKey> keys, float time)
{
    const auto [from, to, evenShare] = Between(keys, time);
    const float share = Paced(to.pace, evenShare);
    // Rotation is treated as a plain number: from 350 to 10 it runs back through 180.
    return {Lerp(from.pose.position, to.pose.position, share), std::lerp(from.pose.rotation, to.pose.rotation, share),
            Lerp(from.pose.scale, to.pose.scale, share)};
}

SlotState StateAt(std::span<const SlotKey> keys, float time)
{
    const auto [from, to, share] = Between(keys, time);
    // The look doesn't blend but stays that of the earlier key until the next is reached.
    return {from.look, std::lerp(from.opacity, to.opacity, share)};
}

} // namespace engine
