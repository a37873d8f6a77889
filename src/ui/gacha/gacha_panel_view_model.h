// The pools that the portal offers, each with its prices and the activities that apply to it.
#pragma once

#include "protocol/operator_data/gacha_pool_config.pb.h"
#include "services/gacha/gacha_service.h"

class UniversalItemData;

// A list of activities belongs to a list of configurations, place by place. An activity is null when the player has
// none, and after his activities were reloaded.
using GachaActivityList = std::vector<Ref<ActivityInfo>>;

ActivityInfo* FirstValidActivity(const GachaActivityList& activities);  // null for none

// As it was when the list was built. A rebuild makes new ones, so who keeps one keeps that moment.
struct GachaItemModel {
    template <class Record>
    using Configs = GachaService::Configs<Record>;

    std::shared_ptr<const protocol::GachaInfoRaw> GachaInfoRaw;
    int BagId = 0;     // which bag the scene shows
    int TabIndex = 0;  // among the event pools, or among the others
    bool IsHasNewPlayerGachaActivity = false, IsWelfareGacha = false, IsColorfulGacha = false, IsGoldGacha = false;

    // A summon takes both the price and the item.
    std::shared_ptr<UniversalItemData> OneSummonPrice, TenSummonPrice, OneSummonCostItem, TenSummonCostItem;

    std::vector<GachaActivityBuff> GachaActivityBuffList;
    Configs<protocol::GachaActivityConfig> GachaActivityConfigs;
    Configs<protocol::GachaObtainShipActivityInfoConfig> GachaExtraShipConfigs;
    Configs<protocol::GachaGainGiveActivityInfoConfig> GachaExtraSummonConfigs;
    Configs<protocol::TenTimesGachaMustGetActivityConfig> TenTimesGachaMustGetConfigs;
    Configs<protocol::ColorfulGachaActivityConfig> ColorfulGachaActivityConfigList;
    Configs<protocol::GoldGachaActivityConfig> GoldGachaActivityConfigList;
    GachaActivityList ActivityInfos, ExtraShipActivityInfos, ExtraSummonActivityInfos,
        TenTimesGachaMustGetActivityInfos, ColorfulGachaActivityInfoList, GoldGachaActivityInfoList;
    std::vector<int> ActivityIds, GachaExtraShipActivityIds, GachaExtraSummonActivityIds;  // sent with a summon

    // The offer that applied to the last summon: its title stands above the extra ship.
    GachaService::Config<protocol::GachaGainGiveActivityInfoConfig> ExtraSummonActivityConfigTemp;

    int Id() const { return static_cast<int>(GachaInfoRaw->id()); }
    int PoolType() const { return static_cast<int>(GachaInfoRaw->is_gacha_event()); }

    // Null for another kind of pool.
    ActivityInfo* ColorfulGachaActivityInfo() const;
    GachaService::Config<protocol::GoldGachaActivityConfig> GoldGachaConfig() const;
    ActivityInfo* GoldGachaActivityInfo() const;

    std::shared_ptr<GachaItemModel> Copy() const { return std::make_shared<GachaItemModel>(*this); }
};

struct GachaPanelViewModel {
    using GachaItemModel = ::GachaItemModel;
    static constexpr int kOrdinaryPools = 0, kEventPools = 1;

    std::vector<std::shared_ptr<GachaItemModel>> GachaItemModels;  // as they are shown
    std::shared_ptr<GachaItemModel> CurrSelectedGacha;             // may be null
    int CurrentSelectGachaPoolType = kOrdinaryPools;

    // While he has one of these, the offers for everybody do not apply.
    std::vector<int> NewPlayerActivityIds, NewPlayerTenTimesGachaIds;
};
