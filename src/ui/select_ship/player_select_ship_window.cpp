/*
 * Shows the offered ships as models in the scene, with a card for each, and opens the details
 * window for the one that is clicked. Init builds the list and starts the loading, which
 * mShipsToLoad counts down. At zero, GreetPlayer swaps the loading screen for the scene and then
 * either continues the tutorial or turns the highlight on. A ship's Index ties together its place
 * in the list, its card and its position in the scene.
 */
#include "ui/select_ship/player_select_ship_window.h"

#include "battle/rules/batch.h"
#include "battle/ships/ship_view_controller.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "config/system_config_raw.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_paths.h"
#include "scenes/player_select_ship_config.h"
#include "scenes/player_select_ship_scene_view.h"
#include "scenes/scene_view_define.h"
#include "scenes/tutorial_scene_loads.h"
#include "services/analytics/lobby_events.h"
#include "ui/battle/hull_touch_area.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/world_to_ui.h"
#include "ui/lobby/UI_SelectShip_Main.h"
#include "ui/lobby/UI_ShipTipsItem.h"
#include "ui/select_ship/selected_ship_info_window.h"
#include "ui/tutorial/guide_finger.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr const char* kShipMaterials = "Assets/InnerResources/Prefab/Battle/Effects/ShipStateMaterials.asset";

// The argument is the id of a system config row, whose value is in turn the id of the ship's row.
ship_info_raw* ShipOfConfig(int configId) {
    return ship_info_raw::GetData(static_cast<int>(Need(system_config_raw::GetData(configId), "first ship").value));
}

void HideLoadingScreen() {
    auto& load = SceneLoadManager::Instance().GetSceneLoad(SceneViewDefine::PlayerSelectShip);
    if (auto* itsLoad = dynamic_cast<PlayerSelectShipLoad*>(&load)) itsLoad->HideLoadingWindowForTutorial();
}

}  // namespace

UIPlayerSelectShipWindow::UIPlayerSelectShipWindow() { DeviceBackButtonEnabled = false; }

UIPlayerSelectShipWindow::~UIPlayerSelectShipWindow() {
    // The details window's copy of the list shares these objects, so dropping this window's
    // pointers alone might not end the controllers.
    for (const auto& ship : mShipInfoList)
        if (ship->ShipController) ship->ShipController->Dispose();
}

void UIPlayerSelectShipWindow::Init() {
    UINavigationWindow::Init();
    for (const int configId : SystemConfig::InitShipSystemConfigIds) {
        const auto ship = std::make_shared<ShipInfoWrap>();
        // Taken before the push, so the first ship gets 0 and Index equals the place in the list.
        ship->Index = static_cast<int>(std::ssize(mShipInfoList));
        ship->ShipInfo = ShipOfConfig(configId);
        mShipInfoList.push_back(ship);
    }
    mMain->m_ShipTipsList->Fill<lobby::UI_ShipTipsItem>(mShipInfoList, Guard(this, &UIPlayerSelectShipWindow::FillTip));
    // The full count is set before any load starts. LoadShip can report back at once, so counting
    // up ship by ship could reach zero too early.
    mShipsToLoad = static_cast<int>(std::ssize(mShipInfoList));
    HotfixThinkingAnalyticsHelper::TrackLog(
        fmt::format("Select ship : Start loading ship. need load ship = {}", mShipsToLoad));
    // Load the materials first, because the ships use them.
    const auto start = [this](ShipStateMaterialConfigAsset* materials) {
        mShipMaterialConfig = materials;
        LoadShips();
    };
    mLoader.LoadAsync<ShipStateMaterialConfigAsset>(kShipMaterials, Guard(this, start));
}

void UIPlayerSelectShipWindow::OnShow() {
    UINavigationWindow::OnShow();
    if (auto* scene = SceneViewManager::Instance().GetCurrentSceneView<PlayerSelectShipSceneView>())
        Listen(scene->OnLateUpdate, &UIPlayerSelectShipWindow::FollowShips);
    // Ships whose model isn't ready are skipped by this call, and GreetPlayer makes it again once
    // all have finished loading. During the tutorial the highlight waits for OnTutorialEnd.
    if (!TutorialManager::Instance().IsPlayingTutorial(protocol::TutorialPlayerSelectShip))
        SetSelectShipHighlight(true);
}

