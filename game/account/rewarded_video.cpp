/*
 * Shows a video and tells whether it earned its reward. Watch() is the whole course: set up once,
 * wait for a video, show it, and wait until the player is back in the game. The service reports
 * through events, which InitAD() connects to isRewarded and outcome; ShowRewardedVideo() waits for
 * that outcome.
 */
#include "game/account/rewarded_video.h"

#include "game/account/publisher_settings.h"
#include "game/ui/refusal.h"
#include "game/ui/shown_indicator.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double PatienceSeconds = 10;
constexpr double PollSeconds = 0.1;
/// Between the end of a video and its reward.
constexpr double ReturnSeconds = 1;

} // namespace

void RewardedVideo::InitAD()
{
    // Only the first call goes on; a second would initialize the service again.
    if (std::exchange(isInitAd, true))
        return;
    service.Init(PublisherSettings::Shipped().videoAppKey);
    service.onOpened.Listen(*this, [] { LogInfo("A video has opened"); });
    service.onClicked.Listen(*this,
                             [](const std::string& placement) { LogInfo("A click on the video {}", placement); });
    service.onRewarded.Listen(*this, [this](int amount) {
        LogInfo("The video has earned {}", amount);
        // Only noted here. The answer comes with the closing, so a video closed before it has
        // earned anything answers false.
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
    // Made before Show(), so that an event that comes at once finds it. The reward of the video
    // before has been cleared as well.
    const Answer<bool> ofThisVideo = outcome = {};
    service.Show();
    co_return co_await ofThisVideo;
}

Task<bool> RewardedVideo::Watch()
{
    InitAD();
    if (!co_await WaitForVideo() || !co_await ShowRewardedVideo())
        co_return false;
    co_await Until([this] { return hasFocus; });
    co_await RealSeconds(ReturnSeconds);
    co_return true;
}

Task<bool> RewardedVideo::WaitForVideo()
{
    if (IsLoadedRewardAD())
        co_return true;
    UIManager& ui = *UIManager::Instance();
    ui.ShowToast(Tr("광고를 불러오는 중입니다. 잠시만 기다려주세요."));
    const ShownIndicator indicator;
    // Holds on to the window on top at this moment. If there is none, this stays false and cannot
    // cut the wait short.
    const auto isShown = [screen = ui.TopWindow()] { return screen && screen->IsActive(); };
    const bool wasShown = isShown();
    // Counts polls, about 100 of them, rather than reading a clock.
    for (double waited = 0; waited < PatienceSeconds; waited += PollSeconds) {
        co_await RealSeconds(PollSeconds);
        // Checked before the video, so that whoever has left the window isn't shown one. It ends
        // without a message, as the player no longer waits.
        if (isShown() != wasShown)
            co_return false;
        if (IsLoadedRewardAD())
            co_return true;
    }
    TellRefusal("광고를 불러오지 못했습니다. 잠시 후 다시 시도해 주세요.");
    co_return false;
}

} // namespace game
