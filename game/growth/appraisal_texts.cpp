/*
 * Turns rolled slots and cores into display text and composes the long help texts that go with
 * them. The Wording tables drive it: a stat code picks a row, the row formats the value, and the
 * same row supplies the name used in help lines and the phrase for the re-roll question. Help is
 * gathered line by line in a Lines, mixing fixed sentences with odds and ranges read from the
 * common table. The functions keep no state between calls.
 */
#include "game/growth/appraisal_texts.h"

#include "game/data/items.h"
#include "game/data/tables/tables.h"

namespace game::AppraisalText {
namespace {

using TableData::Common, TableData::CommonData;

// Indexed by grade minus 1, so it needs at least TopAppraisalGrade entries.
constexpr std::string_view GradeLetters[] = {"D", "C", "B", "A", "S", "SS"};
// The job slots that the help covers. JobOddsHelp writes 7 ranks times 5 stats, thus 35 blocks of
// ranges.
constexpr int JobRanks = 7;

/// How one stat is put into words. "{0}" is its value, written by `pattern`.
struct Wording {
    // The code by which slots, cores and range tables know the stat; WordingOf searches by it.
    std::string_view stat;
    std::string_view pattern; ///< Without one the fraction is cut off.
    std::string_view shown;
    std::string_view inHelp;
    // CoreWordings leaves it out, since SlotQuestion deals with the slots of jobs and titles.
    std::string_view inQuestion = "";

    std::string Number(double value) const
    {
        // Truncating first leaves the format nothing to round: 12.9 is written as 12.
        return pattern.empty() ? FormatValue(std::trunc(value), "0") : FormatValue(value, pattern);
    }

    Text Shown(double value) const { return Tr(shown, Number(value)); }
};

// Each in the order of its help text.
constexpr Wording JobWordings[] = {
    {"atk", "0", "공격력 {0}% 증가", "공격력 증가", "공격력 {0}%"},
    {"basicDmg", "0", "기본 공격력 피해 {0}% 증가", "기본공격 피해 증가", "기본 공격력 피해 {0}%"},
    {"skillDmg", "0", "스킬 피해 {0}% 증가 ", "스킬 피해 증가", "스킬 피해 {0}%"},
    {"goldRatio", "0.00", "골드 획득량 {0}% 증가", "골드 획득량 증가", "골드 획득량 {0}%"},
    {"equipRatio", "0.00", "장비 드랍율 {0}% 증가", "장비 드랍율", "장비 드랍율 {0}%"},
};
// Position matters here: entry i is the one stat of title slot i, and the help pairs it with that
// slot's name and floor. Moving an entry changes what the help tells players.
constexpr Wording TitleWordings[] = {
    {"goldRatio", "0.00", "골드 획득량 {0}%", "골드 획득량 증가", "골드 획득량 {0}%"},
    {"atk", "0", "공격력 {0}%", "공격력 증가", "공격력 {0}%"},
    {"criDmg", "0", "치명타 피해 {0}%", "치명타 피해 증가", "치명타 피해 {0}%"},
    {"blessDmg", "0", "관통타 피해 {0}%", "관통타 피해 증가", "관통타 피해 {0}%"},
    {"soulDmg", "0", "영혼타 피해  {0}%", "영혼타 피해 증가", "영혼타 피해 {0}%"},
    {"addPlayerHit", "", "명중 증가 {0}%", "명중 증가", "명중 증가 {0}%"},
};
// The line breaks stack a card's text in three lines: stat, value, "증가".
constexpr Wording CoreWordings[] = {
    {"atk", "0", "공격력\n{0}%\n증가", "공격력"},
    {"basicDmg", "0", "기본 공격력 피해\n{0}%\n증가", "기본공격력"},
    {"skillDmg", "0", "스킬 피해\n{0}%\n증가 ", "스킬공격력"},
    {"extraAddDmg", "0.00", "일반 몬스터 피해\n{0}%\n증가", "일반 몬스터 추가 피해"},
    {"bossAddDmg", "0.00", "보스 피해\n{0}%\n증가", "보스 추가 피해"},
    {"criDmg", "0.00", "치명타 피해\n{0}%\n증가", "치명타 피해"},
};
// Taken for a title stat that TitleWordings does not list.
constexpr Wording NoWording{};

constexpr std::string_view CoreAdvice[] = {
    "- 코어의 등급은 '일반-고급-희귀-영웅-전설-신화'입니다. ‘일반’이 최하, '신화'가 최상 등급입니다.",
    "- 코어 교체로 '신화' 등급이 나온 후 재교체를 시도할 때 알림이 뜹니다. '전설' 등급은 알림이 뜨지 않습니다.",
    "- '코어잠금' 옵션 활성화 시 현재 코어 세트를 보존할 수 있습니다.",
    "- '3개 동일 시 알림' 옵션 활성화 시 3개의 같은 능력치 증가 코어 등장 시 알림이 뜹니다. (예시) 보스 피해 증가 3개 "
    "시 알림",
    "- 학습단계가 올라갈수록 전설 이상 등급이 보장되는 슬롯의 수가 늘어납니다. 학습단계는 5개의 프리셋에 공통으로 "
    "적용됩니다.",
};
// These thresholds are typed in, not read from a table as the odds are, so a change to the
// learning steps has to be repeated here.
constexpr std::string_view LearningExamples[] = {
    "[예시]",
    "- 0단계: 슬롯 3칸 모두 일반~신화 등급 랜덤하게 등장",
    "- 1단계 (2,000회 이상): 슬롯 1칸에서 전설 이상 보장",
    "- 2단계 (10,000회 이상): 슬롯 2칸에서 전설 이상 보장",
    "- 3단계 (20,000회 이상): 슬롯 3칸에서 전설 이상 보장",
    "- 4단계 (35,000회 초과): 슬롯 3칸에서 신화 이상 보장",
};

/// A long text in the making.
struct Lines {
    Text text;

