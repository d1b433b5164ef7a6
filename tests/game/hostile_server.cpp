#include "tests/game/hostile_server.h"

#include "game/data/tables/table_manager.h"

using namespace game;

namespace {

void Credit(const DBData::PaymentInfo& payment)
{
    GameUtil::ReceiveGoodsItems(*DataManager::Instance(), *TableManager::Instance(), payment.item);
}

void ClaimAllMail(Device& game)
{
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
    {"<purchase", [](Device& game) { game.Ask(game.Api().SavePurchasing("102", Credit)); }},
    {"<draw", [](Device& game) { game.Ask(game.Api().GetGacha("weapon", 10)); }},
    {"<mail", ClaimAllMail},
    {"<rank", [](Device& game) { game.Ask(game.Api().LoadRank()); }},
    {"<notices", [](Device& game) { game.Ask(game.Api().LoadEvent()); }},
};

ReplyChange LieOf(std::string_view bytes)
{
    try {
        return Patched(bytes);
    } catch (const DataError&) {
        return Replaced(Compress(bytes));
    }
}

} // namespace

bool HostileServer::TryReply(std::string_view bytes)
{
    const auto operation = Operations.find(bytes.substr(0, bytes.find('\n')));
    if (operation == Operations.end())
        return false;
    // Records that the tables don't know are rightly complained of.
    std::string finding;
    const ErrorTrap trap([&](const std::string& line) { finding += line.starts_with("There is no ") ? "" : line; });

    // Without a token that the server knows, or with nothing sent any more, every further try would be in vain.
    if (!device || device->Saves().IsSealed() || !device->Ask(device->Api().LoadAccount()))
        StartOver();

    device->Player().goods.diamond = 1000;
    lie = LieOf(bytes.substr(operation->first.size()));
    operation->second(*device);
    lie = nullptr;
    device->RunSeconds(0.05);
    server.requests.clear();
    if (!finding.empty())
        throw std::logic_error(finding);
    return true;
}

void HostileServer::StartOver()
{
    device.emplace(server, std::to_string(++players));
    if (!device->Enter())
        throw std::logic_error("a new player cannot sign in");
    Tamper(*device->world, "", [this](HttpReply& reply) { lie ? lie(reply) : void(); });
}
