#include "game/account/stand_ins/local_facade.h"

#include "engine/app/world.h"
#include "engine/net/http.h"
#include "engine/record/json.h"
#include "engine/store/settings.h"
#include "engine/widget/toggle.h"
#include "game/account/bridge/params.h"
#include "game/account/bridge/replies.h"
#include "game/account/legal_texts.h"
#include "game/account/stand_ins/local_device.h"
#include "game/account/stand_ins/page.h"
#include "game/core/system_util.h"
#include "game/data/wire/membership.h"
#include "game/server/network_manager.h"

namespace game::KelvoPlus {
namespace {

constexpr double TimeOutSeconds = 15;
constexpr size_t LongestMessage = 128; ///< So short that every login is answered in parts.
constexpr int AccountsOnDevice = 2;
constexpr const char* OwnIdentity = "1"; ///< What the device's owner is known as at every provider.

constexpr ResponseCode Ok = ResponseCode::SUCCESS;
constexpr ErrorCode NotSignedIn = ErrorCode::API_ERR_AUTH_MEMBER;
constexpr ErrorCode BadRequest = ErrorCode::API_ERR_REQ_WRONG;

struct LoginValue {
    struct Member {
        std::string member_id, reg_nation;
        FIELDS(member_id, reg_nation)
    } member;
    std::map<std::string, std::vector<std::string>> firebase_info{{"google_list", {}}, {"apple_list", {}}};
    std::string access_token;
    FIELDS(member, firebase_info, access_token)
};

using Numbers = std::map<std::string, int>;

struct Outcome {
    Outcome(ResponseCode code)
        : isGood(code == Ok), payload(fmt::format(R"({{"response_code":{}}})", static_cast<int>(code)))
    {}
    Outcome(ErrorCode error) : Outcome(ResponseCode::LOGIC_FAIL, Numbers{{"result_code", static_cast<int>(error)}}) {}
    template <class Value>
    Outcome(ResponseCode code, Value value)
        : isGood(code == Ok), payload(ToJson(Response<Value>{static_cast<int>(code), std::move(value)}))
    {}

    bool isGood;
    std::string payload;
};

Task<Outcome> Now(Outcome outcome)
{
    co_return outcome;
}

/// The platform's web interface, of which the stand-in knows one path.
Outcome Serve(std::string_view path, std::string_view method)
{
    if (path != "/geoip/country/code")
        return ErrorCode::API_ERR_REQ_PATH;
    return FromName<HttpMethod>(method) == HttpMethod::GET ? Outcome(Ok, StringMap{{"country_code", "KR"}})
                                                           : BadRequest;
}

Task<HttpReply> Post(std::string path, Pairs form)
{
    co_return co_await Fetch(FormPost(World::Current().platform.serviceAddress + path, form),
                             {.timeoutSeconds = TimeOutSeconds});
}

Outcome ToOutcome(const HttpReply& reply)
{
    if (reply.failure)
        return ResponseCode::TIMEOUT;
    return reply.IsOk() ? Outcome(Ok) : Outcome(ResponseCode::HTTP_STATUS_FAIL, Numbers{{"http_status", reply.status}});
}

/// Without `needsAgreement` they are only there to be read.
Task<> ShowPolicyPage(bool needsAgreement)
{
    PlatformPage page("PlatformPolicies");
    page.Part<Label>("Service/Page1")->SetText(TermsString(0) + TermsString(1) + TermsString(2));
    page.Part<Label>("Privacy/Page1")->SetText(PrivacyString());

    const View<Toggle> terms = page.Part<Toggle>("Service/Agree"), privacy = page.Part<Toggle>("Privacy/Agree");
    const View<Button> agree = page.Part<Button>("Confirm");
    for (const View<Toggle>& box : {terms, privacy}) {
        box->onChanged.Listen(page, [&](bool) { agree->SetInteractable(terms->IsOn() && privacy->IsOn()); });
        box->SetOn(!needsAgreement);
        box.SetActive(needsAgreement);
    }

    const Answer<> agreed;
    page.OnClick("Confirm", agreed);
    co_await agreed;
}

/// Counted from 1; none if the player gives up.
Task<std::optional<int>> ChooseAccount(std::string provider)
{
    PlatformPage page("PlatformAccounts");
    page.Part<Label>("Title")->SetText(Tr("{0} 계정 선택", provider == "apple" ? "Apple" : "Google"));

    const Answer<std::optional<int>> chosen;
    for (int number = 1; number <= AccountsOnDevice; ++number)
        page.OnClick(fmt::format("Account{}", number), [chosen, number] { chosen(number); });
    page.OnClose(chosen);
    co_return co_await chosen;
}

class LocalFacade final : public KPFacade, RoutineOwner {
public:
    explicit LocalFacade(KPAnswers& answers) : answers(answers) {}

