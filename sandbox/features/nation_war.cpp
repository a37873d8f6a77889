// The nation war: each nation is open on certain days, for its own ships only. A victory costs keys, which are restored
// on the next day.
#include "base/entries.h"
#include "config/nation_war_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/nation_war_opentime_raw.h"
#include "config/nation_war_star_reward_raw.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "protocol/battle/nation_war.pb.h"
#include "rules/nation_war_event.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/level.h"
#include "sandbox/books/targets.h"
#include "sandbox/features/battle.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using FrontRecord = protocol::NationStatisticsInfo;

// --- Progress

protocol::PlayerNationAssetsInfo& WarOf(Player& player) { return *player.Assets().mutable_nation_assets_info(); }

// Here number is the position within the nation, counted from 1, and not the row's id, which the
// player's records store. The result is null past the nation's last level, and RecordFrontVictory
// relies on that to see that nothing more can be unlocked.
const nation_war_level_raw* LevelOf(int nationId, int number) {
    return nation_war_level_raw::GetFirstDataIf(
        [&](const auto& row) { return row.nation_war == nationId && row.level == number; });
}

// Returns 0 for an unknown nation.
uint32_t FirstLevelOf(int nationId) {
    const nation_war_level_raw* level = LevelOf(nationId, 1);
    return level ? level->id : 0;
}

// Finds the nation's record or adds one in which the first level is already unlocked. A new record
// has no keys and a zero begints, so FillKeysOfNewDay sees it as belonging to another day and
// fills it.
protocol::NationRecordInfo& RecordOfNation(Player& player, int nationId) {
    auto& records = *WarOf(player).mutable_nation_record_infos();
    if (auto* known = FindEntry(records, static_cast<uint32_t>(nationId), &protocol::NationRecordInfo::nation_id))
        return *known;
    protocol::NationRecordInfo& record = *records.Add();
    record.set_nation_id(nationId);
    record.set_last_nation_lv_id(FirstLevelOf(nationId));
    return record;
}

// There is one entry for each level. It is added on first use, even after a defeat, and then has
// no stars and no victory.
FrontRecord& StatisticsOf(Player& player, const nation_war_level_raw& level) {
    auto& all = *WarOf(player).mutable_nation_statistics_infos();
    return FindOrAddEntry(all, static_cast<uint32_t>(level.id), &FrontRecord::nation_lv_id,
                          &FrontRecord::set_nation_lv_id);
}

// The record names the furthest level that is unlocked, not the last one won. Positions are
// compared rather than ids: if the record points to level 3 of the nation, levels 1 to 3 are
// reached and level 4 is not.
bool IsReached(Player& player, const nation_war_level_raw& level) {
    const auto& last = RowOrRefuse<nation_war_level_raw>(RecordOfNation(player, level.nation_war).last_nation_lv_id());
    return last.level >= level.level;
}

// Adds up all levels again instead of adding a difference, so that a better repeat of a level or a
// dropped entry can't leave a wrong total.
void CountStars(Player& player) {
    int stars = 0;
    for (const FrontRecord& level : WarOf(player).nation_statistics_infos()) stars += static_cast<int>(level.star());
    WarOf(player).set_total_star(stars);
}

void RecordFrontVictory(Player& player, const nation_war_level_raw& level, uint32_t stars, uint32_t seconds,
                        uint32_t rounds) {
    FrontRecord& record = StatisticsOf(player, level);
    record.set_is_win(true);
    // Keeps the best result, capped at kMostStars: a repeat with 1 star after one with 2 leaves 2.
    record.set_star(std::max(record.star(), std::min(stars, kMostStars)));
    KeepBest(record, seconds, rounds);
    // Must follow the change of the stars above, since it reads them from the records.
    CountStars(player);
    const auto* next = LevelOf(level.nation_war, level.level + 1);
    // Only moves forward. When level 5 is the furthest, winning it unlocks level 6, but winning
    // level 2 again changes nothing.
    if (next && !IsReached(player, *next)) RecordOfNation(player, level.nation_war).set_last_nation_lv_id(next->id);
}

// --- Keys

// Sends the new number after the answer, because the client subtracts used keys itself when it gets the answer.
void SetKeys(Player& player, protocol::NationRecordInfo& record, int keys) {
    record.set_times(keys);
    protocol::NationKeyChangeNtfMsg notice;
    notice.set_nation_id(record.nation_id());
    // The notice carries the number of keys left, not the change.
    notice.set_times(record.times());
    player.SendAfterAnswer(notice);
}

