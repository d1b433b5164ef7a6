#include "game/account/stand_ins/local_facade.h"

#include "engine/app/world.h"
#include "engine/net/http.h"
#include "engine/record/json.h"
#include "engine/store/settings.h"
#include "engine/widget/toggle.h"
#include "game/account/bridge/replies.h"
#include "game/account/legal_texts.h"
#include "game/account/stand_ins/page.h"
#include "game/core/system_util.h"
#include "game/data/wire/membership.h"
#include "game/server/network_manager.h"

namespace game::KelvoPlus {
namespace {

constexpr double TimeOutSeconds = 15;
constexpr size_t LongestMessage = 128; ///< So short that every login is answered in parts.
constexpr int AccountsOnDevice = 2;

constexpr int Ok = 200;
constexpr int NotSignedIn = 401;
constexpr int Unreachable = 408;
constexpr int Cancelled = 499;

struct LoginValue {
    struct Member {
        std::string member_id, reg_nation;
        FIELDS(member_id, reg_nation)
    } member;
    std::map<std::string, std::vector<std::string>> firebase_info{{"google_list", {}}, {"apple_list", {}}};
    std::string access_token;
    FIELDS(member, firebase_info, access_token)
};

struct Outcome {
    Outcome(int code) : isGood(code == Ok), payload(fmt::format(R"({{"response_code":{}}})", code)) {}
    Outcome(LoginValue value) : isGood(true), payload(ToJson(Response<LoginValue>{Ok, std::move(value)})) {}

    bool isGood;
    std::string payload;
};

Task<HttpReply> Post(std::string path, Pairs form)
{
    HttpReply reply = co_await Fetch(FormPost(World::Current().platform.serviceAddress + path, form),
                                     {.timeoutSeconds = TimeOutSeconds});
    if (reply.failure)
        reply.status = Unreachable;
    co_return reply;
}

Task<> AskForPolicies()
{
    PlatformPage page("PlatformPolicies");
    page.Part<Label>("Service/Page1")->SetText(TermsString(0) + TermsString(1) + TermsString(2));
    page.Part<Label>("Privacy/Page1")->SetText(PrivacyString());

    const View<Toggle> terms = page.Part<Toggle>("Service/Agree"), privacy = page.Part<Toggle>("Privacy/Agree");
    const View<Button> agree = page.Part<Button>("Confirm");
    for (const View<Toggle>& box : {terms, privacy})
        box->onChanged.Listen(page, [&](bool) { agree->SetInteractable(terms->IsOn() && privacy->IsOn()); });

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

    FacadeValue Call(std::string_view method, const std::vector<FacadeValue>& arguments) override
    {
        const auto text = [&](size_t i) { return i < arguments.size() ? std::get<std::string>(arguments[i]) : ""; };
        const auto answer = [&](const char* name, Task<Outcome> work) {
            Start(AnswerWith(text(0), name, std::move(work)), Step::RealTime);
        };

        if (method == "isPrivacyPolicy" || method == "isMobileService")
            return store.Has("agreed");
        if (method == "openCustomerCenter")
            return customerCenter.StartUnlessRunning(ShowCustomerCenter()).IsRunning();

        if (method == "checkPublisherPolicy")
            answer("onCheckPublisherPolicy", CheckPolicy(text(1)));
        else if (method == "loginByFirebaseAuth")
            answer("onLogin", Login(text(1) == "APPLE" ? "apple" : "google"));
        else if (method == "autoLoginWithFirebaseAuth")
            answer("onLogin", SignIn(Stored("provider"), store.Get<int>("account")));
        else if (method == "leaveMember")
            answer("onLeave", Leave());
        else if (method != "initialize" && method != "setProperties")
            throw std::logic_error(fmt::format("the local account platform has no method \"{}\"", method));
        return {};
    }

private:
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
            co_await AskForPolicies();
            store.Set("agreed", true);
            store.Set("nation", nation);
            answers.OnEvent("main|onViewClose|policy");
        }
        co_return Ok;
    }

    Task<Outcome> Login(std::string provider)
    {
        const std::optional<int> account = co_await ChooseAccount(provider);
        co_return account ? co_await SignIn(provider, account) : Cancelled;
    }

    Task<Outcome> SignIn(std::string provider, std::optional<int> account)
    {
        if (!account)
            co_return NotSignedIn;
        const Pairs form{{"provider", provider}, {"account", fmt::format("{}/{}", DeviceSecret(), *account)}};
        const HttpReply reply = co_await Post(std::string(AccountLoginPath), form);
        if (!reply.IsOk())
            co_return reply.status;
        try {
            member = FromJson<Membership>(reply.body, "the account service's reply", UnknownKeys::Skip);
        } catch (const DataError&) {
            co_return Unreachable;
        }

        store.Set("provider", provider);
        store.Set("account", int64_t{*account});
        LoginValue value{.member = {member.memberId, Stored("nation")}, .access_token = member.accessToken};
        value.firebase_info[provider + "_list"] = {member.memberId};
        co_return value;
    }

    Task<Outcome> Leave()
    {
        const Pairs form{
            {"provider", Stored("provider")}, {"member_id", member.memberId}, {"access_token", member.accessToken}};
        const HttpReply reply = co_await Post(std::string(AccountLeavePath), form);
        if (reply.IsOk()) {
            store.Remove("provider");
            store.Remove("account");
            member = {};
        }
        co_return reply.status;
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
    std::string DeviceSecret()
    {
        if (!store.Has("secret")) {
            store.Set("secret", SystemUtil::NewGuid());
            store.Save(); // An account is about to hang on it.
        }
        return Stored("secret");
    }

    std::string Stored(std::string_view key) const { return store.Get<std::string>(key).value_or(""); }

    KPAnswers& answers;
    SettingsStore store{World::Current().platform.dataFolder / "account_platform.json"};
    Membership member;
    RoutineGroup customerCenter{this};
};

} // namespace

std::unique_ptr<KPFacade> MakeLocalFacade(KPAnswers& answers)
{
    return std::make_unique<LocalFacade>(answers);
}

} // namespace game::KelvoPlus
