/*
 * Shows a pop-up that sells a ship berth for either of two items. Opening it fills the texts and
 * puts the current price on both buttons; a tap then goes through Buy, which checks the balance,
 * sends the request and closes the window. Prices are read only on opening, so closing after a
 * purchase keeps an outdated price off the screen.
 */
#include "ui/hangar/buy_ship_window.h"

#include "config/buy_ship_slot_raw.h"
#include "config/loc.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BuyShipSlot_Main_Transition.h"

namespace {

// The table's last row also applies to all further purchases.
const buy_ship_slot_raw& NextPrices() {
    // Takes the highest id, not the row count, so the order of the table doesn't matter. With a
    // highest id of 10, three past purchases give row 4, while 12 give min(13, 10) = 10.
    int last = 0;
    for (const buy_ship_slot_raw* row : buy_ship_slot_raw::GetDataList()) last = std::max(last, row->id);
    return Need(buy_ship_slot_raw::GetData(std::min(Service<ShipBagService>().BuySlotTimes + 1, last)),
                "price of berths");
}

}  // namespace

void UIBuyShipWindow::Init() {
    UIWindow::Init();
    lobby::UI_BuyShipSlot_Main& panel = *mMain->m_BuyShipSlot_Main;
    HideOnClick({mMain->m_Bg, panel.m_Bg->m_Button_Close});
    panel.m_Buy_UseSliver->onClick.Add(this, &UIBuyShipWindow::OnSliverBuyButtOnClick);
    panel.m_Buy_UseGold->onClick.Add(this, &UIBuyShipWindow::OnGoldBuyButtOnClick);
}

void UIBuyShipWindow::OnShow() {
    UIWindow::OnShow();
    SetBuyTimes();
    FillTexts(Guard(this, [this] {
        lobby::UI_BuyShipSlot_Main& panel = *mMain->m_BuyShipSlot_Main;
        panel.m_BuyNum->SetText(Loc("LOC_BUY_SHIP_SLOT_NUM", SystemConfig::BuyShipSlotCount));
        panel.m_Tips->SetText(Loc("LOC_BUY_SHIP_SLOT_TIPS", Service<ShipBagService>().GetShipNum(),
                                  Service<ShipBagService>().GetShipSlotMaxNum()));
    }));
}

void UIBuyShipWindow::SetBuyTimes() {
    const auto show = [](common::UI_Button_CommonWithValue& button, int itemId, int amount) {
        button.SetUniversalItem(std::make_shared<UniversalItemData>(itemId, amount));
        button.SetUseCustomButtonClick(true);
        button.CheckUniversalItemEnough();
    };
    const buy_ship_slot_raw& prices = NextPrices();
    show(*mMain->m_BuyShipSlot_Main->m_Buy_UseSliver, prices.item1_id, prices.item1_num);
    show(*mMain->m_BuyShipSlot_Main->m_Buy_UseGold, prices.item2_id, prices.item2_num);
}

void UIBuyShipWindow::OnSliverBuyButtOnClick() { Buy(*mMain->m_BuyShipSlot_Main->m_Buy_UseSliver); }
void UIBuyShipWindow::OnGoldBuyButtOnClick() { Buy(*mMain->m_BuyShipSlot_Main->m_Buy_UseGold); }

Task<> UIBuyShipWindow::Buy(common::UI_Button_CommonWithValue& button) {
    // A player who is short of the item gets the button's own tip, and no request is sent.
    if (button.TryShowResNotEnoughTips()) co_return;
    // The id of the cost item tells the server which of the two prices is paid. A failed request
    // leaves the window open for another try.
    if (!co_await AskServer(Service<ShipBagService>().SendShipBuySlotReqMsg(button.CostItem()->CfgId()))) co_return;
    Toast::ShowLocId("LOC_BUY_SHIP_SLOT_SUCCESS");
    Hide();
}

WINDOW(UIBuyShipWindow, .layer = UILayerOrder::POP, .blurred = true)
