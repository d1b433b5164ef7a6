#pragma once

#include "game/core/singletons.h"

namespace game {

enum class AssetType { None, Scene, Character, Monster, Background, Skeleton, Sound, Object, UI, Table };

/// The loading queue: a scene names its assets, sets `loadingEndCallBack` and starts a run.
class LoadManager : public Singletons<LoadManager> {
public:
    struct LoadData {
        AssetType type;
        std::string name;        ///< For a window, the name of its `UIType`.
        bool dontRemove = false; ///< A window that stays when the unused ones are released.
        std::function<void()> callback;
    };

    /// An entry without a name is dropped, and so is one without a callback that is queued already.
    void AddLoadAsset(LoadData entry);

    /// Loads the entries in their order, and calls `loadingEndCallBack` shortly after the last.
    /// Started during a run, it joins that run, and both callbacks come at its end.
    void AssetLoadStart(bool isShowLoadingBar);
    bool IsLoadProgress() const { return isLoadProgress; }

    /// The panel that fills its gauge and closes by itself.
    void ShowSimpleLoadingPanel();
    /// Closes either kind of loading panel.
    void CloseSimpleLoadingPanel(double delay);

    static bool IsActiveScene(std::string_view name) { return Service<Scene>().LoadedName() == name; }

    std::function<void()> loadingEndCallBack;
    std::vector<std::string> failedTables;

private:
    Routine LoadingByAssetType();
    void ShowLoadingDisplay();
    void LoadEntry(const LoadData& entry);

    std::vector<LoadData> queue;
    std::vector<std::function<void()>> endCallbacks;
    bool isLoadProgress = false;
    bool reportsProgress = false;
};

} // namespace game
