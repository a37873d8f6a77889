/*
 * Plays an effect, stands a ship on the gacha scene and reports to its opener after closing.
 * SetShip starts the closing delay when loading has finished, SetIgnoreShip(true) starts it at
 * once, and the back button skips it.
 */
#include "ui/gacha/show/extra_ship_effect_window.h"

#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/common/ui_effect.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_GachaExtraShipEffect.h"

UIGachaExtraShipEffectWindow::UIGachaExtraShipEffectWindow() = default;

void UIGachaExtraShipEffectWindow::OnShow() {
    UIWindow::OnShow();
    // Hidden until the effect's callback runs, so that nothing the holder kept from an earlier
    // opening shows meanwhile.
    mMain->m_Holder->SetVisible(false);
    ShowUIEffect(*mMain->m_Holder, "FX_UI_OpenBag_4a",
                 Guard(this, [this](SceneObject&) { mMain->m_Holder->SetVisible(true); }));
}

void UIGachaExtraShipEffectWindow::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    if (auto* stage = LobbyShipCameraController::Instance()) stage->SetShipCameraPosition(ShipCameraPosType::Middle);
    mShip.onShipLoaded = [](LobbyShipLoader& loader) {
        if (loader.ShipGo() && GachaSceneManager::Instance())
            GachaSceneManager::Instance()->PlaceShip(*loader.ShipGo());
    };
    mShip.onAllLoaded = Guard(this, &UIGachaExtraShipEffectWindow::EndSoon);
    mShip.Load(ship, true);
}

void UIGachaExtraShipEffectWindow::SetIgnoreShip(bool isIgnore) {
    if (isIgnore) EndSoon();
}

void UIGachaExtraShipEffectWindow::EndSoon() { After(3000, &UIGachaExtraShipEffectWindow::End); }

void UIGachaExtraShipEffectWindow::End() {
    // Taken out of the field before hiding, so that the back button followed by the timer can't
    // report the same completion twice.
    const Callback<void()> onCompleted = std::exchange(OnEffectPlayCompleted, nullptr);
    Hide();
    onCompleted();
}

WINDOW(UIGachaExtraShipEffectWindow, .layer = UILayerOrder::POP)
