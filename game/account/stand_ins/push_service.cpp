#include "game/account/stand_ins/push_service.h"

#include "engine/net/http.h"
#include "game/data/wire/membership.h"
#include "game/ui/ui_manager.h"

namespace game {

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

void LocalNotifications::Schedule(Notification notification, DateTime fireTime, std::string_view channel)
{
    const Text text = Raw(fmt::format("{}: {}", notification.title, notification.body));
    const std::chrono::duration<double> wait = fireTime - GameUtil::LocalNow();
    CallLater(std::string(channel), wait.count(), [text] { UIManager::Instance()->ShowToast(text); }, Step::RealTime);
}

} // namespace game
