/*
 * Keeps the local fighter's skill book bound to the preset in force and draws that book's state on
 * the slot buttons. Setting up a scene and starting a dungeon both decide which mode's stored
 * choices count, and then rebind the book. A press on a preset toggle stores the new choice and
 * takes the same path. Tick only reads the book, so a new binding shows without a further call. An
 * empty mode name stands for ordinary play.
 */
#include "game/skills/skill_slots.h"

#include "engine/scene/template.h"
#include "game/battle/battle_messages.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/presets.h"
#include "game/data/stats/mode_pages.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/mode_spec.h"
#include "game/rooms/room_visit.h"
#include "game/skills/skill_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// What the prologue lends the hero, by slot.
constexpr std::string_view LentSkills[] = {SkillCode::Tornado,     SkillCode::FireBeam,      SkillCode::Chain,
                                           SkillCode::RoundAttack, SkillCode::DefaultDragon, SkillCode::Move};

void BindLentSkills(SkillBook& book)
{
    OwnedList<GameData::Skill> lent;
    // Slots count from 1 and follow the order of the list: Tornado gets slot 1, and Move, the
    // sixth, gets slot 6.
    for (int slot = 0; const std::string_view code : LentSkills)
        lent.Add({.code = std::string(code), .level = 1, .slot1 = ++slot, .order = 1});
    book.Bind(lent, TableManager::Instance()->skillInfoData, 0);
}

/// Only if he has such a skill in a slot, as this also cuts short whatever else he is doing.
void EndLastingSkills(Fighter& hero)
{
    // InSlot gives null for an empty slot, so this may only be asked about numbers from
    // SlotsByOrder, which are taken to hold a skill.
    const auto hasBuff = [&](int slot) {
        return TableManager::Instance()->buffInfoData.Find(BuffCodeOf(hero.skillBook.InSlot(slot)->code)) != nullptr;
    };
    if (std::ranges::any_of(hero.skillBook.SlotsByOrder(), hasBuff))
        hero.Owner().Get<SkillManager>()->CancelContinueBuffSkill();
}

/// The town's boss is everybody's, also of those who only pass by.
bool IsBossPlay()
{
    const Arena* arena = Arena::Current();
    return arena && arena->Boss() && !arena->rules.isTown;
}

} // namespace

COMPONENT(SkillSlotGroup);
COMPONENT(SkillSlots);

void SkillSlotGroup::Show(const SkillBook& book, int slot)
{
    if (const SkillBook::Skill* skill = book.InSlot(slot); skill != shown) {
        shown = skill;
        // A newly bound skill counts as ready before, so the "ready" clip doesn't play just
        // because the slot's content changed.
        wasReady = true;
        icon.SetActive(skill);
        empty.SetActive(!skill);
        if (skill)
            icon->SetSprite({"AtlasIcon", skill->atlasPath});
    }
    lock.SetActive(book.IsSealed(slot));

    const SkillBook::Countdown countdown = book.CountdownOf(slot);
    cooldown.SetActive(countdown.fill > 0);
    cooldown->SetValue(countdown.fill);
    if (std::exchange(shownSeconds, countdown.text) != countdown.text)
        seconds->SetText(Raw(countdown.text));
    // The exchange stands first so that it runs on each call. The clip plays only on the step from
    // not ready to ready.
    if (const bool isReady = book.IsReady(slot); !std::exchange(wasReady, isReady) && isReady)
        Owner().Get<Clips>()->Play("ready");
}

void SkillSlots::OnCreated()
{
    presets->onChanged.Listen(*this, [this](int preset) { ChoosePreset(preset); });
    Subscribe(*this, UI::SkillSlotRefresh, [this] { NotifySkillSlotGroupView(); });
    Subscribe(*this, LocalFighter::Arrived, [this] { NotifySkillSlotGroupView(); });
}

void SkillSlots::Setup(bool)
{
    const ModeSpec& mode = CurrentMode();
    presets.SetActive(mode.hud.presets);
    TakePagesOf(mode.ownPresets);
    skillMode = mode.sharesSkillPreset ? "" : mode.ownPresets;
    NotifySkillSlotGroupView();
}

