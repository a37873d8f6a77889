#include "config/system_config.h"

#include "base/log.h"
#include "config/system_config_raw.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/player/player_types.pb.h"

namespace {

struct Number {
    int row;
    int* constant;
};

constexpr Number kNumbers[] = {
    {220, &SystemConfig::MaxBuffCountOnShip},
    {223, &SystemConfig::MaxDebuffCountOnShip},
    {500, &SystemConfig::BattleNpcShipMaxLevel},
    {250, &SystemConfig::MultiBattleWaitCountDown},
    {251, &SystemConfig::MultiBattleMaxShipQueueCount},
    {252, &SystemConfig::MultiBattleSilverItemType},
    {60, &SystemConfig::MultiBattleItemIdForCampaignAndSpecialAction},
    {110, &SystemConfig::ShipHighRarity},
    {600, &SystemConfig::MaximumRankLevel},
    {70000, &SystemConfig::ShipCrewSlotMaxNum},
    {2000, &SystemConfig::CustomizationFlagSlotsCount},
    {800, &SystemConfig::MaxTrainingSlotCount},
    {13, &SystemConfig::ShipSlotMaxNum},
    {10, &SystemConfig::BuyShipSlotCount},
    {11, &SystemConfig::BuyShipSlotItemId},
    {12, &SystemConfig::BuyShipSlotItemCount},
    {10, &SystemConfig::BuyShipSlotMinNum},
    {11, &SystemConfig::BuyShipCostItemId},
    {12, &SystemConfig::BuyShipCostItemNum},
    {90220, &SystemConfig::MaxBlessingLevel},
    {90200, &SystemConfig::ItemIdForSameBlessingChanging},
    {90201, &SystemConfig::ItemAmountForSameBlessingChanging},
    {90210, &SystemConfig::ItemIdForDifferentBlessingChanging},
    {90211, &SystemConfig::ItemAmountForDifferentBlessingChanging},
    {90600, &SystemConfig::RareBlessingFragId},
    {90601, &SystemConfig::RareBlessingFragNeedAmount},
    {90602, &SystemConfig::EpicBlessingFragId},
    {90603, &SystemConfig::EpicBlessingFragNeedAmount},
    {90604, &SystemConfig::LegendaryBlessingFragId},
    {90605, &SystemConfig::LegendaryBlessingFragNeedAmount},
    {90607, &SystemConfig::MysticBlessingFragId},
    {90608, &SystemConfig::MysticBlessingFragNeedAmount},
    {3003, &SystemConfig::ShipMasteryScrollMaxLimit1},
    {3004, &SystemConfig::ShipMasteryScrollMaxLimit2},
    {3005, &SystemConfig::ShipMasteryScrollMaxLimit3},
    {3006, &SystemConfig::BuyAllShipMasteryScrollResItemId},
    {3007, &SystemConfig::BuyAllShipMasteryScrollResItemNum},
    {3008, &SystemConfig::ShipMasteryResetResItemId},
    {3009, &SystemConfig::ShipMasteryResetResItemNum},
    {401, &SystemConfig::CrewLvUpExpDiscount},
    {402, &SystemConfig::CrewLvUpSelectedMaxCount},
    {404, &SystemConfig::CrewLevelUpCostItemId},
    {405, &SystemConfig::CrewLevelUpCostFactor},
    {1, &SystemConfig::UserNameMinLength},
    {2, &SystemConfig::UserNameMaxLength},
    {40000, &SystemConfig::ChangeNameCardItemId},
    {40001, &SystemConfig::ChangeNameMoneyItemId},
    {40002, &SystemConfig::ChangeNameMoneyNum},
    {50, &SystemConfig::DeleteAccountCountDownSecond},
    {5, &SystemConfig::ChatMaxInputChar},
    {6, &SystemConfig::ChatIntervalTime},
    {120, &SystemConfig::BulletinCarouselTime},
    {40, &SystemConfig::TempBagMaxCount},
    {100200, &SystemConfig::TeamSettingLimitCount},
    {101, &SystemConfig::StopShipBuilderItemLossPercent},
    {102, &SystemConfig::StopItemBuilderItemLossPercent},
    {15, &SystemConfig::BuildingQueueLimitTime},
    {16, &SystemConfig::BuildingQueueUnlockItemId},
    {17, &SystemConfig::BuildingQueueUnlockItemCount},
    {18, &SystemConfig::BuildingQueueUnlockItem2Id},
    {19, &SystemConfig::BuildingQueueUnlockItem2Count},
    {23, &SystemConfig::TutorialBuildShipCfgId},
    {24, &SystemConfig::TutorialGachaShipId},
    {30, &SystemConfig::TutorialGachaItemId},
    {80, &SystemConfig::StoryPlayTimeScale},
    {50000, &SystemConfig::DailyTaskRefreshTime},
    {50000, &SystemConfig::TaskDailyRefreshTime},
    {50001, &SystemConfig::AdvancedTaskRefreshTime},
    {750, &SystemConfig::TaskDailyReward},
    {751, &SystemConfig::TaskWeeklyReward},
    {752, &SystemConfig::TaskMonthlyReward},
    {900, &SystemConfig::MarketRefreshInterval},
    {90, &SystemConfig::TourItemCfgId},
    {1401, &SystemConfig::BattlePassPointId},
    {30000, &SystemConfig::PvpConsumeItemId},
    {30001, &SystemConfig::PvpConsumeItemCount},
    {707, &SystemConfig::PvpRefreshItemId},
    {708, &SystemConfig::PvpRefreshItemCount},
    {717, &SystemConfig::PvpFormationMaxMemberNum},
    {714, &SystemConfig::PvpRankMemberNum},
    {718, &SystemConfig::PvpRankTop500Id},
    {709, &SystemConfig::PvpOpponentRecordDiffMax},
    {157, &SystemConfig::RaidCardBonusSeconds},
    {155, &SystemConfig::RaidCardBonusExpPercent},
    {1101, &SystemConfig::NationWarDummyEnergyItemType},
    {1102, &SystemConfig::NationWarEnergyRecoverNumber},
    {1103, &SystemConfig::NationWarRookieDuration},
    {1104, &SystemConfig::NationWarRefreshTimeSecond},
    {1201, &SystemConfig::DoomTowerGoldKeyItemType},
    {1202, &SystemConfig::DoomTowerSilverKeyItemType},
    {1203, &SystemConfig::DoomTowerKeyRecoverNumber},
    {1204, &SystemConfig::DoomTowerKeyRefreshTimeSecond},
    {1001, &SystemConfig::MazeTopPowerShipNum},
    {1004, &SystemConfig::MazeReviveShipItemId},
    {90606, &SystemConfig::IronTwinsSwitch},
    {1301, &SystemConfig::IronTwinsEntranceKeyItemType},
    {1302, &SystemConfig::IronTwinsEntranceKeyRecoverNumber},
    {1303, &SystemConfig::IronTwinsEntranceKeyRefreshTimeSecond},
    {300, &SystemConfig::FleetMembersMaxCount},
    {301, &SystemConfig::FleetApplyInfoShowMaxTime},
    {100100, &SystemConfig::FleetInviteExpireTime},
    {100102, &SystemConfig::FleetCheckinCd},
    {305, &SystemConfig::FleetDisbandCountdown},
    {306, &SystemConfig::FleetNameMinLength},
    {307, &SystemConfig::FleetNameMaxLength},
    {313, &SystemConfig::FleetTagMinLength},
    {314, &SystemConfig::FleetTagMaxLength},
    {308, &SystemConfig::FleetDescMaxLength},
    {303, &SystemConfig::FleetCreateCostItemId},
    {304, &SystemConfig::FleetCreateCostItemCount},
    {309, &SystemConfig::FleetChangeNameCostItemId},
    {310, &SystemConfig::FleetChangeNameCostItemCount},
    {311, &SystemConfig::FleetChangeFlagCostItemId},
    {312, &SystemConfig::FleetChangeFlagCostItemCount},
    {315, &SystemConfig::FleetChangeTagCostItemId},
    {316, &SystemConfig::FleetChangeTagCostItemCount},
    {317, &SystemConfig::FleetMaxActivityQuestStars},
    {318, &SystemConfig::FleetActivityQuestRewardItemCfgId},
    {319, &SystemConfig::FleetActivityQuestRewardItemCount},
    {320, &SystemConfig::FleetActivityQuestRestTimestamp},
    {321, &SystemConfig::FleetMaxActivityStars},
    {322, &SystemConfig::FleetMaxPower},
    {323, &SystemConfig::FleetMaxRankPoints},
    {325, &SystemConfig::FleetMaxPowerLimit},
    {324, &SystemConfig::FleetRecommendPageMaxNum},
    {60000, &SystemConfig::FleetBossRefreshWaitTime},
    {60001, &SystemConfig::FleetBossCountDownWarningTime},
    {90802, &SystemConfig::FleetSiegePlayerMaxDeploy},
    {90803, &SystemConfig::FleetSiegePlayerMaxAttack},
    {90804, &SystemConfig::FleetSiegePlayerMaxReAttack},
    {90801, &SystemConfig::FleetSiegeEnterPlayerNum},
    {90809, &SystemConfig::FleetSiegeNxtShowTime},
    {901, &SystemConfig::MarketRefreshItemId},
    {902, &SystemConfig::MarketRefreshItemCount},
    {20000, &SystemConfig::ShipLvUpXpItemId},
    {20001, &SystemConfig::ShipLvUpXpItemCount},
};

struct Percentage {
    int row;
    float* constant;
};

constexpr Percentage kPercentages[] = {
    {201, &SystemConfig::RecoverPercentageOnBattleRoundEnd},
    {202, &SystemConfig::AffinityAdvantageDamageIncreasePercent},
    {203, &SystemConfig::AffinityAdvantageCritRateIncrease},
    {204, &SystemConfig::AffinityAdvantageStrongHitRate},
    {205, &SystemConfig::AffinityDisadvantageDamageDecreasePercent},
    {206, &SystemConfig::AffinityDisadvantageCritRateDecrease},
    {207, &SystemConfig::AffinityDisadvantageWeakHitRate},
    {208, &SystemConfig::StrongHitDamageIncreasePercent},
    {209, &SystemConfig::WeakHitDamageDecreasePercent},
    {210, &SystemConfig::MaxHpDecreasePercentLimit},
    {221, &SystemConfig::ChaosTriggerRate},
    {222, &SystemConfig::TrueChaosTriggerRate},
    {230, &SystemConfig::ActionValueChangePercent},
    {10002, &SystemConfig::BattleAntiAirModifier},
};

int Value(int id) {
    if (const system_config_raw* row = system_config_raw::GetData(id)) return row->value;
    LogError("SystemConfig initialize failed! system_config_raw has no row {}", id);
    return 0;
}

template <class IsValid>
int CountValues(int max, IsValid isValid) {
    int count = 0;
    for (int value = 0; value <= max; ++value) count += isValid(value);
    return count;
}

}  // namespace

