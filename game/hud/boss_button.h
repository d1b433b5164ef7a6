#pragma once

#include "engine/widget/image.h"
#include "engine/widget/toggle.h"
#include "game/hud/hud_panel.h"

namespace game {

namespace TableData {
struct MonsterInfo;
}

/// The button that summons the stage's boss, gives its fight up, or leaves a dungeon; and under it the automatic
/// summons. Each scene finds it hidden, and its arena shows it and listens.
class BossButton : public HudPanel {
public:
    void ShowSummon(const TableData::MonsterInfo* boss);
    void ShowGiveUp();
    /// A press asks the question first. It switches the automatic summons off.
    void ShowWithdrawal(Text question = Tr("이대로 철수하면 보상을 수령할 수 없습니다.\r\n철수하시겠습니까?"));
    void SetInteractable(bool isInteractable) { bossSpawnBtn->SetInteractable(isInteractable); }

    /// If the automatic summons is on, it counts down from the top. `HudEvent::AutoBossOff` switches it off.
    void AutoBossCountStart();

    void Setup(bool) override { AllDispose(); }
    void AllDispose() override;

    Event<> onSummon; ///< By a press or by the countdown.
    Event<> onGiveUp;
    Event<> onWithdraw; ///< The player has said yes.

    VIEWS(bossSpawnBtn, bossSpawnBtnText, bossSpawnBtnAvatar, bossSpawnBtnEffect, bossSpawnBtnLock, bossCoolTime,
          autoBoss, autoBossCountText)

private:
    enum class Offer { Nothing, Summon, GiveUp, Withdrawal };

    void OnCreated() override;
    void Show(Offer offer, Text caption);
    void OnPressed();
    void ExitAutoBoss();
    Routine AskToWithdraw();
    Routine AutoBossCount();
    Routine BossCoolTimeRoutine();

    View<Button> bossSpawnBtn;
    View<Label> bossSpawnBtnText;
    View<Image> bossSpawnBtnAvatar;
    View<> bossSpawnBtnEffect;
    View<> bossSpawnBtnLock; ///< The mark of a press that leads out of the fight.
    View<Gauge> bossCoolTime;
    View<Toggle> autoBoss;
    View<Label> autoBossCountText;

    Offer offer = Offer::Nothing;
    Text withdrawalQuestion;
    RoutineGroup countdown{this};
    RoutineGroup coolTime{this};
    RoutineGroup question{this};
};

} // namespace game