void UIPlayerSelectShipWindow::OnHide() {
    UINavigationWindow::OnHide();
    SetSelectShipHighlight(false);
}

// --- Models

void UIPlayerSelectShipWindow::LoadShips() {
    const auto* scene = PlayerSelectShipConfig::Instance();
    for (const auto& ship : mShipInfoList)
        LoadShip(*ship, scene ? scene->GetShipPositionTrans(ship->Index) : nullptr, Guard(this, [this] {
            --mShipsToLoad;
            CheckShipsLoaded();
        }));
}

// A ship that can't be shown still counts as finished: onLoaded runs at once if the position or
// row is missing, and also if the model fails to load. Otherwise the counter would never reach
// zero and GreetPlayer would not run.
void UIPlayerSelectShipWindow::LoadShip(ShipInfoWrap& ship, SceneObject* position, Callback<void()> onLoaded) {
    if (!position || !ship.ShipInfo) return onLoaded();
    // The ship can be captured by reference because mShipInfoList owns it and doesn't change after
    // Init. The position belongs to the scene, so it is kept as a Ref and tested again when the
    // model arrives.
    mLoader.LoadGameObject(GlobalDefine::SHIP_BODY_PREFAB_PATH + ship.ShipInfo->prefab_name,
                           Guard(this, [this, &ship, place = Ref(position), onLoaded](SceneObject* model) {
                               if (model && place) Dress(ship, *place, model, onLoaded);
                               else onLoaded();
                           }));
}

// Puts the model in its place and gives it a controller. The ship counts as loaded when its
// weapons and attachments are in; the idle animation loads separately and isn't waited for.
void UIPlayerSelectShipWindow::Dress(ShipInfoWrap& ship, SceneObject& position, SceneObject* model,
                                     const Callback<void()>& onLoaded) {
    SetParentAndResetTrans(*model, &position);
    SetLayerRecursively(*model, position.layer);
    ship.ShipController = std::make_shared<ShipViewController>(*model, mLoader, true);
    ShipViewController& controller = *ship.ShipController;
    controller.OnShipMoveSpeedChanged(0);
    controller.LoadShipWeaponsAndAttachments(
        ship.ShipInfo->nation, ship.ShipInfo->flag_scale, Guard(&controller, [this, &controller, onLoaded] {
            controller.InitializeShipScale(1);
            ShipMaterialMap materials;
            // The map is passed by pointer to be filled, and the next call needs it together with
            // the material asset loaded in Init.
            controller.ShipConfig()->InitShipBasicMaterialInstant(&materials);
            controller.ShipConfig()->InitializeShipStateMaterialControllerForBattle(materials, mShipMaterialConfig);
            onLoaded();
        }));
    controller.LoadShipAnimation(
        Guard(&controller, [&controller] { controller.PlayAnimation(ShipAnimTypes::IDLE, 0, 0, false); }));
}

// Runs once for each finished ship. With three ships the counter reads 2, 1 and 0 here, and only
// the last call greets the player.
void UIPlayerSelectShipWindow::CheckShipsLoaded() {
    HotfixThinkingAnalyticsHelper::TrackLog(
        fmt::format("Select ship : On ship loaded. need load ship = {}", mShipsToLoad));
    if (mShipsToLoad == 0) GreetPlayer();
}

// Each fade is awaited, so the loading screen is hidden after the first has ended and before the
// second begins.
Task<> UIPlayerSelectShipWindow::GreetPlayer() {
    co_await WaitFor([](auto done) { UICommonScreenFadeWindow::FadeIn(done); });
    HideLoadingScreen();
    co_await WaitFor([](auto done) { UICommonScreenFadeWindow::FadeOut(done); });
    TutorialManager& tutorials = TutorialManager::Instance();
    if (!tutorials.IsPlayingTutorial(protocol::TutorialPlayerSelectShip)) co_return SetSelectShipHighlight(true);
    // Subscribed before the tutorial continues, so that a completion raised during that call isn't
    // missed.
    tutorials.CurrentTutorialController()->OnCompleted.Add(this, &UIPlayerSelectShipWindow::OnTutorialEnd);
    tutorials.TryContinuePlayStep();
}

