#include "game/account/stand_ins/push_service.h"

#include "engine/net/address.h"
#include "engine/net/http.h"
#include "engine/record/json.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double RedialSeconds = 60;

} // namespace

Task<bool> PushService::CheckDependencies()
{
    co_await NextFrame();
    const bool isAvailable = World::Current().platform.facts.IsMobile();
    if (isAvailable && !token.IsGiven())
        registration.StartUnlessRunning(Register());
    co_return isAvailable;
}

Routine PushService::Register()
{
    const HttpReply reply =
        co_await Fetch(FormPost(World::Current().platform.serviceAddress + std::string(PushTokenPath), {}));
    token(reply.IsOk() ? reply.body : "");
    if (reply.IsOk())
        onToken(reply.body);
}

void PushService::Subscribe(const std::string& topic)
{
    const auto redial = [this, topic](const std::string&) {
        CallLater(topic, RedialSeconds, [this, topic] { Subscribe(topic); }, Step::RealTime);
    };
    subscriptions[topic] = std::make_unique<WebSocket>(
        fmt::format("{}{}?{}", World::Current().platform.serviceAddress, PushSocketPath,
                    EncodeForm({{std::string(PushTopicKey), topic}})),
        SocketListener{.onMessage = [this](const std::string& bytes) { Hear(bytes); }, .onClosed = redial});
}

void PushService::Hear(std::string_view bytes)
{
    std::optional<PushMessage> message;
    try {
        message = FromJson<PushMessage>(bytes, "a push message", UnknownKeys::Skip);
    } catch (const DataError& error) {
        return LogWarning("{}", error.what());
    }
    onMessage(*message);
}

void LocalNotifications::Schedule(Notification notification, DateTime fireTime, std::string_view channel)
{
    const Text text = Raw(fmt::format("{}: {}", notification.title, notification.body));
    const std::chrono::duration<double> wait = fireTime - GameUtil::LocalNow();
    CallLater(std::string(channel), wait.count(), [text] { UIManager::Instance()->ShowToast(text); }, Step::RealTime);
}

} // namespace game
