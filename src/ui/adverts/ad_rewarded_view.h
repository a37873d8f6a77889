// The button that starts a rewarded advert. It shows how many are left, and hides when there are none. The summons'
// panels, the market and the billboard have one each:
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

    // Call it whenever the button is shown or another pool is chosen. The proxy makes the summon that the advert pays
    // for.
    void SetAdInfo(EAdType adType, GachaPanelViewProxy* proxy = nullptr);

    Event<> OnAdsViewOpen, OnAdsViewClose;  // raised when an advert covers the screen, and when it closes
    Event<> OnRewardDue;                    // for the billboard's window, which claims the reward

private:
    void Init() override;
    void ListenToAdverts();
    void Refresh();
    void OnWatchButtonClick();
    // Returns null if an advert can be watched. Otherwise tells the player why not, and returns it for analytics.
    const char* WhyNot();
    Task<> ReportView();
    Task<> TakeReward();

    // Whether this view was bound last. Only that view handles the events of adverts, because all views receive them.
    bool IsCurrentAdType() const { return sLastBound == this; }
    static inline Ref<UIAdRewardedView> sLastBound;

    EAdType mAdType = EAdType::None;
    Ref<GachaPanelViewProxy> mGachaPanelViewProxy;
    std::string mAdFailedToLoadMes;  // empty if the last load succeeded
};
