/*
 * Lets the player pick one ship from the bag, or none, and reports the choice through a callback.
 * SetWindow stores the slot's ship and fills the list; taps on ships change only mSelectedShip and
 * redraw, and the choice isn't reported until OnClickConfirm. mDefaultShip keeps the ship the
 * window was opened with, which needs different treatment because it's already in the slot.
 */
#include "ui/hangar/training/training_select_window.h"

#include "engine/ui/scroll_pane.h"
#include "services/hangar/ship_hints.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_ShipTrain_SelectItem.h"
#include "ui/lobby/UI_ShipTrain_SelectShip_Transition.h"

void UIShipTrainSelectShipWindow::Init() {
    UIWindow::Init();
    lobby::UI_ShipTrain_SelectShip& panel = *mMain->m_ShipTrain_SelectShip;
    HideOnClick({panel.m_Bg->m_Button_Close});
    panel.m_Button_Confirm->onClick.Add(this, &UIShipTrainSelectShipWindow::OnClickConfirm);
    panel.m_OrderButton->onClick.Add(this, &UIShipTrainSelectShipWindow::RefreshShipList);
}

void UIShipTrainSelectShipWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_ShipTrain_SelectShip->m_list->GetScrollPane()->SetShareY(0);
}

void UIShipTrainSelectShipWindow::SetWindow(const Ship& selectedShip, Callback<void(const Ship&)> selectShipCallBack) {
    mSelectedShip = mDefaultShip = selectedShip;
    mOnSelectedShipCall = std::move(selectShipCallBack);
    RefreshShipList();
}

void UIShipTrainSelectShipWindow::RefreshShipList() {
    lobby::UI_ShipTrain_SelectShip& panel = *mMain->m_ShipTrain_SelectShip;
    ShipItemList ships = Service<ShipBagService>().GetAllShip(ShipsOrderType::RARITY);
    std::erase_if(ships, [](const Ship& ship) { return IsExpShip(*ship); });
    // The order button only turns the list round, so its state is read at each refill.
    if (panel.m_OrderButton->Selected()) std::ranges::reverse(ships);
    panel.m_list->Fill<lobby::UI_ShipTrain_SelectItem>(ships,
                                                       Guard(this, &UIShipTrainSelectShipWindow::ShipItemsRenderer));
}

// The slot's own ship doesn't count, or the player couldn't choose it again. A ship at its level
// limit is left out too, because the list marks it as at_limit instead.
bool UIShipTrainSelectShipWindow::TrainsElsewhere(const Ship& ship) const {
    return ship != mDefaultShip && !ship->LevelRankAttribute().IsLevelMax &&
           Service<ShipTrainingService>().IsTrainingShip(ship->Id());
}

void UIShipTrainSelectShipWindow::ShipItemsRenderer(lobby::UI_ShipTrain_SelectItem& item, const Ship& ship) {
    using enum lobby::UI_ShipTrain_SelectItem::Page_c1;
    const bool isAtLimit = ship != mDefaultShip && ship->LevelRankAttribute().IsLevelMax;
    item.m_Ship->SetCommonItemData(ship);
    item.m_Ship->SetCommonItemTipsType(CommonItemTipsType::None);
    if (isAtLimit) item.m_Ship->m_ShipExp->SetValue(100);
    item.m_Ship->m_ShipButton->SetSelected(ship == mSelectedShip);
    item.m_c1->SetSelectedPage(isAtLimit ? at_limit : TrainsElsewhere(ship) ? training : free);
    item.m_Defends->SetSelectedIndex(IsInPvpFormation(ship->Id()));
    item.onClick.Add(this, [this, ship] { OnShipItemClick(ship); });
}

void UIShipTrainSelectShipWindow::OnShipItemClick(const Ship& ship) {
    // The order of the checks matters: a ship training in another slot ignores taps, and a ship in
    // the defence team brings up the offer instead of being selected or deselected. A second tap
    // on the selected ship leaves none selected, and a ship at its level limit isn't taken.
    if (TrainsElsewhere(ship)) return;
    if (IsInPvpFormation(ship->Id())) OfferToChangeDefenceTeam(Guard(this, &UIShipTrainSelectShipWindow::Hide));
    else if (ship == mSelectedShip) mSelectedShip = nullptr;
    else if (!ship->LevelRankAttribute().IsLevelMax) mSelectedShip = ship;
    mMain->m_ShipTrain_SelectShip->m_list->Refresh();
}

void UIShipTrainSelectShipWindow::OnClickConfirm() {
    // The ship is null if the player has deselected it, so the callback must accept that.
    mOnSelectedShipCall(mSelectedShip);
    Hide();
}

WINDOW(UIShipTrainSelectShipWindow, .layer = UILayerOrder::POP)
