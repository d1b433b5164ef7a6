/*
 * Lets a figure be dragged about, and loads or saves its place for the view chosen in the
 * drop-downs. A sheet from an earlier session is read into the game's table at the start; loading
 * and saving then work on that table, and each save writes all of it back to the sheet. Figure,
 * view and, for some views, division make the key of a place.
 */
#include "engine/skeleton/skeleton.h"
#include "engine/store/files.h"
#include "engine/widget/button.h"
#include "engine/widget/drop_down.h"
#include "engine/widget/label.h"
#include "gallery/pages.h"
#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

using game::TableData::SkinSetup;
using game::TableData::SkinSetupData;
using game::TableData::UISkeletonSubType;
using game::TableData::UISkeletonType;

constexpr std::string_view TableName = "SkinSetupData";

template <class Enum>
void Offer(DropDown& choice)
{
    std::vector<Text> names;
    // The options keep the order of the names, since the index of the selected one is later cast
    // back to the enum.
    std::ranges::transform(SplitNames(EnumNames(Enum())), std::back_inserter(names), Raw);
    choice.SetOptions(std::move(names));
}

/// Lets a figure be dragged to where it is to stand in one view of the game. The places are kept in a sheet in the data
/// folder, from which they can be taken over into the content.
class UISkeletonPositionSave : public Pressable {
public:
    VIEWS(figure, type, division, load, save, place)

private:
    void OnCreated() override
    {
        Pressable::OnCreated();
        // Without a file the table stays as it is and saving is allowed. If there is one but it
        // fails to load, the flag turns false and SavePosition() refuses to write over it.
        if (const std::optional<std::string> sheet = ReadFile(Sheet()))
            isSheetSound = game::TableManager::Instance()->Load(
                TableName, [&](const std::string&) { return std::optional<std::string_view>(*sheet); });
        Offer<UISkeletonType>(*type);
        Offer<UISkeletonSubType>(*division);
        division.SetActive(false);
        type->onChanged.Listen(*this, [this](int) { division.SetActive(HasDivision()); });
        load->onClick.Listen(*this, [this] { LoadPosition(); });
        save->onClick.Listen(*this, [this] { SavePosition(); });
        MoveFigure({});
    }

    // The grip keeps the figure from jumping to the finger. With the figure at (20, 0) and a press
    // at (30, 10) it is (10, 10), so a move to (50, 40) puts the figure at (40, 30).
    void OnPress(Vec2 point) override { grip = Area().FromScreen(point) - figure.Owner().position; }
    void OnMove(Vec2 point) override { MoveFigure(Area().FromScreen(point) - grip); }

    void MoveFigure(Vec2 position)
    {
        figure.Owner().position = position;
        // Only the label is rounded; the figure keeps its exact position.
        place->SetText(Raw(fmt::format("{:.0f}, {:.0f}", position.x, position.y)));
    }

    // Decides both whether the second drop-down is shown and whether its value is part of the key,
    // so the two can't disagree.
    bool HasDivision() const
    {
        const auto shown = static_cast<UISkeletonType>(type->Selected());
        return shown == UISkeletonType::Collection || shown == UISkeletonType::CollectionProfile;
    }

    /// Hands over what the table knows this figure and view by.
    auto WithKey(auto ask) const
    {
        const std::string view = NameOf(static_cast<UISkeletonType>(type->Selected()));
        const std::string part = NameOf(static_cast<UISkeletonSubType>(division->Selected()));
        return HasDivision() ? ask(figure->Asset(), view, part) : ask(figure->Asset(), view);
    }

    const SkinSetup* Find() const
    {
        // Takes two or three keys, as WithKey() hands them over, and gives null if the table has
        // no such place.
        return WithKey([](const auto&... key) { return Setups().GetSkinSetup(key...); });
    }

    void LoadPosition()
    {
        // A place that isn't in the table leaves the figure where it is.
        if (const SkinSetup* setup = Find())
            MoveFigure({static_cast<float>(setup->positionX), static_cast<float>(setup->positionY)});
    }

    void SavePosition()
    {
        if (!isSheetSound)
            return Tell(fmt::format("{} has an error, which the log names, and stays as it is", Sheet().string()));
        // Whether the entry is new is settled once, as the lambda is made and before the table
        // changes. An entry that exists is set, so saving twice doesn't add a second one.
        WithKey([&, isNew = !Find(), at = figure.Owner().position](const auto&... key) {
            isNew ? Setups().AddSkinSetup(key..., at.x, at.y) : Setups().SetSkinSetup(key..., at.x, at.y);
        });

        std::string sheet = "name,type,division,positionX,positionY\n";
        // The sheet is written anew as a whole, so the places of other figures and views have to
        // go in as well.
        for (const SkinSetup& setup : Setups())
            sheet += fmt::format("{},{},{},{},{}\n", setup.name, setup.type, setup.division, setup.positionX,
                                 setup.positionY);
        // The path is shown only if the write succeeded.
        if (WriteFileAtomically(Sheet(), sheet))
            Tell(Sheet().string());
    }

    void Tell(std::string_view words) { ShowTip(Raw(words), save->Area(), Side::Below); }

    static SkinSetupData& Setups() { return game::TableManager::Instance()->skinSetupData; }

    static std::filesystem::path Sheet()
    {
        // The file bears the table's name, the same that is passed to the load in OnCreated().
        return World::Current().platform.dataFolder / fmt::format("{}.csv", TableName);
    }

    View<Skeleton> figure;
    View<DropDown> type, division;
    View<Button> load, save;
    View<Label> place;
    Vec2 grip;                ///< Of the finger, from the figure's place.
    bool isSheetSound = true; ///< Or else a new one would lose all that it holds.
};

GALLERY_COMPONENT(UISkeletonPositionSave);

} // namespace
} // namespace gallery
