#include "services/battle/battle_info_manager.h"

#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/doom_tower.pb.h"
#include "protocol/battle/nation_war.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "protocol/maze/maze_events.pb.h"
#include "scenes/scene_load_manager.h"
#include "services/battle/battle_report_service.h"
#include "services/great_hall/hall_attr_modifiers.h"
#include "services/profile/user_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"

namespace {

template <class Answer>
bool ShowRefusedStart(const Answer& answer) {
    return CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(answer), "LOC_ERROR");
}

}  // namespace

void BattleInfoManager::MakeLatest(std::shared_ptr<BattleInfoBase> info, const BattleTeam& team) {
    info->InitPlayerTeam(team);
    const auto& card = ServiceManager::Instance().GetService<UserService>()->PlayerCardInfo();
    info->PlayerRaidRank = card ? card->RaidRankInfoRaw : nullptr;
    info->Statistics = std::make_shared<BattleStatistics>(info->ModeType);
    LatestBattleInfo = std::move(info);
}

void BattleInfoManager::BeginBattle() {
    // TODO(BattleSceneView): LobbySceneView::StartBattle(). That view hands LatestBattleInfo to
    // BattleManager::Initialize.
}

// --- Starting

template <class Answer>
void BattleInfoManager::Start(const Answer& answer, std::shared_ptr<BattleInfoBase> info) {
    if (ShowRefusedStart(answer)) return;
    MakeLatest(std::move(info), {answer.team().begin(), answer.team().end()});
    BeginBattle();
}

void BattleInfoManager::StartCampaignBattle(const protocol::ChallengeCampaignStartAckMsg& answer,
                                            const campaign_level_raw& level) {
    Start(answer, std::make_shared<CampaignPveBattleInfo>(level));
}

void BattleInfoManager::StartDoomTowerBattle(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                             const doomtower_level_raw& level) {
    Start(answer, std::make_shared<DoomTowerPveBattleInfo>(level));
}

void BattleInfoManager::StartNationWarBattle(const protocol::ChallengeNationStartAckMsg& answer,
                                             const nation_war_level_raw& level) {
    Start(answer, std::make_shared<NationWarPveBattleInfo>(level));
}

void BattleInfoManager::StartSpecialActionBattle(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                                 const special_action_level_raw& level) {
    Start(answer, std::make_shared<SpecialActionPveBattleInfo>(level));
}

void BattleInfoManager::StartExpeditionBattle(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                              const novice_expedition_raw& level) {
    Start(answer, std::make_shared<ExpeditionPveBattleInfo>(level));
}

void BattleInfoManager::StartFleetBossBattle(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                             const FleetBossDifficultyData& boss) {
    Start(answer, std::make_shared<FleetBossBattleInfo>(boss, answer.boss_hp()));
}

void BattleInfoManager::StartMazeBattle(const maze_info_raw& cell, const maze_event_info_raw& event,
                                        const protocol::CellEventNpcStartAckMsg& answer) {
    // TODO(MazeService): the info needs its Maze progress, the cell's ships as its Opponent, and both sides' damage.
    Start(answer, std::make_shared<MazeBattleInfo>(cell, event));
}

void BattleInfoManager::StartPveTestBattle(const protocol::ChallengeTestStartAckMsg& answer,
                                           const std::shared_ptr<const TestModeConfigAsset>& config) {
    Start(answer, std::make_shared<PveTestBattleInfo>(config));
}

void BattleInfoManager::StartTutorialBattle(const std::shared_ptr<const TutorialModeConfigAsset>& config) {
    MakeLatest(std::make_shared<TutorialBattleInfo>(config));
    SceneLoadManager::Instance().LoadScene("Battle");
}

void BattleInfoManager::StartFleetSiegeBattle(int towerCid, int slot, FleetSiegeOpponentInfo opponentInfo,
                                              FleetSiegeAllyInfo allyInfo) {
    MakeLatest(std::make_shared<FleetSiegeBattleInfo>(towerCid, slot, std::move(opponentInfo), std::move(allyInfo)));
    BeginBattle();
}

Task<bool> BattleInfoManager::StartPvpBattle(protocol::ChallengePvpStartAckMsg answer,
                                             protocol::OpponentData::Info opponent) {
    if (ShowRefusedStart(answer)) co_return false;
    auto& raids = *ServiceManager::Instance().GetService<PvpService>();
    const auto card = co_await raids.LoadOpponentCard(opponent.pid());
    if (!card) {
        CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::ChallengePvpStartAckMsg>(protocol::RcNotFound,
                                                                                              "LOC_ERROR");
        co_return false;
    }
    // All raids are fought in the waters of the lowest rank.
    const auto info =
        std::make_shared<PvpRaidBattleInfo>(Need(raid_rank_info_raw::GetData(1), "raid rank 1"), opponent);
    info->EnemyPlayerInfo = card;
    HallAttrModifiers::sInitTempForPvpOpponent(opponent.hall_upgrade_info());
    MakeLatest(info, raids.GetPvpFormation());
    BeginBattle();
    co_return true;
}

