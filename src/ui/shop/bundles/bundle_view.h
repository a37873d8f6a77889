// Base class of the views for bundles. A derived class returns the current offer (CurrentOffer) and updates its
// elements (Refresh). The base class handles the time left, price, limit, purchase (bundle_purchase.cpp) and reward.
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

// Values of if_specialpack.
inline constexpr uint32_t kPackOnTheLobby = 1;  // has its own button in the lobby
inline constexpr uint32_t kShipRoadPack = 2;    // sells points for the event "ship road"

struct BundleOffer {
    int id = 0;
    int iapId = 0;  // 0 if the offer is free
    int limitTimes = 0;
    CommonItemList goods;
    bool hasDeliveries = false;  // whether some goods arrive in the temporary bag
};

class BundleView : public UIView {
public:
    using UIView::UIView;
    using Config = ActivityService::BundleConfig;

    void SetRechargeBundleShopData(bool isBundlePopWindow, ActivityInfo* activityInfo, const Config& config);
    void RefreshRechargeBundleBoughtTime(int) { Refresh(); }
    // Raised after the rewards were shown. The window that contains this view may close now.
    Event<const protocol::RechargeBundleItemInfo&> onPaid;

    static std::string PriceText(int iapId);
    static void ShowDiscount(lobby::UI_Button_BundleDiscount& button,
                             const protocol::RechargeBundleShopActivityConfig&);
    static int TimesBought(int id);
    static bool IsSoldOut(const protocol::RechargeBundleShopActivityConfig& config);
    static std::string ButtonPicture(const protocol::RechargeBundleShopActivityConfig& config);

protected:
    void OnShow() override;

    virtual void Refresh() = 0;
    virtual BundleOffer CurrentOffer() const;
    virtual bool LeadsToShop() const { return mIsBundlePop; }
    virtual void OnBought(const protocol::RechargeBundleItemInfo& record);

    // --- Price, limit and time left

    // Call in Init. Connects the panel's buttons for buying the bundle, and the display of the time left.
    void SellThrough(lobby::UI_Bundle_Offer& panel);
    // Call in Init. Shows the time left, and disables `buttons` when it is over. The caller must connect the buttons,
    // and must not call ShowOffer.
    void SellThrough(ui::Object& buttons, ui::Object& countDown);
    void ShowOffer(bool isUnlocked = true);
    std::string LimitText(const BundleOffer& offer) const;
    static std::string PointsText(int iapId);  // event points for this purchase; empty if it gives none
    bool IsLimitedInTime() const;

    // --- Buying
    virtual Task<> Buy(BundleOffer offer);
    // Returns whether to start the purchase. Asks the player for confirmation if they could lose some of the goods.
    Task<bool> MayBuy(BundleOffer offer);
    void Claim();
    void ShowRewards(const CommonItemList& rewards, bool hasDeliveries) const;
    void ShowDays();
    void ReturnToShop(int activityId = 0) const;
    void OpenInShop() const;

    bool IsExpired() const { return !mActivityInfo || mActivityInfo->isExpired; }

    Config mConfig;
    std::optional<RechargeBundle> mBundle;
    Ref<ActivityInfo> mActivityInfo;
    bool mIsBundlePop = false;

private:
    void FollowEvents();
    int64_t TimeLeft() const;
    bool TellIfOver() const;
    void OnTimerUpdate();
    Task<bool> MayPassRoadLimit(CommonItemList goods);
    void GoToShop();

    lobby::UI_Bundle_Offer* mPanel = nullptr;  // null for a combo, whose parts have their own prices
    ui::Object* mButtons = nullptr;            // may be null for a bundle that is already bought
    ui::Object* mCountDown = nullptr;
};
