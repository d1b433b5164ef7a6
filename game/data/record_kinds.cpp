/*
 * Keeps a table with one entry per list of player records, and walks it to install, renew, fill up
 * or date the lists. An entry joins a list to its `Handling`, its rule for a new day and the lock
 * that may shut it. `InstallLists` tries the reply first; a list that did not arrive is renewed,
 * while one that did is completed and then, on a new day, given its daily rule. `InstallList` and
 * `TurnDay` use single parts of that path. The walk keeps the table's order, because some builders
 * read lists that earlier entries have put into the player.
 */
#include "game/data/record_kinds.h"

#include "game/data/initial_records.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

// The code that `CodeOf` gives the `QuestType` of value 0. `ResetTodaysKills` finds its record by
// it.
constexpr std::string_view KillQuest = "q_1";

using namespace DBData;
using P = PlayerData;

/// Says whether it has changed the list.
using Rule = std::function<bool(PlayerData&, const Tables&)>;

// The three steps a list can go through. Callers invoke them without a test, so each must hold a
// callable; `Never` fills the place of a step that a list does not have.
struct Handling {
    /// Says whether the reply had the list.
    std::function<bool(PlayerData&, const Tables&, const UserInfo&)> install;
    Rule renew;    ///< Makes the list of a player who has none.
    Rule complete; ///< Adds the records that the tables have gained.
};

// A real function and not an empty `Rule`, because an empty one has a meaning of its own in
// `RecordKind::onNewDay`.
bool Never(PlayerData&, const Tables&)
{
    return false;
}

// An empty vector leaves the list untouched, and the false sends `InstallLists` on to `renew`.
template <class Record>
bool LoadIfAny(OwnedList<Record>& list, std::vector<Record> records)
{
    if (records.empty())
        return false;
    list.Load(std::move(records));
    return true;
}

// For a costume the overload below is chosen, since a plain function wins over a template that
// matches equally well.
template <class Record>
void TakeOver(Record& fresh, const Record& held)
{
    fresh = held;
}

/// The catalogue says on which tab it lies.
void TakeOver(Costume& fresh, Costume held)
{
    held.type = fresh.type;
    fresh = std::move(held);
}

/// A list that is shorter than `fresh` becomes like it, but for the records that the player holds.
template <class Record>
bool FillUp(OwnedList<Record>& list, std::vector<Record> fresh)
{
    // Only the lengths are compared. With 10 records held and 12 in `fresh` the list is rebuilt,
    // and held records that `fresh` lacks drop out; with 12 and 12 it stays as it is.
    if (list.size() >= fresh.size())
        return false;
    // `Id()` gives the parts of the key as a tuple, and `std::apply` hands them to `Find` one by
    // one, so that keys of one part and of several both work. The held values must be copied here,
    // before the load below replaces the list they lie in.
    for (Record& record : fresh)
        if (const Record* held = std::apply([&](auto&... id) { return list.Find(id...); }, record.Id()))
            TakeOver(record, *held);
    return LoadIfAny(list, std::move(fresh));
}

/// Calls one of the builders of initial_records.h with as much as it wants to know.
auto Build(auto builder, const Tables& tables, const PlayerData& player)
{
    // The branches that do not fit are discarded at compile time, so a builder needs to accept
    // only one of the three argument lists.
    if constexpr (std::invocable<decltype(builder)>)
        return builder();
    else if constexpr (std::invocable<decltype(builder), const Tables&>)
        return builder(tables);
    else
        return builder(tables, player);
}

/// A list that is taken as it comes.
template <class Record>
Handling Kept(OwnedList<Record> P::* live, std::vector<Record> UserInfo::* wire)
{
    // The member pointers are captured by value, because the handling outlives this call.
    return {[=](P& player, const Tables&, const UserInfo& info) { return LoadIfAny(player.*live, info.*wire); }, Never,
            Never};
}

/// One that starts as `initial` builds it.
Handling Started(auto live, auto wire, auto initial)
{
    Handling handling = Kept(live, wire);
    // `complete` stays `Never`, so a list made this way does not grow when the tables do, unless
    // the caller replaces that step too.
    handling.renew = [=](P& player, const Tables& t) { return LoadIfAny(player.*live, Build(initial, t, player)); };
    return handling;
}

