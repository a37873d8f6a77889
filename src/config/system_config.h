// Global constants, read from the rows of system_config.csv.
#pragma once

#include "config/ship_kinds.h"
#include "config/skill_kinds.h"

#include <array>
#include <unordered_map>

struct SystemConfig {
    // Logs missing rows; their constants stay 0.
    static void Initialize();

    // Battles
    static inline float RecoverPercentageOnBattleRoundEnd = 0;  // of a ship's hit points
    static inline float AffinityAdvantageDamageIncreasePercent = 0;
    static inline float AffinityAdvantageCritRateIncrease = 0;
    static inline float AffinityAdvantageStrongHitRate = 0;
    static inline float AffinityDisadvantageDamageDecreasePercent = 0;
    static inline float AffinityDisadvantageCritRateDecrease = 0;
    static inline float AffinityDisadvantageWeakHitRate = 0;
    static inline float StrongHitDamageIncreasePercent = 0;
    static inline float WeakHitDamageDecreasePercent = 0;
    static inline float MaxHpDecreasePercentLimit = 0;
    static inline int MaxBuffCountOnShip = 0;
    static inline int MaxDebuffCountOnShip = 0;
    static inline float ChaosTriggerRate = 0;
    static inline float TrueChaosTriggerRate = 0;
    static inline float ActionValueChangePercent = 0;  // growth of the action bar per unit of a ship's speed
    static inline float MaxTimeToActInBattle = 0;      // value of a full action bar
    static inline float BattleAntiAirModifier = 0;     // modifies the rate at which aircraft are shot down
    static inline int BattleNpcShipMaxLevel = 0;

    // Several battles in a row
    static inline int MultiBattleWaitCountDown = 0;  // seconds
    static inline int MultiBattleMaxShipQueueCount = 0;
    static inline int MultiBattleSilverItemType = 0;
    static inline int MultiBattleItemIdForCampaignAndSpecialAction = 0;

    // Ships
    static inline int ShipHighRarity = 0;  // lowest rarity that counts as rare
    static inline int MaximumRankLevel = 0;
    static inline int ShipLvUpXpItemId = 0;
    static inline int ShipLvUpXpItemCount = 0;  // price for using one logbook
    // Power of skills that have no value of their own, by the ship's rarity.
    static inline std::unordered_map<int, int> ShipRarity_SkillBasicPower_Map;
    static inline int ShipCrewSlotMaxNum = 0;
    static inline int CustomizationFlagSlotsCount = 0;
    static inline int MaxTrainingSlotCount = 0;
    static inline int ShipSlotMaxNum = 0;    // maximum number of ships of a player
    static inline int BuyShipSlotCount = 0;  // ship slots per purchase
    static inline int BuyShipSlotItemId = 0;
    static inline int BuyShipSlotItemCount = 0;
    static inline int BuyShipSlotMinNum = 0;
    static inline int BuyShipCostItemId = 0;
    static inline int BuyShipCostItemNum = 0;

    // Blessings of ships
    static inline int MaxBlessingLevel = 0;
    static inline int ItemIdForSameBlessingChanging = 0;
    static inline int ItemAmountForSameBlessingChanging = 0;
    static inline int ItemIdForDifferentBlessingChanging = 0;
    static inline int ItemAmountForDifferentBlessingChanging = 0;
    static inline int RareBlessingFragId = 0;
    static inline int RareBlessingFragNeedAmount = 0;
    static inline int EpicBlessingFragId = 0;
    static inline int EpicBlessingFragNeedAmount = 0;
    static inline int LegendaryBlessingFragId = 0;
    static inline int LegendaryBlessingFragNeedAmount = 0;
    static inline int MysticBlessingFragId = 0;
    static inline int MysticBlessingFragNeedAmount = 0;

    // Mastery of ships
    static inline std::array<int, 3> ScrollIdArray{};  // item ids of the three kinds of scrolls
    static inline std::array<int, 3> ScrollMaxCountArray{};
    static inline int ShipMasteryScrollMaxLimit1 = 0;
    static inline int ShipMasteryScrollMaxLimit2 = 0;
    static inline int ShipMasteryScrollMaxLimit3 = 0;
    static inline int BuyAllShipMasteryScrollResItemId = 0;
    static inline int BuyAllShipMasteryScrollResItemNum = 0;
    static inline int ShipMasteryResetResItemId = 0;
    static inline int ShipMasteryResetResItemNum = 0;

    // Crews
    static inline int CrewLvUpExpDiscount = 0;
    static inline int CrewLvUpSelectedMaxCount = 0;  // maximum number of items for one level-up
    static inline int CrewLevelUpCostItemId = 0;
    static inline int CrewLevelUpCostFactor = 0;

    // Players, chat and bulletins
    static inline int UserNameMinLength = 0;
    static inline int UserNameMaxLength = 0;
    static inline int ChangeNameCardItemId = 0;
    static inline int ChangeNameMoneyItemId = 0;
    static inline int ChangeNameMoneyNum = 0;
    static inline int DeleteAccountCountDownSecond = 0;
    static inline int ChatMaxInputChar = 0;
    static inline int ChatIntervalTime = 0;      // seconds between messages
    static inline int BulletinCarouselTime = 0;  // seconds per page
    static inline int TempBagMaxCount = 0;
    static inline int TeamSettingLimitCount = 0;  // saved teams

    // Buildings
    static inline int StopShipBuilderItemLossPercent = 0;
    static inline int StopItemBuilderItemLossPercent = 0;
    static inline int BuildingQueueLimitTime = 0;
    static inline int BuildingQueueUnlockItemId = 0;
    static inline int BuildingQueueUnlockItemCount = 0;
    static inline int BuildingQueueUnlockItem2Id = 0;
    static inline int BuildingQueueUnlockItem2Count = 0;

