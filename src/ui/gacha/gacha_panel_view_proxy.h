// What the portal's two pool panels do: it keeps the list of pools and the selection, sends the summons, and starts
// their show. It hears answers while the portal is hidden too, since the player summons again from the show.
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

    // --- The list. The selection stays with its pool, and is none when that is gone.
    void UpdateGachaList();
    bool IsListOutdated() const;  // a pool has begun or ended since
    void SelectGacha(Pool pool);
    void SetGachaTabType(int type) { Model.CurrentSelectGachaPoolType = type; }
    Event<> OnUpdateActivityList, OnNeedReselect;
    Event<const Pool&> OnGachaTabSelected;

    bool IsOnOffer(const GachaItemModel& pool) const;
    bool ShouldShowWelfareGacha() const;
    static bool IsPermanent(const protocol::GachaInfoRaw& gacha);
    static int GetGachaBagId(const protocol::GachaInfoRaw& gacha);  // throws when its item has no bag
    static GachaActivityList GetColorfulGachaActivityInfoList(
        const GachaService::Configs<protocol::ColorfulGachaActivityConfig>& configs);
    static GachaActivityList GetGoldGachaActivityInfoList(
        const GachaService::Configs<protocol::GoldGachaActivityConfig>& configs);
    static bool AnyActivityValid(const GachaActivityList& activities) { return FirstValidActivity(activities); }

    // --- Summons from the selected pool. The caller has seen to prices and berths.
    static bool IsPlayingGachaTutorial();  // then the first summon is made, and the server alone judges whether he may
    Task<> OneSummonButtonClick();
    void TenSummonButtonClick();
    void OnLookAdsFinish(int adsId);
    Event<> OnGachaSuccess;  // the show has begun
    Event<> OnGachaFailed;   // there will be none

    Event<> OnUpdateShipSlot, OnItemChanged;

private:
    void RegisterMessageOnShow() override;
    void UnregisterMessageOnHide() override;

    Pool ModelOf(const protocol::GachaInfoRaw& gacha) const;  // null when it is not on offer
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
    Pool mSummoned;  // that of the last request: the selection may have moved before the answer comes
};
