/*
 * Picks a finish routine by the battle's mode, and each routine sends its messages through the
 * service of that mode. The five level-based modes share one template, while raids and fleet
 * bosses have their own routines because they report other data. All of them end in AwaitDrops,
 * which waits for the server's answer and writes the outcome into the shared BattleResult. A
 * caller therefore learns of a failed report from IsReportLost, not from a return value.
 */
#include "services/battle/battle_report.h"

#include "battle/records/battle_statistics.h"
#include "battle/records/pve_battle_infos.h"
#include "battle/records/pvp_battle_infos.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/doom_tower_data.pb.h"
#include "protocol/battle/nation_war_data.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "protocol/battle/special_action_battle_data.pb.h"
#include "services/campaign/campaign_service.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/expedition/expedition_service.h"
#include "services/fleet/fleet_service.h"
#include "services/nation_war/nation_war_service.h"
#include "services/player_waits.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"

namespace {

protocol::BattleStatisticsNtfMsg StatisticsOf(const BattleInfoBase& battle) {
    auto statistics = battle.Statistics->GetPlayerBattleStatisticsMsg(battle);
    // For a fleet boss, only the round number comes from the enemy's statistics; the other fields
    // stay the player's.
    if (battle.ModeType == protocol::BattleModeFleetBoss)
        statistics.set_battle_round(battle.Statistics->GetEnemyBattleStatisticsMsg().battle_round());
    return statistics;
}

// Takes the shared_ptr by value, so the battle outlives the wait even if the caller lets go of it.
template <class Answer>
Task<> AwaitDrops(std::shared_ptr<BattleInfoBase> info, Reply<Answer> reply) {
    // Set before the wait, so the battle stays finished even if the report is lost.
    info->IsBattleFinished = true;
    const std::optional<Answer> answer = co_await WhilePlayerWaits(std::move(reply));
    // The null check must come first, because TellRefusal reads the answer. A missing answer and a
    // refusal both count as a lost report, and the rewards are then left untouched.
    info->BattleResult->IsReportLost = !answer || TellRefusal(*answer);
    if (info->BattleResult->IsReportLost) co_return;
    // Answer types without this field still compile, because the block is discarded for them.
    if constexpr (requires { answer->battle_drops_show_info(); }) {
        if (answer->has_battle_drops_show_info())
            info->BattleResult->BattleRewardsInfo = answer->battle_drops_show_info();
    }
}

// Not a coroutine itself: it sends both messages during the call and returns the task that waits.
// Both member pointers must belong to the same service.
template <class ModeService, class Answer>
Task<> FinishLevel(std::shared_ptr<BattleInfoBase> info,
                   void (ModeService::*sendStatistics)(const protocol::BattleStatisticsNtfMsg&),
                   Reply<Answer> (ModeService::*sendOutcome)(int levelId, bool isWon, float seconds, int turns,
                                                             int stars, int enemies, int sunkEnemies)) {
    auto& service = Service<ModeService>();
    // Throws std::bad_cast if the mode and the kind of battle info do not match, before anything
    // is sent.
    const auto& battle = dynamic_cast<const PveBattleLevelInfo&>(*info);
    const PveBattleResult& result = battle.PveBattleResult();
    (service.*sendStatistics)(StatisticsOf(battle));
    return AwaitDrops(info, (service.*sendOutcome)(battle.LevelData().id, result.IsPlayerVictory, result.BattleTime,
                                                   result.BattleTurnCount, result.StarCount,
                                                   battle.LevelData().total_enemy_count, result.KilledEnemyCount()));
}

Task<> FinishRaid(std::shared_ptr<BattleInfoBase> info) {
    // The request names the opponent by the id on this card, so the card is fetched before any
    // message goes out.
    const auto& card = Need(dynamic_cast<const PvpRaidBattleInfo&>(*info).EnemyPlayerInfo.get(), "opponent's card");
    Service<PvpService>().SendPvpStatics(StatisticsOf(*info));
    return AwaitDrops(info, Service<PvpService>().SendPvpRaidFinishReqMsg(card.CardInfo.brief().id(),
                                                                          info->BattleResult->IsPlayerVictory));
}

Task<> FinishFleetBoss(std::shared_ptr<BattleInfoBase> info) {
    auto& service = Service<FleetService>();
    service.SendStatics(StatisticsOf(*info));
    // The total damage is the outcome here, in place of the victory, stars and turns of a level.
    return AwaitDrops(info, service.SendChallengeFleetBossFinishReqMsg(
                                dynamic_cast<const FleetBossBattleInfo&>(*info).TotalDamageInBattle));
}

}  // namespace

Task<> ReportBattle(std::shared_ptr<BattleInfoBase> info) {
    using namespace protocol;
    switch (info->ModeType) {
        case BattleModeCampaign:
            co_await FinishLevel(info, &CampaignService::SendCampaignStatics,
                                 &CampaignService::SendCampaignBattleEndReq);
            break;
        case BattleModeDoomTower:
            co_await FinishLevel(info, &DoomTowerService::SendDoomTowerStatics,
                                 &DoomTowerService::SendDoomTowerBattleEndReq);
            break;
        case BattleModeNationWar:
            co_await FinishLevel(info, &NationWarService::SendNationWarStatics,
                                 &NationWarService::SendNationWarBattleEndReq);
            break;
        case BattleModeSpecialAction:
            co_await FinishLevel(info, &SpecialActionService::SendStatics,
                                 &SpecialActionService::SendChallengeSpecialActionFinishReqMsg);
            break;
        case BattleModeRookieCampaign:
            co_await FinishLevel(info, &ExpeditionService::SendExpeditionStatics,
                                 &ExpeditionService::SendExpeditionBattleEndReq);
            break;
        case BattleModeFleetBoss: co_await FinishFleetBoss(info); break;
        case BattleModePvpRaid: co_await FinishRaid(info); break;
        // IsBattleFinished stays as it was on this path, because AwaitDrops sets it.
        default: break;
    }
}