// Runs often but acts once per server day and nation, because begints remembers when the keys were
// last filled.
void FillKeysOfNewDay(Player& player) {
    const auto dayOf = [](uint32_t seconds) { return nation_war_opentime_raw::ServerDaysAt(seconds); };
    for (const nation_war_info_raw* nation : nation_war_info_raw::GetDataList()) {
        protocol::NationRecordInfo& record = RecordOfNation(player, nation->id);
        // Compares server days, not elapsed time, so a fill shortly before the change of day is
        // followed by another one right after it.
        if (dayOf(record.begints()) == dayOf(NowInSeconds())) continue;
        // FinishFront also uses this time, to tell whether the keys were refilled during a battle.
        record.set_begints(NowInSeconds());
        // Sets the number instead of adding to it, so unused keys are not carried over.
        SetKeys(player, record, SystemConfig::NationWarEnergyRecoverNumber);
    }
}

// --- Opening

bool IsOpenByEvent(Player& player, int nationId) {
    // One running activity that lists the nation is enough. An activity without a published event
    // opens nothing.
    return std::ranges::any_of(
        RunningActivities(player, protocol::AtNationWar), [&](const protocol::ActivityInfo* activity) {
            const auto event =
                Published().Activity<protocol::NationWarEventList>(activity->activity_head().activity_id());
            return event && std::ranges::count(NationIdList(*event), nationId) > 0;
        });
}

// The nation war itself must be unlocked for the player. After that, either the timetable, which
// also takes the player's free nation into account, or a running event is enough to open the
// nation.
void RefuseUnlessAtWar(Player& player, int nationId) {
    RefuseUnlessOpen(player, protocol::SysNationWar);
    const auto& war = WarOf(player);
    // Null tells the timetable that the player has no free nation yet.
    const auto* free = war.has_rookie_free_nation() ? &war.rookie_free_nation() : nullptr;
    int64_t left = 0;
    if (!nation_war_opentime_raw::CheckIsOpenedAt(NowInSeconds(), nationId, free, left) &&
        !IsOpenByEvent(player, nationId))
        Refuse(protocol::RcNationInvaildOpen, "nation {} is closed today", nationId);
}

// Acts once: later copies of the same ship find the free nation already set, and so can't change
// its begin time.
void OpenNationOfFirstShip(Player& player, const GotShip& got) {
    if (player.Role().rookie_ship() != got.ship.cfg_id() || WarOf(player).has_rookie_free_nation()) return;
    auto& free = *WarOf(player).mutable_rookie_free_nation();
    free.set_nation_id(RowOrRefuse<ship_info_raw>(got.ship.cfg_id()).nation);
    free.set_begin_ts(NowInSeconds());
}

// --- Battles

struct FrontUnderWay {
    static constexpr char kName[] = "nation_war_front";
    // The begints of the nation's record when the battle began. StartFront writes it and
    // FinishFront compares it.
    uint32_t keysSince = 0;
    FIELDS(keysSince)
};

// Makes all checks before the battle begins. Keys are only checked here; FinishFront takes them,
// and only for a victory, so a defeat costs nothing.
void StartFront(Player& player, const protocol::ChallengeNationStartReqMsg& request,
                protocol::ChallengeNationStartAckMsg& answer) {
    const auto& level = RowOrRefuse<nation_war_level_raw>(request.nation_lv_id());
    RefuseUnlessAtWar(player, level.nation_war);
    if (!IsReached(player, level)) Refuse(protocol::RcNationInvaildRecLv, "level {} is locked", level.id);
    // With 1 key left, a level that costs 2 is refused.
    if (std::cmp_less(RecordOfNation(player, level.nation_war).times(), level.energy_cost))
        Refuse(protocol::RcNationInvaildTimes, "the player lacks keys for level {}", level.id);
    const auto isOfNation = [&](const protocol::ShipInfo& ship) {
        return RowOrRefuse<ship_info_raw>(ship.cfg_id()).nation == level.nation_war;
    };
    RefuseBarredShips(player, request.team(), isOfNation, protocol::RcNationShipNation);
    BeginBattle(player, protocol::BattleModeNationWar, level.id, request.team(), level.formation_num);
    // A refill during the battle changes the record's begints, so this copy no longer equals it at
    // the end.
    player.Record<FrontUnderWay>().keysSince = RecordOfNation(player, level.nation_war).begints();
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
}

