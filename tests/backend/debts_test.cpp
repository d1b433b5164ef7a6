/*
 * Checks what the server owes a player whose uploads are late, repeated or lost: goods come by
 * mail until an upload settles them, and a price is taken once. The last test runs a random player
 * in a child process, kills it at random moments and reopens the same data folder. It then
 * compares the books with a figure that the child left in shared memory.
 */
#include "engine/app/random.h"
#include "tests/backend/server_test.h"

#include <csignal>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>

namespace {

using Debts = ServerTest;

TEST_F(Debts, WhatWasNeverUploadedComesByMailUntilItIs)
{
    Buy("keys");
    client.LogIn();
    EXPECT_EQ(MailedGoods(), "dun_key 5");

    // Takes the letter without uploading the keys that were in it, so the next login must bring
    // them again.
    client.Save({client.Secret("postidx", Mail().at(0).idx)});
    client.LogIn();
    EXPECT_EQ(MailedGoods(), "dun_key 5");

    client.Save({client.Secret("postidx", Mail().at(0).idx)});
    client.Save({client.Money({.diamond = 900, .key = 5})});
    client.LogIn();
    EXPECT_EQ(MailedGoods(), "");
}

TEST_F(Debts, ASaveThatWasAlreadyUnderWayNeitherSettlesNorRefunds)
{
    client.Post("draw_proc", Draw(10));
    // This purse still shows the 1000 diamonds from before the draw. The server keeps its gold but
    // takes off the price, 1000 - 370 = 630, and goes on owing the weapons, which the empty list
    // lacks.
    client.Save({client.Money({.gold = 5, .diamond = 1000}), client.List<Weapon>("weapon", {})});

    client.LogIn();
    EXPECT_EQ(ToJson(Money()), ToJson(Goods{.gold = 5, .diamond = 630}));
    EXPECT_THAT(MailedGoods(), testing::StartsWith("equip w_item"));
}

TEST_F(Debts, APurseThatHasPaidDoesNotPayAgain)
{
    client.Post("draw_proc", Draw(10));
    // 635 is the 630 left after the draw and 5 earned since. Charging again would leave 265.
    client.Save({client.Money({.diamond = 635})});
    EXPECT_EQ(Money().diamond, 635);
}

TEST_F(Debts, GoodsThatWereUsedUpBeforeTheirUploadAreNotSentAgain)
{
    const std::string named = Buy("keys").gpaIdx;
    // The keys are gone already, so the upload shows none, but it names the receipt. The second
    // purchase is not named: there two uploads of a purse that has paid, 900 - 100 = 800, settle
    // it.
    client.Save({client.Money({.diamond = 900}), {"payidx", named}});
    Buy("keys");
    for (int upload = 0; upload < 2; ++upload)
        client.Save({client.Money({.diamond = 800})});

    client.LogIn();
    EXPECT_EQ(std::tuple(MailedGoods(), Money().diamond), std::tuple("", 800));
}

/// Earns, buys, draws and claims at random, over a line that loses replies. For each diamond it earns it also takes a
/// gold coin, so that its books can be checked from any save.
class Spender {
public:
    // The prices follow from the shop: ten weapons for 370 and five keys for 100. A wage of 400
    // covers the dearest choice in one Act, so no purchase fails for lack of diamonds.
    static constexpr int Wage = 400, PriceOfWeapon = 37, PriceOfKey = 20;

    Spender(backend::Services& services, uint64_t seed) : client(services), random(seed)
    {
        // A repeated send stands for a lost reply: the server handles the request each time, but
        // only the last answer is seen. The lambda keeps `this`, so a Spender must stay where it
        // was built.
        client.transport = [this, send = client.transport](const backend::Request& request) {
            while (random.Range(0, 4) == 0)
                send(request);
            return send(request);
        };
        client.LogIn();
        const UserInfo player = client.Load();
        money = *player.money;
        weapons = player.weapon;
        mail = player.postList;
    }

