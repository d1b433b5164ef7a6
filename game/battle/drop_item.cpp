/*
 * Gives the player the goods behind a drop, then plays out the picture of it. Both entry points
 * look the code up first, grant the goods, and only then ask whether the sleep screen is up. If it
 * is not, a log line is written and a pooled picture is spawned near the place of the drop. The
 * picture runs one routine from hop to flight and puts itself back into the pool; since the goods
 * were granted before, losing a picture costs the player nothing.
 */
#include "game/battle/drop_item.h"

#include "engine/scene/tween.h"
#include "engine/widget/image.h"
#include "game/battle/battle_messages.h"
#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/core/pooly_manager.h"
#include "game/core/rand_util.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/gear_kinds.h"
#include "game/data/quest_manager.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/log_manager.h"
#include "game/ui/goods_icons.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

// The furthest a picture is shifted on each axis, so that drops from one monster spread over a
// square half a unit wide instead of lying on one point.
constexpr float Scatter = 0.25f;
constexpr Vec2 Hop{0, 0.5f};
constexpr double HopSeconds = 1;
constexpr double RestSeconds = 1;
// Units a frame, not a second: at 60 frames a second the picture flies 15 units a second.
constexpr float FlightStep = 0.25f;
/// Two drops that are closer than this would write their names over each other.
constexpr Vec2 NameRoom{1.1f, 0.2f};

struct DroppedKind {
    Upload list;
    GoodsType goodsType;
    std::string_view redDot;
    SleepCount sleepCount;
    List page;
};

// Gear of a kind that is not listed here is still granted and shown, but it raises no red dot, no
// quest point, no sleep count and no refresh of a page.
constexpr DroppedKind DroppedKinds[] = {
    {Upload::Weapon, GoodsType::Weapon, RedDotKey::Weapon, SleepCount::Weapon, List::Weapon},
    {Upload::Hat, GoodsType::Hat, RedDotKey::Hat, SleepCount::Hat, List::Hat},
    {Upload::Armor, GoodsType::Armor, RedDotKey::Armor, SleepCount::Armor, List::Armor},
};

/// The picture of a drop: it hops, rests under its name, and flies to the hero.
class DropItem : public Component {
public:
    void SetItemInfo(const SpriteName& picture, Text name)
    {
        LoadImage(*itemSprite, picture);
        nameTxt->SetText(std::move(name));
        // Must be set before the loop, which measures the other drops against it. The box is twice
        // NameRoom in size, so it reaches 1.1 to either side and 0.2 up and down.
        restingPlace = Owner().position + Hop;
        for (DropItem* other : Owner().Parent()->FindAll<DropItem>(Search::ActiveOnly))
            if (Box::Around(restingPlace, NameRoom * 2).Contains(other->restingPlace))
                other->nameTxt.SetActive(false);
        // Comes after the loop, which does not leave this drop out and may have hidden its name
        // too. The newest drop thus keeps its name and the older ones near it lose theirs.
        nameTxt.SetActive(true);
        // Tied to this activation, so that a picture put away halfway does not go on with its old
        // flight when the pool hands it out again.
        Start(StartDropAnim(), Step::Frame, EndsOn::Deactivation);
    }

    VIEWS(itemSprite, nameTxt)

private:
    Routine StartDropAnim()
    {
        co_await MoveTo(Owner(), restingPlace, HopSeconds, {Ease::OutBounce}).Finished();
        co_await Seconds(RestSeconds);
        nameTxt.SetActive(false);
        co_await FlyToHero(Owner(), FlightStep);
        // Asked on arrival, so a setting changed or a sleep screen opened during the flight still
        // counts.
        if (IsShownInFight(PrefsKey::EffectVisible))
            SpawnEffect("VFXLootTaken", Owner().WorldPosition());
        // Has to stay last: going back to the pool deactivates the object, and that ends this
        // routine.
        Pool::Despawn(Owner());
    }

    View<Image> itemSprite;
    View<Label> nameTxt;
    Vec2 restingPlace;
};

COMPONENT(DropItem);

void Grant(std::string_view type, std::string_view code, int count)
{
    GoodsReceipt receipt;
    GameUtil::ReceiveGoodsItem(*DataManager::Instance(), *TableManager::Instance(),
                               GameUtil::RewardLine(type, code, count), receipt);
}

