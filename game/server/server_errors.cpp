/*
 * Turns failed requests into a NetworkError, which carries words for the player and a Reaction,
 * and then acts on it. A server code and the request's path are looked up in one table, whose
 * first fitting row gives both. OnErrorHandler shows the matching toast or box and, for an error
 * that ends the game, starts a countdown beside it; the box's button and the countdown both lead
 * to EndGame, so an unanswered box can't hold the game open. Errors on the GameInfo path branch
 * off to OnSystemInfoError, which starts no countdown.
 */
#include "game/server/server_errors.h"

#include "game/core/constants.h"
#include "game/core/dates.h"
#include "game/server/endpoints.h"
#include "game/server/network_manager.h"
#include "game/server/storage_trouble.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/server_address.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double AutoEndSeconds = 20;
// The one link between EndInAWhile, which starts the countdown, and IsGameEndingOnError, which
// looks for it.
constexpr std::string_view AutoEndTag = "tag_wait_auto_quit";

constexpr int HttpTimeOut = 408;
constexpr int HttpServerError = 500;

using DBData::BaseData;

/// Translated if the game knows them; but tags and placeholders from outside stay plain letters.
Text ServersWords(std::string_view message)
{
    return Raw(Service<Translator>().Translate(message));
}

Text Unstable(const BaseData& = {})
{
    return Tr("네트워크가 불안정하여 게임을 재실행합니다.");
}

Text PaymentFailed(const BaseData&)
{
    return Tr("결제도중 오류가 발생하였습니다.\n고객센터({0})에 문의 바랍니다.",
              NetworkManager::Instance()->supportAddress);
}

Text Blocked(const BaseData&)
{
    return Tr("운영 정책을 여러차례 위반하여 사용이 일시적으로 정지된 계정입니다.");
}

Text Suspended(const BaseData& reply)
{
    // A date that can't be read falls back to the wording without one. This has to come before the
    // cutting below, as substr throws when its start lies beyond the end.
    if (!GameUtil::GetDateTimeFormat2(reply.blockDate))
        return Blocked(reply);
    const std::string_view date = reply.blockDate;
    // Cuts by position and ignores the separators: 2031-04-09 gives 2031, 04 and 09.
    return Tr("{0}까지 정지 되었습니다.\r\n문의사항은 {1}으로 연락주시기바랍니다.",
              Tr("{0}년 {1}월 {2}일", date.substr(0, 4), date.substr(5, 2), date.substr(8, 2)),
              NetworkManager::Instance()->supportAddress);
}

Text NotStored(const BaseData& reply)
{
    const Text complaint = ServersWords(reply.msg);
    const std::filesystem::path& folder = World::Current().platform.serviceFolder;
    return folder.empty() ? WithServerAddress(complaint) : WithFolder(complaint, folder);
}

using Wording = std::function<Text(const BaseData&)>;

// The text is held as a view, so it must outlive the rule, as a literal does. Tr runs when an
// error is worded, not while the table is being set up at program start.
Wording Always(std::string_view text)
{
    return [text](const BaseData&) { return Tr(text); };
}

Wording TheServersOr(std::string_view text)
{
    return [text](const BaseData& reply) { return reply.msg.empty() ? Tr(text) : ServersWords(reply.msg); };
}

struct ErrorRule {
    std::string_view code;
    Reaction reaction;
    Wording wording;       ///< Without one, the server's message is all there is to say.
    // Rows with a path must stand before the row without one for the same code, or they would
    // never be reached.
    std::string_view path; ///< Empty for all.
};

/// The first that fits counts; a code without a row gets a box.
const ErrorRule ErrorRules[] = {
    {"204", Reaction::Box, Always("반환 데이터가 없습니다.")},
    {"234", Reaction::Quit, Suspended},
    {"404", Reaction::Restart, Unstable, Endpoint::ItemProc},
    {"404", Reaction::Restart, PaymentFailed, Endpoint::Pay},
    {"404", Reaction::Restart},
    {"409", Reaction::Quit, Always("다른 기기에서 접속 중입니다.\r\n다시 접속해주시기 바랍니다.")},
    {"423", Reaction::Quit, Blocked},
    {"503", Reaction::Restart, TheServersOr("서버점검 중입니다. \r\n자세한 내용은 공식 카페 공지를 확인해주세요.")},
    {"504", Reaction::Toast},
    {NotStoredCode, Reaction::Box, NotStored},
    {"700", Reaction::Toast, Always("상점이 새롭게 갱신되었습니다.")},
    {"777", Reaction::Restart, TheServersOr("게임이 재시작이 필요합니다. \r\n다시 실행해 주세요")},
    {"800", Reaction::Restart, TheServersOr("현재 버전이 최신이 아닙니다. \r\n앱스토어로 이동합니다."),
     Endpoint::GameInfo},
    {"800", Reaction::Restart, Always("System/Sys_ErrorNotFound")},
};

// For 404 on the Pay path the ItemProc row is passed over and the Pay row returned; on a path that
// neither names, the third 404 row fits.
ErrorRule RuleFor(std::string_view code, std::string_view path)
{
    for (const ErrorRule& rule : ErrorRules)
        if (rule.code == code && (rule.path.empty() || rule.path == path))
            return rule;
    // This rule has no wording, which is how IsKnownError tells that the game has no words of its
    // own.
    return {code, Reaction::Box};
}

