#pragma once

#include <string_view>

/// The paths of the game server. All take posts; `IsSignedPath` tells which want a signature.
namespace game::Endpoint {

constexpr std::string_view Login = "/game/api/login.php";
constexpr std::string_view GameInfo = "/game/api/game_info.php";
constexpr std::string_view TimeInfo = "/game/api/time_info.php";
constexpr std::string_view UserInfo = "/game/api/user_info.php";
constexpr std::string_view ItemProc = "/game/api/item_proc_v2.php";
constexpr std::string_view UserProc = "/game/api/user_proc.php";
constexpr std::string_view UserLeave = "/game/api/user_leave_proc.php";
constexpr std::string_view DiamondInfo = "/game/api/user_diamond_info.php";
constexpr std::string_view Pay = "/game/api/pay_proc.php";
constexpr std::string_view Shop = "/game/api/shop_list_ios_v2.php";
constexpr std::string_view EventShop = "/game/api/shop_list_ios_event.php";
constexpr std::string_view HonorShop = "/game/api/shop_list_ios_honor.php";
constexpr std::string_view PackageShop = "/game/api/shop_list_ios_v3.php";
constexpr std::string_view Draw = "/game/api/draw_proc.php";
constexpr std::string_view DrawOrora = "/game/api/draw_proc_orora.php";
constexpr std::string_view Roulette = "/game/api/roulette_proc.php";
constexpr std::string_view Coupon = "/game/api/coupon_proc.php";
constexpr std::string_view PostList = "/game/api/post_list.php";
constexpr std::string_view NoticeList = "/game/api/notice_list.php";
constexpr std::string_view ChatChannel = "/game/api/chatting_proc.php";
constexpr std::string_view ChatList = "/game/api/chatting_list.php";
constexpr std::string_view RaidItem = "/game/api/raiditem_proc.php";
constexpr std::string_view Rank = "/game/api/rank.php";
constexpr std::string_view RankTier = "/game/api/rank_tier.php";

} // namespace game::Endpoint
