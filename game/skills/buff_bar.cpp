/*
 * Keeps one icon for each buff code and shows or hides it as buffs come and go. Published events
 * and replies of the server all end in the same two methods, one that shows an icon and one that
 * hides it. Between `AllDispose` and the next `Setup` a lock turns new buffs away, and `Setup`
 * then asks again for those of the server and the rank. The whole row can also be hidden, without
 * touching the single icons, while a mission is open.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/log_manager.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/skills/buff_slot.h"
#include "game/skills/buffs.h"

namespace game {
namespace {

constexpr std::pair<std::string_view, std::string_view> DebuffLogLines[] = {
    {BuffCode::Jamming, "이동이 제한된 상태입니다."},
    {BuffCode::SkillBan, "스킬 사용이 불가능 합니다."},
    {BuffCode::ElectricShock, "감전된 상태입니다."},
};

/// The icons of what skills, bosses, the server and the weekly rank have laid on the hero, the newest last.
class BuffBar : public HudPanel {
public:
    void Setup(bool) override
    {
        // The lock has to go first, or both calls below would show nothing.
        isBuffLock = false;
        ShowServerBuffs();
        ShowUseRankBuff();
    }

    void AllDispose() override
    {
        isBuffLock = true;
        for (const auto& [code, icon] : iconsByCode)
            icon->Owner().SetActive(false);
    }

    void SetShown(bool isShown) { icons.SetActive(isShown); }

    VIEWS(icons, toolTip)

private:
    void OnCreated() override
    {
        Subscribe<std::string>(*this, Buff::Began, [this](const std::string& code) { SetBuffObject(code); });
        Subscribe<std::string>(*this, Buff::Ended, [this](const std::string& code) { RemoveBuffObject(code); });
        NetworkManager::Instance()->buffsArrived.Listen(*this, [this] { ShowServerBuffs(); });
        NetworkManager::Instance()->myRankArrived.Listen(*this, [this] { ShowUseRankBuff(); });
    }

    void SetBuffObject(std::string_view code)
    {
        const TableData::BuffInfo* buff = TableManager::Instance()->buffInfoData.Find(code);
        if (isBuffLock || !buff)
            return;

        // One that stays keeps its place, though every reply of the server tells of it again.
        BuffSlotBase& icon = IconOf(buff->code);
        // A timed buff moves to the end whenever it begins anew, a lasting one only if it was
        // hidden. This must be asked before `SetData`, which makes the icon active.
        if (buff->duration > 0 || !icon.Owner().IsActiveSelf())
            icon.Owner().SetSiblingIndex(icons->Children().size() - 1);
        icon.SetData(*buff);

        for (const auto& [debuff, line] : DebuffLogLines)
            if (debuff == code)
                ShowLog(Tr(line));
    }

    void RemoveBuffObject(std::string_view code)
    {
        // A code that never had an icon is passed over, as when all debuffs are cleared though
        // none had begun.
        if (const auto found = iconsByCode.find(code); found != iconsByCode.end())
            found->second->Owner().SetActive(false);
    }

    /// Each buff has its own, which is made when it is first needed.
    BuffSlotBase& IconOf(const std::string& code)
    {
        // A reference into the map, so that the assignment below fills the entry. The click
        // handler copies the pointer as it then stands, and so must be made after it.
        BuffSlotBase*& icon = iconsByCode[code];
        if (!icon) {
            Object& made = Instantiate("BuffBadge", &*icons);
            made.name = code;
            icon = made.Get<BuffSlotBase>();
            made.Get<Button>()->onClick.Listen(*this, [this, icon] { toolTip->ShowToolTip(*icon); });
        }
        return *icon;
    }

    void ShowServerBuffs()
    {
        // "Y" shows the icon and another flag hides it, but an empty flag leaves it as it is.
        for (const ServerBuff& buff : ServerBuffs())
            if (buff.flag == "Y")
                SetBuffObject(buff.code);
            else if (!buff.flag.empty())
                RemoveBuffObject(buff.code);
    }

    void ShowUseRankBuff()
    {
        // Asks whether there is a band at all, not how much it gives: a rate of 0 still shows the
        // icon.
        if (RankingDrop())
            SetBuffObject(BuffCode::Ranking);
    }

    View<> icons;
    View<BuffSlotToolTip> toolTip;
    std::map<std::string, BuffSlotBase*, std::less<>> iconsByCode;
    bool isBuffLock = true; ///< Between two scenes.
};

} // namespace

COMPONENT(BuffBar);

void ShowBuffPanel()
{
    // A step counts as an open mission if it has no type and is not achieved. With no steps at
    // all, the icons are shown.
    const auto isOpenMission = [](const DBData::Tutorial& step) { return step.type.empty() && !step.isAchieve; };
    Hud<BuffBar>().SetShown(std::ranges::none_of(DataManager::Instance()->tutorials, isOpenMission));
}

} // namespace game
