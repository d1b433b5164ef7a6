#pragma once

#include "gallery/gallery.h"
#include "game/server/network_manager.h"

// What the console of the game's server does beyond a single call. Whatever cannot be done throws an exception that
// says why.

namespace gallery {

using game::Reply;

inline game::NetworkBehaviour& Api()
{
    return game::NetworkManager::API();
}

void Expect(bool holds, const std::string& otherwise);
[[noreturn]] void Fail(const game::NetworkError& error);

template <class T>
const T& Expected(const Reply<T>& reply)
{
    if (!reply)
        Fail(reply.Error());
    return *reply;
}

/// As this device's guest; on a phone with a Google account, as only such a one can be deleted there.
Task<Reply<>> Login();
/// Signs in if need be, and loads the records without which a save or trade would wipe the server's.
Task<> Enter();

Task<Reply<>> SaveOfflineReward();
Task<Reply<game::DBData::PaymentInfo>> Buy(std::string idx);
/// "weapon 30"
Task<Reply<game::DBData::GachaInfo>> DrawGear(std::string draw);
Task<Reply<game::DBData::GachaInfo>> OpenBonusBox();
Task<Reply<game::DBData::VendingMachineInfo>> PullSlotMachine(int count);
/// All of them, but for what this version of the game cannot grant: the server forgets a mail that is claimed.
Task<Reply<game::GoodsReceipt>> ClaimMails();
/// Only draws: the cards are given to nobody, and cost nothing.
Task<Reply<game::DBData::RaidItem>> DrawRaidCards();
/// The latest lines of a chat channel that the player is in, as text, the newest first.
Task<std::string> GetMessage(std::string channelId);
/// The same for a player who is signed in and whose `game::ChatProject` is filled in.
Task<std::string> ReadChat(std::string channelId, int limit);

} // namespace gallery
