// What all views of bundles have in common. Their hosts, the shopping centre and the advertising window, tell them
// which bundle to show. bundle_purchase.cpp has the way to the till.
//
// A view names what it sells now (CurrentOffer) and fills itself (Refresh); time left, price, limit, purchase and
// reward come from here. bundle_shop_main_view.h tells which view shows a bundle.
#pragma once

#include "items/recharge_bundle.h"
#include "services/activities/activity_service.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Bundle_Offer;
class UI_Button_BundleDiscount;
}  // namespace lobby

namespace protocol {
class RechargeBundleItemInfo;
}

// Values of if_specialpack: a bundle with a button of its own on the lobby; one that sells points of the ship road.
inline constexpr uint32_t kPackOnTheLobby = 1, kShipRoadPack = 2;

// A bundle, or the part of one that is bought by itself.
struct BundleOffer {
    int id = 0;
    int iapId = 0;  // 0: it is free
    int limitTimes = 0;
    CommonItemList goods;
    bool hasDeliveries = false;  // some of them wait in the temporary bag
};

class BundleView : public UIView {
public:
    using UIView::UIView;
    using Config = ActivityService::BundleConfig;

    void SetRechargeBundleShopData(bool isBundlePopWindow, ActivityInfo* activityInfo, const Config& config);
    void RefreshRechargeBundleBoughtTime(int) { Refresh(); }
    Event<const protocol::RechargeBundleItemInfo&> onPaid;  // once his rewards are shown: its host may close now

    static std::string PriceText(int iapId);
    static void ShowDiscount(lobby::UI_Button_BundleDiscount& button,
                             const protocol::RechargeBundleShopActivityConfig&);
    static int TimesBought(int id);
    static bool IsSoldOut(const protocol::RechargeBundleShopActivityConfig& config);
    static std::string ButtonPicture(const protocol::RechargeBundleShopActivityConfig& config);  // in the lobby

protected:
    void OnShow() override;

    virtual void Refresh() = 0;
    virtual BundleOffer CurrentOffer() const;                  // the whole bundle
    virtual bool LeadsToShop() const { return mIsBundlePop; }  // to take there what is free
    virtual void OnBought(const protocol::RechargeBundleItemInfo& record);

    // --- Price, limit and time left. Init says by what it sells: the buttons go out when the time is over.
    void SellThrough(lobby::UI_Bundle_Offer& panel);
    void SellThrough(ui::Object& buttons, ui::Object& countDown);
    void ShowOffer(bool isUnlocked = true);
    std::string LimitText(const BundleOffer& offer) const;
    static std::string PointsText(int iapId);  // for the event that rewards money spent; empty while there are none
    bool IsLimitedInTime() const;

    // --- Buying
    virtual Task<> Buy(BundleOffer offer);
    Task<bool> MayBuy(BundleOffer offer);  // he is asked where something would be lost
    void Claim();
    void ShowRewards(const CommonItemList& rewards, bool hasDeliveries) const;
    void ShowDays();
    void ReturnToShop(int activityId = 0) const;  // its tabs are built anew, if it is open
    void OpenInShop() const;

    bool IsExpired() const { return !mActivityInfo || mActivityInfo->isExpired; }

    Config mConfig;
    std::optional<RechargeBundle> mBundle;  // its goods as items
    Ref<ActivityInfo> mActivityInfo;
    bool mIsBundlePop = false;

private:
    void FollowEvents();
    int64_t TimeLeft() const;
    bool TellIfOver() const;
    void OnTimerUpdate();
    Task<bool> MayPassRoadLimit(CommonItemList goods);
    void GoToShop();

    lobby::UI_Bundle_Offer* mPanel = nullptr;  // a combo has a price for each part instead
    ui::Object* mButtons = nullptr;            // a bundle that he has bought may have none
    ui::Object* mCountDown = nullptr;
};