// The reward is tied to a version rather than to a flag. A player with version 1 gets it again
// once the table says 2, while a new record with version 0 gets nothing from a row whose version
// is 0.
void RewardFirstVictory(Player& player, const nation_war_level_raw& level, FrontRecord& record,
                        protocol::BattleDropsShowInfo& shown) {
    if (static_cast<int>(record.first_win_reward_ver()) >= level.first_win_reward_ver) return;
    record.set_first_win_reward_ver(level.first_win_reward_ver);
    Items reward = ItemsOfPackage(level.first_win_reward);
    // The special drop joins the package, so both are granted and shown together.
    reward.push_back({level.special_drop, level.special_drop_count});
    GrantLoot(player, reward, protocol::IcsChanllengeNation, true, shown);
}

// Tells the task targets about a victory's key cost; the target registered below for
// CostNationWarTimes counts it.
struct SpentKeys {
    int nationId, count;
};

// Ends the battle, and for a victory records the result, grants loot and experience and takes the
// keys. A defeat skips all that but still fills in the statistics and reports the battle.
void FinishFront(Player& player, const protocol::ChallengeNationFinishReqMsg& request,
                 protocol::ChallengeNationFinishAckMsg& answer) {
    const auto& level = RowOrRefuse<nation_war_level_raw>(request.nation_lv_id());
    // The ships that fought come from the battle that was begun, not from this request, and share
    // the experience below.
    const auto ships = EndBattle(player, protocol::BattleModeNationWar, level.id);
    // The client reports the stars, so they are capped, and a defeat counts as 0 whatever it
    // sends.
    const uint32_t stars = request.win() ? std::min(request.stars(), kMostStars) : 0;
    if (request.win()) {
        RecordFrontVictory(player, level, stars, request.sec_time(), request.round());
        protocol::BattleDropsShowInfo& shown = *answer.mutable_battle_drops_show_info();
        // Adds to the same list as the ordinary loot below, so the client shows both in one
        // answer.
        RewardFirstVictory(player, level, StatisticsOf(player, level), shown);
        const Items loot = RollLoot(player, protocol::BattleModeNationWar, level.id,
                                    {level.drop_money, level.drop_money_count}, level.drop_item);
        GrantLoot(player, loot, protocol::IcsChanllengeNation, false, shown);
        ShareExperience(player, ships, static_cast<float>(level.ship_exp));
        AddExperience(player, level.player_exp);
        protocol::NationRecordInfo& record = RecordOfNation(player, level.nation_war);
        // A battle that began before the daily refill of keys costs none.
        const bool isOfToday = record.begints() == player.Record<FrontUnderWay>().keysSince;
        // With 5 keys and a cost of 2, 3 remain, or 5 if the keys were refilled during the battle.
        // The cast to a signed number lets the lower limit of 0 work: 1 key minus 2 gives -1,
        // which becomes 0.
        SetKeys(player, record, std::max(static_cast<int>(record.times()) - (isOfToday ? level.energy_cost : 0), 0));
        Did(player, SpentKeys{level.nation_war, level.energy_cost});
    }
    *answer.mutable_statistics_info() = StatisticsOf(player, level);
    answer.set_last_nation_lv(RecordOfNation(player, level.nation_war).last_nation_lv_id());
    // Defeats are reported too, so listeners must look at whether the battle was won.
    Did(player, FinishedBattle{protocol::BattleModeNationWar, level.id, request.win(), static_cast<int>(stars)});
}

// --- Rewards for stars

