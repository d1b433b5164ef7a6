/*
 * Plays the client at high speed, cuts off the game or the server at random moments, and compares
 * the books before and after. A Spender makes only deals that leave Balance unchanged, so a
 * difference after a restart means that something was lost or given twice. The first test injects
 * faults into services within the test; the second kills a real server process while two players
 * talk to it over HTTP. Both use fixed random seeds.
 */
#include "game/data/tables/table_manager.h"
#include "tests/support/device.h"

#include <csignal>
#include <sys/prctl.h>
#include <sys/wait.h>

using namespace game;
using backend::Fault;

namespace {

// All in diamonds.
constexpr int Wage = 400;
// A price must equal what the deals charge or pay for one piece, or Balance would move without any
// loss. Training, for example, takes 50 diamonds and adds a level that counts 50.
constexpr double PriceOfLinkStone = 0.5;
constexpr int PriceOfWeapon = 37;
constexpr int PriceOfOrora = 100;
constexpr int PriceOfLevel = 50;

constexpr const char* LinkStones = "104";
constexpr int MostTradesAtOnce = 2;

/// All that the player has, mail included, less the wages, which the magic stones count. No deal changes it.
double Balance(PlayerData player)
{
    // The player is a copy, so opening the mail here adds its goods to the sum without claiming
    // anything.
    for (const DBData::Post& mail : player.postList)
        GameUtil::ReceiveGoodsItems(player, RealTables(), mail.item);
    double worth =
        player.goods.diamond + PriceOfLinkStone * player.goods.linkCoin + PriceOfLevel * player.statusList[0].level;
    for (const DBData::Gear& weapon : player.weaponList)
        worth += PriceOfWeapon * weapon.count;
    for (const DBData::Gear& orora : player.ororaList)
        worth += PriceOfOrora * orora.count;
    // Work adds 400 to both diamonds and magic stones, so the difference stays the same whether or
    // not that save arrived.
    return worth - player.goods.majang;
}

/// Plays the real client far faster than anyone could, and remembers what the server has acknowledged.
class Spender {
public:
    Spender(Device::Connect connect, std::string userId, Pace pace) : device(connect, userId)
    {
        // The pace is set before the first start, whose state gives the balance that later
        // restarts are held to.
        device.pace = pace;
        balance = Balance(device.AfterRestart());
    }

    void PlayFrame(Random& random, double realSeconds)
    {
        // Once the world has ended, frames do nothing until CrashAndCheckTheBooks starts it again.
        if (device.world->HowItEnded())
            return;
        device.world->Step(ToTicks(realSeconds));
        // The upper bound is exclusive. Two draws in ten work for wages, and 8 and 9 only let time
        // pass.
        switch (random.Range(0, 10)) {
        case 0:
        case 1: return Work();
        case 2: return Train();
        case 3: return SellWeapons();
        case 4: return Begin(device.Api().GetGacha("weapon", 10));
        case 5: return Begin(device.Api().GetGacha("orora", 10));
        case 6: return Begin(device.Api().SavePurchasing(LinkStones, SettleLinkStones));
        case 7: return ClaimMail();
        }
    }

    void CrashAndCheckTheBooks()
    {
        const PlayerData& player = device.AfterRestart();
        // Trades cut off by the restart never reach their decrement. Without this reset the count
        // could stay at its limit and no further trade would begin.
        tradesOut = 0;
        // More than the acknowledged wages is fine, because a save can reach the server while its
        // reply is lost. Less means that an acknowledged save is gone.
        EXPECT_GE(player.goods.majang, acknowledgedWages);
        // The new balance replaces the old one even when they differ, so one loss is reported for
        // one life and not again for those that follow.
        EXPECT_EQ(Balance(player), std::exchange(balance, Balance(player)));
        for (const DBData::Post& mail : player.postList)
            if (mail.title == "받지 못한 아이템")
                mailedKinds.insert(mail.item.front().type);
    }

    int64_t acknowledgedWages = 0;
    std::set<std::string> mailedKinds;

private:
    void Work()
    {
        device.Player().goods.diamond += Wage;
        // The total is captured as it is at this save, so the acknowledgement vouches for this
        // amount and not for wages earned while it was under way.
        const int64_t wages = device.Player().goods.majang += Wage;
        device.Saves().Send({.money = true}, [this, wages](auto&) { acknowledgedWages = wages; });
    }

    void Train()
    {
        device.Player().goods.diamond -= PriceOfLevel;
        ++device.Player().statusList[0].level;
        // Level and diamonds belong to one save. If they were kept apart, a crash between them
        // would shift the balance by 50.
        device.Saves().Add({{Upload::Status}, true});
    }

    void SellWeapons()
    {
        for (DBData::Gear& weapon : device.Player().weaponList)
            device.Player().goods.diamond += PriceOfWeapon * std::exchange(weapon.count, 0);
        device.Saves().Add({{Upload::Weapon}, true});
    }

    void ClaimMail()
    {
        if (!device.Player().postList.empty())
            Begin(device.Api().ClaimPost(device.Player().postList.ToVector()));
    }

    // Takes 1000 * 0.5 = 500 diamonds for the stones, so the payment has to bring goods worth as
    // much. The payment's index travels in the same save as the money.
    static void SettleLinkStones(const DBData::PaymentInfo& payment)
    {
        DataManager::Instance()->goods.diamond -= 1000 * PriceOfLinkStone;
        GameUtil::ReceiveGoodsItems(*DataManager::Instance(), *TableManager::Instance(), payment.item);
        PendingSaves::Instance()->Send({.money = true, .payIdx = payment.gpaIdx});
    }

