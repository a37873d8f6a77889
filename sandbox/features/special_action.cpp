// Special actions are series of battles, open on certain days, on a day that the player buys, or during an activity.
// They cost orders (energy), and give loot, scrolls and crews.
#include "base/entries.h"
#include "config/activity_limit_time_special_action_raw.h"
#include "config/crews_info_raw.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "items/ship_mastery_data.h"
#include "protocol/battle/special_action.pb.h"
#include "protocol/battle/special_action_battle.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "rules/special_action_opening.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/battle.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using ActionLevelRecord = protocol::SpecialActionLvStatisticsInfo;

// Factor for the rewards of the current battle, set at its start.
struct SuperRaidRate {
    static constexpr char kName[] = "super_raid_rate";
    // With 1 the rewards stay as configured. StartLevel writes the rate and FinishLevel takes it
    // out again.
    int rate = 1;
    FIELDS(rate)
};

// --- Progress

protocol::SpecialActionInfos& ActionsOf(Player& player) { return *player.Assets().mutable_special_action_info(); }

// Adds an empty entry if the player has none for this action, so even a query through this
// function can change the stored data.
protocol::SpecialActionLvRecord& RecordOfAction(Player& player, int actionId) {
    auto& actions = *ActionsOf(player).mutable_special_actions();
    return *FindOrAddEntry(actions, static_cast<uint32_t>(actionId), &protocol::SpecialActionInfo::action_cfg_id,
                           &protocol::SpecialActionInfo::set_action_cfg_id)
                .mutable_lv_record();
}

// Returns null if the player has not won the level.
ActionLevelRecord* RecordOfLevel(Player& player, const special_action_level_raw& level) {
    auto& levels = *RecordOfAction(player, level.campaign).mutable_lv_statistics();
    return FindEntry(levels, static_cast<uint32_t>(level.id), &ActionLevelRecord::action_lv_cfg_id);
}

// Level 4 needs a victory at level 3 of the same campaign. A level without a predecessor in the
// table is always reached.
bool IsReached(Player& player, const special_action_level_raw& level) {
    const auto* before = special_action_level_raw::GetFirstDataIf(
        [&](const auto& row) { return row.campaign == level.campaign && row.level + 1 == level.level; });
    return !before || RecordOfLevel(player, *before);
}

// Returns a reference into the player's stored data, not a copy, so that callers can set the
// version of the first-victory reward on it.
ActionLevelRecord& RecordVictory(Player& player, const special_action_level_raw& level, uint32_t seconds,
                                 uint32_t rounds) {
    ActionLevelRecord* record = RecordOfLevel(player, level);
    if (!record) {
        record = RecordOfAction(player, level.campaign).add_lv_statistics();
        record->set_action_lv_cfg_id(level.id);
    }
    KeepBest(*record, seconds, rounds);
    const auto* next = special_action_level_raw::GetFirstDataIf(
        [&](const auto& row) { return row.campaign == level.campaign && row.level == level.level + 1; });
    // Points to the level after the one just won, or to the same level if it is the last. This
    // follows the latest victory, not the highest: winning level 1 again after level 3 moves it
    // back to level 2.
    RecordOfAction(player, level.campaign).set_last_action_lv_cfg_id(next ? next->id : level.id);
    return *RecordOfLevel(player, level);
}

// --- Opening

const protocol::TempSpecialActionInfo* BoughtDayOf(Player& player, int actionId) {
    // The entry may be past its end_time, because it stays until the next purchase replaces it or
    // its action leaves the config. IsOpenToday therefore passes it to OpeningOf together with the
    // current time.
    const auto& bought = ActionsOf(player).temp_actions();
    return FindEntry(bought, static_cast<uint32_t>(actionId), &protocol::TempSpecialActionInfo::action_cfg_id);
}

bool IsOpenToday(Player& player, const special_action_info_raw& action) {
    return OpeningOf(action, {player.data.create_time(), BoughtDayOf(player, action.id)}, NowInSeconds(), 0).isOpen;
}

