// The button by which the player watches an advert for something. It shows how often he still can, and hides when he
// has had them all. The summons' panels, the market and the billboard have one each:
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

    // Whenever it is shown, or another pool is chosen, whose summon the advert pays with this proxy.
    void SetAdInfo(EAdType adType, GachaPanelViewProxy* proxy = nullptr);

    Event<> OnAdsViewOpen, OnAdsViewClose;  // while the advert covers everything
    Event<> OnRewardDue;                    // of the billboard, whose window takes it

private:
    void Init() override;
    void ListenToAdverts();
    void Refresh();
    void OnWatchButtonClick();
    const char* WhyNot();  // null when he can watch one now; else he has been told, and this is for the operators
    Task<> ReportView();
    Task<> TakeReward();

    // All of them hear of every advert.
    bool IsCurrentAdType() const { return sLastBound == this; }
    static inline Ref<UIAdRewardedView> sLastBound;

    EAdType mAdType = EAdType::None;
    Ref<GachaPanelViewProxy> mGachaPanelViewProxy;
    std::string mAdFailedToLoadMes;  // empty when the last load went well
};