/// Whoever is told to quit has been shut out by the server, so only a restart has a save to try.
void EndGame(Ending how)
{
    if (how == Ending::Quit || SynchronousManager::Instance()->IsQuitting())
        World::Current().End(Ending::Quit);
    else
        SynchronousManager::Instance()->SaveAndRestart();
}

Routine WaitAutoEnd(Ending how)
{
    co_await RealSeconds(AutoEndSeconds);
    EndGame(how);
}

void EndInAWhile(Ending how)
{
    Tagged(AutoEndTag).StartBeside(WaitAutoEnd(how));
}

void ShowLastBox(const Text& text, Ending how)
{
    UIManager::Instance()->ShowStringMessageBox({.text = text, .onOk = [how] { EndGame(how); }, .endsGame = true});
}

void ShowUpdateBox(const Text& text)
{
    // The page is copied into the handler, which runs long after this function has returned. Both
    // buttons quit the game, and without a page that is their whole effect.
    const auto leaveFor = [](std::string page) {
        return [page] {
            if (!page.empty())
                World::Current().platform.openWebPage(page);
            UIManager::Instance()->QuitGame();
        };
    };
    const NetworkManager& network = *NetworkManager::Instance();
    UIManager::Instance()->ShowStringMessageBox({.text = text,
                                                 .type = SystemMessageType::OKCANCEL,
                                                 .onOk = leaveFor(network.storePage),
                                                 .onCancel = leaveFor(network.communityPage),
                                                 .okText = Tr("업데이트"),
                                                 .cancelText = Tr("카페이동"),
                                                 .endsGame = true});
}

/// Without the server's first word the title has nothing to go on with, and a restart would only come back here.
void OnSystemInfoError(const NetworkError& error)
{
    if (error.reaction == Reaction::Update)
        return ShowUpdateBox(error.errorMessage);
    // Even a rule that asks for a restart, such as that for 503, ends in a quit here. The server's
    // address is added when the text is the stand-by one or the connection failed.
    const bool isMute = error.errorMessage.ToString().empty();
    const Text text = isMute ? Tr("네트워크 연결 상태가 좋지 않아 게임이 종료됩니다.") : error.errorMessage;
    ShowLastBox(isMute || error.reaction == Reaction::NoNetwork ? WithServerAddress(text) : text, Ending::Quit);
}

} // namespace

NetworkError NoConnectionError()
{
    return {HttpTimeOut, "", Tr("인터넷 연결 상태가 좋지 않습니다."), Reaction::NoNetwork};
}

NetworkError UnreadableReplyError()
{
    // Carrying TryAgain keeps IsShutOut false, so this error restarts the game without calling
    // shutOut.
    return {0, std::string(ServerCode::TryAgain), Unstable(), Reaction::Restart};
}

NetworkError OutdatedVersionError(const BaseData& envelope)
{
    return {0, "", ServersWords(envelope.updateMsg), Reaction::Update};
}

NetworkError ServerError(const BaseData& envelope, std::string_view path)
{
    const ErrorRule rule = RuleFor(envelope.ecode, path);
    if (rule.wording)
        return {0, envelope.ecode, rule.wording(envelope), rule.reaction};
    // With neither a wording nor a message there would be nothing to show, so a bare 504 becomes
    // NoNetwork instead of an empty toast.
    return {0, envelope.ecode, ServersWords(envelope.msg), envelope.msg.empty() ? Reaction::NoNetwork : rule.reaction};
}

bool IsKnownError(std::string_view code, std::string_view path)
{
    return RuleFor(code, path).wording != nullptr;
}

void OnErrorHandler(const NetworkError& error, std::string_view path)
{
    if (path == Endpoint::GameInfo)
        return OnSystemInfoError(error);

    UIManager& ui = *UIManager::Instance();
    const Ending ending = error.reaction == Reaction::Quit ? Ending::Quit : Ending::Restart;
    switch (error.reaction) {
    // Stays silent except for a plain HTTP 500, which gets a fixed text.
    case Reaction::None:
        if (error.statusCode == HttpServerError)
            ui.ShowStringMessageBox({Tr("서버의 응답이 지연되고 있습니다.\n잠시 후 다시 시도해 주세요.")});
        break;
    case Reaction::Toast: ui.ShowToast(error.errorMessage, Sfx::Error); break;
    case Reaction::Box: ui.ShowStringMessageBox({error.errorMessage}); break;
    case Reaction::Restart:
    case Reaction::Quit: ShowLastBox(error.errorMessage, ending); break;
    case Reaction::NoNetwork: ui.ShowNetworkErrorMessageBox(); break;
    case Reaction::Update: ShowUpdateBox(error.errorMessage); break;
    }
    if (error.EndsGame())
        EndInAWhile(ending);
    if (IsShutOut(error))
        NetworkManager::Instance()->shutOut();
}

bool IsShutOut(const NetworkError& error)
{
    // So 409 and 503 count, while 404 only restarts the game and 700, a toast, does neither.
    return (error.reaction == Reaction::Restart || error.reaction == Reaction::Quit) &&
           error.statusECode != ServerCode::TryAgain;
}

bool IsGameEndingOnError()
{
    // True from the moment OnErrorHandler starts the countdown until it has run out.
    // SynchronousManager reads it when the player quits, and then ends the game even if the last
    // save fails.
    return Tagged(AutoEndTag).IsRunning();
}

void TellIfOffline(const NetworkError& error)
{
    if (error.reaction == Reaction::NoNetwork)
        UIManager::Instance()->ShowConnectionLostBox();
}

} // namespace game
