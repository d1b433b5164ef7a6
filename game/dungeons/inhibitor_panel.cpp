// The panel at the mutation bosses' entrance in which their pieces raise the dimensional inhibitor.

#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/mutation_rules.h"
#include "game/growth/buying.h"
#include "game/server/pending_saves.h"

namespace game {
namespace {

// Shows the inhibitor's level, damage bonus and price, and buys its next level while the button is
// held.
class InhibitorStatusUI : public Component {
public:
    VIEWS(titleTxt, statusTxt, upgradeBtn, upgradeParticle)

private:
    // Built afresh from the player's data and the tables for each use, so the panel itself holds
    // no state that could go stale.
    static Inhibitor Own() { return {*DataManager::Instance(), *TableManager::Instance()}; }

    void OnCreated() override
    {
        upgradeBtn->OnHold(HoldFromPress, MenuLock::SYSTEM_OPENING4, [this] { return Upgrade(); });
        // Upgrade() does not redraw the texts; they follow with this event, or when the panel is
        // next activated.
        SubscribeWhileShown(*this, UI::TopGoodsRefresh, [this] { Refresh(); });
    }

    void OnActivated() override { Refresh(); }

    Attempt<> Upgrade()
    {
        // Asked again at each attempt, before anything is changed. An empty text means consent;
        // any other goes back as the reason.
        if (const std::string_view refusal = Own().Refusal(); !refusal.empty())
            return {refusal};
        Own().Upgrade();
        PendingSaves::Instance()->Add({.lists = {Upload::Inhibitor}, .money = true}, Owner());
        PlaySound("강화사운드");
        upgradeParticle->Play();
        return {};
    }

    void Refresh()
    {
        const Inhibitor inhibitor = Own();
        // At level 0 the title has no number and the bonus line is empty; at level 3 the title
        // ends in "[+3]".
        const bool isBuilt = inhibitor.Level() >= 1;
        titleTxt->SetText(isBuilt ? Tr("차원의 억제기 [+{0}]", inhibitor.Level()) : Tr("차원의 억제기"));
        statusTxt->SetText(isBuilt ? Tr("전체 피해 {0}% 증가", inhibitor.Row().atk) : Text{});
        upgradeBtn->Show("roul_key", Raw(GameUtil::GetCommaFormat(inhibitor.Row().cost)), inhibitor.Refusal().empty());
    }

    View<Label> titleTxt;
    View<Label> statusTxt;
    View<PriceButton> upgradeBtn;
    View<Particles> upgradeParticle;
};

} // namespace

COMPONENT(InhibitorStatusUI);

} // namespace game
