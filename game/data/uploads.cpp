/*
 * Packs parts of the player for a save. One constant table ties each upload to its form key and to
 * the function that packs it; FormKey and PackUpload find their row there, and FormKeys returns an
 * array built from the same table at compile time. A new kind of upload therefore needs an
 * enumerator and a row, and no change to the lookups.
 */
#include "game/data/uploads.h"

#include "engine/record/msgpack.h"

namespace game {
namespace {

using Packed = std::optional<std::string>;

// The list is a template argument, not a parameter, so that each instance is a plain function that
// fits Builder::pack.
template <auto list>
Packed Whole(const PlayerData& player)
{
    return (player.*list).IsLoaded() ? Packed(ToMessagePack((player.*list).ToVector())) : std::nullopt;
}

// The ability slots sit inside a larger record, so Whole does not fit: the inner list tells
// whether it is loaded, and the outer record is what gets packed.
Packed Abilities(const PlayerData& player)
{
    return player.abilityStatus.data.IsLoaded() ? Packed(ToMessagePack(player.abilityStatus.ToWire())) : std::nullopt;
}

enum class Goal { Sent, LeftOut };

template <auto states, Goal goal>
Packed Pass(const PlayerData& player)
{
    // The states travel inside a single PassUser, sent as a list of one because the server's reply
    // also holds passes as lists.
    DBData::PassUser pass{.passState = (player.*states).ToVector()};
    // Only the day pass carries the player's goal; the other two keep the default of PassUser.
    if (goal == Goal::Sent)
        pass.goal = player.passGoal;
    return (player.*states).IsLoaded() ? Packed(ToMessagePack(std::vector{pass})) : std::nullopt;
}

struct Builder {
    Upload upload;
    std::string_view formKey;
    Packed (*pack)(const PlayerData&);
};

constexpr Builder Builders[] = {
    {Upload::Weapon, "weapon", Whole<&PlayerData::weaponList>},
    {Upload::Hat, "hat", Whole<&PlayerData::hatList>},
    {Upload::Armor, "armor", Whole<&PlayerData::armorList>},
    {Upload::Orora, "orora", Whole<&PlayerData::ororaList>},
    {Upload::Costume, "costume", Whole<&PlayerData::costumeList>},
    {Upload::Artifact, "artifact", Whole<&PlayerData::artifactList>},
    {Upload::Ring, "ring", Whole<&PlayerData::ringList>},
    {Upload::Skin, "use_item", Whole<&PlayerData::skinList>},
    {Upload::RaidSkin, "raid_item", Whole<&PlayerData::skinList>},
    {Upload::Skill, "skill", Whole<&PlayerData::skillList>},
    {Upload::PetSkill, "pet_skill", Whole<&PlayerData::petSkillList>},
    {Upload::Status, "stats", Whole<&PlayerData::statusList>},
    {Upload::Book, "book", Whole<&PlayerData::bookList>},
    {Upload::Connect, "conect", Whole<&PlayerData::connectList>},
    {Upload::Job, "job", Whole<&PlayerData::jobStatusList>},
    {Upload::JobStack, "job_stack", Whole<&PlayerData::jobStackList>},
    {Upload::Ability, "system_ability", Abilities},
    {Upload::Opening, "opening", Whole<&PlayerData::openingList>},
    {Upload::SystemOpening, "system_opening", Whole<&PlayerData::systemOpeningList>},
    {Upload::Inhibitor, "inhibitor", Whole<&PlayerData::inhibitors>},
    {Upload::Quest, "infqu", Whole<&PlayerData::questList>},
    {Upload::QuestToday, "infqu_today", Whole<&PlayerData::questTodayList>},
    {Upload::EventQuest, "event2_user", Whole<&PlayerData::eventQuestTodayList>},
    {Upload::DayPass, "pass_user", Pass<&PlayerData::dayPassStates, Goal::Sent>},
    {Upload::SeasonPass, "season_user", Pass<&PlayerData::seasonPassStates, Goal::LeftOut>},
    {Upload::EventPass, "event_user", Pass<&PlayerData::eventPassStates, Goal::LeftOut>},
    {Upload::Attend, "event_attend", Whole<&PlayerData::attendList>},
    {Upload::Tutorial, "tutorial", Whole<&PlayerData::tutorials>},
    {Upload::Dungeon, "dungeon", Whole<&PlayerData::dungeonList>},
    {Upload::DailyDungeon, "reset_dungeon", Whole<&PlayerData::dailyDungeonList>},
    {Upload::Config, "default_config", Whole<&PlayerData::configList>},
};
// Config must stay the last enumerator, since the expected count is derived from it; an upload
// added before it without a row stops the build.
static_assert(std::size(Builders) == static_cast<size_t>(Upload::Config) + 1);

constexpr auto Keys = [] {
    std::array<std::string_view, std::size(Builders)> keys;
    std::ranges::transform(Builders, keys.begin(), &Builder::formKey);
    return keys;
}();

const Builder& BuilderOf(Upload upload)
{
    // The result is dereferenced unchecked, which relies on each upload having a row.
    return *std::ranges::find(Builders, upload, &Builder::upload);
}

} // namespace

std::string_view FormKey(Upload upload)
{
    return BuilderOf(upload).formKey;
}

std::span<const std::string_view> FormKeys()
{
    return Keys;
}

std::optional<std::string> PackUpload(const PlayerData& player, Upload upload)
{
    return BuilderOf(upload).pack(player);
}

} // namespace game
