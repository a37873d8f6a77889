/*
 * Turns the server's answers into the record of the latest battle and sets the battle scene going.
 * The Init functions build a record for their mode and hand it to MakeLatest, which replaces
 * LatestBattleInfo, the state that the rest of the class works on. The Start functions make the
 * record first and then begin through the lobby, or by loading the scene for the tutorial. A
 * replay takes two steps: ReplayPveBattleLevel sends the request and passes on the code of the
 * reply, and a StartReplay function makes a new record and restarts the running scene. The Finish
 * functions report the latest battle unless it is already finished.
 */
#include "services/battle/battle_info_manager.h"

#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/doom_tower.pb.h"
#include "protocol/battle/nation_war.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "scenes/battle_scene_view.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/scene_load_manager.h"
#include "services/battle/battle_report.h"
#include "services/campaign/campaign_service.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/expedition/expedition_service.h"
#include "services/fleet/fleet_service.h"
#include "services/great_hall/hall_attr_modifiers.h"
#include "services/nation_war/nation_war_service.h"
#include "services/player_waits.h"
#include "services/profile/user_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"

namespace {

// Does nothing when no lobby scene exists. A record prepared just before still stays the latest
// one.
void BeginBattle() {
    if (auto* lobby = LobbySceneView::Current()) lobby->StartBattle();
}

// Restarts inside the battle scene that is already running, and does nothing without one.
void RestartBattle() {
    if (auto* view = BattleSceneView::Running()) view->PveBattleLevelReplayStart();
}

// Prepares before it begins, so that LatestBattleInfo already describes the new battle when the
// lobby starts it. After a refusal `prepare` never runs, and the previous record stays. `prepare`
// is called before this function returns, which is why the callers' lambdas may capture their
// arguments by reference.
template <class Answer, class Prepare>
void BeginIfGranted(const Answer& answer, Prepare prepare) {
    if (TellRefusal(answer)) return;
    prepare();
    BeginBattle();
}

// Compares the code itself instead of calling TellRefusal, so a refusal ends here silently. The
// player hears of it through the callback given to ReplayPveBattleLevel.
template <class Answer, class Prepare>
void RestartIfGranted(const Answer& answer, Prepare prepare) {
    if (RetCodeOf(answer) != protocol::RcOk) return;
    prepare();
    RestartBattle();
}

template <class Answer>
BattleTeam TeamOfAnswer(const Answer& answer) {
    return {answer.team().begin(), answer.team().end()};
}

// Waits for the reply to a request to repeat a battle, and passes its RetCode to `tell` before the battle begins.
template <class Answer, class... More>
Task<> TellCodeOfReplay(Reply<Answer> reply, Event<const Answer&, More...>* started,
                        Callback<void(protocol::RetCode)> tell) {
    // Owner of the subscription below. It lives in this coroutine, as does `tell`, which the
    // handler holds by reference, so the handler must not outlast it.
    Tracked listening;
    // Added before the wait, so that the event can deliver the code ahead of the resumed
    // coroutine. std::exchange empties `tell` before the call, which keeps the code from being
    // told twice.
    started->Add(&listening, [&tell](const Answer& answer, More...) { std::exchange(tell, {})(RetCodeOf(answer)); });
    const std::optional<Answer> answer = co_await WhilePlayerWaits(std::move(reply));
    // Matters when the event did not come, as after a timeout, where the missing answer becomes
    // RcTimeout. If the handler has already run, `tell` is empty here, so this line relies on an
    // empty Callback accepting a call.
    tell(answer ? RetCodeOf(*answer) : protocol::RcTimeout);
}

}  // namespace

// Fills in the team and the rank before the record becomes the latest one, so LatestBattleInfo
// never points to a record without them. The statistics come last because
// InitializeBattleStatistics works on LatestBattleInfo.
void BattleInfoManager::MakeLatest(std::shared_ptr<BattleInfoBase> info, const BattleTeam& team) {
    info->InitPlayerTeam(team);
    const auto& card = Service<UserService>().PlayerCardInfo();
    // Without a player card the rank stays null, so readers of PlayerRaidRank have to allow for
    // that.
    info->PlayerRaidRank = card ? card->RaidRankInfoRaw : nullptr;
    // `info` is empty after the move; later steps must go through LatestBattleInfo.
    LatestBattleInfo = std::move(info);
    InitializeBattleStatistics();
}

// Replaces the statistics with new ones for the battle's mode, so a second call during a battle
// discards what was counted. Pointers from LatestBattleStatistics do not keep the old object
// alive.
void BattleInfoManager::InitializeBattleStatistics() {
    if (LatestBattleInfo) LatestBattleInfo->Statistics = std::make_shared<BattleStatistics>(LatestBattleInfo->ModeType);
}

// --- Preparing

