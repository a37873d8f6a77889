// One ship's model outside of a battle, with all that it has loaded. It comes to lie on the stage.
#pragma once

#include "battle/ships/ship_view_controller.h"
#include "framework/assets/asset_load_kit.h"

class LobbyShipLoader : public Tracked {
public:
    using Ship = std::shared_ptr<::ShipItemData>;
    using OnLoaded = Callback<void(LobbyShipLoader&)>;

    ~LobbyShipLoader() { Dispose(); }

    // No ship, or one whose body cannot be had, is shown by the placeholder. Nobody is called after Dispose.
    void Load(Ship shipItemData, OnLoaded onLoaded, int specifiedLodLevel);
    void Reload(OnLoaded onLoaded);    // back on the stage, at rest
    void WhenDone(OnLoaded onLoaded);  // at once, if it is
    void SetActive(bool active, bool setShipRootParent);
    void Dispose();
    void Recycle() { Dispose(); }

    bool IsDone() const { return mIsDone; }
    bool IsDisposed() const { return mIsDisposed; }
    int LoadedTimes() const { return mLoadedTimes; }
    const Ship& ShipItemData() const { return mShipItemData; }
    // Null until her body has come, and when not even the placeholder has.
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
