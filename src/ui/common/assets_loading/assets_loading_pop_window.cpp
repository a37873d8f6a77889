/*
 * Drives a popup whose page depends on two facts from the download service: whether the download
 * is complete and whether the reward has been claimed. Each show picks the page afresh and, while
 * the reward is unclaimed, rebuilds the reward cells from the config table. After that, service
 * events relayed by a proxy move the progress display or switch to the reward page. A tap on a
 * reward then claims it from the server, and the same item list feeds the claim window.
 */
#include "ui/common/assets_loading/assets_loading_pop_window.h"

#include "base/text.h"
#include "config/assetes_loading_reward_raw.h"
#include "framework/assets/versions.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/item/item_types.pb.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Main_Transition.h"
#include "ui/common/ask_server.h"
#include "ui/common/assets_loading/assets_loading_window_proxy.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"

using DownloadPage = common::UI_AssetsLoading_Window::Page_c1;

void UIAssetsLoadingPopWindow::Init() {
    UIWindow::Init();
    mPanel = mMain->m_AssetsLoading_Window;
    mAssetsLoadingService = ServiceManager::Instance().GetService<AssetsLoadingService>();
    auto* proxy = CreateProxy<AssetsLoadingWindowProxy>();
    proxy->onDownloadUpdated.Add(this, &UIAssetsLoadingPopWindow::OnDownloadUpdated);
    proxy->onDownloadCompleted.Add(this, &UIAssetsLoadingPopWindow::OnDownloadCompleted);
    // The controller needs the list it works on, which can be reached only once mPanel is set, so
    // it is constructed here.
    mRewardTransitionController.emplace(*mPanel->m_Rewards);
    mPanel->m_Rewards->onItemClick.Add(this, &UIAssetsLoadingPopWindow::OnRewardItemClick);
    HideOnClick({mPanel->m_Button_Close});
    mPanel->m_icon->SetUrl(Versions::Instance().ImagesURL + "AssetsLoading/ResDownload.webp");
}

void UIAssetsLoadingPopWindow::OnShow() {
    UIWindow::OnShow();
    const bool completed = mAssetsLoadingService->IsCompleted();
    // A claimed reward with an unfinished download still shows progress, but without rewards. With
    // both done there is nothing left to show.
    if (mAssetsLoadingService->HasClaimedReward()) {
        if (completed) return Hide();
        mPanel->m_c1->SetSelectedPage(DownloadPage::running);
    } else {
        mPanel->m_c1->SetSelectedPage(completed ? DownloadPage::reward : DownloadPage::running_for_reward);
        ShowRewards();
    }
    // Fills the bar and counters at once, as the next progress event may come later or not at all.
    if (!completed) OnDownloadUpdated(mAssetsLoadingService->DownloadProgress());
}

void UIAssetsLoadingPopWindow::ShowRewards() {
    mRewardTransitionController->RemoveChildrenToPool();
    mCommonItemDataList.clear();
    for (const auto* row : assetes_loading_reward_raw::GetDataList())
        for (const auto& item : ParseItemList(row->reward)) {
            mCommonItemDataList.push_back(item);
            // Items of this type stay in the list for the claim window but get no cell here.
            if (!item || item->ItemType() == protocol::ITEM_TYPE_CrewGeneration) continue;
            // A stackable item takes one cell whatever its amount. Otherwise an Amount of 3
            // becomes 1 and three cells are added, each showing a single item.
            const int64_t cells = item->CanStack() ? 1 : std::exchange(item->Amount, 1);
            for (int64_t i = 0; i < cells; ++i) AddReward(item);
        }
}

// The item must not be null. The view made from its URL must implement both view interfaces,
// because the reference casts here and in SetRewardState throw otherwise.
void UIAssetsLoadingPopWindow::AddReward(const std::shared_ptr<CommonItemData>& item) {
    ui::Object* cell = mRewardTransitionController->AddItemFromPool(item->CommonItemStateViewUrl());
    auto& view = dynamic_cast<ICommonItemView&>(*cell);
    view.SetCommonItemData(item);
    view.SetStyleType(ItemStyleType::Normal);
    SetRewardState(*cell);
}

// When all ships are downloaded, a tap claims the reward instead of describing it.
void UIAssetsLoadingPopWindow::SetRewardState(ui::Object& cell) const {
    const bool completed = mAssetsLoadingService->IsCompleted();
    dynamic_cast<ICommonItemView&>(cell).SetCommonItemTipsType(completed ? CommonItemTipsType::None
                                                                         : CommonItemTipsType::Default);
    dynamic_cast<ICommonItemStateView&>(cell).SetStateType(completed ? ItemStateType::Hint : ItemStateType::Normal);
}

void UIAssetsLoadingPopWindow::OnDownloadUpdated(const AssetsLoadingService::Progress& progress) {
    mPanel->m_ProgressBarAll->SetValue(progress.Fraction() * 100);
    mPanel->m_ByteNum->SetText(
        Format("{0}/{1}", Utils::FormatBytes(progress.downloadedBytes), Utils::FormatBytes(progress.totalBytes)));
    mPanel->m_FileNum->SetText(Format("{0}/{1}", progress.downloadedCount, progress.totalCount));
}

void UIAssetsLoadingPopWindow::OnDownloadCompleted() {
    if (mAssetsLoadingService->HasClaimedReward()) return Hide();
    mPanel->m_c1->SetSelectedPage(DownloadPage::reward);
    // The cells already exist from ShowRewards, so only their state changes and the list is not
    // rebuilt.
    for (int i = 0; i < mPanel->m_Rewards->ChildCount(); ++i) SetRewardState(*mPanel->m_Rewards->GetChildAt(i));
}

Task<> UIAssetsLoadingPopWindow::OnRewardItemClick() {
    if (!mAssetsLoadingService->IsCompleted() || mAssetsLoadingService->HasClaimedReward()) co_return;
    // If the request fails, the window stays open and the reward can be tapped again.
    if (!co_await AskServer(mAssetsLoadingService->SendTakeAssetsLoadingRewardReqMsg())) co_return;
    UIClaimItemsWindow::Show(mCommonItemDataList, false);
    Hide();
}

WINDOW(UIAssetsLoadingPopWindow, .layer = UILayerOrder::POP)
