// Starts battles after the server has accepted them, and reports their results.
#pragma once

#include "base/singleton.h"
#include "base/task.h"
#include "battle/records/battle_statistics.h"
#include "battle/records/pve_battle_infos.h"
#include "battle/records/pvp_battle_infos.h"

namespace protocol {
class ChallengeCampaignStartAckMsg;
class ChallengeDoomTowerStartAckMsg;
class ChallengeFleetBossStartAckMsg;
class ChallengeNationStartAckMsg;
class ChallengePvpStartAckMsg;
class ChallengeRookieCampaignStartAckMsg;
class ChallengeSpecaiActionStartAckMsg;
class ChallengeTestStartAckMsg;
enum RetCode : int;
}  // namespace protocol

class BattleInfoManager : public Singleton<BattleInfoManager>, public Tracked {
public:
    std::shared_ptr<BattleInfoBase> LatestBattleInfo;  // null until the first battle
    BattleStatistics* LatestBattleStatistics() const {
        return LatestBattleInfo ? LatestBattleInfo->Statistics.get() : nullptr;
    }

    // --- Null when the latest battle is of another mode
    auto* LatestPvpRaidBattleInfo() const { return dynamic_cast<PvpRaidBattleInfo*>(LatestBattleInfo.get()); }
    auto* LatestSpecialActionPveBattleInfo() const {
        return dynamic_cast<SpecialActionPveBattleInfo*>(LatestBattleInfo.get());
    }
    auto* LatestPveTestBattleInfo() const { return dynamic_cast<PveTestBattleInfo*>(LatestBattleInfo.get()); }
    auto* LatestFleetBossBattleInfo() const { return dynamic_cast<FleetBossBattleInfo*>(LatestBattleInfo.get()); }
    auto* LatestExpeditionPveBattleInfo() const {
        return dynamic_cast<ExpeditionPveBattleInfo*>(LatestBattleInfo.get());
    }
    auto* LatestCampaignPveBattleInfo() const { return dynamic_cast<CampaignPveBattleInfo*>(LatestBattleInfo.get()); }
    auto* LatestNationWarPveBattleInfo() const { return dynamic_cast<NationWarPveBattleInfo*>(LatestBattleInfo.get()); }
    auto* LatestDoomTowerPveBattleInfo() const { return dynamic_cast<DoomTowerPveBattleInfo*>(LatestBattleInfo.get()); }
    auto* LastFleetSiegeBattleInfo() const { return dynamic_cast<FleetSiegeBattleInfo*>(LatestBattleInfo.get()); }

    // --- Preparing. These create the record of the latest battle without starting it.
    void InitLatestCampaignBattleInfo(const protocol::ChallengeCampaignStartAckMsg& answer,
                                      const campaign_level_raw& level);
    void InitLatestDoomTowerBattleInfo(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                       const doomtower_level_raw& level);
    void InitLatestNationWarBattleInfo(const protocol::ChallengeNationStartAckMsg& answer,
                                       const nation_war_level_raw& level);
    void InitLatestSpecialActionBattleInfo(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                           const special_action_level_raw& level);
    void InitLatestExpeditionBattleInfo(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                        const novice_expedition_raw& level);
    void InitLatestFleetBossBattleInfo(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                       const FleetBossDifficultyData& boss);
    void InitLatestPveTestBattleInfo(const protocol::ChallengeTestStartAckMsg& answer,
                                     const std::shared_ptr<const TestModeConfigAsset>& config);
    void InitLastTutorialBattleInfo(const std::shared_ptr<const TutorialModeConfigAsset>& config);
    void InitLastFleetSiegeBattleInfo(int towerCid, int slot, FleetSiegeOpponentInfo opponentInfo,
                                      FleetSiegeAllyInfo allyInfo);
    // Returns false, without changes, if the opponent's player card cannot be loaded.
    Task<bool> InitLatestPvpBattleInfo(const raid_rank_info_raw* arena, protocol::OpponentData::Info opponent);
    void MakeLatest(std::shared_ptr<BattleInfoBase> info, const BattleTeam& team = {});
    void InitializeBattleStatistics();

    // --- Starting. A refusal is shown to the player and changes nothing.
    void StartCampaignBattle(const protocol::ChallengeCampaignStartAckMsg& answer, const campaign_level_raw& level);
    void StartDoomTowerBattle(const protocol::ChallengeDoomTowerStartAckMsg& answer, const doomtower_level_raw& level);
    void StartNationWarBattle(const protocol::ChallengeNationStartAckMsg& answer, const nation_war_level_raw& level);
    void StartSpecialActionBattle(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                  const special_action_level_raw& level);
    void StartExpeditionBattle(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                               const novice_expedition_raw& level);
    void StartFleetBossBattle(const protocol::ChallengeFleetBossStartAckMsg& answer,
                              const FleetBossDifficultyData& boss);
    void StartPveTestBattle(const protocol::ChallengeTestStartAckMsg& answer,
                            const std::shared_ptr<const TestModeConfigAsset>& config);
    void StartTutorialBattle(const std::shared_ptr<const TutorialModeConfigAsset>& config);
    void StartFleetSiegeBattle(int towerCid, int slot, FleetSiegeOpponentInfo opponentInfo,
                               FleetSiegeAllyInfo allyInfo);
    // Waits for the opponent's player card. Returns false if it cannot be loaded, or the battle was refused.
    Task<bool> StartPvpBattle(protocol::ChallengePvpStartAckMsg answer, protocol::OpponentData::Info opponent);

    // --- Replays in the loaded scene. A refusal changes nothing; the caller informs the player.
    void ReplayPveBattleLevel(Callback<void(protocol::RetCode)> onReplayStartAck, const BattleTeam* ships,
                              bool isMultiBattle);
    void StartReplayCampaignBattle(const protocol::ChallengeCampaignStartAckMsg& answer,
                                   const campaign_level_raw& level);
    void StartReplayDoomTowerBattle(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                    const doomtower_level_raw& level);
    void StartReplayNationWarBattle(const protocol::ChallengeNationStartAckMsg& answer,
                                    const nation_war_level_raw& level);
    void StartReplaySpecialActionBattle(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                        const special_action_level_raw& level);
    void StartReplayExpeditionBattle(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                     const novice_expedition_raw& level);
    void StartReplayFleetBossBattle(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                    const FleetBossDifficultyData& boss);
    void StartReplayPveTestBattle(const protocol::ChallengeTestStartAckMsg& answer);
    void StartPveReviveAndContinue();

    // --- Reporting, once per battle. Calls back after the answer, a refusal or a timeout.
    // Calls back immediately if the latest battle was already reported, or is no PvE battle.
    Task<> FinishLatestPveBattleLevel(Callback<void()> onFinishAckMsg);
    // Never calls back if the latest battle was already reported, or is no raid.
    Task<> FinishLatestPvpRaidBattle(Callback<void()> onFinishAckMsg);
};