/// One that also grows with the tables, by the records of `added`.
Handling Grown(auto live, auto wire, auto initial, auto added)
{
    // `initial` serves a player with no records and `added` one whose list is short. They differ
    // where a record that is new to the tables must not start like that of a new player, as for
    // jobs and tutorial steps.
    Handling handling = Started(live, wire, initial);
    handling.complete = [=](P& player, const Tables& t) { return FillUp(player.*live, Build(added, t, player)); };
    return handling;
}

Handling Grown(auto live, auto wire, auto initial)
{
    return Grown(live, wire, initial, initial);
}

Handling GearList(auto live, auto wire, std::string_view rowKey)
{
    // The lambda keeps only a view of `rowKey`, which stays valid because the table passes string
    // literals.
    return Grown(live, wire, [rowKey](const Tables& tables) { return InitGearData(tables, rowKey); });
}

Handling Skills()
{
    // Skills go in through `InitSkillList` and not through a plain load, whether they come from
    // the reply, the builder or the filled-up list.
    const auto place = [](P& player, const Tables& tables, const std::vector<Skill>& skills) {
        if (!skills.empty())
            player.InitSkillList(tables, skills);
        return !skills.empty();
    };
    return {[=](P& player, const Tables& tables, const UserInfo& info) { return place(player, tables, info.skill); },
            [=](P& player, const Tables& tables) { return place(player, tables, InitSkillData(tables)); },
            [=](P& player, const Tables& tables) {
                // `FillUp` has loaded the merged skills plainly, so they are placed once more. If
                // nothing was added, `&&` skips that and the step reports no change.
                return FillUp(player.skillList, InitSkillData(tables)) &&
                       place(player, tables, player.skillList.ToVector());
            }};
}

/// The catalogue decides which artifacts there are, in what order, and which stat each raises.
void MergeArtifactShiftData(PlayerData& player, const Tables& tables)
{
    std::vector<Artifact> artifacts;
    // With 3, 1, 2 in the catalogue and 1, 3, 9 held, this gives 3, 1: the order is the
    // catalogue's, 9 is dropped, and 2 is left for `FillUp` to add. The stat is set on the copy
    // that `emplace_back` returns, not on the held record.
    for (const auto& row : tables.artifactInfoData2)
        if (const Artifact* held = player.artifactList.Find(row.index))
            artifacts.emplace_back(*held).artifactType = row.artifactType;
    player.artifactList.Load(std::move(artifacts));
}

Handling Artifacts()
{
    Handling handling = Started(&P::artifactList, &UserInfo::artifact, InitArtifactData);
    // The merge has to come first, as `FillUp` goes by length. Of 1, 3, 9 held against a catalogue
    // of three, two remain and the list is seen to be short; with 9 still in it, it would pass for
    // full. The merge alone is not reported as a change.
    handling.complete = [](P& player, const Tables& tables) {
        MergeArtifactShiftData(player, tables);
        return FillUp(player.artifactList, InitArtifactData(tables));
    };
    return handling;
}

Handling Abilities()
{
    // The slots decide whether there is anything to load. A reply without them also leaves the
    // step and the experience as they were.
    const auto load = [](P& player, const AbilityStatusData& abilities) {
        if (!abilities.data.empty())
            player.abilityStatus.Load(abilities);
        return !abilities.data.empty();
    };
    return {[=](P& player, const Tables&, const UserInfo& info) { return load(player, info.systemAbility); },
            [=](P& player, const Tables&) { return load(player, {.data = InitAbilityData()}); },
            [](P& player, const Tables&) { return FillUp(player.abilityStatus.data, InitAbilityData()); }};
}