// Returns the published configuration of the player's running activity that concerns the special action `actionId`, if
// there is one.
template <class List, class Field>
auto RunningOffer(Player& player, protocol::ActivityType type, Field field, int actionId) {
    // `field` is a getter of the offer that names the action it concerns. The first running
    // activity whose offer matches wins, and activities without published configuration are
    // skipped.
    for (const protocol::ActivityInfo* activity : RunningActivities(player, type))
        if (auto offer = Published().Activity<List>(activity->activity_head().activity_id());
            offer && static_cast<int>(std::invoke(field, *offer)) == actionId)
            return offer;
    // An empty result of the same type as `offer`, which the deduced return type requires. The
    // call inside decltype is not executed.
    return decltype(Published().Activity<List>(0))();
}

bool IsLimited(int actionId) {
    return activity_limit_time_special_action_raw::GetFirstDataIf(
        [&](const auto& row) { return row.relate_special_action_id == actionId; });
}

// Checks the whole feature first, then all preconditions of the action, then its opening. A
// limited action is open only through a running activity that names it; open days and bought days
// count only for the others.
void RefuseUnlessOpen(Player& player, const special_action_info_raw& action) {
    RefuseUnlessOpen(player, protocol::SysSpecialAction);
    for (const int condition : action.pre_condition)
        if (!Holds(player, condition)) Refuse(protocol::RcPrecondition, "action {} is not unlocked", action.id);
    const bool isOpen = IsLimited(action.id)
                            ? RunningOffer<protocol::ActivityLimitTimeSpecialActionConfigs>(
                                  player, protocol::AtLimitTimeSpecialAction,
                                  &protocol::ActivityLimitTimeSpecialActionConfig::special_action_id, action.id)
                                  .has_value()
                            : IsOpenToday(player, action);
    if (!isOpen) Refuse(protocol::RcSpecialActionNotOpen, "action {} is closed", action.id);
}

void UnlockForDay(Player& player, const protocol::UnlockTempSpecialActionReqMsg& request,
                  protocol::UnlockTempSpecialActionAckMsg& answer) {
    const auto& action = RowOrRefuse<special_action_info_raw>(request.action_cfg_id(), protocol::RcSpecialActionCfg);
    RefuseUnlessOpen(player, protocol::SysSpecialAction);
    // Checked before the payment, so that a player is not charged for an action that is already
    // open.
    if (IsOpenToday(player, action)) Refuse(protocol::RcAlready, "action {} is open", action.id);
    Pay(player, {{action.unlock_item, action.unlock_item_count}}, protocol::IcsUnlockSpecialAction);
    auto& bought = *ActionsOf(player).mutable_temp_actions();
    // Removes the earlier purchase of this action, so that there is one entry for each action and
    // BoughtDayOf can't find an outdated one.
    EraseEntriesIf(bought, [&](const auto& day) { return day.action_cfg_id() == request.action_cfg_id(); });
    protocol::TempSpecialActionInfo& day = *bought.Add();
    day.set_action_cfg_id(action.id);
    day.set_buy_time(NowInSeconds());
    // The day runs from the moment of purchase: bought at 1000 with an unlock_time of 600, it ends
    // at 1600.
    day.set_end_time(NowInSeconds() + action.unlock_time);
    *answer.mutable_temp_action() = day;
}

// --- Starting

int RateOrRefuse(Player& player, const special_action_level_raw& level, uint32_t activityId) {
    // An id of 0 asks for an ordinary battle, whose costs and rewards are not multiplied.
    if (activityId == 0) return 1;
    // Despite its name, level_info_id is compared with the campaign, so an offer covers all levels
    // of the action.
    const auto raid = RunningOffer<protocol::SuperRaidActivityConfigs>(
        player, protocol::AtSuperRaid, &protocol::SuperRaidActivityConfig::level_info_id, level.campaign);
    if (!raid || raid->activity_id() != activityId)
        Refuse(protocol::RcSuperRaidNotOpen, "activity {} has no super raid here", activityId);
    // A super raid needs an earlier victory at this very level; having reached it is not enough.
    if (!RecordOfLevel(player, level))
        Refuse(protocol::RcSuperRaidSpecialActionLvNotComplete, "level {} was never won", level.id);
    return static_cast<int>(raid->rate());
}

