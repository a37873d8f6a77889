// Defines how player actions count for the targets of tasks. A target's parameter of 0 matches every value.
#include "sandbox/books/targets.h"

#include "base/entries.h"
#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/crew/crew_data.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/deeds.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/crews/deeds.h"
#include "sandbox/features/gacha/deeds.h"
#include "sandbox/features/great_hall.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/features/profile/deeds.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/features/tasks/deeds.h"

namespace sandbox {
namespace {

using Target = task_target_raw;

// Registers, for each type of target, how the player's deeds turn into progress. Functions given
// to Count see the deed and return what it is worth, while those given to Measure look at the
// player and return a whole total. The registered functions share small filters that compare a
// target's parameters with the deed or the player's data. The last part is itself a source of
// deeds: it regularly reports the time online, which one of the targets counts.
bool Fits(int wanted, int64_t actual) { return wanted == 0 || wanted == actual; }

// Each deed is worth 1, whatever the target's parameters say. Deed cannot be deduced from the
// arguments, so callers have to name it.
template <class Deed>
void CountEach(Targets& targets, TaskType type) {
    targets.Count<Deed>(type, [](const Deed&, const Target&) -> int64_t { return 1; });
}

// --- Battles

const protocol::CampaignStatisticsInfo* CampaignRecordOf(Player& player, int levelId) {
    const auto& records = player.Assets().campaign_record().campaign_statistics();
    // Null if the player has no record of the level, so callers check before reading it.
    return FindEntry(records, static_cast<uint32_t>(levelId), &protocol::CampaignStatisticsInfo::campaign_id);
}

const campaign_level_raw* CampaignLevelOf(const FinishedBattle& battle) {
    // Battles of other modes give null without a lookup, as their level ids are not meant for the
    // campaign table. Callers must check for null.
    return battle.mode == protocol::BattleModeCampaign ? campaign_level_raw::GetData(battle.levelId) : nullptr;
}

int64_t HasClearedLevel(const FinishedBattle& battle, const Target& target) {
    if (!battle.isWon || !Fits(target.int_param3, battle.mode)) return 0;
    // The difficulty in int_param2 matters only if no level is named. Parameters 105 and 2 accept
    // a win at level 105 and ignore the 2; 0 and 2 accept any campaign level of difficulty 2; 0
    // and 0 accept any win that fits the mode.
    if (target.int_param1 != 0 || target.int_param2 == 0) return Fits(target.int_param1, battle.levelId);
    const campaign_level_raw* level = CampaignLevelOf(battle);
    return level && level->hard == target.int_param2;
}

// Returns 1 if the player won the target's level before the task was assigned.
int64_t HadClearedLevel(Player& player, const Target& target) {
    // The record shows that a level was won, but not how often, so it can only answer for targets
    // that ask for one win. A best time of 0 means no win.
    if (target.int_param3 != protocol::BattleModeCampaign || target.progress_count != 1) return 0;
    const auto* record = CampaignRecordOf(player, target.int_param1);
    return record && record->best_time_sec() != 0;
}

// The target's int_param1 is the chapter, int_param2 the difficulty.
int64_t CampaignStars(Player& player, const Target& target) {
    // With chapter 2 and difficulty 0, levels of chapter 2 with 3, 2 and 0 stars give 5, whatever
    // their difficulty. Records whose level is gone from the table add nothing.
    int64_t stars = 0;
    for (const auto& record : player.Assets().campaign_record().campaign_statistics())
        if (const auto* level = campaign_level_raw::GetData(static_cast<int>(record.campaign_id()));
            level && Fits(target.int_param1, level->campaign) && Fits(target.int_param2, level->hard))
            stars += record.star();
    return stars;
}

GATHERED(Targets& targets) {
    constexpr int kBossLevel = 3;
    // Lambdas that return a comparison give 1 or 0, so a battle counts once or not at all. Losing
    // counts here too, since isWon is not asked.
    targets.Count<FinishedBattle>(TaskType::BattleCount, [](const auto& battle, const Target& target) -> int64_t {
        return Fits(target.int_param1, battle.mode);
    });
    // The amount is the number of kills, not of battles, and the mode to match is in int_param5
    // rather than int_param1.
    targets.Count<ReportedBattle>(TaskType::KillShipCount, [](const auto& battle, const Target& target) -> int64_t {
        return Fits(target.int_param5, battle.mode) ? battle.statistics.total_killed_count() : 0;
    });
    targets.Count<FinishedBattle>(TaskType::ClearLevel, HasClearedLevel);
    targets.CountFromStart(TaskType::ClearLevel, HadClearedLevel);
    targets.Count<FinishedBattle>(
        TaskType::BattleCompaignOrSpecialactionCount, [](const auto& battle, const Target&) -> int64_t {
            return battle.mode == protocol::BattleModeCampaign || battle.mode == protocol::BattleModeSpecialAction;
        });
    targets.Count<FinishedBattle>(TaskType::AttackFleetBossCount, [](const auto& battle, const Target&) -> int64_t {
        return battle.mode == protocol::BattleModeFleetBoss;
    });
    // A battle outside the campaign has no level here and gives 0.
    targets.Count<FinishedBattle>(TaskType::DefeatCampaignBossCount, [](const auto& battle, const Target&) -> int64_t {
        const campaign_level_raw* level = CampaignLevelOf(battle);
        return battle.isWon && level && level->level_type == kBossLevel;
    });
    // The stars come from the record, not from the battle, so a battle only shows here once its
    // result has been written to the record.
    targets.Measure<FinishedBattle>(TaskType::CampaignLevelStar, [](Player& player, const Target& target) -> int64_t {
        const auto* record = CampaignRecordOf(player, target.int_param1);
        return record ? record->star() : 0;
    });
    targets.Measure<FinishedBattle>(TaskType::CampaignStar, CampaignStars);

    // The parameters mean different things in the next two targets: int_param2 is the level's
    // number here, but the difficulty below. Only int_param1, the chapter, is shared.
    targets.Count<WonCrew>(TaskType::CampaignGetCrewCount, [](const auto& won, const Target& target) -> int64_t {
        return Fits(target.int_param1, won.level.campaign) && Fits(target.int_param2, won.level.level) &&
               Fits(target.int_param3, won.level.hard);
    });
    targets.Count<WonCrew>(TaskType::CampaignGainCrewSlotCount, [](const auto& won, const Target& target) -> int64_t {
        return Fits(target.int_param1, won.level.campaign) && Fits(target.int_param2, won.level.hard) &&
               Fits(target.int_param3, KindOf(won.crew).slot);
    });

    // Measured after battles of every mode. Cups may fall again, but SetCount keeps the highest
    // count the task has reached.
    targets.Measure<FinishedBattle>(TaskType::RaidCupNum, [](Player& player, const Target&) -> int64_t {
        return player.Record<RaidStanding>().info.cup();
    });
    // Two types of target count the same deed, so tasks of either type advance together.
    CountEach<SetRaidDefence>(targets, TaskType::RaidDefenceTeam);
    CountEach<SetRaidDefence>(targets, TaskType::SetRaidDefense);
}

// --- Ships

// Returns the number of ships whose value (such as the level) is at least the target's first parameter.
template <uint32_t (protocol::ShipInfo::*height)() const>
int64_t ShipsAsHigh(Player& player, const Target& target) {
    // With a parameter of 30, ships at 10, 30 and 45 give 2. The getters are unsigned and the
    // parameter is signed; cmp_greater_equal compares them without turning a negative parameter
    // into a huge number.
    return std::ranges::count_if(player.Assets().ships().ships(), [&](const protocol::ShipInfo& ship) {
        return std::cmp_greater_equal((ship.*height)(), target.int_param1);
    });
}

GATHERED(Targets& targets) {
    // One deed can cover several levels and counts for all of them: a raise by 5 levels adds 5.
    // Ascending and raising the rank, by contrast, add 1 for each deed.
    for (const TaskType type : {TaskType::ShipUpgradeLevel, TaskType::ShipUpgradeLevelCountFleet})
        targets.Count<RaisedShipLevel>(type, [](const auto& deed, const Target&) -> int64_t { return deed.levels; });
    for (const TaskType type : {TaskType::ShipUpgradeSkill, TaskType::ShipUpgradeSkillFleet})
        targets.Count<RaisedShipSkills>(type, [](const auto& deed, const Target&) -> int64_t { return deed.levels; });
    for (const TaskType type : {TaskType::ShipAscendCount, TaskType::ShipAscendCountFleet})
        CountEach<AscendedShip>(targets, type);
    for (const TaskType type : {TaskType::Gacha, TaskType::SummonShipCount, TaskType::SummonShipCountFleet})
        targets.Count<Summoned>(type, [](const auto& deed, const Target&) -> int64_t { return deed.count; });
    CountEach<RaisedShipRank>(targets, TaskType::ShipRankup);
    CountEach<TookTrainedLevel>(targets, TaskType::ShipUpgradeInTrainCount);
    CountEach<FusedShip>(targets, TaskType::ShipFusion);
    // These totals can change in two ways, by getting a ship that is already high enough or by
    // raising one, so each lists both deeds. Leaving one out would delay the count until the other
    // happens.
    targets.Measure<GotShip, RaisedShipLevel>(TaskType::ShipUpgradeLevelCount, ShipsAsHigh<&protocol::ShipInfo::lv>);
    targets.Measure<GotShip, RaisedShipRank>(TaskType::ShipRankupCount, ShipsAsHigh<&protocol::ShipInfo::rank>);
    targets.Measure<GotShip, AscendedShip>(TaskType::AscendLevel, ShipsAsHigh<&protocol::ShipInfo::ascension_lv>);
    targets.Measure<GotShip>(TaskType::ShipIndexCount, [](Player& player, const Target&) -> int64_t {
        return player.Assets().tujian_infos().tujian_ship().unlock_ships_size();
    });
}

// --- Crews

int64_t CrewsAsHigh(Player& player, const Target& target) {
    const auto isAsHigh = [&](const protocol::CrewInfo& crew) {
        return std::cmp_greater_equal(crew.lv(), target.int_param1);
    };
    const protocol::PlayerAssets& assets = player.Assets();
    // Crews are kept in two lists, and the second wraps each crew in a CrewShipInfo, hence the
    // projection. Two matching crews in the first and one in the second give 3.
    return std::ranges::count_if(assets.crews().crews(), isAsHigh) +
           std::ranges::count_if(assets.crew_ship_infos().crew_ships(), isAsHigh, &protocol::CrewShipInfo::crew);
}

GATHERED(Targets& targets) {
    // This counts the raises themselves, while the next target counts how many crews have reached
    // a level.
    CountEach<RaisedCrewLevel>(targets, TaskType::UpgradeCrewCount);
    targets.Measure<GotCrew, RaisedCrewLevel>(TaskType::CrewUpgradeLevel, CrewsAsHigh);
    // A single deed can stand for several failures, so its number of times is added instead of 1.
    targets.Count<FailedToRaiseCrew>(TaskType::UpgradeCrewFailedCount,
                                     [](const auto& deed, const Target&) -> int64_t { return deed.times; });
    targets.Count<SoldCrews>(TaskType::SellCrewCount,
                             [](const auto& deed, const Target&) -> int64_t { return deed.count; });
}

// --- Others

// The target's int_param1 is the type of item, int_param2 the item.
bool IsWanted(int itemId, const Target& target) {
    // An item that is not in the table never matches, even if both parameters are 0.
    const item_raw* item = item_raw::GetData(itemId);
    return item && Fits(target.int_param1, item->type) && Fits(target.int_param2, itemId);
}

GATHERED(Targets& targets) {
    // The amount counts, not the occasion: gaining 50 of a wanted item at once adds 50.
    targets.Count<Gained>(TaskType::CollectItemCount, [](const auto& gained, const Target& target) -> int64_t {
        return IsWanted(gained.itemId, target) ? gained.count : 0;
    });
    targets.Count<Spent>(TaskType::UseItemCount, [](const auto& spent, const Target& target) -> int64_t {
        return IsWanted(spent.itemId, target) ? spent.count : 0;
    });
    // Each payment on the market counts as one purchase, however much was spent.
    targets.Count<Spent>(TaskType::BuyFromMarket, [](const auto& spent, const Target&) -> int64_t {
        return spent.source == protocol::IcsBuyMarketItem;
    });
    targets.Count<WasOnline>(TaskType::OnlineTime,
                             [](const auto& deed, const Target&) -> int64_t { return deed.seconds; });
    targets.Measure<ReachedLevel>(TaskType::RoleLv,
                                  [](Player& player, const Target&) -> int64_t { return player.Level(); });
    CountEach<ChangedName>(targets, TaskType::ChangeName);
    CountEach<ChangedAvatar>(targets, TaskType::ChangeAvatar);
    CountEach<UpgradedGreatHall>(targets, TaskType::UpgradeGreatHall);
    // The deed comes from NoteFinished in progress.cpp, so finishing one task can advance another.
    // The list is not looked at here, unlike in FinishAdvancedTaskCount below.
    CountEach<FinishedTask>(targets, TaskType::TaskDoneCount);
    CountEach<FinishedDailyTasks>(targets, TaskType::DailyTaskFinishedTimes);
    targets.Count<FinishedTask>(TaskType::FinishAdvancedTaskCount, [](const auto& deed, const Target&) -> int64_t {
        return deed.list == protocol::TaskDwtAdvanced;
    });
}

// --- Time online, reported every minute

struct Attendance {
    static constexpr char kName[] = "attendance";
    int64_t toldAt = 0;  // start of the time online that was not counted yet
    FIELDS(toldAt)
};

// Login overwrites the old time, so the hours spent offline are never counted as time online.
void BeginAttendance(Player& player, const LoggedIn&) { player.Record<Attendance>().toldAt = NowInSeconds(); }

void TellOfAttendance(Player& player) {
    constexpr int64_t kPeriod = 60;
    const int64_t now = NowInSeconds(), toldAt = player.Record<Attendance>().toldAt;
    // With toldAt at 1000, nothing happens at 1059, but a call at 1075 reports 75 seconds. If the
    // clock is set back, the difference is negative and reporting waits until the clock has caught
    // up.
    if (!player.connection || toldAt == 0 || now - toldAt < kPeriod) return;
    // The record moves on to now before the deed is told, so the same seconds cannot be reported
    // twice. The difference below still uses the local copy of the old time.
    player.Record<Attendance>().toldAt = now;
    Did(player, WasOnline{now - toldAt});
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(BeginAttendance);
    handlers.onTime.Add(TellOfAttendance);
}

}  // namespace
}  // namespace sandbox
