/*
 * Keeps the exchange shop's offers as a sorted list for the window and turns the service's answers
 * into window events. Init must run before Show, because it stores the service that the list is
 * read from. New offers are loaded at once while the window is visible; otherwise a flag delays
 * this until the next Show. A purchase doesn't rebuild the list, since the service has already
 * updated the shared item.
 */
#include "spare/maze/maze_exchange_shop_proxy.h"

#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "ui/common/ask_server.h"

void MazeExchangeShopWindowProxy::Init() {
    // Data must hold exactly a MazeService pointer; for another type any_cast throws.
    mMazeService = std::any_cast<MazeService*>(Data);
    mMazeService->OnRefreshMazeExchangeShopAckMsgRsp.Add(
        this, &MazeExchangeShopWindowProxy::OnRefreshMazeExchangeShopAckMsgRsp);
    mMazeService->OnBuyMazeExchangeShopItemAckMsgRsp.Add(
        this, &MazeExchangeShopWindowProxy::OnBuyMazeExchangeShopItemAckMsgRsp);
}

void MazeExchangeShopWindowProxy::Show() {
    mIsWindowVisible = true;
    // The flag starts as true, so the first Show fills the list.
    if (mIsNeedRefreshItemList) RefreshShopItemList();
}

int64_t MazeExchangeShopWindowProxy::GetRefreshLeftTime() const {
    // Never negative: a refresh due at 1000 gives 30 at 970 and 0 at 1030.
    return std::max<int64_t>(mMazeService->MazeExchangeShopInfo().NextExchangeShopRefreshTime - ServerNow(), 0);
}

void MazeExchangeShopWindowProxy::RefreshShopItemList() {
    mIsNeedRefreshItemList = false;
    mShopItemModelList.clear();
    for (const auto& item : mMazeService->MazeExchangeShopInfo().ExchangeShopItems)
        mShopItemModelList.push_back({item, CommonItemData::CreateCommonItemData(item->item_id(), item->item_num()),
                                      std::make_shared<UniversalItemData>(item->need_item(), item->need_item_num())});
    // The stable sort keeps offers with the same tab in the service's order.
    std::ranges::stable_sort(mShopItemModelList, {}, [](const auto& model) { return model.ShopItem->tab(); });
    OnShopItemListUpdate.Raise(mShopItemModelList);
}

void MazeExchangeShopWindowProxy::OnRefreshMazeExchangeShopAckMsgRsp(
    const protocol::RefreshMazeExchangeShopAckMsg& answer) {
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::RefreshMazeExchangeShopAckMsg>(RetCodeOf(answer),
                                                                                                    "LOC_ERROR"))
        return;
    if (mIsWindowVisible) RefreshShopItemList();
    else mIsNeedRefreshItemList = true;
}

// --- Buying

void MazeExchangeShopWindowProxy::SendBuyShopItem(const MazeShopItemModel& model) {
    UILoading::Show();
    MazeService::SendBuyMazeExchangeShopItemReqMsg(model.ShopItem->tab());
}

void MazeExchangeShopWindowProxy::OnBuyMazeExchangeShopItemAckMsgRsp(
    const protocol::BuyMazeExchangeShopItemAckMsg& answer) {
    // Comes before the error check, so that a refused purchase also removes the loading screen.
    UILoading::Hide();
    if (CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::BuyMazeExchangeShopItemAckMsg>(RetCodeOf(answer),
                                                                                                    "LOC_ERROR"))
        return;
    const auto bought =
        std::ranges::find(mShopItemModelList, answer.tab(), [](const auto& model) { return model.ShopItem->tab(); });
    // The index refers to the sorted list last passed to OnShopItemListUpdate. A tab that isn't in
    // it raises nothing.
    if (bought != mShopItemModelList.end())
        OnShopItemUpdate.Raise(static_cast<int>(bought - mShopItemModelList.begin()), *bought);
}
