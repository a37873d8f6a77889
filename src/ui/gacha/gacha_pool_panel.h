// What the portal's two panels of pools have in common: a tab for each pool, and of the selected one its prices, offers
// and summon buttons. UIGachaPanelView shows the ordinary pools with it, UIEventGachaPanelView those of events.
// gacha_pool_tabs.cpp has the tabs, gacha_pool_offers.cpp the offers, summon_checks.cpp what comes before a summon.
#pragma once

#include "protocol/item/item_types.pb.h"
#include "ui/framework/ui_view.h"
#include "ui/gacha/gacha_panel_view_proxy.h"

namespace lobby {
class UI_Button_GachaTab;
class UI_Gacha_Panel;
}  // namespace lobby

class UIAdRewardedView;

class GachaPoolPanel : public ViewOf<lobby::UI_Gacha_Panel> {
public:
    using Pool = GachaPanelViewProxy::Pool;

    GachaPoolPanel();

    // --- For the portal
    Callback<void(bool isColorful)> onShowColorful;
    void SetProxy(GachaPanelViewProxy* proxy) { mProxy = proxy; }
    void SetProxyCallback();  // whenever its tab is opened, and then
    void TabSelect();
    void OnHideInWindow();
    void OnGachaSceneLoaded();

    // --- The selection. What is not there changes nothing.
    virtual void SelectFirst() { SelectGachaTab(0); }
    void SelectGachaTab(int index);
    void SelectGachaTab(protocol::ITEM_SUB_TYPE itemSubType);
    void SelectColorfulGachaTab(int itemId);

    void OnButtonDetailClick();  // opens and closes the preview
    bool ClosePreview();         // false when it is not open
    void UpdateGachaSlotNum();
    void RefreshTabList();

protected:
    void Init() override;

    virtual bool IsListed(const GachaItemModel& pool) const = 0;
    virtual void RefreshGachaTab(lobby::UI_Button_GachaTab& tab,
                                 const GachaItemModel& pool) = 0;  // its own part of both
    virtual void ShowPool(const GachaItemModel& pool) = 0;
    virtual void OnOneSummonButtonClick() = 0;
    virtual void OnTenSummonButtonClick() = 0;
    virtual void OnUpdateActivityList();

    const Pool& Selected() const { return mProxy->Model.CurrSelectedGacha; }
    void SelectFirstThat(Callback<bool(const GachaItemModel&)> isMeant);
    static bool TakesGreenAdvert(const GachaItemModel& pool);        // an advert can pay for one summon
    static std::string PictureLanguage(const GachaItemModel& pool);  // empty when its pictures do not have the player's
    void ShowGuarantee(const GachaItemModel& pool);  // of a colourful or gold pool, whose end it also waits for
    Task<> SummonIfThereIsRoom(int count);

    GachaPanelViewProxy* mProxy = nullptr;
    std::vector<Pool> mPools;  // of the tabs

private:
    struct Offer {
        Ref<ActivityInfo> activity;
        Ref<ui::Object> timeLeft;
    };

    void OnGachaTabSelected(const Pool& pool);
    void ShowPrices(const GachaItemModel& pool);
    void StartGachaExpireCountdown(int64_t seconds);
    void OnGachaExpired();
    void SelectAnother();
    void PlaceGachaScene();
    void OnTimerUpdate();

    lobby::UI_Button_GachaTab& TabAt(int index) const;
    void RefreshCountDown();

    void UpdateActivityTipsList(const GachaItemModel& pool);
    void UpdateMustGainList(const GachaItemModel& pool);
    bool ShowOffersTimeLeft();  // false when one is over

    std::vector<Offer> mOffers;  // those that are shown
    int mShownPool = 0;
    UIAdRewardedView* mAdvert = nullptr;
};
