#pragma once

#include "game/data/currencies.h"
#include "game/data/records.h"
#include "game/data/wire/envelope.h"
#include "game/data/wire/ranking.h"

namespace game {

struct Tables;

/// Everything a player has. The rules of the game work on this alone and need no World.
struct PlayerData {
    GameData::Goods goods;
    GameData::Account account;
    DBData::Adrand adrand;
    DBData::MyRank userInfoMyRank;
    std::optional<DBData::Rock> rock; ///< What the last reply has shut.

    OwnedList<GameData::Weapon> weaponList;
    OwnedList<GameData::Armor> armorList;
    OwnedList<GameData::Hat> hatList;
    OwnedList<GameData::Orora> ororaList;
    OwnedList<GameData::Ring> ringList;
    OwnedList<GameData::Artifact> artifactList;
    OwnedList<GameData::Costume> costumeList;
    OwnedList<GameData::UserSkin> skinList; ///< Made on this side and only ever uploaded.
    OwnedList<GameData::Skill> skillList;   ///< In the order of the skill table.
    OwnedList<GameData::PetSkill> petSkillList;

    OwnedList<GameData::Status> statusList;
    OwnedList<GameData::Book> bookList;
    OwnedList<GameData::Connect> connectList;
    OwnedList<GameData::JobStatus> jobStatusList;
    OwnedList<GameData::JobStack> jobStackList;
    OwnedList<GameData::Opening> openingList;
    OwnedList<GameData::SystemOpening> systemOpeningList;
    OwnedList<DBData::Inhibitor> inhibitors;
    GameData::AbilityStatusData abilityStatus;
    int abilityPage = 0;

    OwnedList<GameData::Quest> questList;
    OwnedList<GameData::Quest> questTodayList;
    OwnedList<GameData::Quest> eventQuestTodayList;
    GameData::PassGoals passGoal; ///< Of the day pass.
    OwnedList<GameData::PassState> dayPassStates;
    OwnedList<GameData::PassState> seasonPassStates;
    OwnedList<GameData::PassState> eventPassStates;
    OwnedList<DBData::Attend> attendList;
    OwnedList<DBData::Tutorial> tutorials;
    OwnedList<DBData::Dungeon> dungeonList;
    OwnedList<GameData::DailyResetDungeon> dailyDungeonList;
    OwnedList<DBData::ConfigData> configList;
    OwnedList<GameData::Post> postList;

    /// Adds to a currency; a negative amount spends, also into debt.
    template <class Number>
    void CalculateMoney(MoneyType type, Number amount)
    {
        using Widened = std::conditional_t<std::integral<Number>, int64_t, double>;
        if (const Currency* currency = Currency::Of(type))
            currency->Add(goods, static_cast<Widened>(amount));
    }

    /// Loads the skills that the skill table knows, in its order and with its attack bonus.
    void InitSkillList(const Tables& tables, std::span<const GameData::Skill> skills);

    bool HasRockData() const { return rock && rock->menu; }
    bool IsMenuLock(MenuLock feature) const { return HasRockData() && rock->menu->IsLocked(feature); }

    GameData::Quest* GetQuestInfo(std::string_view code) { return questList.Find(code); }
    GameData::Book* GetBookInfo(int64_t monster) { return bookList.Find(monster); }
    GameData::Skill* GetCurrentSkill(std::string_view code) { return skillList.Find(code); }

    bool IsFirstClear(int64_t stageBeingPlayed) const { return account.maxStage <= stageBeingPlayed; }
};

} // namespace game
