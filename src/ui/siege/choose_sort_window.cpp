/*
 * Offers a list of ship orders beside a target object and reports the chosen one. SetData keeps
 * the whole parameter, fills the list and marks the current order. A click on a row then updates
 * that parameter and passes it back to the caller.
 */
#include "ui/siege/choose_sort_window.h"

#include "services/siege/fleet_siege_helper.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_OrderPanel_Item.h"
#include "ui/siege/UI_Component_FleetSiege_OrderPanel.h"
#include "ui/siege/tips_windows.h"

void UIFleetSiegeChooseSortWindow::Init() {
    UIWindow::Init();
    mMain->m_content->m_list->onItemClick.Add(this, &UIFleetSiegeChooseSortWindow::OnClickItemFunc);
    HideOnClick({&*mMain});  // any tap closes the window, even one that selects an order
}

void UIFleetSiegeChooseSortWindow::SetData(std::any data) {
    mParam = std::any_cast<UIFleetSiegeChooseSortWindowParam>(data);
    ui::List& list = *mMain->m_content->m_list;
    list.Fill<lobby::UI_OrderPanel_Item>(mParam.orderTypes, [](lobby::UI_OrderPanel_Item& row, ShipsOrderType order) {
        row.SetText(FleetSiegeHelper::GetBagShipSortText(order));
    });
    list.SetSelectedIndex(mParam.selected);
    AlignTarget();
}

void UIFleetSiegeChooseSortWindow::AlignTarget() {
    if (mParam.target) PlaceBeside(*mMain->m_content, *mParam.target, mParam.target->Size());
}

void UIFleetSiegeChooseSortWindow::OnClickItemFunc() {
    // The new index is stored before the call, so the callback receives the choice together with
    // the orders it refers to.
    mParam.selected = mMain->m_content->m_list->SelectedIndex();
    mParam.callback(mParam);
}

WINDOW(UIFleetSiegeChooseSortWindow, .layer = UILayerOrder::POP)