Handling Pass(OwnedList<PassState> P::* live, std::vector<PassUser> UserInfo::* wire, std::string_view pass)
{
    // Of the passes, only the day pass writes `passGoal`; the others must leave it alone, since
    // the player has just one.
    const bool hasGoal = live == &P::dayPassStates;
    // Wraps a way of taking the steps, so that the goal is read from the table again whenever the
    // steps have changed, and stays when they have not.
    const auto withNewGoal = [=](auto take) {
        return [=](P& player, const Tables& tables) {
            const bool hasChanged = take(player.*live, InitPassStates(tables, pass));
            if (hasChanged && hasGoal)
                player.passGoal = {std::string(pass), tables.commonData.GetPassGoal(pass)};
            return hasChanged;
        };
    };
    const auto install = [=](P& player, const Tables&, const UserInfo& info) {
        // The test for an empty reply must stand first, because `front()` needs an element. Only
        // the first entry of the reply counts.
        if ((info.*wire).empty() || !LoadIfAny(player.*live, (info.*wire).front().passState))
            return false;
        // A reply without a goal clears the one held before, so that an old goal cannot go on
        // beside new steps.
        if (hasGoal)
            player.passGoal = (info.*wire).front().goal.value_or(PassGoals{});
        return true;
    };
    const auto fillUp = [=](OwnedList<PassState>& held, std::vector<PassState> steps) {
        // A step of another pass says nothing about this one's.
        if (held.size() < steps.size())
            held.RemoveIf([=](const PassState& step) { return step.type != pass; });
        return FillUp(held, std::move(steps));
    };
    // Renewing loads the fresh steps plainly, while completing carries over what the player has
    // reached in this pass.
    return {install, withNewGoal(LoadIfAny<PassState>), withNewGoal(fillUp)};
}

Handling Steps()
{
    Handling handling = Grown(&P::tutorials, &UserInfo::tutorial, InitTutorialData, InitNewTutorialData);
    // The capture copies the rule that `Grown` made before the assignment replaces it, so the new
    // rule can call the old one.
    handling.complete = [fillUp = handling.complete](P& player, const Tables& tables) {
        const bool wasShort = fillUp(player, tables);
        // `CatchUpWithSteps` stands on the left because it must run each time; behind a true
        // `wasShort` it would be skipped.
        return CatchUpWithSteps(player) || wasShort;
    };
    return handling;
}

Handling ConfigRows()
{
    Handling handling = Kept(&P::configList, &UserInfo::defaultConfig);
    // No rows is a proper state here: the list is loaded empty and no change is reported, so
    // nothing is named for saving.
    handling.renew = [](P& player, const Tables&) { return player.configList.Load({}), false; };
    return handling;
}

bool ResetTodaysKills(PlayerData& player, const Tables&)
{
    // Only today's two counters go back to 0; the quest's progress as a whole stays. The answer
    // goes by whether there are quests, so counters that were 0 already are reported as well.
    if (Quest* kills = player.GetQuestInfo(KillQuest))
        kills->todayProgress = kills->todayAchieveCount = 0;
    return !player.questList.empty();
}

bool ResetTodaysRaids(PlayerData& player, const Tables&)
{
    if (ConfigData* raids = player.configList.Find("multi_raid", "play_count"))
        raids->value1 = 0;
    return !player.configList.empty();
}

/// A day that was not claimed stays open and holds nothing up; only a board that is all claimed gives way to a new one.
bool AdvanceAttendance(PlayerData& player, const Tables& tables)
{
    OwnedList<Attend>& board = player.attendList;
    // `all_of` is also true for an empty board, so a player without one gets the first here.
    if (std::ranges::all_of(board, [](const Attend& day) { return day.isEnabled && day.isReceive; }))
        return LoadIfAny(board, InitAttendance(tables));

    // Stays 0 if no day is open, and day 1 is opened next. With days 1 to 3 open it ends at 3, and
    // day 4 follows.
    int64_t lastOpen = 0;
    for (const Attend& day : board)
        lastOpen = day.isEnabled ? day.index : lastOpen;
    Attend* next = board.Find(lastOpen + 1);
    // There is no next day when the last one is open but some day is still unclaimed; the board
    // then waits unchanged.
    return next && !std::exchange(next->isEnabled, true);
}

/// In the place of a rule for a new day: the list starts as it did for the new player.
const Rule Afresh;