void Show(const SpriteName& picture, Text name, Text logLine, Vec2 position)
{
    ShowLog(std::move(logLine));
    position += {RandUtil::Range(-Scatter, Scatter), RandUtil::Range(-Scatter, Scatter)};
    // When the pool hands out nothing, only the picture is missing; the log line is already
    // written.
    if (const Loan item = PoolyManager::Instance()->Spawn(PoolType::Item, "DropItem", position))
        item->Get<DropItem>()->SetItemInfo(picture, std::move(name));
}

} // namespace

void DropEquip(std::string_view code, int count, Vec2 position)
{
    DataManager& player = *DataManager::Instance();
    const GameData::Gear* gear = FindGear(player, code);
    const TableData::EquipInfo* row = TableManager::Instance()->equipInfoData.GetEquipInfo(code);
    if (!gear || !row)
        return LogError("the drop {} has no record", code);

    // Both flags are read before the grant, because they describe the gear as it was. Read
    // afterwards, a first copy could pass for a later one and its costume would not be given.
    const bool isNew = !gear->use;
    const bool isFirstCopy = gear->count == 0;
    Grant("equip", code, count);

    const bool isAsleep = Service<SleepState>().sleepMode;
    const DroppedKind* kind = std::ranges::find(DroppedKinds, GearKind::Of(code)->upload, &DroppedKind::list);
    if (kind != std::end(DroppedKinds)) {
        player.SetDropGoodsType(kind->goodsType, true);
        if (isFirstCopy) {
            // One costume under the gear's own code, however many copies the drop holds.
            Grant("costume", code, 1);
            Publish(List::Costume);
        }
        if (isNew)
            RedDotNotificationManager::Instance()->OnNotification(kind->redDot);
        // Counts drops, not copies: three weapons in one drop make one point. The sleep count
        // below is published once a drop as well.
        if (kind->list == Upload::Weapon)
            QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::WEAPON_DROP, 1);
        if (isAsleep)
            Publish(SleepStatus::Index, kind->sleepCount);
        // Published after the grants, so that a page which refreshes on it finds the new goods.
        Publish(kind->page);
    }
    if (!isAsleep)
        Show({"AtlasThumnail", row->imagePath}, Tr(row->grade) + Raw(" ") + Tr(row->type),
             Tr("{0}를 획득했습니다. [{1}]", Tr(row->type), Tr(row->grade)), position);
}

void DropMoney(std::string_view code, int count, Vec2 position)
{
    const Currency* currency = Currency::Rewarded(code);
    if (!currency)
        return LogError("the drop {} has no record", code);

    // Money has no code within its type, so the currency's code takes the place of the type.
    Grant(code, "", count);
    if (Service<SleepState>().sleepMode)
        return;
    const Text name = Tr(currency->name);
    // Only the log uses this other name; the picture keeps the currency's own.
    const Text logged = currency->type == MoneyType::EventCoin ? Tr("만우절 박스") : name;
    // Diamonds are told of as gold is.
    const Text line = currency->type == MoneyType::Diamond ? Tr("{0}를 획득했습니다. [+{1}G]", logged, count)
                                                           : Tr("{0}을 획득했습니다. [+{1}개]", logged, count);
    Show(GoodsIcon(*TableManager::Instance(), code), name, line, position);
}

Routine FlyToHero(Ref<Object> object, float step)
{
    // It need not meet a hero who keeps moving: to have been level with him once on each axis is enough.
    for (bool isLevelInX = false, isLevelInY = false; object && !(isLevelInX && isLevelInY);) {
        // Read anew in each frame, since the hero moves and may also vanish or appear during the
        // flight.
        const Vec2 target = Fighter::Local() ? Fighter::Local()->Position() : Vec2{};
        const Vec2 position = MoveTowards(object->WorldPosition(), target, step);
        object->SetWorldPosition(position);
        // Once set, a flag stays set. From (1, 0) to a hero resting at the origin with a step of
        // 0.25, y is level in the first frame and x in the fourth, which ends the flight.
        isLevelInX |= position.x == target.x;
        isLevelInY |= position.y == target.y;
        co_await NextFrame();
    }
}

} // namespace game