void BattleInfoManager::InitLatestCampaignBattleInfo(const protocol::ChallengeCampaignStartAckMsg& answer,
                                                     const campaign_level_raw& level) {
    MakeLatest(std::make_shared<CampaignPveBattleInfo>(level), TeamOfAnswer(answer));
}

void BattleInfoManager::InitLatestDoomTowerBattleInfo(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                                      const doomtower_level_raw& level) {
    MakeLatest(std::make_shared<DoomTowerPveBattleInfo>(level), TeamOfAnswer(answer));
}

void BattleInfoManager::InitLatestNationWarBattleInfo(const protocol::ChallengeNationStartAckMsg& answer,
                                                      const nation_war_level_raw& level) {
    MakeLatest(std::make_shared<NationWarPveBattleInfo>(level), TeamOfAnswer(answer));
}

void BattleInfoManager::InitLatestSpecialActionBattleInfo(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                                          const special_action_level_raw& level) {
    MakeLatest(std::make_shared<SpecialActionPveBattleInfo>(level), TeamOfAnswer(answer));
}

void BattleInfoManager::InitLatestExpeditionBattleInfo(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                                       const novice_expedition_raw& level) {
    MakeLatest(std::make_shared<ExpeditionPveBattleInfo>(level), TeamOfAnswer(answer));
}

// The boss's hit points come from the answer, not from the difficulty data, so the record starts
// from the value that the server holds.
void BattleInfoManager::InitLatestFleetBossBattleInfo(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                                      const FleetBossDifficultyData& boss) {
    MakeLatest(std::make_shared<FleetBossBattleInfo>(boss, answer.boss_hp()), TeamOfAnswer(answer));
}

void BattleInfoManager::InitLatestPveTestBattleInfo(const protocol::ChallengeTestStartAckMsg& answer,
                                                    const std::shared_ptr<const TestModeConfigAsset>& config) {
    MakeLatest(std::make_shared<PveTestBattleInfo>(config), TeamOfAnswer(answer));
}

// No server answer is involved, so MakeLatest gets its default, an empty team.
void BattleInfoManager::InitLastTutorialBattleInfo(const std::shared_ptr<const TutorialModeConfigAsset>& config) {
    MakeLatest(std::make_shared<TutorialBattleInfo>(config));
}

// Passes no team to MakeLatest; the two sides travel in opponentInfo and allyInfo, which are moved
// into the record.
void BattleInfoManager::InitLastFleetSiegeBattleInfo(int towerCid, int slot, FleetSiegeOpponentInfo opponentInfo,
                                                     FleetSiegeAllyInfo allyInfo) {
    MakeLatest(std::make_shared<FleetSiegeBattleInfo>(towerCid, slot, std::move(opponentInfo), std::move(allyInfo)));
}

// Takes `opponent` by value because the coroutine still needs it after the wait. `arena` is a bare
// pointer that is dereferenced after the wait as well, so it must not be null and its row must
// stay alive until then.
Task<bool> BattleInfoManager::InitLatestPvpBattleInfo(const raid_rank_info_raw* arena,
                                                      protocol::OpponentData::Info opponent) {
    auto& raids = Service<PvpService>();
    const auto card = co_await raids.LoadOpponentCard(opponent.pid());
    // Checked before anything is changed, so a failure leaves the previous battle and the hall
    // modifiers as they were.
    if (!card) co_return false;
    const auto info = std::make_shared<PvpRaidBattleInfo>(*arena, opponent);
    info->EnemyPlayerInfo = card;
    // The name shown for the opponent is taken from the loaded card, replacing what the
    // constructor set.
    info->Opponent->name = card->CardInfo.brief().role_info().name();
    // Sets shared static state for this opponent, so it waits until the card has loaded and the
    // raid will really be prepared.
    HallAttrModifiers::sInitTempForPvpOpponent(opponent.hall_upgrade_info());
    // The team is the player's formation from PvpService, because this function receives no start
    // answer to read it from.
    MakeLatest(info, raids.GetPvpFormation());
    co_return true;
}

// --- Starting

void BattleInfoManager::StartCampaignBattle(const protocol::ChallengeCampaignStartAckMsg& answer,
                                            const campaign_level_raw& level) {
    BeginIfGranted(answer, [&] { InitLatestCampaignBattleInfo(answer, level); });
}

void BattleInfoManager::StartDoomTowerBattle(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                             const doomtower_level_raw& level) {
    BeginIfGranted(answer, [&] { InitLatestDoomTowerBattleInfo(answer, level); });
}

void BattleInfoManager::StartNationWarBattle(const protocol::ChallengeNationStartAckMsg& answer,
                                             const nation_war_level_raw& level) {
    BeginIfGranted(answer, [&] { InitLatestNationWarBattleInfo(answer, level); });
}

