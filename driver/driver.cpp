/*
 * Runs one or more copies of the game in one process, frame by frame. Time passes in `StepAll`,
 * which steps every copy that still runs and then the services once. What the driver does to the
 * copy at hand goes through `Game`, which starts it if need be and makes its world current, for
 * much of the game is reached through the current world.
 */
#include "driver/driver.h"

#include "backend/direct_network.h"
#include "engine/app/utf8.h"
#include "game/core/localized_manager.h"

namespace driver {
namespace {

/// So that the second player of one seed is not the first of the next.
constexpr uint64_t SeedsApart = 1'000'003;
// Both the number of moves a drag is cut into and the frames its finger rests at the end.
constexpr int DragFrames = 12;

/// Tells the texts that are not in the player's language.
IsForeign ForeignTexts()
{
    using game::Language;
    constexpr IsForeign Nothing = [](std::string_view) { return false; };
    const game::LocalizedManager& texts = *game::LocalizedManager::Instance();
    // Whoever picks a language is asked in that one whether to change to it.
    for (const Language picked :
         {Language::Korean, Language::English, Language::Japanese, Language::ChineseTraditional})
        if (IsTextShown(texts.Translate("게임 재시작 후 언어변경이 적용됩니다.", picked)))
            return Nothing;

    switch (texts.CurLanguage()) {
    case Language::Korean: return Nothing;
    case Language::English: return utf8::IsContainLanguageKor;
    default: return utf8::IsKorString;
    }
}

} // namespace

// Members are made in the order the class declares them: the temporary folder and the clock must
// come before the platform and the services that use them here.
Driver::Driver(Boot boot, std::filesystem::path dataFolder)
    : boot(std::move(boot)),
      clock(backend::ClockOfWorlds()),
      platform{.dataFolder = dataFolder.empty() ? temporary.path : dataFolder, .shippedPacks = PacksBesideProgram()},
      services({.dataFolder = platform.dataFolder / "services", .clock = clock})
{
    platform.network = backend::MakeDirectNetwork(services);
    platform.serviceAddress = backend::DirectAddress;
    platform.serviceFolder = platform.dataFolder / "services";
    platform.openStorage = [this](bool setsAside) { return services.OpenStorage(setsAside); };
    services.Seed(platform.seed);
}

World& Driver::Game()
{
    // This comes first, so that a copy that has quit or been killed is not quietly started anew;
    // `Restart` does not pass here.
    if (HasQuit())
        throw CommandError("the game has quit");
    if (!atHand->world || atHand->world->HowItEnded() == Ending::Restart)
        Restart();
    atHand->world->MakeCurrent();
    return *atHand->world;
}

void Driver::Restart(std::chrono::seconds later)
{
    Start(*atHand, later);
}

void Driver::Kill()
{
    // An empty path is found in every address, so all sockets go. The world must still live, as
    // `Cut` calls the listeners it gave.
    atHand->line->Cut({});
    atHand->world.reset();
    atHand->isKilled = true;
}

// A new name goes to the copy at hand only if that one has no name, never started and was not
// killed. Otherwise a copy is added; a deque leaves the others where they are, so pointers to them
// stay good.
void Driver::TakeUp(const std::string& name)
{
    const auto known = std::ranges::find(clients, name, &Client::name);
    if (known != clients.end())
        atHand = &*known;
    else if (atHand->world || atHand->isKilled || !atHand->name.empty())
        atHand = &clients.emplace_back();
    atHand->name = name;
}

void Driver::Start(Client& client, std::chrono::seconds later)
{
    platform.utcAtStart = clock() + later;
    client.line->Cut({});
    client.world.reset();
    client.isKilled = false;

    Platform own = platform;
    // The first copy has place 0 and keeps the folder and seed as they are. The second gets the
    // folder "client2" and a seed 1'000'003 higher, the third "client3" and 2'000'006.
    if (const auto place = std::ranges::find(clients, &client, [](Client& one) { return &one; }) - clients.begin()) {
        own.dataFolder /= fmt::format("client{}", place + 1);
        own.seed += place * SeedsApart;
    }
    // The world is given the line, and the line the real network. Only the copy `own` is changed,
    // so the next start finds the real network in `platform` again.
    if (own.network)
        client.line->onward = std::exchange(own.network, client.line);
    client.world = std::make_unique<World>(own);
    boot(*client.world);
    client.world->Step();
}

void Driver::StepAll()
{
    for (Client& client : clients) {
        if (client.world && client.world->HowItEnded() == Ending::Restart)
            Start(client);
        if (client.world && !client.HasQuit()) {
            client.world->MakeCurrent();
            // The line goes before the world, so that what arrives in this frame is there when the
            // world steps.
            client.line->Step();
            client.world->Step();
            if (client.HasQuit())
                client.line->Cut({});
        }
    }
    services.Tick();
    atHand->world->MakeCurrent();
}

void Driver::Send(InputEvent event)
{
    Game().Get<Input>().Push(std::move(event));
    RunFrames(1);
}

void Driver::Press(Vec2 point, double seconds)
{
    Send(PointerEvent{PointerEvent::Kind::Down, point});
    RunSeconds(seconds);
    // After a quit `Send` would throw from `Game`, though the press itself was done.
    if (!HasQuit())
        Send(PointerEvent{PointerEvent::Kind::Up, point});
}

void Driver::Drag(Vec2 from, Vec2 to)
{
    Send(PointerEvent{PointerEvent::Kind::Down, from});
    for (int frame = 1; frame <= DragFrames; ++frame)
        Send(PointerEvent{PointerEvent::Kind::Move, Lerp(from, to, static_cast<float>(frame) / DragFrames)});
    // The finger rests before it lifts, or the list would be flung on.
    RunFrames(DragFrames);
    Send(PointerEvent{PointerEvent::Kind::Up, to});
}

std::vector<Flaw> Driver::Flaws()
{
    // Called for what it does: the search below takes no world, so the right one must be current.
    Game();
    return FindFlaws(ForeignTexts());
}

void Driver::RunFrames(int64_t count)
{
    Game();
    for (int64_t frame = 0; frame < count && !HasQuit(); ++frame)
        StepAll();
}

void Driver::RunSeconds(double gameSeconds)
{
    // Counts what the game's clock made of each frame, and rounds up to whole frames. Zero seconds
    // run none.
    for (Ticks left = ToTicks(gameSeconds); left > 0 && !HasQuit(); left -= atHand->world->clock.lastFrame)
        RunFrames(1);
}

bool Driver::RunUntil(const std::function<bool()>& holds, double mostSeconds)
{
    Game();
    // Counts frames of fixed length, whatever the game's clock does. The condition is asked before
    // the time left, so it may hold at once without a frame, or just after the last one.
    for (Ticks left = ToTicks(mostSeconds); !holds(); left -= FrameTicks) {
        if (left <= 0 || HasQuit())
            return false;
        RunFrames(1);
    }
    return true;
}

} // namespace driver
