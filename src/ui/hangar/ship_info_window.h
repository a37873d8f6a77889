// Shows one ship with its model: newly summoned, fused or built, for sale, or linked from a card or the chat. The
// caller sets the button's action in the callback of NavToShowWindow.
#pragma once

#include "items/ship_item_data.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/hangar/ship_on_stage.h"
#include "ui/lobby/common_top_bar.h"

class UniversalItemData;
struct ActivityInfo;
struct GachaItemModel;

namespace lobby {
class UI_ShipInfo_Main;
class UI_ShipInfoBase;
}  // namespace lobby

namespace protocol {
class ShipRoadActivityInfoConfig;
class ShipRoadActivityInfoRewardRaw;
}  // namespace protocol

enum class ClaimShipFromType { None, Gacha, Fusion, Fragment, Market, GachaShop };

class UIShipInfoWindow : public NavigationWindowOf<lobby::UI_ShipInfo_Main>, public ICommonTopBar {
public:
    using Ship = std::shared_ptr<ShipItemData>;
    enum class ShipBuyType { None, Market, Summon, GachaShop };

    static inline bool GachaHasExtraActivity = false;

    // Shows the ship without a button to buy or summon it.
    static void Show(Ship ship, Callback<void(UIShipInfoWindow*)> onShown = {});

    // All callbacks are cleared when the window hides.
    Callback<void()> OnClickMarketBuyButtonListener, OnClickSummonButtonListener;
    Callback<void()> onClose;  // not called if the game removes the window, for example at a logout
    Callback<void(int shipCfgId)> OnShipUpdate;
    ::ClaimShipFromType ClaimShipFromType = ::ClaimShipFromType::None;  // determines where Back leads

    UIShipInfoWindow();
    LobbyCommonTopBar TopBar() override;
    void Back() override;
    void CloseWindow() { Back(); }

    void SetShip(const Ship& shipItemData, bool showAttrTips, bool showAttrDetail);
    void SetGacha(std::shared_ptr<GachaItemModel> pool, const Ship& ship, const Ship& extraShip, bool willLoadShip);
    void SetFusiontInfo() { ShowNoButton(); }
    void SetFragmentInfo() { ShowNoButton(); }
    void SetShipInfoWindowBuyType(ShipBuyType buyType, const std::shared_ptr<UniversalItemData>& price,
                                  Callback<void()> onClickButtonCallback);
    void SetGoldGachaShop(int activityId, int64_t costPt, Callback<void()> onClickButtonCallback);
    void SetShipInfoWindowShipRoad(ActivityInfo& activityInfo,
                                   std::shared_ptr<const protocol::ShipRoadActivityInfoConfig> activityConfig,
                                   const protocol::ShipRoadActivityInfoRewardRaw& rewardRaw,
                                   Callback<void()> onClickButtonCallback);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnFadeOutCompleted() override;
    void SendPopUpsAside();
    lobby::UI_ShipInfoBase& Panel() const;
    void ShowButton(ShipBuyType buyType) const;
    void ShowNoButton() const;

    void ShowSummonCost(bool isWelfareShardAToken) const;
    void ShowExtraShip();
    void SelectShip(int index);
    void LoadShip();
    void OnShipLoaded(LobbyShipLoader& loader) const;
    void RefreshShipRoadView() const;

    Ship mShipItemData;
    ShipOnStage mOnStage;
    std::vector<Ref<UIWindow>> mStepAside;
    bool mWillLoadShip = true, isGacha = false;

    std::shared_ptr<GachaItemModel> gachaItemModel;
    ShipItemList mGachaShips;
    int mShipSelectIndex = 0;

    Ref<ActivityInfo> mActivityInfo;
    std::shared_ptr<const protocol::ShipRoadActivityInfoConfig> mActivityConfig;
    const protocol::ShipRoadActivityInfoRewardRaw* mRewardRaw = nullptr;
};
