#pragma once

#include "engine/asset/downloads.h"
#include "engine/widget/button.h"
#include "game/ui/ui_base.h"

namespace game {

enum class Auth;

/// The title's screen. It starts as the bare picture, and shows each panel when the title gets that far.
class UICanvasTitle : public UIBase {
public:
    void ShowConnecting();
    /// Says what the title waits for, if it is still connecting in a moment. An empty text only takes the last away.
    void ExplainWait(Text what);
    /// Shows the sign-in buttons until one is pressed.
    Task<Auth> ChooseProvider();
    void ShowSignedIn();

    /// Shows nothing if there is nothing to download. Without a caption the last one stays.
    void ShowDownload(const DownloadProgress& progress, std::string_view caption);
    /// Packs and tables are there.
    void ShowReady();

    /// Over with the first touch that comes when all is ready.
    Task<> TouchToStart();
    bool IsWaitingForTouch() const { return touchStartPanel->IsActive(); }
    bool IsAskingForProvider() const { return loginPanel->IsActive(); }
    bool IsReady() const { return prompt->IsActiveSelf(); }

    VIEWS(connecting, awaited, loginPanel, googleLogin, appleLogin, downloadPanel, downloadCaption, downloadGauge,
          downloadAmount, touchStartPanel, prompt, corner, terms, userId, copyRight)

private:
    void OnCreated() override;
    void NextScene();

    View<> connecting;
    View<Label> awaited;
    View<> loginPanel;
    View<Button> googleLogin;
    View<Button> appleLogin;
    View<> downloadPanel;
    OptionalView<Label> downloadCaption;
    View<Gauge> downloadGauge;
    View<Label> downloadAmount;
    View<Button> touchStartPanel;
    View<> prompt;
    View<> corner;
    View<Button> terms;
    View<> userId;
    View<Label> copyRight;
    Answer<Auth> provider;
    Answer<> touched;
};

} // namespace game
