// What the player reads: the panels along the top and at the left of the fight.

#include "engine/widget/button.h"
#include "engine/widget/follower.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "gallery/fight/hunt.h"
#include "gallery/pages.h"
#include "gallery/player.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"

namespace gallery {
namespace {

constexpr Color TipTitleColor = Color::Rgb(0xffc24b);
constexpr double TimerPeriod = 0.25;

Text TipText(std::string_view title, const Text& text)
{
    return Colored(Tr(title), TipTitleColor) + Raw("\n") + text;
}

// Filled once on creation; nothing here follows a later change.
class Profile : public Component {
public:
    VIEWS(nickname, power)

private:
    void OnCreated() override
    {
        nickname->SetText(Tr(Player::Name));
        power->SetText(Raw(game::GameUtil::GetUnitFormat(Player::Attack)));
    }

    View<Label> nickname;
    View<Label> power;
};

class Goods : public Component {
public:
    VIEWS(gold, diamonds, stones)

private:
    void OnCreated() override
    {
        Bind(*gold, &Purse::gold, "골드");
        Bind(*diamonds, &Purse::diamonds, "다이아");
        Bind(*stones, &Purse::stones, "마정석");
    }

    void Bind(Button& pill, double Purse::* good, std::string_view name)
    {
        Player& player = Service<Player>();
        // A reference into the purse, so that both callbacks read the amount of the moment and not
        // the one at binding.
        const double& amount = player.Goods().*good;
        Watch(player.onGoodsChanged, *this, [&] { pill.SetText(Raw(game::GameUtil::GetCommaFormat(amount))); });
        // The captured references name the button and the purse themselves, which outlive this
        // call. The parameter name does not, hence its copy.
        pill.onClick.Listen(*this, [&, name] {
            ShowTip(TipText(name, Raw(game::GameUtil::GetSeparatedDigits(amount))), pill.Area(), Side::Below);
        });
    }

    View<Button> gold;
    View<Button> diamonds;
    View<Button> stones;
};

class BuffBar : public Component {
public:
    VIEWS(buff)

private:
    void OnCreated() override
    {
        Watch(Service<Player>().onBuffsChanged, *this, [this] { Show(); });
        // Time runs down without an event, so the clocks are redrawn four times a second.
        CallRepeatedly("timers", TimerPeriod, TimerPeriod, [this] { Show(); });
        for (size_t i = 0; i < buff.size(); ++i)
            buff[i]->onClick.Listen(*this, [this, i] {
                // Looked up at the click, because slot i shows whichever buff is at i by then.
                // Show hides the slots past the last buff, which keeps the index in range.
                const Buff& shown = Service<Player>().Buffs()[i];
                ShowTip(TipText(shown.info->name, shown.description), buff[i]->Area(), Side::Below);
            });
    }

    void Show()
    {
        const std::vector<Buff>& buffs = Service<Player>().Buffs();
        // The number of slots is fixed: with two buffs the third slot and those after it are
        // hidden, and buffs beyond the last slot are not shown.
        for (size_t i = 0; i < buff.size(); ++i) {
            buff[i].SetActive(i < buffs.size());
            if (i < buffs.size()) {
                buff[i].Owner().Find<Image>()->SetSprite({"AtlasIcon", buffs[i].info->imagePath});
                buff[i]->SetText(TimeLeft(buffs[i]));
            }
        }
    }

    static Text TimeLeft(const Buff& buff)
    {
        // No end time means that the buff stays.
        if (!buff.endsAt)
            return Raw("∞");
        // Rounded up, so 64.2 seconds give 65 and read 1:05, and 0:00 does not come before the
        // end.
        const auto seconds = static_cast<int>(std::ceil(*buff.endsAt - Time().Seconds()));
        return Raw(fmt::format("{}:{:02}", seconds / 60, seconds % 60));
    }

    std::vector<View<Button>> buff;
};

class QuestStrip : public Component {
public:
    VIEWS(title, task, done)

private:
    void OnCreated() override
    {
        Watch(Service<Player>().onQuestChanged, *this, [this] { Show(); });
        Owner().Get<Button>()->onClick.Listen(*this, [this] { Follow(); });
    }