void BattleInfoManager::StartSpecialActionBattle(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                                 const special_action_level_raw& level) {
    BeginIfGranted(answer, [&] { InitLatestSpecialActionBattleInfo(answer, level); });
}

void BattleInfoManager::StartExpeditionBattle(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                              const novice_expedition_raw& level) {
    BeginIfGranted(answer, [&] { InitLatestExpeditionBattleInfo(answer, level); });
}

void BattleInfoManager::StartFleetBossBattle(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                             const FleetBossDifficultyData& boss) {
    BeginIfGranted(answer, [&] { InitLatestFleetBossBattleInfo(answer, boss); });
}

void BattleInfoManager::StartPveTestBattle(const protocol::ChallengeTestStartAckMsg& answer,
                                           const std::shared_ptr<const TestModeConfigAsset>& config) {
    InitLatestPveTestBattleInfo(answer, config);
    BeginBattle();
}

// Loads the scene itself instead of calling BeginBattle, which would do nothing without a lobby.
// The record is made first, so that it is in place when the scene loads.
void BattleInfoManager::StartTutorialBattle(const std::shared_ptr<const TutorialModeConfigAsset>& config) {
    InitLastTutorialBattleInfo(config);
    SceneLoadManager::Instance().LoadScene("Battle");
}

void BattleInfoManager::StartFleetSiegeBattle(int towerCid, int slot, FleetSiegeOpponentInfo opponentInfo,
                                              FleetSiegeAllyInfo allyInfo) {
    InitLastFleetSiegeBattleInfo(towerCid, slot, std::move(opponentInfo), std::move(allyInfo));
    BeginBattle();
}

// Both arguments are taken by value, since they must survive the wait for the opponent's card.
Task<bool> BattleInfoManager::StartPvpBattle(protocol::ChallengePvpStartAckMsg answer,
                                             protocol::OpponentData::Info opponent) {
    if (TellRefusal(answer)) co_return false;
    // Passes row 1 of the rank table for every raid, whatever the player's own rank is. The
    // pointer is used again after the wait, so the row has to stay loaded.
    const bool isReady =
        co_await InitLatestPvpBattleInfo(&Need(raid_rank_info_raw::GetData(1), "raid rank 1"), opponent);
    // By now the server has accepted the raid, so a missing card produces no refusal of its own.
    // The other branch therefore raises one by hand, with RcNotFound under the id of the start
    // answer.
    if (isReady) BeginBattle();
    else
        ServiceManager::Instance().onRefusal.Raise(kMessageId<protocol::ChallengePvpStartAckMsg>, protocol::RcNotFound,
                                                   "");
    co_return isReady;
}

// --- Replays

void BattleInfoManager::ReplayPveBattleLevel(Callback<void(protocol::RetCode)> onReplayStartAck,
                                             const BattleTeam* ships, bool isMultiBattle) {
    // Without a battle there is nothing to repeat, and onReplayStartAck is not called. This
    // differs from the end of the function, where a mode without replays gets RcNotFound.
    if (!LatestBattleInfo) return;
    auto& campaign = Service<CampaignService>();
    // The first matching mode decides which service sends the request and which event is listened
    // to; the two must belong together, as the event has to carry the same answer type as the
    // reply. The task is not awaited, so this function returns before the answer arrives, and the
    // outcome comes through onReplayStartAck alone.
    if (LatestCampaignPveBattleInfo()) {
        TellCodeOfReplay(campaign.SendCampaignBattleReplay(ships, isMultiBattle), &campaign.OnCampaignBattleStartRsp,
                         onReplayStartAck);
        return;
    }
    // `ships` and `isMultiBattle` have no effect for test battles, fleet bosses and expeditions,
    // whose requests take no arguments.
    if (LatestPveTestBattleInfo()) {
        TellCodeOfReplay(campaign.SendPveBattleTestReplay(), &campaign.OnChallengeTestStartAckMsgRsp, onReplayStartAck);
        return;
    }
    if (LatestSpecialActionPveBattleInfo()) {
        auto& actions = Service<SpecialActionService>();
        TellCodeOfReplay(actions.SendSpecialActionBattleReplay(ships, isMultiBattle),
                         &actions.OnSpecialActionBattleStartRsp, onReplayStartAck);
        return;
    }
    if (LatestNationWarPveBattleInfo()) {
        auto& war = Service<NationWarService>();
        TellCodeOfReplay(war.SendNationWarBattleReplay(ships, isMultiBattle), &war.OnNationWarBattleStartRsp,
                         onReplayStartAck);
        return;
    }
    if (LatestDoomTowerPveBattleInfo()) {
        auto& tower = Service<DoomTowerService>();
        TellCodeOfReplay(tower.SendDoomTowerBattleReplay(ships, isMultiBattle), &tower.OnChallengeDoomTowerStartAckMsg,
                         onReplayStartAck);
        return;
    }
    if (LatestFleetBossBattleInfo()) {
        auto& fleets = Service<FleetService>();
        TellCodeOfReplay(fleets.SendFleetBossBattleReplay(), &fleets.OnFleetBossBattleStartRspListener,
                         onReplayStartAck);
        return;
    }
    // Expeditions listen to an event of their own for replays, not to one for starts as the modes
    // above do.
    if (LatestExpeditionPveBattleInfo()) {
        auto& expedition = Service<ExpeditionService>();
        TellCodeOfReplay(expedition.SendExpeditionBattleReplay(), &expedition.OnExpeditionBattleReplayRsp,
                         onReplayStartAck);
        return;
    }
    onReplayStartAck(protocol::RcNotFound);  // battles of this mode cannot be replayed
}

