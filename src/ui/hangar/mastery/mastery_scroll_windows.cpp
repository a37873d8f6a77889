/*
 * Runs two popups for a player who is short of mastery scrolls. The first sells the scrolls still
 * to be had for a ship, then shows what the server says it added. The second shows the price of
 * one mastery and opens the special action that drops scrolls; it reports back through a callback,
 * so that the window beneath can close as well.
 */
#include "ui/hangar/mastery/mastery_scroll_windows.h"

#include "config/special_action_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/mastery_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MasteryBuyAll_Item.h"
#include "ui/lobby/UI_MasteryBuyAll_Main_Transition.h"
#include "ui/lobby/UI_MasteryResLack_Main_Transition.h"
#include "ui/special_action/level_select_window.h"

namespace {

constexpr int kScrollsAction = 100;  // special action that drops mastery scrolls

}  // namespace

// --- Buying

void UIShipMasteryBuyAllResWindow::Init() {
    UIWindow::Init();
    lobby::UI_MasteryBuyAll_Main& box = *mMain->m_Main;
    HideOnClick({mMain->m_Bg, box.m_Bg->m_Button_Close});
    box.m_Button_Buy->AddClickListener(Guard(this, [this](ui::EventContext&) { Buy(); }));
}

void UIShipMasteryBuyAllResWindow::SetMasteryData(std::shared_ptr<ShipMasteryData> data) {
    mShipMasteryData = std::move(data);
    lobby::UI_MasteryBuyAll_Main& box = *mMain->m_Main;
    // Index 1 once the ship's rank reaches the last mastery row, otherwise 0.
    box.m_c1->SetSelectedIndex(mShipMasteryData->ShipData->LevelRankAttribute().Rank() >= kMasteryRows);
    box.m_Button_Buy->SetUniversalItem(ShipMasteryData::BuyAllResPriceData());
    box.m_Button_Buy->CheckUniversalItemEnough();
    box.m_list->Fill<lobby::UI_MasteryBuyAll_Item>(
        std::array{0, 1, 2}, Guard(this, [this](lobby::UI_MasteryBuyAll_Item& item, int kind) {
            // TotalCount is compared with the cap, so spent scrolls still count as received. With
            // a cap of 10 and 4 received, the item shows +6; with 12 received, max keeps it at +0.
            const int received = mShipMasteryData->GetMasteryScrollInfos()[kind].TotalCount;
            item.m_Icon->SetUrl(UniversalItemData(kFirstMasteryScroll + kind, 1).IconPath());
            item.m_Count->SetText(fmt::format("+{}", std::max(0, SystemConfig::ScrollMaxCountArray[kind] - received)));
        }));
}

Task<> UIShipMasteryBuyAllResWindow::Buy() {
    const auto shipId = static_cast<uint32_t>(mShipMasteryData->ShipData->Id());
    const auto answer = co_await AskServer(Service<MasteryService>().SendBuyAllShipMasteryScrollReqMsg(shipId));
    // After a refusal the window stays open, so that the player can try again.
    if (!answer) co_return;
    CommonItemList bought;
    // The position in the answer is the kind of scroll. Counts of 2, 0 and 1 give two rewards: 2
    // of the first item id and 1 of the third. Counts past the third are ignored.
    for (int kind = 0; kind < std::min(3, answer->add_scroll_cnt_size()); ++kind)
        if (const uint32_t count = answer->add_scroll_cnt(kind))
            bought.push_back(std::make_shared<UniversalItemData>(kFirstMasteryScroll + kind, count));
    UIClaimItemsWindow::Show(bought);
    Hide();
}

// --- Winning

void UIShipMasteryResLackWindow::Init() {
    UIWindow::Init();
    lobby::UI_MasteryResLack_Main& box = *mMain->m_Main;
    HideOnClick({mMain->m_Bg, box.m_Bg->m_Button_Close, box.m_Button_Cancel});
    box.m_Button_Go->onClick.Add(this, &UIShipMasteryResLackWindow::OnGoClick);
}

// The node is read for its price and not kept; the callback is stored until the player goes.
void UIShipMasteryResLackWindow::SetMasteryData(const ShipMasteryItemData& node, Callback<void()> onGo) {
    mOnGoListener = std::move(onGo);
    mMain->m_Main->m_Button_Item_S->SetCommonItemData(node.UnlockPriceData());
    mMain->m_Main->m_Button_Item_S->SetCommonItemTipsType(CommonItemTipsType::None);
}

void UIShipMasteryResLackWindow::OnGoClick() {
    // If the config has no such action, the tap does nothing.
    if (const special_action_info_raw* action = special_action_info_raw::GetData(kScrollsAction))
        UISpecialActionLevelSelectWindow::ShowOrOffer(*action, Guard(this, [this] {
            Hide();
            // Moves the callback out of the member before running it, so that the member no longer
            // holds it during the call.
            std::exchange(mOnGoListener, {})();
        }));
}

WINDOW(UIShipMasteryBuyAllResWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIShipMasteryResLackWindow, .layer = UILayerOrder::POP, .blurred = true)