    void Show()
    {
        const Player& player = Service<Player>();
        const Quest& quest = player.CurrentQuest();
        title->SetText(Tr("[임무] {0}", Tr(quest.title)));
        // The goal is used twice: inside the translated task and as the total behind the slash.
        task->SetText(Tr("{0} ({1}/{2})", Tr(quest.task, quest.goal), player.QuestProgress(), quest.goal));
        done.SetActive(player.IsQuestDone());
    }

    void Follow()
    {
        Player& player = Service<Player>();
        const Quest& quest = player.CurrentQuest();
        // Built before the claim, after which this quest may no longer be the current one.
        const Text reward = Tr("<sprite=AtlasUI/ico_post_dia> {0}", quest.diamonds);
        if (player.IsQuestDone()) {
            player.ClaimQuest();
            game::PlaySound(game::Sfx::ShopBuy);
            Announce(Tr("임무 완료!  {0}", reward));
        } else {
            ShowTip(TipText("보상", reward), *Owner().Get<Rect>(), Side::Right);
        }
    }

    View<Label> title;
    View<Label> task;
    View<> done;
};

/// The stage's name, the way to its boss, and then the boss's HP.
class StageBoard : public Component {
public:
    VIEWS(place, progress, bossHp, summon, countdown, bossTag)

private:
    void OnStarted() override
    {
        // The callbacks keep this reference, so the Hunt has to be there for as long as they can
        // be called.
        Hunt& hunt = *Hunt::Instance();
        Watch(hunt.onPlaceChanged, *this,
              [&] { place->SetText(Tr("스테이지 {0} · {1}", hunt.Stage(), Tr(hunt.PlaceName()))); });
        hunt.onBossBeaten.Listen(*this, [] { Announce(Tr("보스 처치! 다음 스테이지로 갑니다.")); });
        summon->onClick.Listen(*this, [&] { hunt.SummonBoss(); });
    }

    void Tick() override
    {
        const Hunt& hunt = *Hunt::Instance();
        // Null for the 0.9 seconds between the portal and the boss, though IsBossFight is already
        // true: the button is off while the progress gauge still shows.
        const Monster* boss = hunt.Boss();
        summon->SetInteractable(!hunt.IsBossFight());
        // With 37 kills it announces 63 to go.
        countdown->SetText(hunt.IsBossFight() ? Tr("전투 중")
                                              : Tr("자동소환 ({0})", Hunt::KillsForBoss - hunt.Kills()));

        progress.SetActive(!boss);
        bossHp.SetActive(boss);
        // The tag goes at the moment of death, while the HP gauge stays until the boss has left
        // the field.
        bossTag.SetActive(boss && !boss->IsDead());
        if (boss) {
            Fill(*bossHp, "보스 체력 {0}%", boss->HpShare());
            bossTag->Follow(&boss->Owner());
            bossTag.Owner().Get<Label>()->SetText(Tr(boss->Kind().name));
        } else {
            // Without the cast the integers would divide to 0 until the hundredth kill.
            Fill(*progress, "보스 소환까지 {0}%", static_cast<double>(hunt.Kills()) / Hunt::KillsForBoss);
        }
    }

    static void Fill(Gauge& gauge, std::string_view text, double share)
    {
        gauge.SetValue(share);
        // Read back from the gauge, so that the number matches the bar whatever SetValue makes of
        // a share below 0 after the last blow. A value of 0.374 reads 37.
        gauge.Owner().Get<Label>()->SetText(Tr(text, std::lround(100 * gauge.Value())));
    }

    View<Label> place;
    View<Gauge> progress;
    View<Gauge> bossHp;
    View<Button> summon;
    View<Label> countdown;
    View<Follower> bossTag;
};

} // namespace

// Layouts refer to these classes by name, so renaming one means changing the layouts that use it.
GALLERY_COMPONENT(Profile);
GALLERY_COMPONENT(Goods);
GALLERY_COMPONENT(BuffBar);
GALLERY_COMPONENT(QuestStrip);
GALLERY_COMPONENT(StageBoard);

} // namespace gallery