    // The newline comes after the line, so a finished text ends with one and whatever is appended
    // starts on a fresh line.
    void Add(const Text& line) { (text += line) += Raw("\n"); }
    void Gap() { text += Raw("\n"); }
};

// Returns a reference into the table or to `otherwise` itself, so both must outlive the result.
// The callers here pass constants that live as long as the program.
const Wording& WordingOf(std::span<const Wording> wordings, std::string_view stat, const Wording& otherwise)
{
    const auto found = std::ranges::find(wordings, stat, &Wording::stat);
    return found == wordings.end() ? otherwise : *found;
}

const Wording& WordingOf(SlotKind kind, std::string_view stat)
{
    // An unknown job stat reads as attack, the first entry, whereas an unknown title stat gets the
    // blank wording.
    return kind == SlotKind::Job ? WordingOf(JobWordings, stat, JobWordings[0])
                                 : WordingOf(TitleWordings, stat, NoWording);
}

/// The rank with which a slot opens.
std::string RankOfSlot(const Tables& tables, SlotKind kind, int index)
{
    // The slot opens on clearing FloorOfSlot(index), and the rank is looked up for the floor after
    // that one.
    return RankOfFloor(tables, kind, FloorOfSlot(index) + 1);
}

Text NameOfSlot(const Tables& tables, SlotKind kind, int index)
{
    return RankName(kind, RankOfSlot(tables, kind, index));
}

Text RangeText(const Common* range, std::string_view pattern)
{
    // A range that the table lacks gives an empty text, so its help line stays but shows no
    // numbers.
    return range ? Tr("{0}~{1}", FormatValue(range->value1, pattern), FormatValue(range->value2, pattern)) : Text();
}

Text JobOddsHelp(const Tables& tables)
{
    const CommonData& common = tables.commonData;
    Lines help;
    help.Add(Raw(" ") + Tr("[등급 확률표]"));
    for (const Common* odds : common.GetJobRatio())
        help.Add(Raw("- ") + Tr("{0}급: {1}%", GradeLetter(odds->index), odds->value1));
    help.Gap();
    help.Add(Tr("[능력치 증가 범위]"));
    // The 20% is fixed in the sentence and fits the five job wordings, 100 / 5. Another stat would
    // need another figure.
    help.Add(Tr("* 등급 내 능력치 등장 확률은 20%로 동일합니다."));
    for (int index = 0; index < JobRanks; ++index) {
        const Text rank = NameOfSlot(tables, SlotKind::Job, index);
        // Costs count from 1 while slots count from 0. The cost also serves as a key: GetJobStats
        // takes it beside stat and grade, so the same grade can have other ranges at another rank.
        const int price = common.GetJobCost(index + 1);
        for (const Wording& wording : JobWordings) {
            for (int grade = 1; grade <= TopAppraisalGrade; ++grade)
                help.Add(Tr("[{0}] {1} {2}급 범위 {3}%", rank, Tr(wording.inHelp), GradeLetter(grade),
                            RangeText(common.GetJobStats(wording.stat, grade, price), "0")));
            help.Gap();
        }
    }
    help.Add(Tr("* 직급 한 칸에서 SS등급의 동일한 능력치가 1회 이상 나올 경우 이전 증가률보다 높은 증가률이 "
                "보장됩니다. (SS등급만)"));
    return help.text;
}

Text TitleOddsHelp(const Tables& tables)
{
    const CommonData& common = tables.commonData;
    Lines help;
    help.Add(Tr("[등급 확률표]"));
    for (const Common* odds : common.GetAuthorityRatio())
        help.Add(Tr("{0}급: {1}%", GradeLetter(odds->index), odds->value1));
    help.Gap();
    help.Add(Tr("[능력치 증가 범위]"));
    // A title slot has one stat, so there is no loop over stats within a rank as in JobOddsHelp.
    // The gap goes before a block, except the first, and the closing note follows the last block
    // directly.
    for (int index = 0; index < std::ssize(TitleWordings); ++index) {
        const Wording& wording = TitleWordings[index];
        if (index > 0)
            help.Gap();
        // The rank goes in bare, without the word that RankName adds to titles.
        for (int grade = 1; grade <= TopAppraisalGrade; ++grade)
            help.Add(Tr("[{0}] {1} {2}급 범위 {3}%", Tr(RankOfSlot(tables, SlotKind::Title, index)), Tr(wording.inHelp),
                        GradeLetter(grade), RangeText(common.GetAuthorityStats(wording.stat, grade), "#,##0")));
    }
    help.Add(Tr("* 권한 한 칸에서 SS등급의 동일한 능력치가 1회 이상 나올 경우 이전 증가률보다 높은 증가률이 "
                "보장됩니다. (SS등급만)"));
    return help.text;
}

} // namespace

Text RankName(SlotKind kind, std::string_view rank)
{
    return kind == SlotKind::Title ? Tr("{0} 파수꾼", Tr(rank)) : Tr(rank);
}

std::string_view GradeLetter(int grade)
{
    // Grade 0 is read as 1 and a grade above the top as the top, which keeps the index within the
    // letters.
    return GradeLetters[std::clamp(grade, 1, TopAppraisalGrade) - 1];
}

Text SlotRow(SlotKind kind, const GameData::JobStatus& slot)
{
    return WordingOf(kind, slot.type).Shown(slot.value);
}

Text SlotHint(const Tables& tables, SlotKind kind, int index)
{
    return Tr(kind == SlotKind::Job ? "{0} 직급 이상 오픈" : "칭호 '{0}' 획득 시 해금",
              NameOfSlot(tables, kind, index));
}

Text SlotQuestion(SlotKind kind, const GameData::JobStatus& slot)
{
    const Wording& wording = WordingOf(kind, slot.type);
    // Grades below the top share the S sentence, so the question fits S and SS alone. {0} is the
    // stat's phrase with its value; {1}, used twice, is a line break.
    const std::string_view question =
        slot.grade == TopAppraisalGrade
            ? "<color=#ff0069>{0}</color>{1}{1}SS등급을 평가 받았습니다.\r\n재평가를 받을 시 기존에 평가 받았던\r\n"
              "부분이 사라지게 됩니다. 재평가\r\n하시겠습니까?"
            : "<color=#ff0069>{0}</color>{1}{1}S등급을 평가 받았습니다.\r\n재평가를 받을 시 기존에 평가 받았던\r\n"
              "부분이 사라지게 됩니다. 재평가\r\n하시겠습니까?";
    return Tr(question, Tr(wording.inQuestion, wording.Number(slot.value)), "\n");
}

Text RankHelp(const Tables& tables, SlotKind kind)
{
    Lines help;
    if (kind == SlotKind::Job) {
        help.Add(Tr("무한의 빌딩 컨텐츠에서 일정 층을 돌파하면 플레이어의 능력치를 증가시킬 수 있는 슬롯이 개방됩니다. "
                    "각 직급의 능력치 옵션은 재평가를 통해 추가/변경할 수 있습니다."));
        help.Gap();
        for (int index = 0; index < JobRanks; ++index)
            help.Add(Tr("- {0}: {1}층 클리어 시 개방", NameOfSlot(tables, kind, index), FloorOfSlot(index)));
        return help.text;
    }

    help.Add(Tr("무한의 감옥 컨텐츠에서 일정 층을 돌파하면 플레이어의 능력치를 증가시킬 수 있는 슬롯이 개방됩니다. "
                "각 권한에서 얻을 수 있는 능력치의 등급 및 증가 수치는 재평가를 통해 변경할 수 있습니다."));
    help.Gap();
    for (int index = 0; index < std::ssize(TitleWordings); ++index)
        help.Add(Tr("- {0}: {1}층 클리어 시 개방", NameOfSlot(tables, kind, index), FloorOfSlot(index)));
    help.Gap();
    // Titles need this second list because their stat is fixed by the slot, while a job slot can
    // roll different ones.
    help.Add(Tr("각 권한(등급)에 따라 향상할 수 있는 능력치가 고정돼 있습니다."));
    help.Gap();
    for (int index = 0; index < std::ssize(TitleWordings); ++index)
        help.Add(Tr("- {0}: {1}만 가능", NameOfSlot(tables, kind, index), Tr(TitleWordings[index].inHelp)));
    return help.text;
}

Text SlotOddsHelp(const Tables& tables, SlotKind kind)
{
    // The example is joined without a separator, because both helps already end in a newline.
    return (kind == SlotKind::Job ? JobOddsHelp(tables) : TitleOddsHelp(tables)) +
           Tr("ex) 1회: 공격력 증가 800%, 2회: 공격력 증가 800% 이상 보장");
}

Text CoreCard(const GameData::AbilityStatus& core)
{
    return WordingOf(CoreWordings, core.type, CoreWordings[0]).Shown(core.value);
}

Text CoreHelp(const Tables& tables)
{
    const CommonData& common = tables.commonData;
    Lines help;
    for (const std::string_view advice : CoreAdvice) {
        help.Add(Tr(advice));
        help.Gap();
    }
    for (const std::string_view example : LearningExamples)
        help.Add(Tr(example));
    help.Gap();
    help.Add(Tr("[등급 등장 확률]"));
    // Cores name their grades as items do, not by the letters of GradeLetter.
    for (const Common* odds : common.GetAbilityRatio())
        help.Add(Tr("- {0}: {1}%", Tr(GameUtil::GetItemGradeName(odds->index)), odds->value1));
    help.Gap();
    help.Add(Tr("[능력치 증가 퍼센트]"));
    help.Add(Tr("* 등급 내 능력치 등장 확률은 모두 동일합니다."));
    // Core ranges depend on stat and grade alone, with no rank or cost, so one pass over the
    // grades covers them.
    for (int grade = 1; grade <= TopAppraisalGrade; ++grade) {
        if (grade > 1)
            help.Gap();
        for (const Wording& wording : CoreWordings)
            help.Add(Tr("[{0}] {1} {2}%", Tr(GameUtil::GetItemGradeName(grade)), Tr(wording.inHelp),
                        RangeText(common.GetAbilityStats(wording.stat, grade), "#,##0.###")));
    }
    return help.text;
}

} // namespace game::AppraisalText
