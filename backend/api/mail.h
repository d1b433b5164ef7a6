#pragma once

#include "backend/api/call.h"

/// The mailbox, and the coupons that fill it.
namespace backend {

void ListMail(Call& call);
/// All of them or, if one is gone, none. Gives what was in them.
GoodsList ClaimMail(Player& player, const std::vector<std::string_view>& ids);
void RedeemCoupon(Call& call);

} // namespace backend