// --- Cards

void UIPlayerSelectShipWindow::FillTip(lobby::UI_ShipTipsItem& tip, const std::shared_ptr<ShipInfoWrap>& ship) {
    const ship_info_raw& row = *ship->ShipInfo;
    tip.m_ShipName->SetText(row.LocalizationName());
    tip.m_ShipStars->SetItemCount(row.rarity);
    tip.m_ShipColorIcon->SetUrl(row.ShipColorIconPath());
    tip.m_shiptype->SetUrl(row.ShipTypeIconPath());
    tip.m_Rarity->SetRarity(row.rarity);
    tip.m_Guide_Finger->SetVisible(false);
    tip.m_Guide_Finger->Target = &tip;
    // The touch area becomes the card's first child, and FollowShips keeps it on the ship's hull.
    ship->TouchArea = ui::Make<HullTouchArea>();
    tip.AddChildAt(ship->TouchArea, 0);
    tip.onClick.Set(this, [this, index = ship->Index] { OnClickShipInfoTips(index); });
}

// Card and ship share the same index, because the list is filled from mShipInfoList in order. The
// cast is to a reference, so an item of another type throws std::bad_cast.
lobby::UI_ShipTipsItem& UIPlayerSelectShipWindow::TipOf(const ShipInfoWrap& ship) const {
    return dynamic_cast<lobby::UI_ShipTipsItem&>(*mMain->m_ShipTipsList->ItemAt(ship.Index));
}

// Switches the finger and the glow together. A ship without a model or material controller is left
// out, so the call is allowed while ships are still loading.
void UIPlayerSelectShipWindow::SetSelectShipHighlight(bool active) {
    constexpr auto glow = ShipStateEffectType::SelectShipHighlight;
    for (const auto& ship : mShipInfoList) {
        const ShipConfig* model = ship->ShipController ? ship->ShipController->ShipConfig() : nullptr;
        if (!model || !model->MaterialController()) continue;
        common::UI_Guide_Finger& finger = *TipOf(*ship).m_Guide_Finger;
        finger.SetVisible(active);
        if (active) finger.m_MG->Play(ui::Transition::kForever, 0);
        else finger.m_MG->Stop();
        if (active) model->MaterialController()->AddState(glow, false, 0);
        else model->MaterialController()->RemoveState(glow, false, 0);
    }
}

// Runs on the scene's late update. The touch area follows the hull as soon as there is a model,
// while the finger follows a point of its own in the scene and stays where it is if that point is
// missing.
void UIPlayerSelectShipWindow::FollowShips() {
    const auto* scene = PlayerSelectShipConfig::Instance();
    for (const auto& ship : mShipInfoList) {
        if (ship->ShipController) ship->TouchArea->Follow(ship->ShipController->GetHull());
        const SceneObject* point = scene ? scene->GetTutorialFingerPositionTrans(ship->Index) : nullptr;
        if (!point) continue;
        const lobby::UI_ShipTipsItem& tip = TipOf(*ship);
        // The finger sits inside the card, so the world position is converted with the card as the
        // reference.
        tip.m_Guide_Finger->SetPosition(Utils::WorldToUIPosition(tip, point->Position()).position);
    }
}

void UIPlayerSelectShipWindow::OnClickShipInfoTips(int index) {
    auto* scene = PlayerSelectShipConfig::Instance();
    if (index < 0 || index >= std::ssize(mShipInfoList) || !scene) return;
    Hide();
    scene->OnSelectShip(index);
    // Waits for the length of the camera's blend before opening the details. That window gets the
    // whole list and not just the clicked ship, so that the player can step to the neighbours
    // there.
    Clock::Instance().game.After(scene->CameraBlendTime(), Guard(this, [this, index] {
                                     const auto onShown = Guard(this, [this, index](UISelectedShipInfoWindow* window) {
                                         window->SetShipInfo(index, mShipInfoList);
                                     });
                                     UIWindowManager::Instance().NavToShowWindow<UISelectedShipInfoWindow>(onShown);
                                 }));
}

WINDOW(UIPlayerSelectShipWindow)
