/*
 * Runs the page that puts one ship of the index on stage and steps through its neighbours.
 * SetShips stores the list and position, OnShow displays that entry, and the arrows go through
 * Step to SetShip, which updates the panel, requests the rating summary and loads the ship. The
 * rating arrives later through OnShipRateInfoAck. mShipItemData is the ship on display, which the
 * review and info buttons use.
 */
#include "ui/hangar/index/ship_index_show_window.h"

#include <algorithm>

#include "config/item_raw.h"
#include "framework/text/number_text.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_rate_service.h"
#include "services/service_manager.h"
#include "ui/bag/get_item_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/index/ship_review_window.h"
#include "ui/lobby/UI_ShipIndex_Show.h"
#include "ui/lobby/lobby_top_bar_window.h"

UIShipIndexShowWindow::UIShipIndexShowWindow() = default;

LobbyCommonTopBar UIShipIndexShowWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_SHIP_INDEX_TITLE", Guard(this, &UIShipIndexShowWindow::Back));
}

void UIShipIndexShowWindow::Init() {
    UINavigationWindow::Init();
    lobby::UI_ShipInfoBase& panel = *mMain->m_ShipInfo;
    panel.BelongTo(*this);
    panel.m_IsIndexView->SetSelectedIndex(1);
    panel.m_Button_Left->onClick.Add(this, [this] { Step(-1); });
    panel.m_Button_Right->onClick.Add(this, [this] { Step(1); });
    panel.m_Info->onClick.Add(this, &UIShipIndexShowWindow::ShowWaysToGetHer);
    panel.m_BtnReview->onClick.Add(this, [this] { UIShipReviewWindow::Show(mShipItemData); });
}

void UIShipIndexShowWindow::OnShow() {
    UINavigationWindow::OnShow();
    mOnStage.StopWaiting();
    // Turning is enabled while the window is shown; OnHide switches it off again.
    ShipOnStage::LetPlayerTurnHer(true);
    Listen(Service<ShipRateService>().OnShipRateInfoAck, &UIShipIndexShowWindow::OnShipRateInfoAck);
    mMain->m_ShipInfo->SetTouchable(!mShipList.empty());  // a link may open the window without a ship
    if (!mShipList.empty()) SetShip(mCurrIndex);
}

void UIShipIndexShowWindow::OnHide() {
    UINavigationWindow::OnHide();
    ShipOnStage::LetPlayerTurnHer(false);
}

void UIShipIndexShowWindow::Back() {
    UINavigationWindow::Back();
    // Leaving through Back also puts the ship away, which OnHide alone does not do.
    ShipOnStage::PutAway();
}

void UIShipIndexShowWindow::SetShips(ShipNationIndexWindowModel::Ships list, int currIndex) {
    mShipList = std::move(list);
    mCurrIndex = currIndex;
}

void UIShipIndexShowWindow::Step(int by) {
    // Taps are dropped while a ship is loading, so that loads don't overlap.
    if (!mOnStage.IsLoading()) SetShip(mCurrIndex + by);
}

void UIShipIndexShowWindow::SetShip(int index) {
    const int count = static_cast<int>(mShipList.size());
    // Needs a non-empty list, because clamp with an upper bound of -1 is undefined. In a list of
    // 5, index 5 becomes 4 and -1 becomes 0.
    mCurrIndex = std::clamp(index, 0, count - 1);
    mMain->m_ShipInfo->ShowArrows(mCurrIndex, count);
    mShipItemData = mShipList[mCurrIndex]->Ship;
    SetShipRateInfo();
    mMain->m_ShipInfo->SetShip(mShipItemData, true, false);
    LoadShip();
    auto& collection = Service<ShipBagService>();
    // Stepping onto an unlocked ship counts as seeing it; a locked one is left alone.
    if (collection.IsShipUnlock(mShipItemData->ShipCfgId())) collection.ReadNewShip(mShipItemData->ShipCfgId());
}

void UIShipIndexShowWindow::LoadShip() {
    if (auto* stage = LobbyShipCameraController::Instance()) {
        stage->SetShipCameraPosition(ShipCameraPosType::Left);
        stage->ResetCamera(0.5f);
    }
    mOnStage.Load(mShipItemData, false);
}

void UIShipIndexShowWindow::SetShipRateInfo() {
    // Replaces the previous ship's number until the answer arrives.
    mMain->m_ShipInfo->m_BtnReview->m_RateNum->SetText("0");
    Service<ShipRateService>().SendShipRateInfoReqMsg(mShipItemData->ShipCfgId(), false);
}

void UIShipIndexShowWindow::OnShipRateInfoAck(const ShipRateInfo* summary) {
    // The player may have moved on before the answer came, so one for another ship is ignored.
    if (!summary || !mShipItemData || summary->ShipCfgId != mShipItemData->ShipCfgId()) return;
    mMain->m_ShipInfo->m_BtnReview->m_c2->SetSelectedIndex(1);
    mMain->m_ShipInfo->m_BtnReview->m_RateNum->SetText(Utils::ToThousand(summary->TotalRateNum));
}

void UIShipIndexShowWindow::ShowWaysToGetHer() {
    const item_raw* item = mShipItemData->ItemBaseData();
    if (!item || item->get_item.empty()) return Toast::ShowLocId("LOC_GET_ITEM_WAY_TIPS");
    // The callback holds its own reference to the ship, so it needs nothing from this window and
    // isn't affected by a step to another ship.
    UIGetItemWindow::ShowWaysTo({item}, OPType::Ship, Unguarded([ship = mShipItemData](UIGetItemWindow* ways) {
                                    ways->SetShipInfo(ship, {});
                                    ways->SetBeforeJumpListener(ShipOnStage::PutAway);
                                }));
}

WINDOW(UIShipIndexShowWindow)
