// The supply raid: every hit on the rolling cart pays magic stones, from the first until the time is over.

#include "engine/scene/template.h"
#include "game/battle/fighter.h"
#include "game/battle/map_binding.h"
#include "game/core/amount_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/dungeons/dungeon_counter.h"
#include "game/dungeons/key_popups.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/mine_cart.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"

namespace game {
namespace {

constexpr double RetryDelay = 1.2;
/// The cart rolls so much longer than the run's time.
constexpr double RollingOutSeconds = 5;

const TableData::CommonData& Config()
{
    return TableManager::Instance()->commonData;
}

const DBData::Dungeon& Record()
{
    return DungeonRecord(*DataManager::Instance(), SupplyRecord);
}

int64_t BestStage()
{
    return DataManager::Instance()->account.maxStage;
}

/// What the player is told that a hit is worth.
float StonesPerHit(int64_t stage)
{
    // A stage without a row is worth 0, so the texts show zero instead of failing.
    const TableData::Supply* row = TableManager::Instance()->supplyData.GetSupply(stage);
    return row ? row->count : 0;
}

bool HasRunsLeft()
{
    return Record().maxStage <= Config().GetLastSupplyStage();
}

void Pay(int64_t hits)
{
    // PaySupply changes the player first, and what it returns is then saved.
    SaveKeyPayment(DungeonType::Supply, PaySupply(*DataManager::Instance(), *TableManager::Instance(), hits));
}

class UIPopup_SupplyClear : public KeyResultPopup {
public:
    void SetData(int64_t hits)
    {
        Announce();
        const int64_t stones = SupplyStones(*DataManager::Instance(), *TableManager::Instance(), hits);
        hitCountTxt->SetText(Tr("{0}회", GameUtil::GetCommaFormat(hits)));
        // The configured time is shown, not a measured one: a run ends when its clock does, and a
        // sweep has no clock.
        playTimeTxt->SetText(PlayTimeText(Config().GetSupplyTime()));
        rewardCountTxt->SetText(Tr("{0}개", GameUtil::GetCommaFormat(stones)));
    }

    VIEWS(BaseViews<KeyResultPopup>(this), hitCountTxt, playTimeTxt, rewardCountTxt)

private:
    bool MayRetry() override { return KeyResultPopup::MayRetry() && HasRunsLeft(); }

    View<Label> hitCountTxt;
    View<Label> playTimeTxt;
    View<Label> rewardCountTxt;
};

class UIPopup_Supply : public KeyEntryPopup {
public:
    VIEWS(BaseViews<KeyEntryPopup>(this), currentHitToRewardCount)

private:
    // The record's value is cut to whole hits. It is both what the entry popup shows and what a
    // sweep pays.
    static int64_t BestHits() { return static_cast<int64_t>(Record().value1); }

    void Refresh() override
    {
        const int64_t limit = Config().GetLastSupplyStage();
        ShowBestRun(Record(), Tr("타격 : {0}회", BestHits()), Tr("획득 마정석 : {0}개", BestHits() * BestStage()));
        // The stage is held at the last supply stage, so the lookup does not go past it: with a
        // limit of 500 and a best stage of 620, row 500 is read.
        currentHitToRewardCount->SetText(Tr("타격 1회당 마정석 {0}개", StonesPerHit(std::min(limit, BestStage()))));
        SetEnterable(limit > BestStage());
    }

    bool MayEnter() override { return KeyEntryPopup::MayEnter() && HasRunsLeft(); }

    // The number asked for is ignored: one sweep pays the best hits once, and it sets no record.
    // Nothing is awaited, so it is done as soon as it starts.
    Task<bool> Sweep(int) override
    {
        Pay(BestHits());
        ShowPopup<UIPopup_SupplyClear>(Spec().result, BestHits());
        co_return true;
    }

    View<Label> currentHitToRewardCount;
};

// Run only readies the field. The first hit that counts starts both the cart and the clock, and
// EndSupply settles when the time is over. The cart may be missing, in which case no hit comes and
// the clock does not start.
class SupplyArena : public DungeonArena {
    void OnCreated() override
    {
        DungeonArena::OnCreated();
        rules.stepsWhileHunting = true;
    }

    Character* Boss() const override { return cart.Get(); }

    void Prepare(MapBinding& map) override
    {
        cartStart = map.firstSpawnPos->WorldPosition();
        cartEnd = map.secondsSpawnPos->WorldPosition();
        heroStart = map.thirdSpawnPos->WorldPosition();
        cart = Instantiate("MineCart").Get<MineCart>();
        if (cart)
            cart->onHit.Listen(*this, [this] { CountHit(); });
    }

    Task<> Run(bool isRetry) override
    {
        hits = 0;
        // Off until the end of Run, so that a hit which lands while the cart is put back neither
        // counts nor starts the new clock.
        isCounting = false;
        if (cart)
            cart->Rewind(cartStart);
        if (Fighter* hero = Fighter::Local()) {
            hero->StandAt(heroStart);
            // The sign gives the side: a cart at 6 and a hero at 2 make +4, so he faces right.
            hero->figure->FaceAlong(cartStart.x - heroStart.x);
        }
        Hud<BossBar>().Open({.name = Tr("보급로의 습격"),
                             .portrait = {"AtlasUI", "ico_post_magic_stone"},
                             .mirrorsPortrait = false,
                             .showsHp = false});
        ShowStones();

        // Only a further run waits, with the hero held so that he cannot strike too early.
        if (isRetry) {
            HoldHero(true);
            co_await Seconds(RetryDelay);
            HoldHero(false);
        }
        isCounting = true;
    }

    void CountHit()
    {
        if (!isCounting || !IsRunning())
            return;
        // The cart needs no test here, as this is called only from its own event.
        if (++hits == 1) {
            // With 60 seconds on the clock the cart takes 65 to reach its end, so it is still
            // rolling when the time is up.
            cart->MoveStart(cartEnd.x, Config().GetSupplyTime() + RollingOutSeconds);
            StartClock({Config().GetSupplyTime(), true}, [this] { EndSupply(); });
        }
        ShowStones();
    }

    void ShowStones() const
    {
        // The sum is rounded, not each hit: three hits at 1.5 make 4.5, shown as 5, where rounding
        // each would give 6.
        const int64_t stones = std::llround(StonesPerHit(BestStage()) * hits);
        Hud<DungeonCounter>().SetDungeonHUDText(Tr("마정석 획득 : {0}개", stones));
    }

    void EndSupply()
    {
        // Stops a second settlement if the run has already ended.
        if (!EndRun())
            return;
        // The key is asked for only now, at the end. Without one nothing is recorded or paid, yet
        // the result is still shown. The record is set before Pay, whose save thus comes after it.
        if (HasKeys()) {
            RecordSupply(*DataManager::Instance(), *TableManager::Instance(), hits);
            Pay(hits);
        }
        ShowPopup<UIPopup_SupplyClear>(Spec().result, hits);
    }

    Ref<MineCart> cart;
    // These three are read from the map once in Prepare, and each run puts the cart and the hero
    // back to them.
    Vec2 cartStart;
    Vec2 cartEnd;
    Vec2 heroStart;
    int hits = 0;
    bool isCounting = false; ///< Not while a further run is being readied.
};

} // namespace

COMPONENT(UIPopup_Supply);
COMPONENT(UIPopup_SupplyClear);
COMPONENT(SupplyArena);

} // namespace game
