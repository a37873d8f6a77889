/*
 * Assembles a ship's model in steps: the body or a placeholder, then weapons, attachments and
 * animation, and last the skin. Dress keeps the model hidden until Finish shows it and runs the
 * callbacks that have gathered in mWaiting. Dispose returns the loader to an empty state, from
 * which Load can start again.
 */
#include "scenes/ships/lobby_ship_loader.h"

#include "battle/rules/batch.h"
#include "battle/ships/ship_body.h"
#include "engine/scene/object_tools.h"
#include "scenes/ships/lobby_ship_camera_controller.h"

namespace {

void PutOnStage(SceneObject& ship) {
    const auto* stage = LobbyShipCameraController::Instance();
    if (!stage) return;
    SetParentAndResetTrans(ship, stage->ShipRoot);
    SetLayerRecursively(ship, stage->ShipRoot->layer);
}

}  // namespace

void LobbyShipLoader::Load(Ship shipItemData, OnLoaded onLoaded, int specifiedLodLevel) {
    Dispose();
    mShipItemData = std::move(shipItemData);
    mLoadedTimes = 1;
    mIsDisposed = false;
    mIsActive = true;
    WhenDone(std::move(onLoaded));
    const auto onBody = Guard(this, [this](SceneObject* body, ShipCustomSkinConfigAsset* skin) {
        if (body) Dress(body, mShipItemData.get(), skin);
        else LoadPlaceholder();
    });
    LoadShipBody(mLoader, mShipItemData.get(), nullptr, onBody, specifiedLodLevel);
}

void LobbyShipLoader::LoadPlaceholder() {
    // If the placeholder is missing too, Dress goes straight to Finish, so the callers still hear
    // back, with a null ShipGo.
    LoadNullShipBody(mLoader, Guard(this, [this](SceneObject* body) { Dress(body, nullptr, nullptr); }));
}

void LobbyShipLoader::Dress(SceneObject* body, const ::ShipItemData* ship, Ref<ShipCustomSkinConfigAsset> skin) {
    if (!body) return Finish();
    mShipGo = body;
    body->SetActive(false);
    PutOnStage(*body);
    mController = std::make_unique<ShipViewController>(*body, mLoader, true);
    mController->OnShipMoveSpeedChanged(0);

    Batch loads;
    if (ship) mController->LoadShipWeaponsAndAttachments(*ship, loads.Join());
    else mController->LoadShipWeaponsAndAttachments(0, 0, loads.Join());
    mController->LoadShipAnimation(loads.Join());
    // The guard is the controller, not the loader: Dispose destroys the controller, so a late
    // result for the old ship is dropped even if the loader already loads another.
    loads.Then(Guard(mController.get(), [this, skin] {
        ShipConfig()->ApplyCustomSkinMaterials(skin);
        Finish();
    }));
}

void LobbyShipLoader::Finish() {
    // Must be set before SetActive, which shows only finished models. Passing mIsActive respects a
    // request to hide the ship that came during the load.
    mIsDone = true;
    SetActive(mIsActive, false);
    for (const OnLoaded& onLoaded : std::exchange(mWaiting, {}))
        if (mIsDone) onLoaded(*this);  // a callback may have disposed of the ship
}

void LobbyShipLoader::WhenDone(OnLoaded onLoaded) {
    if (mIsDone) onLoaded(*this);
    else mWaiting.push_back(std::move(onLoaded));
}

void LobbyShipLoader::Reload(OnLoaded onLoaded) {
    ++mLoadedTimes;
    if (mIsDone && ShipConfig() && !mShipGo->IsActive())
        ShipConfig()->InitializeShipEffect(true, &mLoader, false, "");  // hiding the ship removed its smoke and wake
    SetActive(true, true);
    if (ShipConfig()) mController->OnShipMoveSpeedChanged(0);
    WhenDone(std::move(onLoaded));
}

void LobbyShipLoader::SetActive(bool active, bool setShipRootParent) {
    mIsActive = active;
    if (!mShipGo) return;
    mShipGo->SetActive(active && mIsDone);
    if (setShipRootParent) PutOnStage(*mShipGo);
}

void LobbyShipLoader::Dispose() {
    // Repeated calls do nothing until Load clears the flag.
    if (std::exchange(mIsDisposed, true)) return;
    if (mShipGo) mShipGo->Destroy();
    if (mController) mController->Dispose();
    mController.reset();
    mShipGo = nullptr;
    mShipItemData.reset();
    mWaiting.clear();
    mLoadedTimes = 0;
    mIsDone = mIsActive = false;
    mLoader.Dispose();
}
