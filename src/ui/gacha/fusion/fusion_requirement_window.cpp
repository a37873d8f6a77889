/*
 * Compares a player's ship with the level and rank that one recipe row asks for, and offers a way
 * to go and develop it. Show opens the window and passes both to SetWindowData, which fills the
 * two cards and remembers the ship. The go button later hands that remembered ship to the shipyard
 * window.
 */
#include "ui/gacha/fusion/fusion_requirement_window.h"

#include "config/fusion_need_ships_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "items/ship_item_data.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/lobby/UI_Fusion_Requirement.h"

UIFusionRequirementWindow::UIFusionRequirementWindow() = default;

void UIFusionRequirementWindow::Show(const std::shared_ptr<ShipItemData>& ship, const fusion_need_ships_raw& need) {
    // The callback keeps the ship alive but holds only the address of the row, so the row must
    // still exist when the callback runs.
    UIWindowManager::Instance().ShowWindow<UIFusionRequirementWindow>(
        Unguarded([ship, row = &need](UIFusionRequirementWindow* window) { window->SetWindowData(ship, *row); }));
}

void UIFusionRequirementWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
    mMain->m_Button_Go->onClick.Add(this, &UIFusionRequirementWindow::GoToShipyard);
}

void UIFusionRequirementWindow::SetWindowData(const std::shared_ptr<ShipItemData>& selectShipItemData,
                                              const fusion_need_ships_raw& needShipRaw) {
    mSelectShip = selectShipItemData;
    // The second card needs item data too, so a sample ship is built from the recipe row's ship,
    // level and rank.
    const auto needed = std::make_shared<ShipItemData>(ship_info_raw::GetData(needShipRaw.ship_id), true);
    needed->SetLevelAndRank(needShipRaw.ship_lv, needShipRaw.ship_ascend_rank);
    mMain->m_SelectShip->SetCommonItemData(mSelectShip);
    mMain->m_NeedShip->SetCommonItemData(needed);
    mMain->m_Desc->SetText(
        Loc("LOC_FUSION_REQUIREMENT_DESC", needShipRaw.ship_ascend_rank, needShipRaw.ship_ascend_rank));
}

// The shipyard's scene loads slowly, so show the busy indicator.
void UIFusionRequirementWindow::GoToShipyard() {
    // The callback holds this copy of the pointer instead of the window, so it does not depend on
    // this window after Hide.
    const auto ship = mSelectShip;
    Hide();
    UILoading::ShowForUIOpen();
    const auto setUp = [ship](UIShipDevelopMainWindow* window) {
        // Hide the busy indicator before testing the window, or it would stay on screen when the
        // shipyard fails to open.
        UILoading::Hide();
        if (window) window->SetShipAndResetTab(ship, true);
    };
    UIWindowManager::Instance().NavToShowWindow<UIShipDevelopMainWindow>(Unguarded(setUp));
}

WINDOW(UIFusionRequirementWindow, .layer = UILayerOrder::POP, .blurred = true)
