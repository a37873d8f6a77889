// The offers of the maze's exchange shop. The window passes its MazeService as the proxy's data.
#pragma once

#include "spare/maze/maze_service.h"
#include "ui/framework/game_proxy.h"

class UniversalItemData;

struct MazeShopItemModel {
    std::shared_ptr<protocol::MazeExchangeShopItem> ShopItem;  // shared with the service, which counts purchases
    std::shared_ptr<CommonItemData> ItemData;
    std::shared_ptr<UniversalItemData> NeedItemData;
};

class MazeExchangeShopWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    void Show();
    void Hide() { mIsWindowVisible = false; }
    static void SendBuyShopItem(const MazeShopItemModel& model);
    int64_t GetRefreshLeftTime() const;  // seconds
    const std::vector<MazeShopItemModel>& ShopItemModelList() const { return mShopItemModelList; }

    Event<const std::vector<MazeShopItemModel>&> OnShopItemListUpdate;
    Event<int, const MazeShopItemModel&> OnShopItemUpdate;

private:
    void RefreshShopItemList();
    void OnRefreshMazeExchangeShopAckMsgRsp(const protocol::RefreshMazeExchangeShopAckMsg& answer);
    void OnBuyMazeExchangeShopItemAckMsgRsp(const protocol::BuyMazeExchangeShopItemAckMsg& answer);

    Ref<MazeService> mMazeService;
    std::vector<MazeShopItemModel> mShopItemModelList;  // sorted by tab
    bool mIsNeedRefreshItemList = true, mIsWindowVisible = false;
};