// All checks of opening, progress and rate come before BeginBattle, so a request refused by them
// starts no battle and costs nothing.
void StartLevel(Player& player, const protocol::ChallengeSpecaiActionStartReqMsg& request,
                protocol::ChallengeSpecaiActionStartAckMsg& answer) {
    constexpr auto kSource = protocol::IcsChallengeSpecialAction;
    const auto& level = RowOrRefuse<special_action_level_raw>(request.action_lv_id(), protocol::RcSpecialActionCfg);
    RefuseUnlessOpen(player, RowOrRefuse<special_action_info_raw>(level.campaign));
    if (!IsReached(player, level)) Refuse(protocol::RcSpecialActionCannotChallenge, "level {} is locked", level.id);
    const int rate = RateOrRefuse(player, level, request.activity_super_raid_id());
    BeginBattle(player, protocol::BattleModeSpecialAction, level.id, request.team(), level.formation_num);
    // Written at every start, also when the rate is 1, so that the rate of a battle that was never
    // finished can't multiply the rewards of this one.
    player.Record<SuperRaidRate>().rate = rate;
    // Only the energy grows with the rate. With an energy_cost of 10 and a rate of 3 the player
    // pays 30 energy, but the special item just once.
    PayForBattle(player,
                 {{level.energy_type, level.energy_cost * rate}, {level.special_cost_item, level.special_cost_amount}},
                 kSource, protocol::RcEnergy);
    if (request.multi_battle())
        PayForBattle(player, {{SystemConfig::MultiBattleItemIdForCampaignAndSpecialAction}}, kSource,
                     protocol::RcMultiBattle);
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
}

// --- Winning

bool IsScroll(int itemId) { return itemId >= kFirstMasteryScroll && itemId < kFirstMasteryScroll + 3; }

// Gives the scrolls to a random ship that still needs scrolls of this kind.
void GiveScrolls(Player& player, const std::vector<uint32_t>& ships, int itemId, int count,
                 protocol::BattleDropsShowInfo::DropNatureScorll& shown) {
    // Candidates are ships that fought in this battle and still want scrolls of this kind. The
    // whole count goes to one of them and is not shared out.
    std::vector<protocol::ShipInfo*> students;
    // Gives 0, 1 or 2 for the three consecutive scroll items, so callers must pass only ids that
    // IsScroll accepts.
    const int kind = itemId - kFirstMasteryScroll;
    for (protocol::ShipInfo& ship : *player.Assets().mutable_ships()->mutable_ships())
        if (std::ranges::count(ships, ship.id()) && ScrollsWanted(ship, kind) > 0) students.push_back(&ship);
    // Leaves `shown` untouched. Callers recognise by its scroll_cnt of 0 that nothing was given.
    if (students.empty() || count == 0) return;
    protocol::ShipInfo& ship = *students[player.world.Dice().Between(0, std::ssize(students) - 1)];
    shown.set_ship_id(ship.id());
    shown.set_scroll_idx(kind);
    // Shows the number that AddScrolls returns, which need not be `count`.
    shown.set_scroll_cnt(AddScrolls(ship, kind, count));
    // Filled after AddScrolls, so that the client receives the new totals.
    protocol::UpdateShipNatureScrollsNtfMsg notice;
    notice.set_ship_id(ship.id());
    *notice.mutable_nature_scrolls() = ship.nature_scrolls();
    player.Send(notice);
}

Items RollLoot(Player& player, const special_action_level_raw& level, int rate) {
    // The cast drops fractions before the rate is applied: 150 with a factor of 1.25 becomes 187,
    // and a rate of 2 then makes it 374, not 375.
    Items loot{{level.drop_money, static_cast<int64_t>(level.drop_money_count * SilverFactor(player))}};
    std::ranges::copy(DropsOfEnemies(protocol::BattleModeSpecialAction, level.id), std::back_inserter(loot));
    // The lists of items, minimums and maximums run in parallel, and at() throws if a limit is
    // missing. Scrolls are left to DropScrolls, because they go to a ship and not to the player's
    // items.
    for (size_t i = 0; i < level.drop_item.size(); ++i)
        if (!IsScroll(level.drop_item[i]))
            loot.push_back({level.drop_item[i],
                            player.world.Dice().Between(level.drop_item_min.at(i), level.drop_item_max.at(i))});
    // Each item is rolled once and then multiplied: a roll of 4 at a rate of 3 gives 12.
    for (Item& item : loot) item.count *= rate;
    return loot;
}