    FacadeValue Call(std::string_view method, const std::vector<FacadeValue>& values) override
    {
        const Arguments arguments{values};
        if (const std::optional<FacadeValue> result = device.Call(method, arguments))
            return *result;
        if (method == "isPrivacyPolicy" || method == "isMobileService")
            return store.Has("agreed");
        if (method == "openCustomerCenter")
            return openPage.StartUnlessRunning(ShowCustomerCenter()).IsRunning();

        if (method == "setPublisherPolicy")
            arguments.At<bool>(0) ? store.Set("agreed", true) : store.Remove("agreed");
        else if (method == "openTermsAndPolicy" || method == "openPrivacyPolicy" || method == "openPersonalPolicy")
            openPage.StartUnlessRunning(ShowPolicies());
        else if (method == "LogoutByProviderSNS")
            SignOut();
        else if (method == "request")
            Start(AnswerWith(arguments.Text(5), "onRequest", Now(Serve(arguments.Text(0), arguments.Text(2)))),
                  Step::RealTime);
        else {
            auto [name, work] = Begin(method, arguments);
            Start(AnswerWith(arguments.Text(0), name, std::move(work)), Step::RealTime);
        }
        return method == "loginByGamePlayIdGuestCache" ? FacadeValue(GuestId()) : FacadeValue();
    }

private:
    /// The methods that are answered later, under the id that is their first argument: the answer's name and its work.
    std::pair<const char*, Task<Outcome>> Begin(std::string_view method, const Arguments& arguments)
    {
        const auto text = [&](size_t i) { return arguments.Text(i); };
        if (method == "checkPublisherPolicy")
            return {"onCheckPublisherPolicy", CheckPolicy(text(1))};
        if (method == "loginByGamePlayIdGuest" || method == "loginByGamePlayIdGuestCache" ||
            method == "loginByGlobalGuest" || (method == "loginByFirebaseAuth" && text(1) == "GUEST"))
            return {"onLogin", Now(SignInLocally(GuestId()))};
        if (method == "loginByFirebaseAuth")
            return {"onLogin", Login(text(1) == "APPLE" ? "apple" : "google")};
        if (method == "autoLoginWithFirebaseAuth")
            return {"onLogin", SignIn(Stored("provider"), store.Get<int>("account"))};
        if (method == "LoginByProviderSNS")
            return {"onLogin", Now(SignInWith(text(1), text(2)))};
        if (method == "checkOldMember")
            return {"onLogin", Now(BadRequest)};
        if (method == "logoutByFirebaseAuth" || method == "logoutWithGooglePlay")
            return {"onLogout", Now(SignOut())};
        if (method == "leaveMember")
            return {"onLeave", Leave()};
        if (method == "linkSNSWithFirebaseAuth")
            return {"onLink", Now(LinkIdentity(text(1), OwnIdentity))};
        if (method == "unlinkSNSFromAuth")
            return {"onUnlink", Now(UnlinkIdentity(text(1)))};
        if (method == "ConflictCheck")
            return {"onConflict", Now(CheckConflict(text(1), text(2)))};
        if (method == "swapMemberGuestToSNS")
            return {"onLogin", Now(LinkIdentity(text(1), text(2)))};
        if (method == "firebaseMemberForSwap")
            return {"onSwap", Now(SwapMember(text(1), text(2), text(3)))};
        if (method == "grantPermissions")
            return device.GrantPermissions(text(1)), std::pair{"onGrantPermissions", Now(Ok)};
        if (method == "setPushGroup")
            store.Set("pushGroup", text(2));
        else if (method != "getPushGroup")
            throw std::logic_error(fmt::format("the local account platform has no method \"{}\"", method));
        return {"onPushGroup", Now({Ok, StringMap{{"push_group", Stored("pushGroup")}}})};
    }

    Routine AnswerWith(std::string id, std::string name, Task<Outcome> work)
    {
        co_await NextFrame();
        const auto [isGood, payload] = co_await work;
        const std::string head = fmt::format("{}|{}{}|", id, name, isGood ? "" : "Fail");
        if (payload.size() <= LongestMessage)
            co_return answers.OnEvent(head + payload);
        const size_t count = (payload.size() + LongestMessage - 1) / LongestMessage;
        for (size_t i = 0; i < count; ++i)
            answers.OnEvent2(
                fmt::format("{}{}|{}|{}", head, i + 1, count, payload.substr(i * LongestMessage, LongestMessage)));
    }

    Task<Outcome> CheckPolicy(std::string nation)
    {
        if (!store.Has("agreed")) {
            co_await ShowPolicyPage(true);
            store.Set("agreed", true);
            store.Set("nation", nation);
            answers.OnEvent("main|onViewClose|policy");
        }
        co_return Ok;
    }

    Task<Outcome> Login(std::string provider)
    {
        const std::optional<int> account = co_await ChooseAccount(provider);
        co_return account ? co_await SignIn(provider, account) : ResponseCode::USER_CANCEL;
    }

