#include "game/dungeons/dungeon_records.h"

namespace game {

DBData::Dungeon& DungeonRecord(PlayerData& player, std::string_view type)
{
    DBData::Dungeon* record = player.dungeonList.Find(type);
    return record ? *record : player.dungeonList.Add({.type = std::string(type), .stage = 1, .maxStage = 1});
}

GameData::DailyResetDungeon& DailyRecord(PlayerData& player, std::string_view dungeonCode)
{
    if (GameData::DailyResetDungeon* record = player.dailyDungeonList.Find(dungeonCode))
        return *record;
    return player.dailyDungeonList.Add({.resetType = "day", .dungeonCode = std::string(dungeonCode), .playLevel = 1});
}

void SpendKeys(PlayerData& player, int count, GoodsReceipt& receipt)
{
    player.goods.key = std::max<int64_t>(player.goods.key - count, 0);
    receipt.currencies.insert("dun_key");
}

double ArtifactFactor(const PlayerData& player, const Tables& tables, std::string_view artifactType)
{
    for (const GameData::Artifact& artifact : player.artifactList)
        if (artifact.artifactType == artifactType) {
            const TableData::ArtifactInfo* row = tables.artifactInfoData2.Find(artifact.index);
            return 1 + (row ? row->value : 0) * artifact.level * 0.01f;
        }
    return 1;
}

} // namespace game
