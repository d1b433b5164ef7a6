/*
 * Shows the monster book: a list of monsters and, for the chosen one, its kills, attack bonus and
 * two buttons that raise its level. Pressing a cell publishes its entry through NotifyInfo::Book;
 * the popup receives it, marks it as selected and redraws. One button needs enough kills, the
 * other makes up the shortfall with diamonds, and both pass their result through Settle, which
 * counts the quest, queues the save and refreshes. Cells and popup work on the same entries, those
 * of DataManager's bookList.
 */
#include "engine/draw/particles.h"
#include "engine/widget/list_view.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/record_channels.h"
#include "game/data/stats/book_bonus.h"
#include "game/data/tables/table_manager.h"
#include "game/growth/book_rules.h"
#include "game/growth/buying.h"
#include "game/hud/growth_popup.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using GameData::Book;

// Caps the printed total alone; progress and price use the real count.
constexpr int MostKillsShown = 100'000;
constexpr double LookAgainSeconds = 1; ///< The fight goes on counting kills behind the book.
// How long the diamond button must rest after a free level before it may charge.
constexpr double RestSeconds = 1;

class BookItem : public Component {
public:
    void SetItemData(const TableData::MonsterInfo& monster)
    {
        // Kept for the press handler, which looks the entry up by it.
        code = monster.code;
        const Book* record = DataManager::Instance()->GetBookInfo(code);
        // A record can exist without being registered, so both are asked. isKnown also guards the
        // uses of `record` below.
        const bool isKnown = record && IsRegistered(*record);
        bg->SetSprite({"AtlasUI", isKnown ? "Slot_Frame1" : "Slot_Frame0"});
        monImg->SetSprite({"AtlasThumnail2", monster.thumbnail});
        monImg->shade.tint = !isKnown ? disableColor : record->selected ? enableChoiceColor : enableNotChoiceColor;
        entry.SetActive(isKnown);
        lockObj.SetActive(!isKnown);
        choiceObj.SetActive(isKnown && record->selected);
        // The labels keep their old content, which is hidden along with `entry`.
        if (!isKnown)
            return;

        const bool isLast = IsAtLastLevel(*TableManager::Instance(), *record);
        monsterNameTxt->SetText(Tr(monster.name));
        // Players read one less than the stored level: the lowest registered level, 1, shows as 0.
        levelTxt->SetText(Raw(isLast ? "MAX" : std::to_string(record->level - 1)));
        kills->Owner().SetActive(!isLast);
        kills->SetValue(static_cast<double>(LevelCount(*record)) / KillsPerBookLevel);
        // Spare kills are not cut off: level 1 with 12,000 kills reads (12000/10000).
        countTxt->SetText(Raw(fmt::format("({}/{})", LevelCount(*record), KillsPerBookLevel)));
    }

    Color enableChoiceColor = White; ///< The picture's.
    Color enableNotChoiceColor = White;
    Color disableColor = Color::Rgb(0x10162c);
    FIELDS(enableChoiceColor, enableNotChoiceColor, disableColor)
    VIEWS(bg, monImg, entry, monsterNameTxt, levelTxt, kills, countTxt, lockObj, choiceObj)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            // The entry is looked up at the press, not remembered from SetItemData, so a monster
            // registered in between is found. Share gives the shared_ptr that the popup then
            // keeps.
            OwnedList<Book>& book = DataManager::Instance()->bookList;
            const Book* record = book.Find(code);
            if (!record || !IsRegistered(*record))
                return TellRefusal("등록된 몬스터 정보가 없습니다.");
            PlaySound(Sfx::Click);
            Publish(NotifyInfo::Book, book.Share(*record));
        });
    }

    View<Image> bg, monImg;
    View<Label> monsterNameTxt, levelTxt, countTxt;
    View<Gauge> kills;
    View<> entry, lockObj, choiceObj;
    int64_t code = 0;
};

