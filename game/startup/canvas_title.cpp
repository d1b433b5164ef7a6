/*
 * Shows the title's panels as its caller reports progress, and turns button presses into answers
 * that coroutines wait for. The sign-in buttons answer ChooseProvider through provider, and a
 * touch on the start panel answers TouchToStart through touched. ShowReady opens the way for that
 * touch, as NextScene checks the prompt it shows.
 */
#include "game/startup/canvas_title.h"

#include "engine/scene/template.h"
#include "game/account/terms_popup.h"
#include "game/core/audio_manager.h"
#include "game/server/network_behaviour.h"
#include "game/startup/app_config.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

// A double, so that the division keeps its decimals: 12,345,678 bytes are shown as 12.3 MB.
constexpr double Megabyte = 1e6;
constexpr double LongWaitSeconds = 2;

} // namespace

COMPONENT(UICanvasTitle);

void UICanvasTitle::OnCreated()
{
    copyRight->SetText(Raw(fmt::format("© Quillmoor. All rights reserved.  {}({})",
                                       World::Current().platform.facts.version, GetBundleVersionCode())));
    googleLogin->onClick.Listen(*this, [this] { provider(Auth::Google); });
    appleLogin->onClick.Listen(*this, [this] { provider(Auth::Apple); });
    touchStartPanel->onClick.Listen(*this, [this] { NextScene(); });
    terms->onClick.Listen(*this, [] {
        PlaySound(Sfx::Click);
        ShowTerms(true);
    });
}

void UICanvasTitle::ShowConnecting()
{
    connecting.SetActive(true);
    corner.SetActive(true);
}

void UICanvasTitle::ExplainWait(Text what)
{
    awaited->SetText({});
    // Drops a text that is still pending, so of two calls within two seconds only the later one is
    // shown.
    CancelCalls("explain the wait");
    CallLater("explain the wait", LongWaitSeconds, [this, what] { awaited->SetText(what); });
}

void UICanvasTitle::ShowSignedIn()
{
    userId.SetActive(true);
    ExplainWait(Tr("{0}에서 게임 데이터가 오기를 기다리고 있습니다.", World::Current().platform.serviceAddress));
}

Task<Auth> UICanvasTitle::ChooseProvider()
{
    connecting.SetActive(false);
    loginPanel.SetActive(true);
    // Begins with a fresh answer, so a press from an earlier sign-in doesn't count for this one.
    provider = {};
    const Auth chosen = co_await provider;

    PlaySound(Sfx::Click);
    loginPanel.SetActive(false);
    connecting.SetActive(true);
    co_return chosen;
}

void UICanvasTitle::ShowDownload(const DownloadProgress& progress, std::string_view caption)
{
    // This panel and the connecting sign take turns: a total of 0 bytes hides the download and
    // shows the sign.
    downloadPanel.SetActive(progress.totalBytes > 0);
    if (!caption.empty())
        downloadCaption->SetText(Tr(caption));
    connecting.SetActive(progress.totalBytes == 0);
    downloadGauge->SetValue(progress.Share());
    downloadAmount->SetText(
        Raw(fmt::format("{:.1f} / {:.1f} MB", progress.doneBytes / Megabyte, progress.totalBytes / Megabyte)));
}

void UICanvasTitle::ShowReady()
{
    connecting.SetActive(false);
    downloadPanel.SetActive(false);
    prompt.SetActive(true);
}

Task<> UICanvasTitle::TouchToStart()
{
    // May be shown before all is ready; NextScene then keeps early touches from ending the wait.
    touchStartPanel.SetActive(true);
    co_await touched;
    touchStartPanel.SetActive(false);
    corner.SetActive(false);
}

void UICanvasTitle::NextScene()
{
    // Before the prompt is up a touch only brings the notice about the download, and outside a
    // download it does nothing.
    if (IsReady())
        touched();
    else if (downloadPanel->IsActiveSelf())
        UIManager::Instance()->ShowToast(Tr("다운로드가 완료되지 않았습니다."));
}

} // namespace game
