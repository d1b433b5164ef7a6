#include "game/account/rewarded_video.h"

#include "game/account/publisher_settings.h"

namespace game {

void RewardedVideo::InitAD()
{
    if (std::exchange(isInitAd, true))
        return;
    service.Init(PublisherSettings::Shipped().videoAppKey);
    service.onOpened.Listen(*this, [] { LogInfo("A video has opened"); });
    service.onClicked.Listen(*this,
                             [](const std::string& placement) { LogInfo("A click on the video {}", placement); });
    service.onRewarded.Listen(*this, [this](int amount) {
        LogInfo("The video has earned {}", amount);
        isRewarded = true;
    });
    service.onClosed.Listen(*this, [this] {
        LogInfo("The video has closed");
        outcome(isRewarded);
    });
    service.onShowFailed.Listen(*this, [this](const std::string& reason) {
        LogWarning("The video cannot be shown: {}", reason);
        outcome(false);
    });
}

Task<bool> RewardedVideo::ShowRewardedVideo()
{
    if (!IsLoadedRewardAD()) {
        LogInfo("No video is ready");
        co_return false;
    }
    isRewarded = false;
    const Answer<bool> ofThisVideo = outcome = {};
    service.Show();
    co_return co_await ofThisVideo;
}

} // namespace game
