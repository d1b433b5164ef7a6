/*
 * Lists and empties a player's mailbox, and turns coupons into mail. The handlers change only the
 * `Player` in memory, which is stored after they return, so a refusal halfway through undoes what
 * was done before it.
 */
#include "backend/api/mail.h"

#include "game/data/wire/player_replies.h"

namespace backend {
namespace {

/// The client knows no such code, and so shows the message in a box.
constexpr const char* CouponRefused = "600";

std::string InCapitals(std::string_view code)
{
    // The letters are taken as unsigned char because `toupper` is undefined for negative values.
    std::string capitals(code);
    std::ranges::transform(capitals, capitals.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return capitals;
}

} // namespace

void ListMail(Call& call)
{
    call.Say(DBData::PostInfo{.data = call.player.mail, .serverTime = call.NowText()});
}

GoodsList ClaimMail(Player& player, const std::vector<std::string_view>& ids)
{
    GoodsList goods;
    for (const std::string_view id : ids) {
        // An id given twice is refused, since its first turn has erased the mail. The goods are
        // copied before that, as erasing invalidates `post`.
        const auto post = std::ranges::find(player.mail, id, &DBData::Post::idx);
        if (post == player.mail.end())
            throw Refusal::Ordinary("이미 받았거나 기간이 지난 우편입니다.");
        goods.insert(goods.end(), post->item.begin(), post->item.end());
        player.mail.erase(post);
    }
    return goods;
}

void RedeemCoupon(Call& call)
{
    const std::string code = InCapitals(GameUtil::Trim(call.Deciphered("code")));
    const auto& coupons = call.data.Gifts().coupons;
    const auto coupon = std::ranges::find(coupons, code, [](const auto& entry) { return InCapitals(entry.first); });
    if (coupon == coupons.end())
        throw Refusal{CouponRefused, "존재하지 않는 쿠폰입니다."};
    if (std::ranges::count(call.player.usedCoupons, code) > 0)
        throw Refusal{CouponRefused, "이미 사용한 쿠폰입니다."};
    // Noted in capitals, just as it is looked up above, so that another spelling of the same code
    // does not count as new.
    call.player.usedCoupons.push_back(code);
    call.player.Send(coupon->second, call.now);
}

} // namespace backend
