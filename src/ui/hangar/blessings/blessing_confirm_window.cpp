/*
 * Checks whether a blessing can be paid for, asks the player to confirm it, and then runs the
 * caller's callback. Ask passes the change as window data and stores the callback in the box.
 * SetData fills in both blessings and the price, and either button leads to OnConfirmClick. The
 * box itself doesn't change the ship; that is left to the callback.
 */
#include "ui/hangar/blessings/blessing_confirm_window.h"

#include "config/loc.h"
#include "config/ship_blessing_info_raw.h"
#include "items/item_kinds.h"
#include "rules/blessing_prices.h"
#include "services/analytics/track_analysis_manager.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_BlessingSelectConfirm.h"

bool TryShowLackFor(const BlessingChangeModel& change) {
    // A null price means that the change is free, so nothing can be lacking.
    const auto price = PriceOfBlessingChange(*change.ShipItemData, *change.To);
    if (!price || Service<UniversalBagService>().Data().IsItemCostEnough(*price)) return false;
    UILackItemWindow::ShowFor(*price);
    return true;
}

void UIBlessingSelectConfirmWindow::Ask(const BlessingChangeModel& change, Callback<void()> onConfirm) {
    UIWindowManager::Instance().ShowWindow<UIBlessingSelectConfirmWindow>(
        change, Unguarded([onConfirm](UIBlessingSelectConfirmWindow* box) { box->OnConfirmSelect = onConfirm; }));
}

void UIBlessingSelectConfirmWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_BgMask, mMain->m_btnCancel});
    mMain->m_btnCostSelect->onClick.Add(this, &UIBlessingSelectConfirmWindow::OnConfirmClick);
    mMain->m_btnFreeSelect->onClick.Add(this, &UIBlessingSelectConfirmWindow::OnConfirmClick);
}

void UIBlessingSelectConfirmWindow::OnHide() {
    UIWindow::OnHide();
    // Drops the callback with what it captured, so a later use of the box can't run an old one.
    OnConfirmSelect = nullptr;
}

void UIBlessingSelectConfirmWindow::SetData(std::any data) {
    // Throws std::bad_any_cast for another type. The ship and To must not be null, as both are
    // dereferenced below.
    mChange = std::any_cast<BlessingChangeModel>(data);
    const ship_blessing_info_raw* from = ship_blessing_info_raw::GetData(mChange.ShipItemData->BlessingId());
    const std::string toName = mChange.To->LocalizedColoredName();
    mMain->m_fromIcon->Show(from);
    mMain->m_toIcon->Show(mChange.To);
    // Without a current blessing this is 1, the wording for a first selection.
    mMain->m_ChangeOrSelect->SetSelectedIndex(from == nullptr);
    mMain->m_changeTipTxt->SetText(from ? Loc("LOC_BLESSING_CHANGE_CONFIRM_TIP", from->LocalizedColoredName(), toName)
                                        : Loc("LOC_BLESSING_SELECT_CONFIRM_TIP", toName));
    const auto price = PriceOfBlessingChange(*mChange.ShipItemData, *mChange.To);
    mMain->m_isFree->SetSelectedIndex(price == nullptr);
    if (!price) return;
    mMain->m_btnCostSelect->SetUniversalItem(price);
    mMain->m_btnCostSelect->SetUseCustomButtonClick(true);
    mMain->m_btnCostSelect->CheckUniversalItemEnough();
}

void UIBlessingSelectConfirmWindow::OnConfirmClick() {
    // The stock is checked again here, because it may have changed while the box was open.
    if (!TryShowLackFor(mChange)) {
        // Read before the callback, which may change the blessing that the price depends on. A
        // free change is tracked with the amount 0.
        const auto price = PriceOfBlessingChange(*mChange.ShipItemData, *mChange.To);
        OnConfirmSelect();
        TrackAnalysisManager::Instance().TrackBlessingSkill(
            mChange.ShipItemData->ShipCfgId(), price ? static_cast<int>(price->Amount) : 0, mChange.To->id);
    }
    // Comes last, since OnHide clears the callback. The box also closes when the player can't pay.
    Hide();
}

WINDOW(UIBlessingSelectConfirmWindow, .layer = UILayerOrder::MESSAGE_BOX)