void TakeRewardForStars(Player& player, const protocol::TakeNationStarAwardReqMsg& request,
                        protocol::TakeNationStarAwardAckMsg& answer) {
    // The request names the reward by id or, if the id is 0, by the stars it needs: id 0 with star
    // 15 finds the row whose need_stars is 15.
    const auto* reward = nation_war_star_reward_raw::GetFirstDataIf([&](const auto& row) {
        return request.nation_war_star_reward_id() != 0 ? row.id == request.nation_war_star_reward_id()
                                                        : row.need_stars == request.star();
    });
    if (!reward) Refuse(protocol::RcConfig, "there is no reward {}", request.nation_war_star_reward_id());
    // Taken from the row, because the request may have named only the stars.
    answer.set_nation_war_star_reward_id(reward->id);
    auto& taken = *WarOf(player).mutable_taken_star_award();
    if (std::ranges::count(taken, reward->id)) Refuse(protocol::RcAlready, "it is taken");
    if (WarOf(player).total_star() < reward->need_stars) Refuse(protocol::RcNationAwardStar, "the player lacks stars");
    taken.Add(reward->id);
    const Granted granted = Grant(player, ItemsOfPackage(reward->reward), protocol::IcsNationStarAward);
    granted.ListItems(*answer.mutable_items());
    // Ships are listed separately by their configuration id, in addition to the items.
    for (const protocol::ShipInfo& ship : granted.ships) answer.add_ships_ids(static_cast<int>(ship.cfg_id()));
}

// --- Saved games and predefined players

void DropUnknownNations(Player& player) {
    // Repairs a saved game whose rows are no longer in the tables. Entries are dropped first, so
    // the steps below only see nations and levels that exist.
    DropWhereRowIsGone<nation_war_info_raw>(*WarOf(player).mutable_nation_record_infos(),
                                            &protocol::NationRecordInfo::nation_id);
    DropWhereRowIsGone<nation_war_level_raw>(*WarOf(player).mutable_nation_statistics_infos(),
                                             &FrontRecord::nation_lv_id);
    // IsReached would refuse each request for a nation whose furthest level has no row. Such a
    // nation goes back to its first level.
    for (auto& record : *WarOf(player).mutable_nation_record_infos())
        if (record.last_nation_lv_id() != 0 && IsRowGone<nation_war_level_raw>(record.last_nation_lv_id()))
            record.set_last_nation_lv_id(FirstLevelOf(static_cast<int>(record.nation_id())));
    // The stars of dropped levels must leave the total as well.
    CountStars(player);
}

// Treats every level of the nation up to won_up_to as won with the same stars, time and turns. If
// that row is level 3 of its nation, levels 1, 2 and 3 are recorded, and level 4 is unlocked if it
// exists.
void AddStoredFronts(Player& player, const StoredRow& row) {
    const auto& last = RowOrRefuse<nation_war_level_raw>(row.Number("won_up_to"));
    for (int number = 1; number <= last.level; ++number) {
        const auto& level = Need(LevelOf(last.nation_war, number), "level of a nation");
        RecordFrontVictory(player, level, row.Number("stars"), row.Number("seconds"), row.Number("turns"));
        // Marks the first victory's reward as received, so a later win does not grant it.
        StatisticsOf(player, level).set_first_win_reward_ver(level.first_win_reward_ver);
    }
}

GATHERED(Handlers& handlers) {
    handlers.Add(StartFront);
    handlers.Add(FinishFront);
    handlers.Add(TakeRewardForStars);
    handlers.AddListener(OpenNationOfFirstShip);
    handlers.onLoad.Add(DropUnknownNations);
    handlers.onTime.Add(FillKeysOfNewDay);
    handlers.AddStoredRows("nation_war", AddStoredFronts);
}

// Returns whether the target counts battles against this nation. Its int_param1 is the nation, or 0 for any.
bool Asks(const task_target_raw& target, int nationId) {
    return target.int_param1 == 0 || target.int_param1 == nationId;
}

GATHERED(Targets& targets) {
    // Counts keys, not battles: a victory on a level that costs 2 adds 2.
    targets.Count<SpentKeys>(TaskType::CostNationWarTimes, [](const auto& spent, const auto& target) -> int64_t {
        return Asks(target, spent.nationId) ? spent.count : 0;
    });
    targets.Count<FinishedBattle>(TaskType::ClearNationBoss, [](const auto& battle, const auto& target) -> int64_t {
        // A level id only means a row of this table in this mode; in another mode the same number
        // may belong to a different level.
        const auto* level =
            battle.mode == protocol::BattleModeNationWar ? nation_war_level_raw::GetData(battle.levelId) : nullptr;
        // A won boss level adds 1, anything else 0.
        return battle.isWon && level && level->isboss && Asks(target, level->nation_war);
    });
}

}  // namespace
}  // namespace sandbox
