#include "programs/pace/model_player.h"

#include "game/data/reward_grant.h"

namespace game::pace {

ModelPlayer::ModelPlayer(const Tables& tables, uint64_t seed) : tables(tables), random(seed)
{
    account.stage = account.maxStage = 1;
    for (const char* key : {"initWeapon", "initArmor", "initHat"}) {
        for (const TableData::Common* row : tables.commonData.GetCommonData(key)) {
            const bool isGiven = row->value1 > 0;
            (this->*GearKind::Of(row->type)->list).Add({.code = row->type, .own = isGiven, .use = isGiven});
        }
    }
    for (const TableData::Common* row : tables.StatsList())
        statusList.Add({.code = row->type, .level = 1});
    for (const auto& row : tables.skillInfoData)
        skillList.Add({.code = row.code, .skillUseAtk = row.skillUseAtk});
    for (const auto& row : tables.exOpenInfoData)
        openingList.Add({row.index, row.type});
    for (const auto& row : tables.monsterInfoData)
        bookList.Add({.code = row.code, .level = 1});
    for (const auto& row : tables.questData)
        questList.Add({.code = row.code});
}

void ModelPlayer::Receive(std::string_view type, std::string_view code, double count)
{
    GoodsReceipt receipt;
    GameUtil::ReceiveGoodsItem(*this, tables, GameUtil::RewardLine(type, code, count), receipt);
}

void ModelPlayer::ReceiveItem(const GearKind& kind, int number, int count)
{
    GameData::Gear& gear = (this->*kind.list)[number - 1];
    gear.count += count;
    gear.use |= count > 0;
}

void ModelPlayer::CountQuest(std::string_view key, std::string_view type, int points)
{
    const auto isMeant = [&](const auto& row) { return row.questType == "work" && row.key == key && row.type == type; };
    const TableData::Quest* row = tables.questData.FindIf(isMeant);
    if (!row)
        return;
    auto& progress = GetQuestInfo(row->code)->progress;
    progress += points;
    if (const auto claims = progress / row->goal; claims > 0)
        Receive(row->compensationType, row->compensationType, claims * row->compensation);
    progress %= row->goal;
}

} // namespace game::pace