void SkillSlots::NotifySkillToggleChange(SceneType dungeon)
{
    const ModeSpec& mode = ModeOf(dungeon);
    // A mode that shares the skill preset is later set up with an empty skillMode. Copying its
    // choice to the ordinary one keeps the same preset in force then.
    if (mode.sharesSkillPreset)
        StorePreset(PresetKind::Skill, {}, StoredPreset(PresetKind::Skill, mode.ownPresets));
    TakePagesOf(mode.ownPresets);
    skillMode = mode.ownPresets;
    NotifySkillSlotGroupView();
    // Comes after the binding, as it resets the skills that are in the slots at that moment.
    SkillCoolTimeRefresh(false);
}

void SkillSlots::TakePagesOf(std::string_view mode)
{
    // Only going from ordinary play to ordinary play is skipped. Going from "prison" to "prison"
    // still reads the pages again, as SkillSlotSetting may have stored other choices in between.
    if (std::exchange(pagesMode, mode).empty() && mode.empty())
        return;
    Service<ModePages>().pages = PagesOf(mode);
    DataManager::Attr().Refresh();
}

int SkillSlots::PresetInForce() const
{
    // A stored number outside the range counts as the nearest valid preset, so a negative one
    // gives the first.
    return std::clamp(StoredPreset(PresetKind::Skill, skillMode), 0, SkillPresetCount - 1);
}

void SkillSlots::NotifySkillSlotGroupView()
{
    const int preset = PresetInForce();
    presets->Select(preset, Notify::Nobody);
    const bool isAnother = std::exchange(prevSkillPreset, preset) != preset;

    Fighter* hero = Fighter::Local();
    if (!hero)
        return;
    // Has to come before the binding, because it looks for lasting skills in the slots as the
    // previous preset filled them.
    if (isAnother)
        EndLastingSkills(*hero);
    if (CurrentMode().lendsSkills)
        BindLentSkills(hero->skillBook);
    else
        hero->skillBook.Bind(DataManager::Instance()->skillList, TableManager::Instance()->skillInfoData, preset);
}

void SkillSlots::SkillCoolTimeRefresh(bool initPreset)
{
    Fighter* hero = Fighter::Local();
    if (!hero)
        return;
    if (initPreset)
        EndLastingSkills(*hero);
    for (const int number : hero->skillBook.SlotsByOrder())
        hero->skillBook.SetSkillCoolTime(hero->skillBook.InSlot(number)->code, 0);
}

void SkillSlots::Tick()
{
    // Without a fighter the buttons are drawn from this empty book.
    static const SkillBook none;
    const Fighter* hero = Fighter::Local();
    for (int number = 1; number <= SkillSlotCount; ++number)
        slot[number - 1]->Show(hero ? hero->skillBook : none, number);
}

std::optional<Text> SkillSlots::WhyPresetIsFixed() const
{
    if (!skillMode.empty() || Service<RoomVisit>().isCreateOrJoinRoom)
        return Tr("플레이 도중 스킬 프리셋 변경이 불가능합니다.");
    if (!CurrentMode().sharesSkillPreset && IsBossPlay())
        return Tr("보스 도전 중에는 스킬 프리셋 변경이 불가능합니다.");
    return std::nullopt;
}

void SkillSlots::ChoosePreset(int preset)
{
    if (const std::optional<Text> reason = WhyPresetIsFixed()) {
        // The pressed toggle is already lit, so the one in force is selected again, without
        // notifying and so without coming back here.
        presets->Select(PresetInForce(), Notify::Nobody);
        return UIManager::Instance()->ShowToast(*reason);
    }
    PlaySound(Sfx::Click);
    // The empty mode name is right here, as WhyPresetIsFixed refuses whenever skillMode is set.
    StorePreset(PresetKind::Skill, {}, preset);
    NotifySkillSlotGroupView();
}

} // namespace game