// Builds a new record instead of reusing the old one, so the statistics start afresh and the team
// is the one in the new answer.
void BattleInfoManager::StartReplayCampaignBattle(const protocol::ChallengeCampaignStartAckMsg& answer,
                                                  const campaign_level_raw& level) {
    RestartIfGranted(answer, [&] { InitLatestCampaignBattleInfo(answer, level); });
}

void BattleInfoManager::StartReplayDoomTowerBattle(const protocol::ChallengeDoomTowerStartAckMsg& answer,
                                                   const doomtower_level_raw& level) {
    RestartIfGranted(answer, [&] { InitLatestDoomTowerBattleInfo(answer, level); });
}

void BattleInfoManager::StartReplayNationWarBattle(const protocol::ChallengeNationStartAckMsg& answer,
                                                   const nation_war_level_raw& level) {
    RestartIfGranted(answer, [&] { InitLatestNationWarBattleInfo(answer, level); });
}

void BattleInfoManager::StartReplaySpecialActionBattle(const protocol::ChallengeSpecaiActionStartAckMsg& answer,
                                                       const special_action_level_raw& level) {
    RestartIfGranted(answer, [&] { InitLatestSpecialActionBattleInfo(answer, level); });
}

void BattleInfoManager::StartReplayExpeditionBattle(const protocol::ChallengeRookieCampaignStartAckMsg& answer,
                                                    const novice_expedition_raw& level) {
    RestartIfGranted(answer, [&] { InitLatestExpeditionBattleInfo(answer, level); });
}

void BattleInfoManager::StartReplayFleetBossBattle(const protocol::ChallengeFleetBossStartAckMsg& answer,
                                                   const FleetBossDifficultyData& boss) {
    RestartIfGranted(answer, [&] { InitLatestFleetBossBattleInfo(answer, boss); });
}

void BattleInfoManager::StartReplayPveTestBattle(const protocol::ChallengeTestStartAckMsg& answer) {
    // Needs a test battle as the latest one, because the configuration is taken from its record
    // and not from the caller. `level` refers to that old record's data and must not be used once
    // the new record is made.
    const auto& level = Need(LatestPveTestBattleInfo(), "test battle to replay").LevelData();
    // Copied, because InitLatestPveTestBattleInfo may delete the old battle.
    const auto config = static_cast<const PveBattleTestLevelRaw&>(level).TestConfig;
    InitLatestPveTestBattleInfo(answer, config);
    RestartBattle();
}

// Continues the same battle: unlike a replay, it keeps the record and its statistics. It needs
// both a running scene and a record.
void BattleInfoManager::StartPveReviveAndContinue() {
    if (auto* view = BattleSceneView::Running(); view && LatestBattleInfo) view->PveReviveAndContinue();
}

// --- Reporting

Task<> BattleInfoManager::FinishLatestPveBattleLevel(Callback<void()> onFinishAckMsg) {
    // The null check comes first because the other two conditions read the record. With an
    // unfinished PvE battle the callback waits for the report; in the other cases the condition
    // fails and the callback below runs straight away.
    if (LatestBattleInfo && LatestBattleInfo->IsPveMode() && !LatestBattleInfo->IsBattleFinished)
        co_await ReportBattle(LatestBattleInfo);
    onFinishAckMsg();
}

Task<> BattleInfoManager::FinishLatestPvpRaidBattle(Callback<void()> onFinishAckMsg) {
    // LatestPvpRaidBattleInfo also gives null when there is no battle at all, so LatestBattleInfo
    // can be dereferenced in the second condition. Returning here skips the callback, unlike in
    // FinishLatestPveBattleLevel, so callers must not wait for it after a raid that is already
    // finished.
    if (!LatestPvpRaidBattleInfo() || LatestBattleInfo->IsBattleFinished) co_return;
    co_await ReportBattle(LatestBattleInfo);
    onFinishAckMsg();
}
