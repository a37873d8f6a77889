// Shared logic of the portal's two pool panels.
#pragma once

#include "services/adverts/ad_service.h"
#include "ui/framework/game_proxy.h"
#include "ui/gacha/gacha_panel_view_model.h"

class ActivityService;
class ShipBagService;
class UniversalBagService;

namespace protocol {
class ItemChgNtfMsg;
class ShipBuySlotAckMsg;
}  // namespace protocol

class GachaPanelViewProxy : public GameProxy {
public:
    using Pool = std::shared_ptr<GachaItemModel>;

    explicit GachaPanelViewProxy(std::string name);

    GachaPanelViewModel Model;
    bool IsNewPlayerActivity() const { return !Model.NewPlayerActivityIds.empty(); }
    bool IsNewPlayerTenTimesGacha() const { return !Model.NewPlayerTenTimesGachaIds.empty(); }

    // --- The list. The selection is kept as long as its pool exists.
    void UpdateGachaList();
    bool IsListOutdated() const;  // whether a pool has started or ended since the last update
    void SelectGacha(Pool pool);
    void SetGachaTabType(int type) { Model.CurrentSelectGachaPoolType = type; }
    Event<> OnUpdateActivityList, OnNeedReselect;
    Event<const Pool&> OnGachaTabSelected;

    bool IsOnOffer(const GachaItemModel& pool) const;
    bool ShouldShowWelfareGacha() const;
    static bool IsPermanent(const protocol::GachaInfoRaw& gacha);
    static int GetGachaBagId(const protocol::GachaInfoRaw& gacha);
    static GachaActivityList GetColorfulGachaActivityInfoList(
        const GachaService::Configs<protocol::ColorfulGachaActivityConfig>& configs);
    static GachaActivityList GetGoldGachaActivityInfoList(
        const GachaService::Configs<protocol::GoldGachaActivityConfig>& configs);
    static bool AnyActivityValid(const GachaActivityList& activities) { return FirstValidActivity(activities); }

    // --- Summons from the selected pool. The caller must check prices and berths first.
    static bool IsPlayingGachaTutorial();
    Task<> OneSummonButtonClick();
    void TenSummonButtonClick();
    void OnLookAdsFinish(int adsId);
    Event<> OnGachaSuccess;  // the summon's animation has started
    Event<> OnGachaFailed;   // the summon has failed, so no animation follows

    Event<> OnUpdateShipSlot, OnItemChanged;

private:
    void RegisterMessageOnShow() override;
    void UnregisterMessageOnHide() override;

    Pool ModelOf(const protocol::GachaInfoRaw& gacha) const;  // null if the pool is not available
    void AddActivities(GachaItemModel& pool) const;

    Pool BeginSummon(const Pool& pool);
    Task<> SummonOne(Pool pool);
    Task<> Await(Reply<protocol::GachaAckMsg> reply, EAdType advert = EAdType::None);
    void Fail();
    void NoteExtraActivity(const GachaItemModel& pool) const;
    void Show(const Pool& summoned, const protocol::GachaAckMsg& answer);
    Task<> EndPauseUnlessSummoning(Pool last);
    void ShowTutorialSummon();
    Callback<void()> SummonAgain(const Pool& pool);
    Callback<void()> WelfareCheck(bool isWelfareGacha);

    void OnShipBuySlotAckMsgRsp(const protocol::ShipBuySlotAckMsg& answer);
    void OnGoldGachaExchangeItemAckMsg(const protocol::GoldGachaExchangeItemAckMsg& answer);
    void OnUpdateActivityNtfMsgRsp(const ActivityInfo&) { SelectGacha(Model.CurrSelectedGacha); }
    void OnItemChangedNtf(const protocol::ItemChgNtfMsg& notice);

    GachaService& mGachaService;
    ActivityService& mActivityService;
    ShipBagService& mShipBagService;
    UniversalBagService& mUniversalBagService;
    Pool mSummoned;  // the pool of the last request, because the selection may change before the answer
};
