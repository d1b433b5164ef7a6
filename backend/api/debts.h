#pragma once

#include "backend/api/player.h"

/// The client credits what it has bought, drawn or found in the mail by itself, and then uploads its lists. If it dies
/// in between, the goods would be lost; so they are a debt until an upload holds them, and what is still owed at the
/// next sign-in comes by mail.
///
/// Not every upload that comes later holds them: one may have been on its way already. A debt is settled by an upload
/// that names it, or in which the amounts have grown by enough; or else by the second upload of the list, as a client
/// has only one under way at a time.
namespace backend {

/// The key of the upload that holds such goods; empty for those that the client cannot credit.
std::string_view ListOf(const DBData::GoodsItem& line);

/// Takes the price, which must be there, and notes the goods as owed. Gives the debt's id.
std::string Owe(Player& player, const GoodsList& goods, std::string_view priceType = {}, double price = 0);

/// The client says that this upload holds the debt's goods.
void SettleNamed(Player& player, std::string_view id);

/// Whether any goods that belong in this list are owed.
bool IsOwed(const Player& player, std::string_view list);
/// `gains` tells by how much the amount of each item has grown with the upload.
void SettleList(Player& player, std::string_view list, std::map<std::string, double> gains);

/// Replaces the purse with an uploaded one. If that still holds the price of an open debt, it is taken again.
void AcceptPurse(Player& player, const DBData::Goods& uploaded);

void MailDebts(Player& player, ServerTime now);

} // namespace backend