const int SystemConfig::PlayerPowerTypeCount = CountValues(protocol::PowerType_MAX, protocol::PowerType_IsValid);
const int SystemConfig::BattleModeCount = CountValues(protocol::BattleModeType_MAX, protocol::BattleModeType_IsValid);
const int SystemConfig::ShipColorTypeCount = static_cast<int>(NamesOf(ShipColorType()).size());

void SystemConfig::Initialize() {
    for (const Number& number : kNumbers) *number.constant = Value(number.row);
    for (const Percentage& percentage : kPercentages)
        *percentage.constant = static_cast<float>(Value(percentage.row)) / 100;
    MaxTimeToActInBattle = static_cast<float>(Value(10000));
    PvpOpponentRecordDiffMin = -Value(710);
    for (int i = 0; i < 3; ++i) ScrollIdArray[i] = Value(3000 + i);
    ScrollMaxCountArray = {ShipMasteryScrollMaxLimit1, ShipMasteryScrollMaxLimit2, ShipMasteryScrollMaxLimit3};
    for (int rarity = 1; rarity <= 6; ++rarity) ShipRarity_SkillBasicPower_Map[rarity] = Value(100000 + rarity);
}

float SystemConfig::CalculateShipColorTypeEffect(ShipColorAgainstEffectType effectType) {
    if (effectType == ShipColorAgainstEffectType::ColorEffectStrong) return AffinityAdvantageDamageIncreasePercent;
    if (effectType == ShipColorAgainstEffectType::ColorEffectWeak) return -AffinityDisadvantageDamageDecreasePercent;
    return 0;
}

float SystemConfig::CalculateShipColorTypeEffectExtraCritRate(ShipColorAgainstEffectType effectType) {
    if (effectType == ShipColorAgainstEffectType::ColorEffectStrong) return AffinityAdvantageCritRateIncrease;
    if (effectType == ShipColorAgainstEffectType::ColorEffectWeak) return -AffinityDisadvantageCritRateDecrease;
    return 0;
}

float SystemConfig::CalculateStrongOrWeakHitExtraDamagePercent(BattleSkillStateOnTarget skillState) {
    if (skillState == BattleSkillStateOnTarget::Strong) return StrongHitDamageIncreasePercent;
    if (skillState == BattleSkillStateOnTarget::Weak) return -WeakHitDamageDecreasePercent;
    return 0;
}