// One row of the table: a list, the words for requesting it alone, and all that is done to it.
struct RecordKind {
    Upload list;
    std::string_view readKey;
    std::string_view requestTag;
    Handling handling;
    // Left out, it means that a new day changes nothing. The empty `Afresh` stands for
    // `handling.renew`, and any other rule is called itself.
    Rule onNewDay = Never;
    std::optional<MenuLock> lock; ///< While the server has this shut, the list is left alone.
};

/// In the order of installing: openings go by the skills, jobs by the dungeons, and the guide by all of them.
const RecordKind RecordKinds[] = {
    {Upload::Weapon, "weapon", "load_weapon", GearList(&P::weaponList, &UserInfo::weapon, "initWeapon")},
    {Upload::Armor, "armor", "load_armor", GearList(&P::armorList, &UserInfo::armor, "initArmor")},
    {Upload::Hat, "hat", "load_hat", GearList(&P::hatList, &UserInfo::hat, "initHat")},
    {Upload::Ring, "", "", Started(&P::ringList, &UserInfo::ring, InitRingData)},
    {Upload::Orora, "orora", "load_orora", GearList(&P::ororaList, &UserInfo::orora, "initOrora")},
    {Upload::Artifact, "", "", Artifacts()},
    {Upload::Status, "stats", "load_status", Started(&P::statusList, &UserInfo::stats, InitStatusData)},
    {Upload::Skill, "skill", "load_skill", Skills()},
    {Upload::Book, "book", "load_book", Grown(&P::bookList, &UserInfo::book, InitBookData)},
    {Upload::Quest, "infqu", "load_quest", Grown(&P::questList, &UserInfo::infqu, InitQuestData), ResetTodaysKills},
    {Upload::QuestToday, "infqu_today", "load_quest_today",
     Grown(&P::questTodayList, &UserInfo::infquToday, InitQuestTodayData), Afresh},
    {Upload::EventQuest, "event2_user", "load_event_quest_today",
     Grown(&P::eventQuestTodayList, &UserInfo::event2User, InitEventQuestTodayData), Afresh,
     MenuLock::EVENT2_RESET_LOCK},
    {Upload::Connect, "conect", "load_connect", Grown(&P::connectList, &UserInfo::connect, InitConnectData)},
    {Upload::Costume, "CostumeDataInfo", "load_costume", Grown(&P::costumeList, &UserInfo::costume, InitCostumeData)},
    {Upload::Opening, "opening", "load_openning", Grown(&P::openingList, &UserInfo::opening, InitOpeningData)},
    {Upload::SystemOpening, "system_opening", "load_system_opening",
     Grown(&P::systemOpeningList, &UserInfo::systemOpening, InitSystemOpeningData)},
    {Upload::Dungeon, "dungeon", "load_dungeon", Grown(&P::dungeonList, &UserInfo::dungeon, InitDungeonData)},
    {Upload::DailyDungeon, "", "", Grown(&P::dailyDungeonList, &UserInfo::resetDungeon, InitDailyResetDungeonData),
     Afresh},
    {Upload::Config, "default_config", "load_config", ConfigRows(), ResetTodaysRaids},
    {Upload::Job, "job", "load_job", Grown(&P::jobStatusList, &UserInfo::job, InitJobData, InitNewJobData)},
    {Upload::Ability, "system_ability", "load_ability", Abilities()},
    {Upload::PetSkill, "", "", Grown(&P::petSkillList, &UserInfo::petSkill, InitPetData)},
    {Upload::Inhibitor, "", "",
     Started(&P::inhibitors, &UserInfo::inhibitor, [] { return std::vector<Inhibitor>(1); })},
    {Upload::JobStack, "job_stack", "load_job", Kept(&P::jobStackList, &UserInfo::jobStack)},
    {Upload::DayPass, "pass_user", "load_day_pass", Pass(&P::dayPassStates, &UserInfo::passUser, "day"), Afresh},
    {Upload::SeasonPass, "season_user", "load_season_pass", Pass(&P::seasonPassStates, &UserInfo::seasonUser, "season"),
     Never, MenuLock::SEASON_PASS_LOCK},
    {Upload::EventPass, "event_user", "load_event_pass", Pass(&P::eventPassStates, &UserInfo::eventUser, "event"),
     Never, MenuLock::EVENT_SEASON_PASS_LOCK},
    {Upload::Tutorial, "tutorial", "load_tutorial", Steps()},
    {Upload::Attend, "", "", Started(&P::attendList, &UserInfo::eventAttend, InitAttendance), AdvanceAttendance},
};

