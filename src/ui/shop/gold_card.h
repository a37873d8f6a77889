// The gold card gives gold immediately, and every day for some time. The daily gold is claimed in the shopping centre
// or in a pop-up.
#pragma once

#include <memory>

#include "base/task.h"
#include "services/activities/activity_info.h"
#include "ui/framework/ui_window.h"
#include "ui/shop/shopping_center_view_base.h"

namespace lobby {
class UI_GoldCard_Main;
class UI_GoldCard_Popup;
}  // namespace lobby
namespace protocol {
class GoldCardEvent;
class RechargeSuccessNtfMsg;
}  // namespace protocol

struct GoldCard {
    Ref<ActivityInfo> activity;
    std::shared_ptr<const protocol::GoldCardEvent> config;  // null if no card is published

    static GoldCard Current();
    explicit operator bool() const { return activity && config; }

    int ActivityId() const { return activity->Id(); }
    bool IsRunning() const;
    bool IsClaimedToday() const;
    int DaysLeft() const;  // number of days whose gold is not claimed yet, including missed ones

    static Task<bool> Claim(GoldCard card);
};

class UIGoldCardView : public ViewOf<lobby::UI_GoldCard_Main, UIShoppingCenterViewBase> {
public:
    void Refresh();
    void Purchase();
    Task<> Reward();
    void OnPurchased(const protocol::RechargeSuccessNtfMsg& notice);

private:
    void Init() override;
    void OnShow() override;
    void ShowOffer();

    GoldCard mCard;
    int64_t mExpiredTime = 0;  // the card's expiry time at the last Refresh
};

class UIGoldCardPopupWindow : public WindowOf<lobby::UI_GoldCard_Popup> {
public:
    void Refresh();
    Task<> Reward();

private:
    void Init() override;
    void OnShow() override;

    GoldCard mCard;
};