// --- Once more

void BattleInfoManager::ReplayPveBattleLevel(Callback<void(protocol::RetCode)> onReplayStartAck,
                                             [[maybe_unused]] const BattleTeam* ships,
                                             [[maybe_unused]] bool isMultiBattle) {
    if (!LatestBattleInfo) return;
    // The service of the mode asks again, and the callback gets the code of its next start answer.
    // TODO(CampaignService): SendCampaignBattleReplay(ships, isMultiBattle); in a test level SendPveBattleTestReplay().
    // TODO(SpecialActionService): SendSpecialActionBattleReplay(ships, isMultiBattle).
    // TODO(NationWarService): SendNationWarBattleReplay(ships, isMultiBattle).
    // TODO(DoomTowerService): SendDoomTowerBattleReplay(ships, isMultiBattle).
    // TODO(ExpeditionService): SendExpeditionBattleReplay().
    // TODO(FleetService): SendFleetBossBattleReplay().
    onReplayStartAck(protocol::RcNotFound);  // no other mode can be replayed
}

template <class Answer>
void BattleInfoManager::Replay(const Answer& answer, std::shared_ptr<BattleInfoBase> info) {
    if (RetCodeOf(answer) != protocol::RcOk) return;
    MakeLatest(std::move(info), {answer.team().begin(), answer.team().end()});
    // TODO(BattleSceneView): PveBattleLevelReplayStart() of the lobby's one, which hands LatestBattleInfo to the
    // battle.
}

void BattleInfoManager::StartReplayCampaignBattle(const protocol::ChallengeCampaignStartAckMsg& answer,
                                                  const campaign_level_raw& level) {
    Replay(answer, std::make_shared<CampaignPveBattleInfo>(level));
}

void BattleInfoManager::StartReplayDoomTowerBattle(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                                   const doomtower_level_raw& level) {
    Replay(answer, std::make_shared<DoomTowerPveBattleInfo>(level));
}

void BattleInfoManager::StartReplayNationWarBattle(const protocol::ChallengeNationStartAckMsg& answer,
                                                   const nation_war_level_raw& level) {
    Replay(answer, std::make_shared<NationWarPveBattleInfo>(level));
}

void BattleInfoManager::StartReplaySpecialActionBattle(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                                       const special_action_level_raw& level) {
    Replay(answer, std::make_shared<SpecialActionPveBattleInfo>(level));
}

void BattleInfoManager::StartReplayExpeditionBattle(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                                    const novice_expedition_raw& level) {
    Replay(answer, std::make_shared<ExpeditionPveBattleInfo>(level));
}

void BattleInfoManager::StartReplayFleetBossBattle(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                                   const FleetBossDifficultyData& boss) {
    Replay(answer, std::make_shared<FleetBossBattleInfo>(boss, answer.boss_hp()));
}

void BattleInfoManager::StartReplayPveTestBattle(const protocol::ChallengeTestStartAckMsg& answer) {
    const auto& level = Need(LatestPveTestBattleInfo(), "test battle to replay").LevelData();
    Replay(answer, std::make_shared<PveTestBattleInfo>(static_cast<const PveBattleTestLevelRaw&>(level).TestConfig));
}

void BattleInfoManager::StartPveReviveAndContinue() {
    // TODO(BattleSceneView): if there is a latest battle, PveReviveAndContinue() of the lobby's one.
}

// --- Reporting

Task<> BattleInfoManager::FinishLatestPveBattleLevel(Callback<void()> onFinishAckMsg) {
    if (LatestBattleInfo && LatestBattleInfo->IsPveMode() && !LatestBattleInfo->IsBattleFinished)
        co_await ServiceManager::Instance().GetService<BattleReportService>()->Report(LatestBattleInfo);
    onFinishAckMsg();
}

Task<> BattleInfoManager::FinishLatestPvpRaidBattle(Callback<void()> onFinishAckMsg) {
    if (!LatestPvpRaidBattleInfo() || LatestBattleInfo->IsBattleFinished) co_return;
    co_await ServiceManager::Instance().GetService<BattleReportService>()->Report(LatestBattleInfo);
    onFinishAckMsg();
}
