#include "game/account/stand_ins/video_service.h"

#include "engine/app/world.h"
#include "game/account/stand_ins/page.h"

namespace game {
namespace {

constexpr double LoadSeconds = 1;
constexpr double VideoSeconds = 2;
constexpr int FramesPerSecond = 60;
constexpr int RewardAmount = 1;
constexpr size_t KeyDigits = 9;

} // namespace

void VideoService::Init(std::string key)
{
    appKey = std::move(key);
    LoadNext();
}

bool VideoService::ValidateIntegration() const
{
    const bool isValid = appKey.size() == KeyDigits &&
                         std::ranges::all_of(appKey, [](unsigned char letter) { return std::isxdigit(letter); });
    if (isValid)
        LogInfo("The video service is set up");
    else
        LogWarning("The video service needs an application key of {} hexadecimal digits", KeyDigits);
    return isValid;
}

void VideoService::LoadNext()
{
    CallLater("load a video", LoadSeconds, [this] { isLoaded = true; }, Step::RealTime);
}

void VideoService::Show()
{
    isLoaded = false;
    showing.StartUnlessRunning(Play());
}

Routine VideoService::Play()
{
    const bool isOnline = World::Current().platform.facts.reachability != Reachability::None;
    if (isOnline)
        co_await ShowPage();
    LoadNext();
    isOnline ? onClosed() : onShowFailed("no connection");
}

Task<> VideoService::ShowPage()
{
    PlatformPage page("PlatformVideo");
    const View<Gauge> progress = page.Part<Gauge>("Progress");
    const View<Label> status = page.Part<Label>("Status");
    const Answer<> closed;
    page.OnClose(closed);
    page.OnClick("Picture", [this] { onClicked("DefaultRewardedVideo"); });
    onOpened();

    for (int frame = 0; frame < VideoSeconds * FramesPerSecond; ++frame) {
        if (closed.IsGiven())
            co_return;
        const double played = static_cast<double>(frame) / FramesPerSecond;
        progress->SetValue(played / VideoSeconds);
        status->SetText(Tr("{0}초 후에 보상이 지급됩니다.", std::ceil(VideoSeconds - played)));
        co_await Seconds(1.0 / FramesPerSecond);
    }
    progress->SetValue(1);
    status->SetText(Tr("보상을 받았습니다. 창을 닫아 주세요."));
    onRewarded(RewardAmount);
    co_await closed;
}

} // namespace game
