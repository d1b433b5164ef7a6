// The pages on which the widgets are tried, with kind texts and with unkind ones.

#include "engine/widget/clips.h"
#include "engine/widget/drop_down.h"
#include "engine/widget/hold.h"
#include "engine/widget/image.h"
#include "engine/widget/input_field.h"
#include "engine/widget/label.h"
#include "engine/widget/list_view.h"
#include "engine/widget/slider.h"
#include "gallery/pages.h"

namespace gallery {
namespace {

constexpr double BusySeconds = 1.5;
constexpr int LongListLength = 1000;

/// Says on its label what each control of the page reports.
class Echo : public Component {
    void OnStarted() override
    {
        // The controls are looked up once, at the start, so one that is added to the page later is
        // not heard. The component has to sit below the page's canvas.
        const Object& page = Owner().FindAbove<Canvas>()->Owner();
        // The pointer is captured by value, as the loop variable is gone by the time the event
        // comes.
        for (Toggle* toggle : page.FindAll<Toggle>())
            toggle->onChanged.Listen(*this, [=, this](bool on) { Say(*toggle, Tr(on ? "켜짐" : "꺼짐")); });
        // The index counts from 0 and the text from 1, so the first entry is reported as 1.
        for (DropDown* menu : page.FindAll<DropDown>())
            menu->onChanged.Listen(*this, [=, this](int index) { Say(*menu, Tr("{0}번째", index + 1)); });
        for (Slider* slider : page.FindAll<Slider>())
            slider->onChanged.Listen(*this, [=, this](float value) { Say(*slider, Tr("{0:0.##}", value)); });
        for (InputField* field : page.FindAll<InputField>())
            field->onChanged.Listen(*this, [=, this](const std::string& text) { Say(*field, Raw(text)); });
        // Only buttons below the object "Buttons" report, each with its four events, so that their
        // order can be watched.
        for (Button* button : page.FindNamed("Buttons")->FindAll<Button>()) {
            button->onPress.Listen(*this, [=, this] { Say(*button, Tr("누름")); });
            button->onLeave.Listen(*this, [=, this] { Say(*button, Tr("떠남")); });
            button->onRelease.Listen(*this, [=, this] { Say(*button, Tr("뗌")); });
            button->onClick.Listen(*this, [=, this] { Say(*button, Tr("클릭")); });
        }
    }

    void Say(const Component& control, const Text& news)
    {
        Owner().Get<Label>()->SetText(Tr("{0}: {1}", control.Owner().name, news));
    }
};

/// A list whose headers fold their children in and out.
class Tree : public Component {
public:
    struct Branch {
        Text title;
        std::vector<Text> leaves;
        FIELDS(title, leaves)
    };

    // Has to be filled before OnCreated, which builds the rows from it once. Fill later looks
    // texts up here by the same positions.
    std::vector<Branch> branches;
    FIELDS(branches)

private:
    void OnCreated() override
    {
        // Only the first branch starts unfolded, as rows.branches is empty just for it: branches
        // with 3 and 2 leaves become {3, true} and {2, false}.
        for (const Branch& branch : branches)
            rows.branches.push_back({static_cast<int>(branch.leaves.size()), rows.branches.empty()});
        List().templateOf = [this](int index) { return rows.At(index)->child ? "GalleryLeaf" : "GalleryBranch"; };
        List().Show(rows.Count(), [this](Object& row, int index) { Fill(row, *rows.At(index)); });
    }

    // Runs again for a row object that has served another place before, so it has to set whatever
    // differs between places. A place without a child is a header.
    void Fill(Object& row, TreeRows::Place place)
    {
        const Branch& branch = branches[place.branch];
        row.Get<Label>()->SetText(place.child ? branch.leaves[*place.child] : branch.title);
        if (place.child)
            return;

        // The click handler keeps this reference after Fill has returned. It stays valid because
        // rows.branches does not grow after OnCreated.
        bool& expanded = rows.branches[place.branch].expanded;
        row.Find<Image>()->SetSprite({"AtlasUI", expanded ? "ui_arrow_down" : "ui_arrow_right"});
        Event<>& click = row.Get<Button>()->onClick;
        // A row that is filled again would otherwise keep its earlier handler as well, and one
        // click would then flip two branches, or the same one twice.
        click.Forget(*this);
        click.Listen(*this, [&] {
            expanded = !expanded;
            // Comes after the flip, so that rows.Count() already reckons with the new state.
            List().SetCount(rows.Count());
        });
    }

