#pragma once

#include "game/account/stand_ins/video_service.h"
#include "game/core/singletons.h"

namespace game {

/// The videos that a player watches for a reward.
class RewardedVideo : public Singletons<RewardedVideo> {
public:
    /// For every screen that offers one; only the first call counts.
    void InitAD();
    bool IsLoadedRewardAD() const { return service.IsReady(); }
    /// Has the service check its set-up after `InitAD`. The log says what is wrong.
    bool ValidateAD() const { return service.ValidateIntegration(); }
    /// True when the player has closed it after watching to the end. False at once if none is ready, or it fails.
    Task<bool> ShowRewardedVideo();
    /// The whole way, for a screen: waits a while for a video, shows it, and lets the game come back. True if the
    /// reward is earned. A player who waits in vain is told so, and one who leaves the screen meanwhile gets no video.
    Task<bool> Watch();

private:
    void OnPaused(bool paused) override { service.SetPaused(paused); }
    void OnFocus(bool focused) override { hasFocus = focused; }
    Task<bool> WaitForVideo();

    VideoService& service = Service<VideoService>();
    bool isInitAd = false;
    bool hasFocus = true;
    bool isRewarded = false; ///< By the video that is being shown.
    Answer<bool> outcome;
};

} // namespace game
