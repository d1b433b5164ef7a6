#pragma once

#include "game/data/tables/table.h"

namespace game::TableData {

/// A repeatable, daily or event quest.
struct Quest {
    std::string code;
    std::string questType;
    std::string title;
    std::string key; ///< What is counted; several quests may share it.
    std::string type;
    int goal = 0;
    std::string compensationType;
    int compensation = 0;
    FIELDS(code, questType, title, key, type, goal, compensationType, compensation)
};

struct QuestData : Table<Quest, &Quest::code> {
    const Row* GetQuestData(std::string_view code) const { return Find(code); }
};

struct Tutorial {
    std::string code;
    std::string type; ///< Empty for a newcomer's mission, or "guide".
    std::string name; ///< May hold "{0}" for the progress.
    std::string desc;
    int goal = 0;
    std::string compensation_type;
    int compensation = 0;
    std::string tip;
    FIELDS(code, type, name, desc, goal, compensation_type, compensation, tip)
};

using TutorialData = Table<Tutorial, &Tutorial::type, &Tutorial::code>;

/// One step of a pass.
struct PassInfo {
    std::string code; ///< "day", "season" or "event".
    int index = 0;
    std::string freeGoodsType;
    std::string freeGoodsCode;
    int freeGoodsCount = 0;
    std::string payGoodsType;
    std::string payGoodsCode;
    int payGoodsCount = 0;
    FIELDS(code, index, freeGoodsType, freeGoodsCode, freeGoodsCount, payGoodsType, payGoodsCode, payGoodsCount)
};

struct PassInfoData : Table<PassInfo, &PassInfo::code, &PassInfo::index> {
    const Row* GetPassInfo(std::string_view code, int index) const { return Find(code, index); }
};

struct AttendanceInfo {
    int index = 0; ///< The day of the board.
    std::string goods_type;
    std::string goods_code;
    int goods_count = 0;
    FIELDS(index, goods_type, goods_code, goods_count)
};

struct AttendanceInfoData : Table<AttendanceInfo, &AttendanceInfo::index> {
    const Row* GetAttendance(int index) const { return Find(index); }
};

/// A cell of a dice board.
struct DiceEventInfo {
    int index = 0;
    std::string type; ///< Its board.
    std::string goodsType;
    std::string goodsCode;
    double goodsCount = 0;
    FIELDS(index, type, goodsType, goodsCode, goodsCount)
};

struct DiceEventInfoData : Table<DiceEventInfo, &DiceEventInfo::type> {
    std::vector<const Row*> GetListToType(std::string_view type) const { return FindAll(type); }
};

/// A second event board, of the same form. No server has its sheet yet.
using BlackholeEventInfo = DiceEventInfo;
using BlackholeEventInfoData = DiceEventInfoData;

/// A slot of the wheel, in the order in which they stand on it.
struct RouletteInfo {
    int index = 0;
    std::string goods_type;
    std::string goods_code;
    double goods_count = 0;
    int rateValue = 0; ///< Its weight in the draw.
    FIELDS(index, goods_type, goods_code, goods_count, rateValue)
};

struct RouletteInfoData : Table<RouletteInfo, &RouletteInfo::index> {};

/// The texts of a product; the server's catalogue names it by `gcode`.
struct StoreInfo {
    std::string type; ///< "money" or "game".
    bool isOpen = false;
    std::string title;
    std::string eventTitle;
    std::string content;
    std::string img;
    int price = 0;
    std::string paytype;
    std::string gcode;
    FIELDS(type, isOpen, title, eventTitle, content, img, price, paytype, gcode)
};

struct StoreInfoData : Table<StoreInfo, &StoreInfo::type, &StoreInfo::gcode> {
    const Row* GetStore(std::string_view gcode) const { return Find("money", gcode); }
    const Row* GetGameStore(std::string_view gcode) const { return Find("game", gcode); }
};

/// The chance of one item at one draw level.
struct GachaLevel {
    int level = 0;
    std::string type; ///< "item" and its number, for every kind of equipment alike.
    float percent = 0;
    FIELDS(level, type, percent)
};

struct GachaLevelData : Table<GachaLevel, &GachaLevel::level> {
    std::vector<const Row*> GetGachaLevels(int level) const { return FindAll(level); }
};

struct DrawLevelData {
    int level = 0;
    int exp = 0;     ///< Draws within the level.
    int prevExp = 0; ///< All draws when it begins.
    int sumExp = 0;  ///< All draws when the next begins.
    FIELDS(level, exp, prevExp, sumExp)
};

struct DrawLevel : Table<DrawLevelData, &DrawLevelData::level> {
    /// Beyond the last level it stays the last.
    const Row* GetLevelOfDraws(int64_t draws) const;
};

} // namespace game::TableData
