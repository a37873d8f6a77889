// The novices' expedition: levels that open one after the other, each with a reward for the first victory.
#include "base/entries.h"
#include "config/novice_expedition_raw.h"
#include "config/ship_info_raw.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "rules/expedition_limits.h"
#include "sandbox/books/level.h"
#include "sandbox/features/battle.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using WonLevel = protocol::CampaignStatisticsInfo;

protocol::CampaignRecord& ExpeditionOf(Player& player) { return *player.Assets().mutable_rookie_campaign_record(); }

// Returns null if the player has not won the level.
WonLevel* WonLevelOf(Player& player, int levelId) {
    auto& records = *ExpeditionOf(player).mutable_campaign_statistics();
    return FindEntry(records, static_cast<uint32_t>(levelId), &WonLevel::campaign_id);
}

// When all levels are won, the last one stays open.
void OpenNextLevel(Player& player) {
    const auto& levels = novice_expedition_raw::GetDataList();
    // Takes the first level not won in the order of the table, not the one after the highest
    // victory: with 1 and 3 won, level 2 opens.
    const auto next = std::ranges::find_if(levels, [&](const auto* level) { return !WonLevelOf(player, level->id); });
    ExpeditionOf(player).set_last_campaign_id((next == levels.end() ? levels.back() : *next)->id);
}

// Saves a victory for the handlers and for stored rows alike. It doesn't check that the level was
// open.
WonLevel& RecordWonLevel(Player& player, int levelId, uint32_t seconds, uint32_t rounds) {
    // A level gets one entry, however often it is won. The entry must exist before OpenNextLevel,
    // which would otherwise find this level still to be won and keep it open instead of the next.
    if (!WonLevelOf(player, levelId)) ExpeditionOf(player).add_campaign_statistics()->set_campaign_id(levelId);
    OpenNextLevel(player);
    WonLevel& record = *WonLevelOf(player, levelId);
    KeepBest(record, seconds, rounds);
    return record;
}

// --- Handlers

void StartExpeditionLevel(Player& player, const protocol::ChallengeRookieCampaignStartReqMsg& request,
                          protocol::ChallengeRookieCampaignStartAckMsg& answer) {
    const auto& level = RowOrRefuse<novice_expedition_raw>(request.campaign_id(), protocol::RcCampiagnId);
    RefuseUnlessOpen(player, protocol::SysNoviceExpediton);
    // Levels already won may be repeated; of the others, only the open one is allowed. With 1 to 4
    // won, a player may start 1 to 5, while 6 is refused.
    if (!WonLevelOf(player, level.id) && ExpeditionOf(player).last_campaign_id() != request.campaign_id())
        Refuse(protocol::RcBattleCampaignCannotChallenge, "level {} is locked", level.id);
    // The level's own row sets the limits, and a ship is judged by both its table row and its
    // present level.
    RefuseBarredShips(player, request.team(), [&](const protocol::ShipInfo& ship) {
        return IsAdmitted(RowOrRefuse<ship_info_raw>(ship.cfg_id()), static_cast<int>(ship.lv()), level);
    });
    BeginBattle(player, protocol::BattleModeRookieCampaign, level.id, request.team(), level.formation_num);
    PayForBattle(player, {{level.energy_type, level.energy_cost}}, protocol::IcsChallengeRookieCampaign,
                 protocol::RcEnergy);
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
}

void FinishExpeditionLevel(Player& player, const protocol::ChallengeRookieCampaignFinishReqMsg& request,
                           protocol::ChallengeRookieCampaignFinishAckMsg& answer) {
    const auto& level = RowOrRefuse<novice_expedition_raw>(request.campaign_id(), protocol::RcCampiagnId);
    EndBattle(player, protocol::BattleModeRookieCampaign, level.id);
    if (request.win()) {
        // Must be asked before RecordWonLevel, after which the level always counts as won and the
        // first reward would never be given.
        const bool isFirst = !WonLevelOf(player, level.id);
        *answer.mutable_statistics_info() = RecordWonLevel(player, level.id, request.sec_time(), request.round());
        if (isFirst)
            GrantLoot(player, ItemsOfPackage(level.first_win_reward), protocol::IcsFinishChallengeRookieCampaign, true,
                      *answer.mutable_battle_drops_show_info());
        // Experience is given for each victory, unlike the package above.
        AddExperience(player, level.player_exp);
    }
    // Read after the victory is recorded, so the answer already names the newly opened level.
    // After a defeat it is unchanged.
    answer.set_last_campaign_id(ExpeditionOf(player).last_campaign_id());
    Did(player, FinishedBattle{protocol::BattleModeRookieCampaign, level.id, request.win(), 0});
}

// The open level is chosen again after the removal, because the tables may have changed: the
// stored one may no longer exist, or a new level may have been added after the last.
void DropUnknownWonLevels(Player& player) {
    DropWhereRowIsGone<novice_expedition_raw>(*ExpeditionOf(player).mutable_campaign_statistics(),
                                              &WonLevel::campaign_id);
    OpenNextLevel(player);
}

// Levels are taken from the table, so gaps in the ids do no harm: with ids 1, 2 and 5, a won_up_to
// of 4 records 1 and 2. All of them get the same seconds and turns.
void AddStoredWonLevels(Player& player, const StoredRow& row) {
    for (const auto* level : novice_expedition_raw::GetDataList())
        if (level->id <= row.Number("won_up_to"))
            RecordWonLevel(player, level->id, row.Number("seconds"), row.Number("turns"));
}

GATHERED(Handlers& handlers) {
    handlers.Add(StartExpeditionLevel);
    handlers.Add(FinishExpeditionLevel);
    // Without this, a new player would have no open level and StartExpeditionLevel would refuse
    // even the first.
    handlers.onNewPlayer.Add(OpenNextLevel);
    handlers.onLoad.Add(DropUnknownWonLevels);
    handlers.AddStoredRows("expedition", AddStoredWonLevels);
}

}  // namespace
}  // namespace sandbox
