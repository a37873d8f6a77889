// The button that starts a rewarded advert. It shows how many adverts are left, and hides if there are none.
//
//     mAdvert = &UIViewManager::Instance().CreateView<UIAdRewardedView>(mMain->m_Button_Ad);
//     mAdvert->SetParent(*this, true);
//     mAdvert->SetAdInfo(EAdType::Market);
#pragma once

#include "services/adverts/ad_service.h"
#include "ui/framework/ui_view.h"

namespace protocol {
class AdLookFinishAckMsg;
}

class GachaPanelViewProxy;

namespace lobby {
class UI_Button_Ad;
}

class UIAdRewardedView : public ViewOf<lobby::UI_Button_Ad> {
public:
    UIAdRewardedView();

    // Call it each time the button is shown. Adverts that pay for a summon need `proxy`.
    void SetAdInfo(EAdType adType, GachaPanelViewProxy* proxy = nullptr);

    Event<> OnAdsViewOpen, OnAdsViewClose;
    Event<> OnRewardDue;  // tells the billboard's window to claim the reward

private:
    void Init() override;
    void ListenToAdverts();
    void Refresh();
    void OnWatchButtonClick();
    // Returns null if an advert can be watched. Otherwise, tells the player the reason and returns it for analytics.
    const char* WhyNot();
    Task<> ReportView();
    Task<> TakeReward();

    // All views receive the adverts' events, but only the one whose SetAdInfo was called last handles them.
    bool IsCurrentAdType() const { return sLastBound == this; }
    static inline Ref<UIAdRewardedView> sLastBound;

    EAdType mAdType = EAdType::None;
    Ref<GachaPanelViewProxy> mGachaPanelViewProxy;
    std::string mAdFailedToLoadMes;  // the last load's error; empty after a success
};