    // Tutorial and story
    static inline int TutorialBuildShipCfgId = 0;
    static inline int TutorialGachaShipId = 0;
    static inline int TutorialGachaItemId = 0;
    static inline int StoryPlayTimeScale = 0;

    // Tasks, market and events
    static inline int DailyTaskRefreshTime = 0, TaskDailyRefreshTime = 0;  // seconds after midnight
    static inline int AdvancedTaskRefreshTime = 0;
    static inline int TaskDailyReward = 0;  // id of an item package
    static inline int TaskWeeklyReward = 0;
    static inline int TaskMonthlyReward = 0;
    static inline int MarketRefreshInterval = 0;  // seconds
    static inline int MarketRefreshItemId = 0;
    static inline int MarketRefreshItemCount = 0;
    static inline int TourItemCfgId = 0;  // item that represents the score of a tournament
    static inline int BattlePassPointId = 0;

    // Raids
    static inline int PvpConsumeItemId = 0;
    static inline int PvpConsumeItemCount = 0;
    static inline int PvpRefreshItemId = 0;
    static inline int PvpRefreshItemCount = 0;
    static inline int PvpFormationMaxMemberNum = 0;
    static inline int PvpRankMemberNum = 0;
    static inline int PvpRankTop500Id = 0;  // row id in the raid ranks
    // Limits of the difference in cups (player minus opponent) from which the cups for a win are calculated
    static inline int PvpOpponentRecordDiffMax = 0;
    static inline int PvpOpponentRecordDiffMin = 0;  // negative
    static inline int RaidCardBonusSeconds = 0;
    static inline int RaidCardBonusExpPercent = 0;

    // Nation war, doom tower, maze and special actions
    static inline int NationWarDummyEnergyItemType = 0;  // item that represents energy
    static inline int NationWarEnergyRecoverNumber = 0;
    static inline int NationWarRookieDuration = 0;  // seconds
    static inline int NationWarRefreshTimeSecond = 0;
    static inline int DoomTowerGoldKeyItemType = 0;
    static inline int DoomTowerSilverKeyItemType = 0;
    static inline int DoomTowerKeyRecoverNumber = 0;
    static inline int DoomTowerKeyRefreshTimeSecond = 0;
    static inline int MazeTopPowerShipNum = 0;
    static inline int MazeReviveShipItemId = 0;
    static inline int IronTwinsSwitch = 0;  // 1: the action is available
    static inline int IronTwinsEntranceKeyItemType = 0;
    static inline int IronTwinsEntranceKeyRecoverNumber = 0;
    static inline int IronTwinsEntranceKeyRefreshTimeSecond = 0;

    // Fleets
    static inline int FleetMembersMaxCount = 0;
    static inline int FleetApplyInfoShowMaxTime = 0;  // seconds
    static inline int FleetInviteExpireTime = 0;      // seconds
    static inline int FleetCheckinCd = 0;
    static inline int FleetDisbandCountdown = 0;  // seconds
    static inline int FleetNameMinLength = 0;
    static inline int FleetNameMaxLength = 0;
    static inline int FleetTagMinLength = 0;
    static inline int FleetTagMaxLength = 0;
    static inline int FleetDescMaxLength = 0;
    static inline int FleetCreateCostItemId = 0;
    static inline int FleetCreateCostItemCount = 0;
    static inline int FleetChangeNameCostItemId = 0;
    static inline int FleetChangeNameCostItemCount = 0;
    static inline int FleetChangeFlagCostItemId = 0;
    static inline int FleetChangeFlagCostItemCount = 0;
    static inline int FleetChangeTagCostItemId = 0;
    static inline int FleetChangeTagCostItemCount = 0;
    static inline int FleetMaxActivityQuestStars = 0;
    static inline int FleetActivityQuestRewardItemCfgId = 0;
    static inline int FleetActivityQuestRewardItemCount = 0;
    static inline int FleetActivityQuestRestTimestamp = 0;
    static inline int FleetMaxActivityStars = 0;  // highest number of stars to select in the fleet search
    static inline int FleetMaxPower = 0;
    static inline int FleetMaxRankPoints = 0;
    static inline int FleetMaxPowerLimit = 0;  // maximum power that a fleet may require
    static inline int FleetRecommendPageMaxNum = 0;
    static inline int FleetBossRefreshWaitTime = 0;
    static inline int FleetBossCountDownWarningTime = 0;

    // Fleet siege
    static inline int FleetSiegePlayerMaxDeploy = 0;
    static inline int FleetSiegePlayerMaxAttack = 0;
    static inline int FleetSiegePlayerMaxReAttack = 0;
    static inline int FleetSiegeEnterPlayerNum = 0;  // defenders per tower
    static inline int FleetSiegeNxtShowTime = 0;     // seconds before a siege at which it is announced

    static const int PlayerPowerTypeCount;
    static const int BattleModeCount;
    static const int ShipColorTypeCount;

    // Rows with the ships offered to new players
    static constexpr std::array InitShipSystemConfigIds{20, 21, 22};

    static int GetOnShipMaxBuffLimit(bool isBuff) { return isBuff ? MaxBuffCountOnShip : MaxDebuffCountOnShip; }

    // Returns the bonus to the damage, depending on the colours of attacker and target.
    static float CalculateShipColorTypeEffect(ShipColorAgainstEffectType effectType);
    static float CalculateShipColorTypeEffectExtraCritRate(ShipColorAgainstEffectType effectType);
    static float CalculateStrongOrWeakHitExtraDamagePercent(BattleSkillStateOnTarget skillState);
};