class UIPopup_Book : public GrowthPopup {
public:
    void Open() override
    {
        const Tables& tables = *TableManager::Instance();
        const int listed = static_cast<int>(tables.monsterInfoData.Rows().size());
        // The unlock count comes from a table. Clamping keeps the list from asking for monsters
        // beyond the last row, or for a negative number of them.
        monsters->SetCount(std::clamp(tables.commonData.GetBookListUnlock(), 0, listed));
        following.Restart(FollowTheFight());
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_BOOK_REGISTER, 1);
    }

    // The marks are stored in the book entries and not in the popup, so they have to be cleared
    // here.
    void Close() override { Mark(nullptr); }

    VIEWS(monsters, totalRatio, guideView, focusView, monsterImg, cheer, nameTxt, level, killCnt, stats, progress,
          gaugeTxt, buttons, registerBtn, momentlyRegisterBtn, close)

private:
    void OnCreated() override
    {
        monsters->Show<BookItem>(0, [](BookItem& cell, int index) {
            cell.SetItemData(TableManager::Instance()->monsterInfoData.GetMonsterIndexInfo(index));
        });
        Subscribe<std::shared_ptr<Book>>(*this, NotifyInfo::Book, [this](const auto& entry) { Choose(entry); });
        // The result goes back to PriceButton, which goes on after a success and stops at a
        // refusal. Both handlers need currentBook to be set.
        registerBtn->OnHold(HoldFromFirstTick, MenuLock::BOOK_REGISTER,
                            [this] { return Settle(RaiseBookByKills(*TableManager::Instance(), *currentBook)); });
        momentlyRegisterBtn->OnHold(HoldFromFirstTick, MenuLock::BOOK_REGISTER, [this] { return RegisterAtOnce(); });
        Button& atOnce = momentlyRegisterBtn->Owner().GetOrAdd<Button>();
        // A press during the rest cancels it, so quick taps count as one run; the release starts
        // the full wait again.
        atOnce.onPress.Listen(*this, [this] { resting.Stop(); });
        atOnce.onRelease.Listen(*this, [this] { resting.Restart(Rest()); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    Routine FollowTheFight()
    {
        // An empty list is taken as not loaded yet. The load has to finish before the scroll,
        // which reads the entries. The scroll stands outside the loop, so the redraws do not pull
        // the list back to that monster.
        if (DataManager::Instance()->bookList.empty())
            co_await NetworkManager::API().LoadBook();
        ScrollToPaidLevel();
        while (true) {
            Refresh();
            co_await Seconds(LookAgainSeconds);
        }
    }

    /// The first monster of which enough have been killed for its next level.
    void ScrollToPaidLevel()
    {
        const Tables& tables = *TableManager::Instance();
        for (int index = 0; index < monsters->Count(); ++index) {
            const Book* entry =
                DataManager::Instance()->GetBookInfo(tables.monsterInfoData.GetMonsterIndexInfo(index).code);
            // LevelCount reaches 10,000 exactly when no kills are missing, the same condition
            // under which RaiseBookByKills accepts.
            if (entry && LevelCount(*entry) >= KillsPerBookLevel && !IsAtLastLevel(tables, *entry))
                return monsters->ScrollToItem(index);
        }
    }

    static void Mark(const Book* chosen)
    {
        // Compares addresses, so `chosen` must be the object in the list and not a copy of it.
        // With nullptr no entry stays marked.
        for (Book& entry : DataManager::Instance()->bookList)
            entry.selected = &entry == chosen;
    }

    void Choose(std::shared_ptr<Book> entry)
    {
        for (const View<PriceButton>& button : {registerBtn, momentlyRegisterBtn})
            button->Block(); // Another finger may still hold it, for the monster before.
        currentBook = std::move(entry);
        Mark(currentBook.get());
        Refresh();
    }

    void Refresh() override
    {
        monsters->Refresh();
        totalRatio.Show(Raw(fmt::format("{}%", BookAtk(DataManager::Instance()->bookList))));
        guideView.SetActive(!currentBook);
        focusView.SetActive(currentBook != nullptr);
        if (currentBook)
            ShowFocus(*currentBook);
    }

    void ShowFocus(const Book& entry)
    {
        const Tables& tables = *TableManager::Instance();
        if (const TableData::MonsterInfo* monster = tables.monsterInfoData.GetMonsterInfo(entry.code)) {
            monsterImg->SetSprite({"AtlasMonsterBook", monster->thumbnail});
            nameTxt->SetText(Tr(monster->name));
        }
        const bool isLast = IsAtLastLevel(tables, entry);
        // For example, level 3 with 25,000 kills: 5,000 count towards the next level, the gauge
        // stands at 50%, the price is 500 diamonds and the level reads 2.
        const int kills = LevelCount(entry);
        level.Show(Raw(fmt::format("{}{}", entry.level - 1, isLast ? "(MAX)" : "")));
        killCnt.Show(Raw(std::to_string(std::min(entry.count, MostKillsShown))));
        stats.Show(Tr("공격력 {0}% 증가", BookAtk(entry)));

        const double percent = isLast ? 100 : 100.0 * kills / KillsPerBookLevel;
        progress->SetValue(percent / 100);
        gaugeTxt->SetText(Raw(isLast ? "100%" : fmt::format("{}%({}/{})", percent, kills, KillsPerBookLevel)));

        const int price = InstantBookPrice(entry);
        momentlyRegisterBtn->Show("dia", Raw(std::to_string(price)), DataManager::Instance()->goods.diamond >= price);
        // Capped, unlike the gauge's text, so spare kills read 10000/10000 here.
        registerBtn->Show(Raw(fmt::format("{}/{}", std::min(kills, KillsPerBookLevel), KillsPerBookLevel)),
                          kills >= KillsPerBookLevel);
        buttons.SetActive(!isLast); // Hiding them ends a hold.
    }

    /// Whoever has taken a free level holds on, or taps on, for more of them. He pays only once his hand has rested.
    Attempt<> RegisterAtOnce()
    {
        const Tables& tables = *TableManager::Instance();
        const bool isFree = InstantBookPrice(*currentBook) == 0;
        // A price above 0 means that at least 10 kills are missing, so RaiseBookByKills cannot
        // raise the level and its refusal ends the hold. wasFree stays true on this path, so
        // further taps are refused as well until Rest clears it.
        if (wasFree && !isFree)
            return RaiseBookByKills(tables, *currentBook); // It tells what is lacking.
        wasFree = isFree;
        return Settle(RaiseBookAtOnce(*DataManager::Instance(), tables, *currentBook));
    }

    Routine Rest()
    {
        // Without this wait the second could run out while the finger is still down.
        if (!momentlyRegisterBtn->IsActive()) // The last level has hidden it under the finger.
            co_await Until([] { return Service<Input>().HasTouchEnded(); });
        co_await RealSeconds(RestSeconds);
        wasFree = false;
    }

    /// Saves and shows a level that was bought.
    Attempt<> Settle(Attempt<> attempt)
    {
        // A refusal passes through with nothing counted, saved or shown.
        if (!attempt)
            return attempt;
        // Comes before the save is queued, since the quest list is part of that save.
        QuestManager::AddQuestProgressPoint(QuestType::QUEST_BOOK_LEVEL_UP, 1);
        PendingSaves::Instance()->Add({.lists = {Upload::Book, Upload::Quest}, .money = true}, Owner());
        UIManager::Instance()->ShowToast(Tr("강화가 완료되었습니다."), Sfx::ShopBuy);
        cheer->Play();
        // Redraws at once, so that price and buttons fit the new level before a held button buys
        // again.
        Refresh();
        return attempt;
    }

    View<ListView> monsters;
    View<> guideView, focusView, buttons;
    View<Image> monsterImg;
    View<Particles> cheer;
    View<Label> nameTxt, gaugeTxt;
    View<Gauge> progress;
    ValueRow totalRatio, level, killCnt, stats;
    View<PriceButton> registerBtn, momentlyRegisterBtn;
    View<Button> close;
    // Null until a cell is pressed. Shared ownership keeps the entry valid even if the list lets
    // go of it.
    std::shared_ptr<Book> currentBook;
    bool wasFree = false; ///< The last level that came at once; forgotten after a rest.
    RoutineGroup resting{this};
    // Ends with the popup's deactivation, which is what stops the endless loop of FollowTheFight.
    RoutineGroup following{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(BookItem);
COMPONENT(UIPopup_Book);

} // namespace game
