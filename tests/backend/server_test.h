/*
 * Provides the ground on which the backend tests stand: a server with a small, fixed set of gifts,
 * rankers and products, and a guest who is signed in to it. A test acts through the client's
 * requests, moves the clock with SetTime, and reads the outcome back from the server through
 * Money, Mail or MailedGoods. The free functions build the forms for purchases and draws. Since
 * the tests spell out prices, places and rewards, a change to the data here changes what they must
 * expect.
 */
#pragma once

#include "engine/record/json.h"
#include "game/data/wire/replies.h"
#include "tests/support/test_services.h"
#include "tests/support/wire_client.h"

using namespace game;
using namespace game::DBData;
using backend::Fault;

/// A small shop, no presents but a coupon, and three made-up players.
inline backend::ServiceOptions SmallServer()
{
    // With the guest there are four in each ranking, so the stage bands end at places 1, 2 and 4,
    // and the defense bands at 2 and 4. Some products are odd on purpose: "typo" has a grant that
    // doesn't exist, "gift" a currency that doesn't exist, and "bonus" a price below zero.
    return {.replacedFiles = {
                {"Gifts.json", R"({"startMoney": {"diamond": 1000},
        "coupons": {"Hello": {"title": "Hello", "item": [["dia", "", "50"]], "days": 2}}})"},
                {"Rankings.json", R"({"rankers": [["Ace", 300, 30, 30], ["Bee", 200, 20, 20], ["Cat", 100, 10, 10]],
        "stageBands": [[25, 900], [50, 500], [100, 100]], "defenseBands": [[50, 70], [100, 7]]})"},
                {"Shop.json", R"({"products": [
        {"cat": "game", "idx": "keys", "price": "100", "paytype": "diamond", "buystatus": "true", "item": [["dun_key", "", "5"]]},
        {"cat": "game", "idx": "buff", "price": "10", "paytype": "diamond", "buystatus": "true", "grant": "goldbuff",
         "days": 1, "mileage": 3, "item": [["gold", "", "9"]]},
        {"cat": "game", "idx": "ad", "price": "10", "paytype": "diamond", "buystatus": "true", "grant": "ad"},
        {"cat": "game", "idx": "pass", "price": "10", "paytype": "diamond", "buystatus": "true", "grant": "season",
         "untype": "un", "uncnt": "1"},
        {"cat": "game", "idx": "nick", "price": "10", "paytype": "diamond", "buystatus": "true", "grant": "nick"},
        {"cat": "game", "idx": "typo", "price": "10", "paytype": "diamond", "buystatus": "true", "grant": "goldbuf"},
        {"cat": "game", "idx": "soon", "price": "1", "paytype": "diamond", "buystatus": "ready"},
        {"cat": "game", "idx": "pair", "price": "0", "paytype": "gold", "buystatus": "true", "untype": "day", "uncnt": "2"},
        {"cat": "game", "idx": "gift", "price": "0", "paytype": "shells", "buystatus": "true", "item": [["dun_key", "", "5"]]},
        {"cat": "game", "idx": "bonus", "price": "-5", "paytype": "diamond", "buystatus": "true", "item": [["dun_key", "", "5"]]},
        {"cat": "money", "idx": "cash", "price": "1", "paytype": "money", "buystatus": "true"},
        {"cat": "money", "idx": "twice", "price": "0", "paytype": "diamond", "buystatus": "true",
         "option": ["dia_first_2x"], "item": [["dia", "", "5"]]},
        {"cat": "etc", "idx": "day", "price": "0", "paytype": "gold", "buystatus": "true", "untype": "day", "uncnt": "1"},
        {"cat": "etc", "idx": "week", "price": "0", "paytype": "gold", "buystatus": "true", "untype": "week", "uncnt": "1"},
        {"cat": "etc", "idx": "month", "price": "0", "paytype": "gold", "buystatus": "true", "untype": "month", "uncnt": "1"},
        {"cat": "package", "idx": "box", "price": "200", "paytype": "diamond", "buystatus": "true", "grant": "post",
         "untype": "un", "uncnt": "1", "item": [["equip", "w_item9", "1"]]}]})"}}};
}

inline Form Purchase(std::string product)
{
    return {{"type", "buy"}, {"idx", product}, {"site", "ingame"}, {"receipt", ""}};
}

inline Form Draw(int count, std::string kind = "weapon")
{
    // Only "orora" has a draw type of its own; other kinds share "rand" and differ in "cat".
    return {{"count", std::to_string(count)}, {"type", kind == "orora" ? "rand_orora" : "rand"}, {"cat", kind}};
}

// Adds to the row that has this code, or appends one, so crediting a code twice gives one row with
// the sum and not two rows.
inline void Credit(std::vector<Weapon>& weapons, const std::string& code, int count = 1)
{
    const auto held = std::ranges::find(weapons, code, &Weapon::code);
    Weapon& weapon = held != weapons.end() ? *held : weapons.emplace_back();
    weapon.code = code;
    weapon.count += count;
}

/// A signed-in guest, on Monday 2026-01-05 at noon.
struct ServerTest : testing::Test, TestServices {
    // The base sets up the services first and the client is made from them next, so the login can
    // already reach them here.
    ServerTest() : TestServices(SmallServer()) { client.LogIn(); }

    // A text that is no time throws at value(), which fails the test instead of leaving the clock
    // where it was.
    void SetTime(const char* text) { services.SetTime(backend::ParseTime(text).value()); }

    void Become(std::string_view playerFile)
    {
        // The import comes first, so that the login which follows can open the imported player.
        services.ImportPlayer(playerFile, "the test's player");
        client.LogIn();
    }

    // Asks the server for what it has stored, so goods that are left to the client to credit don't
    // show until they are saved.
    Goods Money() { return client.Post<GoodsInfo>("user_info", {{"read", "money"}}).money.value(); }
    std::vector<Post> Mail() { return client.Post<PostInfo>("post_list", {{"cat", ""}}).data; }
    // Makes a new request on each call, so two calls are two purchases. To repeat one purchase,
    // make the request once and send it twice.
    PaymentInfo Buy(std::string product) { return client.Post<PaymentInfo>("pay_proc", Purchase(product)); }

    // Acts for the fixture's guest unless another client is given.
    BaseData Update(std::string type, FormValue field, WireClient* who = nullptr)
    {
        return (who ? *who : client).Post("user_proc", {{"type", type}, field});
    }

    /// The goods of all mails, as in "dia 50, equip w_item9 1".
    std::string MailedGoods()
    {
        std::string text;
        // Keeps the order in which the server lists the mails, so expected texts depend on it. A
        // line without a code leaves out its space too: "dia 50", not "dia  50". An empty mailbox
        // gives an empty text.
        for (const Post& post : Mail())
            for (const GoodsItem& line : post.item)
                text += fmt::format("{}{}{}{} {}", text.empty() ? "" : ", ", line.type, line.code.empty() ? "" : " ",
                                    line.code, line.count);
        return text;
    }

    // Refers to the services of the base, which are made before it and destroyed after it.
    WireClient client{services};
};
