#pragma once

#include "engine/app/event.h"
#include "engine/draw/drawable.h"
#include "engine/skeleton/track.h"

namespace engine {

/// A figure of pictures on moving bones, in the world or on a canvas. While it is active its animations keep time;
/// it is posed only when it is drawn. Asking for an animation or skin that its data lacks is an error and changes
/// nothing else. Without data it shows nothing, and calls do nothing.
class Skeleton : public Drawable {
public:
    /// Starts afresh with another asset, or none for an empty name: in its default skin, with nothing playing.
    void SetData(std::string_view assetName);
    const std::string& Asset() const { return asset; }

    /// Lays these over the skin "default", in order: each takes the slots that it has pictures for.
    void SetSkins(std::vector<std::string> names);
    const std::vector<std::string>& Skins() const { return skins; }
    bool HasSkin(std::string_view name) const;

    /// From its beginning. Played once, it holds its last pose.
    void Play(std::string_view name, Repeat repeat = Repeat::Once);
    /// Gives the pose of rest.
    void Stop() { track = {}; }
    /// The animation that it plays or holds; empty if there is none.
    std::string_view Playing() const;

    bool HasAnimation(std::string_view name) const;
    /// In seconds at time scale 1, as is the next.
    float LengthOf(std::string_view name) const;
    std::optional<float> FirstEventTime(std::string_view name) const;

    struct Part {
        SpritePtr sprite;
        Affine place;
        Shade shade;
    };
    /// What it shows now, back to front.
    std::vector<Part> Pose() const;

    void Draw(Painter& painter) const override;
    std::optional<Box> Bounds() const override;

    /// Listeners may play something else, swap the data or destroy the object.
    Event<std::string_view /*animation*/, std::string_view /*event*/> onEvent;
    /// Also at the end of each round of a loop, but not for an animation that was cut short.
    Event<std::string_view /*animation*/> onCompleted;

    float timeScale = 1;  ///< 0 freezes it.
    bool flipped = false; ///< Figures are drawn facing left; flipped, they face right.
    Color tint;
    float flash = 0; ///< From 0 to 1: how far it is filled with white.
    FIELDS(order, asset, skins, Keyed(firstAnimation, "animation"), Keyed(firstRepeat, "repeat"), timeScale, flipped,
           tint, flash)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    struct Playback;

    void Advance(Ticks passed);
    void Wear(const SkeletonData::Skin& skin);
    const SkeletonData::Animation* Require(std::string_view animation) const;
    Affine Facing() const;
    std::vector<Affine> PlaceBones() const;

    std::string asset;
    std::vector<std::string> skins;
    std::string firstAnimation;
    Repeat firstRepeat = Repeat::Loop;

    std::shared_ptr<const SkeletonData> data;
    std::vector<const SkeletonData::Looks*> worn; ///< For each slot; none where no skin fills it.
    std::vector<Vec2> joints;                     ///< For each bone, where it rests in the skins worn.
    AnimationTrack track;
    Seat playbackSeat;
};

} // namespace engine
