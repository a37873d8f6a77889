/*
 * Runs the billboard window and the list of items its boxes can contain. When a view is due for
 * payment, the advert button raises OnRewardDue; the window then asks the server for the reward,
 * passes the answer to the box window and hides. The button's open and close events set
 * mIsAdvertOpen, which decides whether a tap on the background closes the window. The list is
 * built from configuration alone, so it needs no request.
 */
#include "ui/adverts/ad_building_windows.h"

#include "config/ads_info_raw.h"
#include "config/item_pool_raw.h"
#include "config/reward_raw.h"
#include "items/common_item_data.h"
#include "protocol/shop/adverts.pb.h"
#include "services/service_manager.h"
#include "ui/adverts/ad_rewarded_view.h"
#include "ui/bag/open_box_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AdBuilding_Main.h"
#include "ui/lobby/UI_AdReward_Main.h"

namespace {

// Goes from the advert's parameters to rewards, from the first row of each reward to a box, and
// from the box's relate_id to the pool rows with the same Pool_id. An item that occurs in several
// rows is listed once.
CommonItemList ContentsOfBoxes() {
    CommonItemList contents;
    const ads_info_raw* advert = ads_info_raw::GetData(static_cast<int>(EAdType::AdBuilding));
    for (const int reward : advert ? advert->ads_params : std::vector<int>()) {
        const auto rows = reward_raw::GetRewardList(reward, false);
        const item_raw* box = rows.empty() ? nullptr : item_raw::GetData(rows[0]->item_id);
        if (!box) continue;
        for (const item_pool_raw* row : item_pool_raw::GetDataList()) {
            if (row->Pool_id != box->relate_id) continue;
            if (std::ranges::find(contents, row->item_id, &CommonItemData::CfgId) != contents.end()) continue;
            if (auto item = CommonItemData::CreateCommonItemData(row->item_id, 1)) contents.push_back(std::move(item));
        }
    }
    return contents;
}

}  // namespace

// --- The billboard

UIAdMainWindow::UIAdMainWindow() = default;

void UIAdMainWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Main->m_Bg->m_Button_Close});
    mMain->m_Bg->onClick.Add(this, [this] {
        if (!mIsAdvertOpen) Hide();
    });
    mMain->m_Main->m_Button_I->onClick.Add(this,
                                           [] { UIWindowManager::Instance().ShowWindow<UIAdRewardPanelWindow>(); });
    mUIAdRewardedView = &UIViewManager::Instance().CreateView<UIAdRewardedView>(mMain->m_Main->m_Button_Ad);
    mUIAdRewardedView->SetParent(*this, true);
}

void UIAdMainWindow::OnShow() {
    UIWindow::OnShow();
    Listen(mUIAdRewardedView->OnRewardDue, [this] { TakeReward(); });
    mUIAdRewardedView->SetAdInfo(EAdType::AdBuilding);
    Listen(mUIAdRewardedView->OnAdsViewOpen, [this] { mIsAdvertOpen = true; });
    // The flag stays set for another second, so a tap just after the advert closes does not also
    // close this window.
    Listen(mUIAdRewardedView->OnAdsViewClose, [this] { After(1000, [this] { mIsAdvertOpen = false; }); });
}

Task<> UIAdMainWindow::TakeReward() {
    const auto answer = co_await AskServer(Service<AdService>().SendAdBuildingRewardReq());
    if (!answer) co_return;
    // The callback holds its own copy of the answer, so it does not depend on this coroutine still
    // running when the box window appears.
    UIWindowManager::Instance().ShowWindow<UIOpenBoxWindow>(
        Unguarded([answer](UIOpenBoxWindow* box) { box->SetFragmentReward(answer->reward_items()); }));
    Hide();
}

// --- The possible rewards

void UIAdRewardPanelWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
}

void UIAdRewardPanelWindow::OnShow() {
    UIWindow::OnShow();
    FillItems(*mMain->m_ItemList, ContentsOfBoxes(), ItemStyleType::NoNum);
}

WINDOW(UIAdMainWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIAdRewardPanelWindow, .layer = UILayerOrder::POP, .blurred = true)