    Task<Outcome> SignIn(std::string provider, std::optional<int> account)
    {
        if (!account)
            co_return NotSignedIn;
        const Pairs form{{"provider", provider}, {"account", fmt::format("{}/{}", DeviceSecret().Reveal(), *account)}};
        const HttpReply reply = co_await Post(std::string(AccountLoginPath), form);
        if (!reply.IsOk())
            co_return ToOutcome(reply);
        try {
            member = FromJson<Membership>(reply.body, "the account service's reply", UnknownKeys::Skip);
        } catch (const DataError&) {
            co_return ResponseCode::UNKNOWN;
        }

        store.Set("provider", provider);
        store.Set("account", int64_t{*account});
        LoginValue value{.member = {member.memberId, Stored("nation")}, .access_token = member.accessToken};
        value.firebase_info[provider + "_list"] = {member.memberId};
        co_return Outcome(Ok, value);
    }

    Task<Outcome> Leave()
    {
        const StringMap form =
            KPParams{.accessToken = member.accessToken, .memberId = member.memberId, .provider = Stored("provider")}
                .ToDictionary();
        const HttpReply reply = co_await Post(std::string(AccountLeavePath), Pairs(form.begin(), form.end()));
        if (reply.IsOk())
            SignOut();
        co_return ToOutcome(reply);
    }

    Outcome SignOut()
    {
        store.Remove("provider");
        store.Remove("account");
        member = {};
        return Ok;
    }

    // Guests and linked identities are known to this device only; the game server takes none of their tokens.

    std::string GuestId()
    {
        if (!store.Has("guest"))
            store.Set("guest", SystemUtil::NewGuid());
        return Stored("guest");
    }

    Outcome SignInLocally(std::string memberId)
    {
        member = {memberId, SystemUtil::NewGuid()};
        return {Ok, LoginValue{.member = {memberId, Stored("nation")}, .access_token = member.accessToken}};
    }

    /// Under this key stands the member to whom the identity is linked.
    static std::string LinkKey(std::string_view provider, std::string_view identity)
    {
        return fmt::format("link/{}/{}", provider, identity);
    }

    Outcome SignInWith(std::string provider, std::string identity)
    {
        if (provider.empty() || identity.empty())
            return BadRequest;
        const std::string key = LinkKey(provider, identity);
        if (!store.Has(key))
            store.Set(key, SystemUtil::NewGuid());
        return SignInLocally(Stored(key));
    }

    bool IsAnothers(const std::string& linkKey) const
    {
        return store.Has(linkKey) && Stored(linkKey) != member.memberId;
    }

    Outcome LinkIdentity(std::string provider, std::string identity)
    {
        const std::string key = LinkKey(provider, identity);
        if (member.memberId.empty())
            return NotSignedIn;
        if (IsAnothers(key))
            return {ResponseCode::LOGIC_FAIL,
                    LinkValue{.result_code = static_cast<int>(ErrorCode::API_ERR_AUTH_ACCOUNT_MERGE_REQUIRE),
                              .error_params = provider,
                              .conflict_list = {{Stored(key), identity, identity, provider}}}};
        store.Set(key, member.memberId);
        return Ok;
    }

    Outcome UnlinkIdentity(std::string provider)
    {
        const std::string key = LinkKey(provider, OwnIdentity);
        if (!store.Has(key) || IsAnothers(key))
            return BadRequest;
        store.Remove(key);
        return Ok;
    }

    Outcome CheckConflict(std::string provider, std::string identity) const
    {
        return {Ok, ConflictValue{.provider = provider,
                                  .provider_user_srl = identity,
                                  .conflict_yn = IsAnothers(LinkKey(provider, identity)) ? "Y" : "N"}};
    }

    Outcome SwapMember(std::string memberId, std::string provider, std::string identity)
    {
        return !memberId.empty() && Stored(LinkKey(provider, identity)) == memberId ? SignInLocally(memberId)
                                                                                    : BadRequest;
    }

    Routine ShowPolicies()
    {
        co_await ShowPolicyPage(false);
        answers.OnEvent("main|onViewClose|policy");
    }

    Routine ShowCustomerCenter()
    {
        PlatformPage page("PlatformCustomerCenter");
        page.Part<Label>("Address/Value")->SetText(Raw(NetworkManager::Instance()->supportAddress));
        page.Part<Label>("Version/Value")->SetText(Raw(World::Current().platform.facts.version));

        const Answer<> closed;
        page.OnClose(closed);
        co_await closed;
        answers.OnEvent("main|onViewClose|customerCenter");
    }

    /// What the providers' passwords are on a real phone.
    Secret DeviceSecret() { return SystemUtil::LastingId(store, "secret", "device-secret"); }

    std::string Stored(std::string_view key) const { return store.Get<std::string>(key).value_or(""); }

    KPAnswers& answers;
    SettingsStore store{World::Current().platform.dataFolder / "account_platform.json"};
    Membership member;
    LocalDevice device{answers, store};
    RoutineGroup openPage{this};
};

} // namespace

std::unique_ptr<KPFacade> MakeLocalFacade(KPAnswers& answers)
{
    return std::make_unique<LocalFacade>(answers);
}

} // namespace game::KelvoPlus