    template <class T>
    void Begin(Task<T> trade)
    {
        // The routine outlives this call, so the lambda captures nothing: captures would die with
        // the lambda object, while parameters are kept in the coroutine's own frame. The pointer
        // requires that the Spender stays where it is.
        const auto run = [](Task<T> trade, int* out) -> Routine {
            ++*out;
            co_await trade;
            --*out;
        };
        if (tradesOut < MostTradesAtOnce)
            StartRoutine(run(std::move(trade), &tradesOut));
    }

    Device device;
    double balance = 0;
    int tradesOut = 0;
};

/// `gateward --serve` as a process of its own.
class ServerProcess {
public:
    ServerProcess() { Start(); }
    ~ServerProcess() { Kill(); }

    /// On the port that it had before.
    void Start()
    {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("gateward");
        // Port 0 lets the system pick a free one at the first start. Later starts reuse what
        // follows the last colon of the address, so clients can go on using it.
        const std::string port = address.empty() ? "0" : address.substr(address.rfind(':') + 1);
        // The folder belongs to this object and not to one run, so what the server stores beneath
        // HOME is there again after a kill.
        const std::string home = "HOME=" + folder.path.string();
        const char* const environment[] = {home.c_str(), nullptr};
        int output[2];
        if (pipe(output) != 0 || (process = fork()) < 0)
            throw std::runtime_error("no process can be started");
        if (process == 0) {
            // The kernel kills the server when its parent dies, so an aborted test leaves none
            // running.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(output[1], STDOUT_FILENO);
            // execle returns only if it fails. _exit then ends the child without running the exit
            // handlers inherited from the test.
            _exit(execle(program.c_str(), "gateward", "--serve", port.c_str(), nullptr, environment));
        }
        // With this end left open, the loop below would never see the end of the output if the
        // server died before its first line.
        close(output[1]);
        std::string greeting;
        for (char letter; read(output[0], &letter, 1) == 1 && letter != '\n';)
            greeting += letter;
        close(output[0]);
        // Reading that line also waits until the server has announced itself. If it holds no
        // address, find gives npos and substr throws.
        address = greeting.substr(greeting.find("http://"));
    }

    void Kill()
    {
        // The check matters because kill with 0 would signal the test's whole process group.
        // Setting it back to 0 lets the destructor follow an earlier Kill, and waitpid returns
        // only when the process is gone.
        if (process > 0 && kill(process, SIGKILL) == 0)
            waitpid(std::exchange(process, 0), nullptr, 0);
    }

    std::string address;

private:
    TemporaryFolder folder;
    pid_t process = 0;
};

} // namespace

TEST(KillingTheGame, OnABadLineLosesNothingAcknowledgedAndMailsWhatWasPaidFor)
{
    constexpr int Lives = 24;
    constexpr Fault::Kind Mishaps[] = {Fault::Delay, Fault::Fail, Fault::LoseReply, Fault::Refuse};
    constexpr const char* Paths[] = {"", "item_proc", "draw_proc", "pay_proc"};
    TestServices server;
    Spender spender([&](World& world) { server.Connect(world); }, "guest", Pace::Instant);
    Random random(1);

    for (int life = 0; life < Lives; ++life) {
        SCOPED_TRACE(life);
        for (int frames = random.Range(10, 80); frames > 0; --frames) {
            // About one frame in twelve brings a mishap. Its kind changes with the life, so each
            // of the four kinds gets 6 of the 24 lives.
            if (random.Range(0, 12) == 0)
                server.services.Inject({Mishaps[life % 4], Paths[random.Range(0, 4)], random.Range(1, 5), 1.5});
            spender.PlayFrame(random, 1);
        }
        // Faults are cleared first, so the restart reads the server's books undisturbed.
        server.services.ClearFaults();
        spender.CrashAndCheckTheBooks();
    }
    EXPECT_GT(spender.acknowledgedWages, 0);
    // Makes sure that the lives really led to goods sent by mail, both drawn equipment and bought
    // link coins. Otherwise the checks above could pass without that path.
    EXPECT_THAT(spender.mailedKinds, testing::UnorderedElementsAre("equip", "link_coin"));
}

TEST(KillingTheServer, WhileTwoPlayOverHttpLeavesBothTheirBooks)
{
    constexpr int Kills = 4;
    ServerProcess server;
    const auto connect = [&](World& world) {
        world.platform.network = MakeRealNetwork();
        world.platform.serviceAddress = server.address;
    };
    Spender spenders[] = {{connect, "first", Pace::WallClock}, {connect, "second", Pace::WallClock}};
    Random random(2);
    const auto play = [&](int frames, double realSeconds) {
        // Real sockets need real time, hence the pause of 2 ms, which matches the 0.002 seconds
        // that most calls give a frame.
        for (; frames > 0; --frames, std::this_thread::sleep_for(std::chrono::milliseconds(2)))
            for (Spender& spender : spenders)
                spender.PlayFrame(random, realSeconds);
    };

    for (int kill = 0; kill < Kills; ++kill) {
        SCOPED_TRACE(kill);
        const int64_t before = spenders[kill % 2].acknowledgedWages;
        // Waits for a fresh acknowledgement to one player, taking turns, so each kill has
        // something new to lose. With 2 ms a frame, 10,000 tries are at least 20 seconds.
        for (int patience = 0; spenders[kill % 2].acknowledgedWages == before; ++patience) {
            ASSERT_LT(patience, 10'000) << "no save gets through";
            play(1, 0.002);
        }
        play(random.Range(20, 100), 0.002);
        server.Kill();
        // Up to nine frames run without a server, each a whole second of game time, so that
        // requests fail and are retried before it returns.
        play(random.Range(0, 10), 1);
        server.Start();
        play(random.Range(0, 100), 0.1);
        for (Spender& spender : spenders)
            spender.CrashAndCheckTheBooks();
    }
}
