/*
 * Fetches a ship's files, then loads its model and the scene, which may finish in either order.
 * Each callback clears its own flag and calls OnPartLoaded, which goes on to the wave scale and
 * onAllLoaded only when both flags are clear.
 */
#include "ui/hangar/ship_on_stage.h"

#include "battle/ships/ship_config.h"
#include "engine/ui/touches.h"
#include "items/ship_item_data.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "scenes/ships/nation_wave_adjuster.h"
#include "ui/common/assets_loading/fetch_ship.h"

Task<> ShipOnStage::Load(LobbyShipManager::Ship ship, bool useGacha) {
    // Set before the first wait, so IsLoading also covers the download. Dropping the old loader
    // keeps the scene's callback from framing the previous ship.
    mIsShipLoading = mIsSceneLoading = true;
    mCurrentShipLoader = nullptr;
    const auto onShip = Guard(this, [this](LobbyShipLoader& loader) {
        mIsShipLoading = false;
        mCurrentShipLoader = &loader;
        onShipLoaded(loader);
        OnPartLoaded();
    });
    const auto onScene = Guard(this, [this](AdditiveSceneLoadTask&) {
        mIsSceneLoading = false;
        FrameEarlyShip();
        onSceneLoaded();
        OnPartLoaded();
    });
    co_await WaitFor([&](auto done) { FetchShip(ship->ShipCfgId(), done); });
    onFetched();
    // Only one scene can be loaded at a time.
    while (AdditiveSceneManager::Instance().IsLoadingScene()) co_await NextFrame();
    if (auto* ships = LobbyShipManager::Current()) ships->LoadShipAndNationScene(ship, onShip, onScene, useGacha);
}

// Adjusts the scene's camera to a ship that was loaded before the scene.
void ShipOnStage::FrameEarlyShip() const {
    // The loader is null if the scene came first; then there is nothing to frame yet.
    const ShipConfig* model = mCurrentShipLoader ? mCurrentShipLoader->ShipConfig() : nullptr;
    if (auto* stage = LobbyShipCameraController::Instance(); model && stage && stage->Owner().IsActive())
        stage->SetupShipCameraConfig(model->ShipSizeType);
}

void ShipOnStage::OnPartLoaded() {
    if (IsLoading()) return;
    // Waits for both parts, because the scale needs the ship's loader as well as the scene's
    // adjuster.
    if (mCurrentShipLoader && NationWaveAdjuster::Instance())
        NationWaveAdjuster::Instance()->UpdateScale(*mCurrentShipLoader);
    onAllLoaded();
}

void ShipOnStage::LetPlayerTurnHer(bool isAllowed) {
    if (auto* stage = LobbyShipCameraController::Instance()) stage->EnableInteraction = isAllowed;
    ui::Touches::Instance().SetSeveral(isAllowed);
}

void ShipOnStage::PutAway() {
    if (auto* ships = LobbyShipManager::Current()) ships->Collect();
}
