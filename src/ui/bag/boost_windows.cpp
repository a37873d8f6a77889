/*
 * Shows how long the experience and coin boosts last, and leads from the claim button to more of
 * them. When shown, each window checks once whether the temporary bag holds an item of its type;
 * the result selects a page of the panel and decides whether the button opens the mail or the
 * shop. RefreshCountDown then redraws the panel and schedules itself again each second while the
 * boost lasts.
 */
#include "ui/bag/boost_windows.h"

#include "config/localized_units.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/bag/temp_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Component_CDListItem.h"
#include "ui/common/UI_DoubleExpPanel_Main_Transition.h"
#include "ui/common/UI_ExpCoinPanel_Main_Transition.h"
#include "ui/common/items/item_texts.h"
#include "ui/mail/mail_window.h"
#include "ui/shop/shopping_center_window.h"

namespace {

bool WaitsInTempBag(protocol::ITEM_TYPE type) { return Service<TempBagService>().IsExistItemByItemType(type); }

// Gives an empty text if there is no coin at this index.
std::string CoinText(int index) {
    const auto coin = Service<ShipBagService>().GetExpGoldItem(index);
    return coin ? ExpCoinText(*coin->ItemBaseData()) : "";
}

}  // namespace

void UIBoostWindow::OnClaimButtonClick() {
    // Read before Hide, so that nothing done while hiding can change the destination.
    const bool opensMail = mIsInTempBag;
    Hide();
    if (!opensMail) return UIShoppingCenterWindow::Open(protocol::RstGold);
    // During a battle, the mail is handed to ExitBattle to open; otherwise it opens at once.
    if (LobbySceneView* lobby = LobbySceneView::Current(); lobby && lobby->BattleSceneView())
        lobby->ExitBattle(true, true, UIMailWindow::Open);
    else UIMailWindow::Open();
}

// --- Double experience

void UIDoubleExpWindow::Init() {
    UIBoostWindow::Init();
    SetPanel(mMain->m_Panel);
    mMain->m_Panel->m_Button_Get->onClick.Add(this, [this] { OnClaimButtonClick(); });
}

void UIDoubleExpWindow::OnShow() {
    UIBoostWindow::OnShow();
    mIsInTempBag = WaitsInTempBag(protocol::ITEM_TYPE_XpBoosts);
    RefreshCountDown();
}

void UIDoubleExpWindow::RefreshCountDown() {
    auto& panel = *mMain->m_Panel;
    panel.m_c1->SetSelectedIndex(Service<ShipBagService>().IsExistXpBoostsBuff());
    panel.m_c2->SetSelectedIndex(mIsInTempBag);
    // Without a boost the timer is not renewed, but this window stays open and still offers the
    // claim button.
    if (!Service<ShipBagService>().IsExistXpBoostsBuff()) return;
    panel.m_CountDown->SetText(HotfixUtils::TimeToLocString(Service<ShipBagService>().GetXpBoostsLeftTime()));
    After(1000, &UIDoubleExpWindow::RefreshCountDown);
}

WINDOW(UIDoubleExpWindow, .layer = UILayerOrder::POP)

// --- Coins

void UIExpGoldWindow::Init() {
    UIBoostWindow::Init();
    SetPanel(mMain->m_Panel);
    mMain->m_Panel->m_Button_Get->onClick.Add(this, [this] { OnClaimButtonClick(); });
}

void UIExpGoldWindow::OnShow() {
    UIBoostWindow::OnShow();
    mIsInTempBag = WaitsInTempBag(protocol::ITEM_TYPE_ExpGoldItem);
    if (Service<ShipBagService>().IsExistExpGoldBuff()) RefreshCountDown();
    // Without a boost, close the window in the next frame, because it is still opening.
    else After(0, &UIExpGoldWindow::RefreshCountDown);
}

void UIExpGoldWindow::RefreshCountDown() {
    if (!Service<ShipBagService>().IsExistExpGoldBuff()) return Hide();
    auto& panel = *mMain->m_Panel;
    panel.m_c2->SetSelectedIndex(mIsInTempBag);
    panel.m_CountDown->SetText(HotfixUtils::TimeToLocString(Service<ShipBagService>().GetExpGoldLeftTime()));
    RefreshExpGoldItems();
    After(1000, &UIExpGoldWindow::RefreshCountDown);
}

void UIExpGoldWindow::RefreshExpGoldItems() {
    auto& panel = *mMain->m_Panel;
    panel.m_c1->SetSelectedIndex(Service<ShipBagService>().IsSingleExpGoldBuff() ? 1 : 2);
    panel.m_title->SetText(CoinText(0));
    std::vector<std::string> waiting;
    // The coin at index 0 is the title, so the list starts at 1: three coins give a list of two
    // rows.
    for (int i = 1; i < std::ssize(Service<ShipBagService>().GetExpGoldInfos()); ++i) waiting.push_back(CoinText(i));
    panel.m_CdList->Fill<common::UI_Component_CDListItem>(
        waiting, Unguarded([](common::UI_Component_CDListItem& row, const std::string& text) {
            row.m_itemName->SetText(text);
        }));
    panel.m_CdList->ResizeToFit(3);
    // The list must be filled and resized before its height is read. If nothing waits, -40 cancels
    // the margin of 40: a list at 100 with a button of height 60 gives 160. With a list of height
    // 80, the same panel gets 280.
    panel.SetHeight(panel.m_CdList->Y() + (waiting.empty() ? -40 : panel.m_CdList->Height()) +
                    panel.m_Button_Get->Height() + 40);
}

WINDOW(UIExpGoldWindow, .layer = UILayerOrder::POP)