    ListView& List() const { return *Owner().Get<ListView>(); }

    TreeRows rows;
};

// Ties each control to one behaviour of the widgets. State that must last between clicks, such as
// the picture's turn and the repeat count, lives in the members.
class WidgetsPage : public Component {
public:
    VIEWS(busy, repeat, help, bounce, share, gauges, swap, longList)

private:
    void OnCreated() override
    {
        busy->OnBusyClick(*this, [this] { return Work(); });
        hold.Attach(*repeat, HoldFromPress, [this] { repeat->SetText(Tr("{0}회", hold.ActCount())); });
        help->onClick.Listen(*this, [this] {
            ShowTip(Tr("도움말은 자리가 있는 쪽에 뜨고, 다음 터치에 사라집니다."), help->Area(), Side::Above);
        });
        bounce->onClick.Listen(*this, [this] { bounce.Owner().Get<Clips>()->Play("bounce"); });
        swap->onClick.Listen(*this, [this] { SwapPicture(); });
        share->onChanged.Listen(*this, [this](float value) { ShowShare(value); });
        // The slider reports only changes, so the gauges and percentages get their starting value
        // here.
        ShowShare(share->Value());
        longList->Show(LongListLength, [](Object& row, int index) {
            row.Get<Label>()->SetText(Tr("{0:n0}번째 줄 / {1:n0}", index + 1, LongListLength));
        });
    }

    Routine Work()
    {
        Label& label = *busy.Owner().Get<Label>();
        // A copy, not a reference, since the next SetText replaces what the label holds.
        const Text usual = label.GetText();
        label.SetText(Tr("처리 중…"));
        co_await Seconds(BusySeconds);
        label.SetText(usual);
    }

    void ShowShare(float value)
    {
        for (Gauge* gauge : gauges->FindAll<Gauge>())
            gauge->SetValue(value);
        // The share runs from 0 to 1, so 0.25 is shown as 25%.
        for (Label* label : gauges->FindAll<Label>())
            label->SetText(Tr("{0:0}%", value * 100));
    }

    void SwapPicture()
    {
        const std::vector<std::string> names = SpriteNamesIn("AtlasMonsterBook");
        // The remainder starts the round again: with 3 sprites the clicks show 0, 1, 2, 0. It
        // needs an atlas with at least one sprite.
        swap.Owner().Find<Image>()->CrossFade(FindSprite({"AtlasMonsterBook", names[swaps++ % names.size()]}));
    }

    View<Button> busy;
    View<Button> repeat;
    View<Button> help;
    View<Button> bounce;
    View<Slider> share;
    View<> gauges;
    View<Button> swap;
    View<ListView> longList;
    HoldToRepeat hold;
    size_t swaps = 0;
};

/// Each row puts one text into several kinds of label. The first shows what is typed, tags and all.
class TextsPage : public Component {
public:
    std::vector<std::string> samples;
    FIELDS(samples)
    VIEWS(entry, rows)

private:
    void OnCreated() override
    {
        // There must be at least one sample, or at() throws. The value is set before the listener
        // is added and the list is shown, so it causes no refresh.
        entry->SetValue(samples.at(0));
        entry->onChanged.Listen(*this, [this](const std::string& text) {
            // The row function reads samples by index each time it runs, so it is enough to
            // replace the entry and then refresh the list.
            samples[0] = text;
            rows->Refresh();
        });
        rows->Show(samples.size(), [this](Object& row, int index) {
            for (Label* label : row.FindAll<Label>())
                label->SetText(Tr(samples[index]));
        });
    }

    View<InputField> entry;
    View<ListView> rows;
};

} // namespace

GALLERY_COMPONENT(Echo);
GALLERY_COMPONENT(Tree);
GALLERY_COMPONENT(WidgetsPage);
GALLERY_COMPONENT(TextsPage);

} // namespace gallery