    /// All that it has, in diamonds.
    double Worth() const
    {
        double worth = money.diamond + PriceOfKey * money.key;
        for (const Weapon& weapon : weapons)
            worth += PriceOfWeapon * weapon.count;
        for (const Post& post : mail)
            for (const GoodsItem& line : post.item)
                worth += stoi(line.count) * (line.type == "equip" ? PriceOfWeapon : PriceOfKey);
        return worth;
    }

    void Act(double& acknowledgedGold)
    {
        money.gold += Wage;
        money.diamond += Wage;
        client.Save(Everything());
        // Set only once Save has returned, so the figure never runs ahead of what the server has
        // confirmed.
        acknowledgedGold = money.gold;

        // A snapshot from before the deal. Sent after it, it plays an upload that was already
        // under way, with the old diamonds and without the new goods.
        const Form late = Everything();
        Form upload;
        if (!mail.empty()) {
            client.Save({client.Secret("postidx", mail.back().idx)});
            Take(mail.back().item);
            mail.pop_back();
        } else if (random.Range(0, 2) == 0) {
            const auto receipt = client.Post<PaymentInfo>("pay_proc", Purchase("keys"));
            money.diamond -= 5 * PriceOfKey;
            Take(receipt.item);
            upload = {{"payidx", receipt.gpaIdx}};
        } else {
            const auto drawn = client.Post<GachaInfo>("draw_proc", Draw(10));
            money.diamond = drawn.dia;
            for (const std::string& code : drawn.items)
                Credit(weapons, code);
        }
        if (random.Range(0, 2) == 0)
            client.Save(late);
        std::ranges::copy(Everything(), std::back_inserter(upload));
        client.Save(upload);
    }

    Goods money;
    std::vector<Post> mail;

private:
    Form Everything() const { return {client.Money(money), client.List("weapon", weapons)}; }

    void Take(const std::vector<GoodsItem>& goods)
    {
        for (const GoodsItem& line : goods) {
            if (line.type == "equip")
                Credit(weapons, line.code, stoi(line.count));
            else
                money.key += stoi(line.count);
        }
    }

    WireClient client;
    Random random;
    std::vector<Weapon> weapons;
};

TEST(Killing, LosesNothingThatWasAcknowledgedAndTheBooksBalance)
{
    constexpr int Kills = 30;
    const TemporaryFolder folder;
    backend::ServiceOptions options = SmallServer();
    options.dataFolder = folder.path;
    // The mapping is shared across fork and outlives the child, so the parent can read the last
    // confirmed gold after the kill. It starts at zero.
    auto& acknowledged =
        *static_cast<double*>(mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const ScopeGuard unmap([&] { munmap(&acknowledged, sizeof(double)); });
    Random random(1);

    for (int kill = 0; kill < Kills; ++kill) {
        const double before = acknowledged;
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            // If anything throws, the child ends here instead of unwinding into the parent's test
            // run.
            const ScopeGuard neverReturn([] { _exit(1); });
            backend::Services services(options);
            for (Spender spender(services, kill);;)
                spender.Act(acknowledged);
        }
        // Waits until this child has had a save confirmed, so that the kill strikes a player at
        // work and not a server still starting.
        while (std::atomic_ref(acknowledged).load() == before) {
            ASSERT_EQ(waitpid(child, nullptr, WNOHANG), 0) << "it died by itself";
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        std::this_thread::sleep_for(std::chrono::microseconds(random.Range(0, 60'000)));
        ::kill(child, SIGKILL);
        // Reaping the child makes sure that it is gone before the parent opens the same folder.
        waitpid(child, nullptr, 0);

        backend::Services services(options);
        const Spender survivor(services, kill);
        // The kill may fall between the save and the note of it, so the stored gold may be higher
        // but not lower.
        ASSERT_GE(survivor.money.gold, acknowledged) << "after kill " << kill;
        // A player starts with 1000 diamonds, and each wage adds as much gold as diamonds. Goods
        // charged but lost, or delivered twice, would upset the sum.
        ASSERT_EQ(survivor.Worth(), 1000 + survivor.money.gold) << "after kill " << kill;
    }
}

} // namespace
