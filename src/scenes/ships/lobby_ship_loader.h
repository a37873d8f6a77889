// A ship's model outside of battles, with its loaded assets.
#pragma once

#include "battle/ships/ship_view_controller.h"
#include "framework/assets/asset_load_kit.h"

class LobbyShipLoader : public Tracked {
public:
    using Ship = std::shared_ptr<::ShipItemData>;
    using OnLoaded = Callback<void(LobbyShipLoader&)>;

    ~LobbyShipLoader() { Dispose(); }

    // Shows a placeholder if there is no ship or its body can't be loaded. Doesn't call back after Dispose().
    void Load(Ship shipItemData, OnLoaded onLoaded, int specifiedLodLevel);
    void Reload(OnLoaded onLoaded);    // shows a hidden ship again
    void WhenDone(OnLoaded onLoaded);  // calls back immediately if the load is already done
    void SetActive(bool active, bool setShipRootParent);
    void Dispose();
    void Recycle() { Dispose(); }

    bool IsDone() const { return mIsDone; }
    bool IsDisposed() const { return mIsDisposed; }
    int LoadedTimes() const { return mLoadedTimes; }
    const Ship& ShipItemData() const { return mShipItemData; }
    // Null until the body is loaded, or if even the placeholder can't be loaded.
    SceneObject* ShipGo() const { return mShipGo; }
    ShipViewController* Controller() const { return mController.get(); }
    ::ShipConfig* ShipConfig() const { return mController ? mController->ShipConfig() : nullptr; }

private:
    void LoadPlaceholder();
    void Dress(SceneObject* body, const ::ShipItemData* ship, Ref<ShipCustomSkinConfigAsset> skin);
    void Finish();

    AssetLoadKit mLoader;
    Ship mShipItemData;
    Ref<SceneObject> mShipGo;
    std::unique_ptr<ShipViewController> mController;
    std::vector<OnLoaded> mWaiting;
    int mLoadedTimes = 0;
    bool mIsDone = false, mIsDisposed = false, mIsActive = true;
};