// Null for a list that has no entry, so callers must test it.
const RecordKind* KindOf(Upload list)
{
    const auto found = std::ranges::find(RecordKinds, list, &RecordKind::list);
    return found == std::end(RecordKinds) ? nullptr : found;
}

// The lock is tested before `change` is called, so a shut list is neither touched nor reported.
std::set<Upload> ListsChangedBy(const PlayerData& player, std::predicate<const RecordKind&> auto change)
{
    std::set<Upload> changed;
    for (const RecordKind& kind : RecordKinds)
        if (!(kind.lock && player.IsMenuLock(*kind.lock)) && change(kind))
            changed.insert(kind.list);
    return changed;
}

bool TurnDay(const RecordKind& kind, PlayerData& player, const Tables& tables)
{
    return (kind.onNewDay ? kind.onNewDay : kind.handling.renew)(player, tables);
}

} // namespace

std::set<Upload> InstallLists(PlayerData& player, const Tables& tables, const UserInfo& info, bool isNewDay,
                              const std::set<Upload>& kept)
{
    // The predicate both changes a list and says whether it did, so it must run once for each list
    // that is not shut.
    return ListsChangedBy(player, [&](const RecordKind& kind) {
        // A list in `kept` skips the reply but is still completed below. A renewed list returns at
        // once, since it already is as it should be today.
        if (!kept.contains(kind.list) && !kind.handling.install(player, tables, info))
            return kind.handling.renew(player, tables);
        const bool wasShort = kind.handling.complete(player, tables);
        // The new day stands left of `||`, so that a list which was just filled up gets it too. It
        // comes after the filling, so that added records take part.
        return (isNewDay && TurnDay(kind, player, tables)) || wasShort;
    });
}

bool InstallList(PlayerData& player, const Tables& tables, const UserInfo& info, Upload list)
{
    const RecordKind* kind = KindOf(list);
    // `PackUpload` serves as the test for records the player holds. The chain stops at the first
    // source that has any, and only then are new ones made. Locks are not looked at here, nor is
    // the list filled up or its day turned.
    return kind && !kind->handling.install(player, tables, info) && !PackUpload(player, list) &&
           kind->handling.renew(player, tables);
}

std::set<Upload> MissingLists(const PlayerData& player)
{
    std::set<Upload> missing;
    // Only lists with a lock can be missing: they were passed over at loading if they were shut,
    // while the others were installed or renewed then.
    for (const RecordKind& kind : RecordKinds)
        if (kind.lock && !player.IsMenuLock(*kind.lock) && !PackUpload(player, kind.list))
            missing.insert(kind.list);
    return missing;
}

// Does not look at the date. The caller must call it once a day, as a second call would open a
// further day of attendance.
std::set<Upload> TurnDay(PlayerData& player, const Tables& tables)
{
    return ListsChangedBy(player, [&](const RecordKind& kind) { return TurnDay(kind, player, tables); });
}

std::vector<Upload> LoadedLists()
{
    std::vector<Upload> lists;
    std::ranges::transform(RecordKinds, std::back_inserter(lists), &RecordKind::list);
    return lists;
}

std::string_view ReadKey(Upload list)
{
    return KindOf(list) ? KindOf(list)->readKey : "";
}

std::string_view RequestTag(Upload list)
{
    return KindOf(list) ? KindOf(list)->requestTag : "";
}

ConfigData& MergeConfigRow(PlayerData& player, const ConfigData& row)
{
    // The held key and type are kept, because `row` may come without a type.
    for (ConfigData& held : player.configList)
        if (held.key == row.key && (row.type.empty() || held.type == row.type))
            return held = {held.key, held.type, row.condition1, row.condition2, row.value1, row.value2};
    return player.configList.Add(row);
}

} // namespace game