void DropScrolls(Player& player, const special_action_level_raw& level, const std::vector<uint32_t>& ships, int rate,
                 protocol::BattleDropsShowInfo& shown) {
    // Holds positions in drop_item, not item ids, because the minimum and maximum are found by the
    // same position.
    std::vector<size_t> kinds;
    for (size_t i = 0; i < level.drop_item.size(); ++i)
        if (IsScroll(level.drop_item[i])) kinds.push_back(i);
    if (kinds.empty()) return;
    Dice& dice = player.world.Dice();
    // One kind is chosen evenly, before looking at what the ships need. If no ship wants that
    // kind, the battle gives no scrolls, and no other kind is tried.
    const size_t kind = kinds[dice.Between(0, std::ssize(kinds) - 1)];
    protocol::BattleDropsShowInfo::DropNatureScorll found;
    GiveScrolls(player, ships, level.drop_item[kind],
                rate * dice.Between(level.drop_item_min.at(kind), level.drop_item_max.at(kind)), found);
    // Leaves the field unset when nothing was given, so that the client gets no empty drop.
    if (found.scroll_cnt() != 0) *shown.mutable_drop_nature_scroll() = found;
}

// Crews are more likely during an activity (a drop fever) for this action.
void DropCrews(Player& player, const special_action_level_raw& level, int rate, protocol::BattleDropsShowInfo& shown) {
    const auto& action = RowOrRefuse<special_action_info_raw>(level.campaign);
    if (action.drop_crew_set_type.empty()) return;
    const auto fever = RunningOffer<protocol::ActivityCrewConfigs>(player, protocol::AtCrewGeneration,
                                                                   &protocol::ActivityCrewConfig::tag_id, action.id);
    // Only crews within the level's range of stars, both ends included, and of a set type listed
    // by the action can drop.
    const auto kinds = crews_info_raw::GetDataListIf([&](const auto& kind) {
        return kind.star >= level.star_min && kind.star <= level.star_max &&
               std::ranges::count(action.drop_crew_set_type, kind.set_type);
    });
    Dice& dice = player.world.Dice();
    // Rolls once for each unit of the rate, so a rate of 3 can give up to three different crews,
    // whereas other loot is rolled once and multiplied.
    for (int i = 0; i < rate && !kinds.empty(); ++i)
        if (dice.Chance(kChanceOfCrew * (1 + (fever ? fever->value() * 0.01 : 0))))
            GrantDroppedCrew(player, NewCrew(player, *kinds[dice.Between(0, std::ssize(kinds) - 1)]), shown);
}

void RewardFirstVictory(Player& player, const special_action_level_raw& level, const std::vector<uint32_t>& ships,
                        ActionLevelRecord& record, protocol::BattleDropsShowInfo& shown) {
    // The reward is given once for each version. A new record starts with version 0, so a level
    // whose version is 0 gives none, and raising the version in the config grants the reward again
    // at the next victory.
    if (static_cast<int>(record.first_win_reward_ver()) >= level.first_win_reward_ver) return;
    record.set_first_win_reward_ver(level.first_win_reward_ver);
    GrantLoot(player, ItemsOfPackage(level.first_win_reward), protocol::IcsFinishSpecialAction, true, shown);
    protocol::BattleDropsShowInfo::DropNatureScorll found;
    // Tries the three kinds in order until a ship has received scrolls, so at most one kind is
    // given. A count of 0, or ships that want none of a kind, leads on to the next kind. `kind` is
    // raised in the condition of the `if`, so it advances in every round.
    for (int kind = 0;
         const int count : {level.mastery1_drop_first, level.mastery2_drop_first, level.mastery3_drop_first})
        if (const int item = kFirstMasteryScroll + kind++; found.scroll_cnt() == 0)
            GiveScrolls(player, ships, item, count, found);
    if (found.scroll_cnt() != 0) *shown.mutable_first_drop_nature_scroll() = found;
}

