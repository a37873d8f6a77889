/*
 * Shows the progress of the full download together with its reward, and lets the player claim that
 * reward once the download is complete. OnShow subscribes to the service and picks a page; updates
 * then refresh the figures, and completion either closes the window or makes the reward cells
 * claimable. A tap on a cell sends the claim, and the server's answer opens the claim window and
 * hides this one. The item list built for the cells is the same one that the claim window
 * receives.
 */
#include "ui/common/loading/assets_loading_pop_window.h"

#include "base/text.h"
#include "config/assetes_loading_reward_raw.h"
#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/text.h"
#include "framework/assets/versions.h"
#include "framework/number_text.h"
#include "items/common_item_data.h"
#include "protocol/activity/activity_data.pb.h"
#include "protocol/battle/battle_team.pb.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Main_Transition.h"
#include "ui/common/UI_AssetsLoading_Window.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/common/UI_ProgressBar.h"
#include "ui/common/common_message_box.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/ui_loading.h"

namespace {

AssetsLoadingService& Service() { return *ServiceManager::Instance().GetService<AssetsLoadingService>(); }

}  // namespace

void UIAssetsLoadingPopWindow::Init() {
    UIWindow::Init();
    mMain = GetComponent<common::UI_AssetsLoading_Main_Transition>()->m_AssetsLoading_Window;
    mMain->m_Button_Close->onClick.Add(this, [this] { Hide(); });
    mMain->m_Rewards->onItemClick.Add(this, [this] { OnRewardItemClick(); });
    mMain->m_icon->SetUrl(Versions::Instance().ImagesURL + "AssetsLoading/ResDownload.webp");
}

void UIAssetsLoadingPopWindow::OnShow() {
    UIWindow::OnShow();
    Service().OnDownloadUpdated.Add(this, &UIAssetsLoadingPopWindow::OnDownloadUpdated);
    Service().OnDownloadCompleted.Add(this, &UIAssetsLoadingPopWindow::OnDownloadCompleted);
    Service().OnTakeAssetsLoadingRewardAckMsgRsp.Add(this, &UIAssetsLoadingPopWindow::OnTakeReward);
    // Fills in the figures now, because the next update may be some time away.
    OnDownloadUpdated(Service().DownloadProgress());
    // An unclaimed reward keeps the window useful even after the download, so it is tested first.
    // With the reward claimed, a complete download leaves nothing to show, and a running one shows
    // only its progress.
    if (!Service().HasClaimedReward()) ShowRewards();
    else if (Service().IsCompleted()) Hide();
    else mMain->m_c1->SetSelectedIndex(Running);
}

void UIAssetsLoadingPopWindow::OnHide() {
    UIWindow::OnHide();
    Service().OnDownloadUpdated.Remove(this);
    Service().OnDownloadCompleted.Remove(this);
    Service().OnTakeAssetsLoadingRewardAckMsgRsp.Remove(this);
}

void UIAssetsLoadingPopWindow::OnDownloadUpdated(const AssetsLoadingService::Progress& progress) {
    mMain->m_ProgressBarAll->SetValue(progress.Fraction() * 100);
    mMain->m_ByteNum->SetText(FormatBytes(progress.downloadedBytes) + "/" + FormatBytes(progress.totalBytes));
    mMain->m_FileNum->SetText(fmt::format("{}/{}", progress.downloadedCount, progress.totalCount));
}

// While the reward is unclaimed the window stays open, because a tap on a cell here is what claims
// it.
void UIAssetsLoadingPopWindow::OnDownloadCompleted() {
    if (Service().HasClaimedReward()) Hide();
    else ShowRewardState();
}

// Each row lists items as "id,amount|id,amount".
void UIAssetsLoadingPopWindow::ShowRewards() {
    // Cells and item list are emptied together; otherwise each opening would add the same rewards
    // again.
    mMain->m_Rewards->RemoveChildrenToPool();
    mCommonItemDataList.clear();
    for (const assetes_loading_reward_raw* row : assetes_loading_reward_raw::GetDataList())
        for (const std::string_view entry : Split(row->reward, '|')) {
            const auto parts = Split(entry, ',');
            // "101,5|102,3" gives two items. An entry that does not have exactly two parts is
            // skipped, and a part that is not a number counts as 0.
            if (parts.size() == 2) AddCells(CommonItemData::CreateCommonItemData(ToInt(parts[0]).value_or(0), ToInt(parts[1]).value_or(0)));
        }
    ShowRewardState();
}

// What does not stack is shown one by one.
void UIAssetsLoadingPopWindow::AddCells(const std::shared_ptr<CommonItemData>& item) {
    if (!item) return;
    // The item joins the list before the type check below, so an item that gets no cell is still
    // passed to the claim window.
    mCommonItemDataList.push_back(item);
    if (item->ItemType() == protocol::ITEM_TYPE_CrewGeneration) return;
    // The exchange reads the old amount and leaves 1 in the item. An unstackable item with amount
    // 3 thus gets three cells that share one item of amount 1, while a stackable item gets one
    // cell with its full amount.
    const int64_t cells = item->CanStack() ? 1 : std::exchange(item->Amount, 1);
    for (int64_t i = 0; i < cells; ++i) {
        auto* cell = dynamic_cast<ICommonItemView*>(mMain->m_Rewards->AddItemFromPool(item->CommonItemStateViewUrl()));
        cell->SetCommonItemData(item);
        cell->SetStyleType(ItemStyleType::Normal);
    }
}

// Derives the page and the look of the cells from IsCompleted alone, so it can run both after the
// cells are built and when the download ends.
void UIAssetsLoadingPopWindow::ShowRewardState() {
    const bool isCompleted = Service().IsCompleted();
    mMain->m_c1->SetSelectedIndex(isCompleted ? Completed : RunningWithReward);
    for (ui::Object* cell : mMain->m_Rewards->Children()) {
        // Once complete, a tap on a cell claims the reward, so the cell's own tips are turned off.
        // The reference casts throw if a child lacks either interface, so the list may hold only
        // item views that have both.
        dynamic_cast<ICommonItemView&>(*cell).SetCommonItemTipsType(isCompleted ? CommonItemTipsType::None : CommonItemTipsType::Default);
        dynamic_cast<ICommonItemStateView&>(*cell).SetStateType(isCompleted ? ItemStateType::Hint : ItemStateType::Normal);
    }
}

void UIAssetsLoadingPopWindow::OnRewardItemClick() {
    if (!Service().IsCompleted() || Service().HasClaimedReward()) return;
    UILoading::Show();
    Service().SendTakeAssetsLoadingRewardReqMsg();
}

void UIAssetsLoadingPopWindow::OnTakeReward(const protocol::TakeAssetsLoadingRewardAckMsg& answer) {
    // Comes before the error check, so that the loading screen goes away on failure too. After an
    // error this window stays open.
    UILoading::Hide();
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::TakeAssetsLoadingRewardAckMsg>(answer.ret(), "LOC_ERROR")) return;
    UIClaimItemsWindow::Show(mCommonItemDataList);
    Hide();
}
