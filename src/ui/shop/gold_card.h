// The gold card: something at once, and something every day for a while. It is bought and claimed on a page of the
// shopping centre, and claimed in a pop-up of the lobby.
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

// The card that runs now, and where the player stands with it.
struct GoldCard {
    Ref<ActivityInfo> activity;
    std::shared_ptr<const protocol::GoldCardEvent> config;  // null when it is not published

    static GoldCard Current();
    explicit operator bool() const { return activity && config; }

    int ActivityId() const { return activity->Id(); }
    bool IsRunning() const;
    bool IsClaimedToday() const;
    int DaysLeft() const;  // to claim, after the last claim

    static Task<bool> Claim(GoldCard card);  // and shows what it has brought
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
    int64_t mExpiredTime = 0;  // as it was before a purchase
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