// Takes the battle's ships and rate first, since both are needed for the rewards. A defeat can
// give ships experience but no loot, crews, scrolls or player experience, and leaves the record of
// victories as it is.
void FinishLevel(Player& player, const protocol::ChallengeSpecaiActionFinishReqMsg& request,
                 protocol::ChallengeSpecaiActionFinishAckMsg& answer) {
    const auto& level = RowOrRefuse<special_action_level_raw>(request.action_lv_id(), protocol::RcSpecialActionCfg);
    const auto ships = EndBattle(player, protocol::BattleModeSpecialAction, level.id);
    // Takes the rate and resets it to 1, so that it applies to one battle only.
    const int rate = std::exchange(player.Record<SuperRaidRate>().rate, 1);
    if (request.win() || !IsLimited(level.campaign))  // defeats give experience only in permanent special actions
        ShareExperience(player, ships, ShareOfVictory(request) * static_cast<float>(level.ship_exp * rate));
    if (request.win()) {
        protocol::BattleDropsShowInfo& shown = *answer.mutable_battle_drops_show_info();
        // Must come before RewardFirstVictory, which reads and raises the reward version on this
        // record. The answer copies the record after that, so the client sees the new version.
        ActionLevelRecord& record = RecordVictory(player, level, request.sec_time(), request.round());
        RewardFirstVictory(player, level, ships, record, shown);
        *answer.mutable_statistics_info() = record;
        GrantLoot(player, RollLoot(player, level, rate), protocol::IcsFinishSpecialAction, false, shown);
        DropScrolls(player, level, ships, rate, shown);
        DropCrews(player, level, rate, shown);
        // Not multiplied by the rate, unlike the ships' experience.
        AddExperience(player, level.player_exp);
    }
    // Read after RecordVictory, so a victory already shows the next level. After a defeat it is
    // the earlier value, or 0 if nothing was ever won in this action.
    answer.set_last_action_lv_cfg_id(RecordOfAction(player, level.campaign).last_action_lv_cfg_id());
    Did(player, FinishedBattle{protocol::BattleModeSpecialAction, level.id, request.win(), 0});
}

// Runs when a player is loaded and removes progress whose config rows no longer exist. Later
// lookups such as RowOrRefuse would otherwise meet ids without a row.
void DropUnknownRows(Player& player) {
    DropWhereRowIsGone<special_action_info_raw>(*ActionsOf(player).mutable_special_actions(),
                                                &protocol::SpecialActionInfo::action_cfg_id);
    DropWhereRowIsGone<special_action_info_raw>(*ActionsOf(player).mutable_temp_actions(),
                                                &protocol::TempSpecialActionInfo::action_cfg_id);
    // Comes after whole actions have been dropped, so only the levels of the remaining ones need
    // checking.
    for (auto& action : *ActionsOf(player).mutable_special_actions())
        DropWhereRowIsGone<special_action_level_raw>(*action.mutable_lv_record()->mutable_lv_statistics(),
                                                     &ActionLevelRecord::action_lv_cfg_id);
}

// Records a victory at every level of the campaign up to the given one, all with the same time and
// turns: won_up_to naming level 3 also fills levels 1 and 2, as IsReached expects. Setting the
// reward version marks the first-victory rewards as already received, so that winning these levels
// again does not pay them.
void AddStoredActions(Player& player, const StoredRow& row) {
    const auto& last = RowOrRefuse<special_action_level_raw>(row.Number("won_up_to"));
    for (const auto* level : special_action_level_raw::GetDataListIf(
             [&](const auto& each) { return each.campaign == last.campaign && each.level <= last.level; }))
        RecordVictory(player, *level, row.Number("seconds"), row.Number("turns"))
            .set_first_win_reward_ver(level->first_win_reward_ver);
}

GATHERED(Handlers& handlers) {
    handlers.Add(UnlockForDay);
    handlers.Add(StartLevel);
    handlers.Add(FinishLevel);
    handlers.onLoad.Add(DropUnknownRows);
    handlers.AddStoredRows("special_action", AddStoredActions);
}

}  // namespace
}  // namespace sandbox
