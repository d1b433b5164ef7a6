/*
 * Gives a running game made-up replies and throws if it logs an error that they don't excuse. The
 * first line of the input picks an operation, and the rest becomes the reply to the requests it
 * makes. The tampering is installed once for each device and applies whatever lie is set at that
 * moment, so setting and clearing lie around the operation decides which replies are changed. Chat
 * input takes another path and goes to the game line by line through a socket. A device is kept
 * from one input to the next and replaced only when it can't go on.
 */
#include "tests/game/hostile_server.h"

#include "engine/draw/text.h"
#include "game/chat/chat.h"
#include "game/chat/chat_lines.h"
#include "game/data/tables/table_manager.h"
#include "tests/support/chat_caller.h"

#include <nlohmann/json.hpp>
#include <sstream>

using namespace game;

namespace {

// Contains the line break, unlike the names below, so cutting it off leaves just the chat lines.
constexpr std::string_view ChatOperation = "<chat\n";

void Credit(const DBData::PaymentInfo& payment)
{
    GameUtil::ReceiveGoodsItems(*DataManager::Instance(), *TableManager::Instance(), payment.item);
}

void ClaimAllMail(Device& game)
{
    // The claim is made with the list from the changed reply, so its odd entries take part in a
    // second request.
    if (const auto mail = game.Ask(game.Api().LoadPost()))
        game.Ask(game.Api().ClaimPost(mail->data));
}

/// What the game does with the records counts as much as reading them.
void LoadAndPlay(Device& game)
{
    if (game.Ask(game.Api().LoadGoods(true))) {
        game.Player().InitializeAttr();
        game.Ask(game.Api().SaveItemProc({.money = true}, {.isDungeonBuilding = true, .isDungeonPrison = true}));
    }
}

const std::map<std::string_view, void (*)(Device&)> Operations = {
    {"<login", [](Device& game) { game.Ask(game.Api().Login(Auth::Guest, game.userId)); }},
    {"<player", LoadAndPlay},
    {"<pass", [](Device& game) { game.Ask(game.Api().Load(Upload::DayPass)); }},
    {"<save", [](Device& game) { game.Ask(game.Api().SaveItemProc({.money = true})); }},
    {"<score", [](Device& game) { game.Ask(game.Api().SaveInfiniteDefense(5)); }},
    {"<purchase", [](Device& game) { game.Ask(game.Api().SavePurchasing("104", Credit)); }},
    {"<draw", [](Device& game) { game.Ask(game.Api().GetGacha("weapon", 10)); }},
    {"<mail", ClaimAllMail},
    {"<rank", [](Device& game) { game.Ask(game.Api().LoadRank()); }},
    {"<notices", [](Device& game) { game.Ask(game.Api().LoadEvent()); }},
};

/// None if the bytes are neither JSON nor MessagePack.
ReplyChange LieOf(std::string_view bytes)
{
    try {
        // JSON comes first because some bytes are both: the single character 5 is also a complete
        // MessagePack number, 53.
        if (Json::accept(bytes))
            return Patched(bytes);
    } catch (const DataError&) {
        // It is nested too deeply.
    }
    return IsMessagePack(bytes) ? Replaced(Compress(bytes)) : nullptr;
}

} // namespace

bool HostileServer::TryReply(std::string_view bytes, bool isThorough)
{
    if (bytes.starts_with(ChatOperation))
        return TryChat(bytes.substr(ChatOperation.size())), true;
    // The result is false only for an unknown operation; bytes that are skipped below still count
    // as accepted.
    const auto operation = Operations.find(bytes.substr(0, bytes.find('\n')));
    if (operation == Operations.end())
        return false;
    // The extra one is the line break: "<save\n{}" loses six characters and leaves {}. A name
    // without a line break has nothing behind it, and removing more than there is would be
    // undefined.
    bytes.remove_prefix(std::min(operation->first.size() + 1, bytes.size()));
    const ReplyChange readableLie = LieOf(bytes);
    if (!readableLie && !isThorough)
        return true;

    // Records that the tables don't know are rightly complained of.
    std::string finding;
    // Set up before a device may be replaced, so errors logged while signing in count too.
    const ErrorTrap trap([&](const std::string& line) { finding += line.starts_with("There is no ") ? "" : line; });

    // Without a token that the server knows, or with nothing sent any more, every further try would be in vain.
    if (!device || device->Saves().IsSealed() || !device->Ask(device->Api().LoadUser()))
        StartOver();

    // Set for each input, so that what earlier ones spent doesn't decide how this one goes.
    device->Player().goods.diamond = 1000;
    // Unreadable bytes get here only in a thorough run, and are then sent compressed as they are.
    lie = readableLie ? readableLie : Replaced(Compress(bytes));
    operation->second(*device);
    // Cleared at once, so that the check of the device at the next input gets a true answer.
    lie = nullptr;
    device->RunSeconds(0.05);
    // The device and server outlive this input, and the recorded requests would pile up.
    server.requests.clear();
    if (!finding.empty())
        throw std::logic_error(finding);
    return true;
}

void HostileServer::TryChat(std::string_view bytes)
{
    struct Deaf : backend::SocketSession {
        // The assignment sets the caller's flag and binds the member to it, so the flag is true
        // exactly as long as the session lives.
        explicit Deaf(bool& isOpen) : isOpen(isOpen = true) {}
        ~Deaf() override { isOpen = false; }
        void Receive(std::string_view) override {}
        bool& isOpen;
    };
    server.services.RouteSockets(std::string(ChatPath), [this](const backend::Request&, backend::Peer peer) {
        // Kept because the lines are sent later, after this handler has returned.
        chatPeer = peer;
        peer.send({});
        peer.send(ToMessagePack(ChatNews{ChatVerb::Hello}));
        return std::make_unique<Deaf>(isChatOpen);
    });
    if (!device || device->world->HowItEnded())
        StartOver();

    ChattingControlManager& chat = *ChattingControlManager::Instance();
    Service<ChatProject>().id = "any";
    chat.Connect();
    Publish(ChannelType::ChatJoin, ChannelChoiceType{1});
    // The last try may have made it hang up.
    while (!isChatOpen)
        device->world->Step(ToTicks(1));
    device->world->Step();

    std::istringstream lines{std::string(bytes)};
    for (std::string line; std::getline(lines, line);)
        chatPeer.send(PackedIfJson<ChatNews>(line));
    device->world->Step();

    std::vector<std::string> shown{chat.Preview()};
    for (const ChatType type : {ChatType::World, ChatType::Locality})
        if (!chat.LogOf(type).empty())
            shown.push_back(chat.LogOf(type).back().text);
    // Only lines that weren't shown after the previous input are laid out. The block itself is
    // dropped, since the layout is what is being tried.
    for (const std::string& line : shown)
        if (std::ranges::count(lastShown, line) == 0)
            TextBlock(ChatText(line).Markup() + SpokenPartOf(line), {}, 600);
    lastShown = shown;
    server.requests.clear();
}

void HostileServer::StartOver()
{
    // The number rises with each device, so a new player doesn't inherit the records of the one
    // before.
    device.emplace(server, std::to_string(++players));
    if (!device->Enter())
        throw std::logic_error("a new player cannot sign in");
    // Installed after signing in, which therefore gets true replies.
    Tamper(*device->world, "", [this](HttpReply& reply) { lie ? lie(reply) : void(); });
}
