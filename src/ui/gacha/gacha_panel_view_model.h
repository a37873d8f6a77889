// Data for the panels that show the gacha pools.
#pragma once

#include "protocol/operator_data/gacha_pool_config.pb.h"
#include "services/gacha/gacha_service.h"

class UniversalItemData;

// Activities in the order of their configurations, with null for those that the player does not have.
using GachaActivityList = std::vector<Ref<ActivityInfo>>;

ActivityInfo* FirstValidActivity(const GachaActivityList& activities);  // returns null if there is none

// A pool of ships that can be summoned. UpdateGachaList replaces these objects.
struct GachaItemModel {
    template <class Record>
    using Configs = GachaService::Configs<Record>;

    std::shared_ptr<const protocol::GachaInfoRaw> GachaInfoRaw;
    int BagId = 0;
    int TabIndex = 0;  // index among the tabs of its panel
    bool IsHasNewPlayerGachaActivity = false, IsWelfareGacha = false, IsColorfulGacha = false, IsGoldGacha = false;

    // A summon costs the money in …Price and the items in …CostItem.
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
    std::vector<int> ActivityIds, GachaExtraShipActivityIds, GachaExtraSummonActivityIds;

    // The offer that gave an extra ship in the last summon. Its title is shown above that ship.
    GachaService::Config<protocol::GachaGainGiveActivityInfoConfig> ExtraSummonActivityConfigTemp;

    int Id() const { return static_cast<int>(GachaInfoRaw->id()); }
    int PoolType() const { return static_cast<int>(GachaInfoRaw->is_gacha_event()); }

    // Returns null if the pool has no such activity.
    ActivityInfo* ColorfulGachaActivityInfo() const;
    GachaService::Config<protocol::GoldGachaActivityConfig> GoldGachaConfig() const;
    ActivityInfo* GoldGachaActivityInfo() const;

    std::shared_ptr<GachaItemModel> Copy() const { return std::make_shared<GachaItemModel>(*this); }
};

struct GachaPanelViewModel {
    using GachaItemModel = ::GachaItemModel;
    static constexpr int kOrdinaryPools = 0, kEventPools = 1;

    std::vector<std::shared_ptr<GachaItemModel>> GachaItemModels;  // in display order
    std::shared_ptr<GachaItemModel> CurrSelectedGacha;             // may be null
    int CurrentSelectGachaPoolType = kOrdinaryPools;

    std::vector<int> NewPlayerActivityIds, NewPlayerTenTimesGachaIds;
};
