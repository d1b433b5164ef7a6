#pragma once

#include "engine/routine/task.h"
#include "engine/widget/button.h"
#include "game/core/scene_type.h"
#include "game/dungeons/dungeon_spec.h"
#include "game/ui/ui_base.h"

namespace game {

/// The popup from which a dungeon is entered or swept; its layout starts from "DungeonEntry".
class EntryPopup : public UIPop {
public:
    /// The start button: unless `MayEnter` refuses, the dungeon's presets come into force and the player moves there.
    void Enter();
    /// Also for the button of a sweep's result. One at a time; false if nothing came of it.
    Task<bool> SweepNow(int times);
    /// What the popup's own sweep button does.
    virtual Task<bool> GetSweep() { return SweepNow(1); }

    void Open() override { Refresh(); }
    void Close() override;

    SceneType scene = SceneType::None;
    FIELDS(scene, Base<UIPop>(this))
    VIEWS(enterBtn, sweepBtn, close)

protected:
    /// Fills it. That is asked for when it opens, after a sweep, and when the day's entries have changed.
    void Refresh() override = 0;
    /// Made of the tests in dungeon_spec.h: `Spec().IsUnlocked() && HasKeys() && IsOutsideDungeons()`.
    virtual bool MayEnter() = 0;
    /// The entry is certain: for quest points, and for what the arena has to know.
    virtual void OnEntering() {}

    virtual bool MaySweep(int times) { return Spec().IsUnlocked() && HasKeys(times); }
    /// Pays, saves and shows the result; false if it has done none of that.
    virtual Task<bool> Sweep(int /*times*/) { co_return false; }

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

    const DungeonSpec& Spec() const { return DungeonOf(scene); }
    /// Opens or shuts the start button, and says so on it.
    void SetEnterable(bool isEnterable);

    View<Button> enterBtn;
    View<Button> sweepBtn;
    bool isEntering = false;

private:
    Routine MoveIn();
    Routine PressSweep();

    View<Button> close;
    bool isSweeping = false;
};

/// Shows what a run or a sweep has paid, and pays nothing itself; its layout starts from "DungeonResult".
/// A mode gives it a `SetData`, and opens it with `ShowPopup<Class>(Spec().result, outcome)`.
class ResultPopup : public UIPop {
public:
    SceneType scene = SceneType::None;
    double sweepPause = 0.1; ///< Seconds for which its buttons rest after a further sweep.
    int manySweeps = 10;     ///< How many `sweepTenBtn` makes at once.
    FIELDS(scene, sweepPause, manySweeps, Base<UIPop>(this))
    VIEWS(exitBtn, retryBtn, sweepTenBtn)

protected:
    /// Before a further run; a further sweep asks the entry popup's `MaySweep`.
    virtual bool MayRetry() { return Spec().IsUnlocked(); }
    /// Closes this and starts the next run.
    virtual Routine Retry();
    /// The day's entries have changed while it is shown.
    virtual void NotifyPlayerCountView() {}

    void OnCreated() override;
    void OnActivated() override;
    const DungeonSpec& Spec() const { return DungeonOf(scene); }
    /// Outside a dungeon it can only be the result of a sweep.
    static bool IsSweep();

    View<Button> exitBtn;
    View<Button> retryBtn;
    View<Button> sweepTenBtn;

private:
    Routine PressRetry(int times);
    void Complete();
};

/// Opens a dungeon's entry popup, if its lock and its gate allow. One that comes from the hub goes back to it.
void ShowDungeon(SceneType scene, bool isFromHub);
/// None if it doesn't open.
EntryPopup* OpenEntry(SceneType scene);
/// Opens it and presses its start button.
void EnterDungeon(SceneType scene);

} // namespace game
