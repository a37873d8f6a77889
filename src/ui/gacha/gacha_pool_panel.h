// Base of the portal's panels for ordinary pools (UIGachaPanelView) and event pools (UIEventGachaPanelView).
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

    // --- Used by the portal
    Callback<void(bool isColorful)> onShowColorful;
    void SetProxy(GachaPanelViewProxy* proxy) { mProxy = proxy; }
    void SetProxyCallback();  // call before TabSelect whenever the panel's tab is opened
    void TabSelect();
    void OnHideInWindow();
    void OnGachaSceneLoaded();

    // --- Selection. Does nothing if there is no such pool.
    virtual void SelectFirst() { SelectGachaTab(0); }
    void SelectGachaTab(int index);
    void SelectGachaTab(protocol::ITEM_SUB_TYPE itemSubType);
    void SelectColorfulGachaTab(int itemId);

    void OnButtonDetailClick();  // opens or closes the preview
    bool ClosePreview();         // returns false if no preview is open
    void UpdateGachaSlotNum();
    void RefreshTabList();

protected:
    void Init() override;

    virtual bool IsListed(const GachaItemModel& pool) const = 0;
    // Fills the parts that differ between ordinary pools and event pools.
    virtual void RefreshGachaTab(lobby::UI_Button_GachaTab& tab, const GachaItemModel& pool) = 0;
    virtual void ShowPool(const GachaItemModel& pool) = 0;
    virtual void OnOneSummonButtonClick() = 0;
    virtual void OnTenSummonButtonClick() = 0;
    virtual void OnUpdateActivityList();

    const Pool& Selected() const { return mProxy->Model.CurrSelectedGacha; }
    void SelectFirstThat(Callback<bool(const GachaItemModel&)> isMeant);
    static bool TakesGreenAdvert(const GachaItemModel& pool);        // whether an advert can pay for one summon
    static std::string PictureLanguage(const GachaItemModel& pool);  // empty if no picture is in the player's language
    // Also starts the countdown to the pool's end.
    void ShowGuarantee(const GachaItemModel& pool);
    Task<> SummonIfThereIsRoom(int count);

    GachaPanelViewProxy* mProxy = nullptr;
    std::vector<Pool> mPools;  // in the order of the tabs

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
    bool ShowOffersTimeLeft();  // returns false if an offer has ended

    std::vector<Offer> mOffers;
    int mShownPool = 0;
    UIAdRewardedView* mAdvert = nullptr;
};
