/*
 * Keeps track of a player's single battle from its start to its rewards. BeginBattle checks the
 * team and stores the battle in BattleUnderWay, PayForBattle adds the price to that record, and
 * EndBattle empties it and returns the ships for ShareExperience. PayForBattle has to follow
 * BeginBattle, which replaces the record together with its price. A battle still recorded at login
 * or at the next start was interrupted, and SettleCutOffBattle mails the price back or counts it
 * as lost. RollLoot puts the loot together, while GrantLoot hands it out and fills the result
 * window.
 */
#include "sandbox/features/battle.h"

#include "config/battle_npc_raw.h"
#include "config/item_raw.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/campaign_test_battle.pb.h"
#include "protocol/player/client_tracking.pb.h"
#include "rules/battle_experience.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

struct BattleUnderWay {
    static constexpr char kName[] = "battle";
    int mode = 0;  // 0 if there is no battle
    int levelId = 0;
    std::vector<uint32_t> ships;  // kept after the battle, for ShipsOfLastBattle
    // Item id to count, so that several payments with the same item merge into one.
    std::map<int64_t, int64_t> price;
    bool isFought = false;  // true while the client shows the battle; closing the game then may count as a loss
    FIELDS(mode, levelId, ships, price, isFought)
};

struct Leniency {
    static constexpr char kName[] = "battle_leniency";
    // The initial -1 equals no present day, so a player's first interrupted battle can be
    // refunded.
    int64_t lastDay = -1;  // last day with an interrupted battle; the first one of each day is refunded
    FIELDS(lastDay)
};

// Takes the crew by value because the copy shown may lose its id. If the crew lies in the
// temporary bag, the window gets the id of the bag entry instead.
void ShowCrew(Player& player, protocol::CrewInfo crew, bool isForFirstWin, protocol::BattleDropsShowInfo& shown) {
    for (const auto& entry : player.Assets().temp_bag_info().bag_items()) {
        const auto& detail = entry.item_detail();
        if (!detail.has_item_crew() || detail.item_crew().crew().id() != crew.id()) continue;
        shown.add_crew_in_temp_bag_id(entry.id());
        crew.clear_id();
        break;
    }
    *shown.add_crews() = crew;
    // Added once per crew, so a flag has the same index as its crew.
    shown.add_is_first_drop_crew(isForFirstWin);
}

uint32_t PointsOnRoads(Player& player) {
    uint32_t points = 0;
    for (const protocol::ActivityInfo* road : RunningActivities(player, protocol::AtShipRoad))
        points += road->activity_body().ship_road_detail().total_points();
    return points;
}

// Compares the total with the one taken before the grant, since granting does not tell how many
// road points it brought. The difference is added to the count already shown, because one victory
// may grant several times: 5 points from loot and 3 from a crew show as 8.
void ShowRoadPoints(Player& player, uint32_t before, protocol::BattleDropsShowInfo& shown) {
    const uint32_t won = PointsOnRoads(player) - before;
    if (won > 0) shown.mutable_ship_road_info()->set_item_cnt(shown.ship_road_info().item_cnt() + won);
}

// Once the statistics arrive, closing the game no longer counts as a loss. Without a battle under
// way, nothing is reported to the listeners.
void HearStatistics(Player& player, const protocol::BattleStatisticsNtfMsg& notice) {
    player.Record<BattleUnderWay>().isFought = false;
    if (const int mode = player.Record<BattleUnderWay>().mode)
        Did(player, ReportedBattle{static_cast<protocol::BattleModeType>(mode), notice});
}

// Does nothing: a revival is free and does not change the battle.
void IgnoreRevival(Player&, const protocol::ReviveBattleNtfMsg&) {}

// Starts a battle without price and rewards.
void StartTestBattle(Player&, const protocol::ChallengeTestStartReqMsg& request,
                     protocol::ChallengeTestStartAckMsg& answer) {
    *answer.mutable_team() = request.team();
}

// Learns from the client's tracking events which window is open. The first string item holds the
// window's name, so an event without items is skipped before it is read. Other windows leave the
// flag as it is.
void NoteWhetherBattleIsFought(Player& player, const protocol::ThinkingDataClientTrack& event) {
    if (event.evt() != "client_open_ui" || event.string_items().empty()) return;
    const std::string& window = event.string_items(0).value();
    if (window == "ui://Battle/Battle_Cutscene_UI") player.Record<BattleUnderWay>().isFought = true;
    if (window == "ui://Battle/Battle_Result_FleetSiege") player.Record<BattleUnderWay>().isFought = false;
}

// Interrupted PvP battles are lost. Of the other battles, the first interrupted one of each day is refunded.
bool CountsAsLost(Player& player, const BattleUnderWay& battle) {
    // Returns before Leniency is touched, so a battle that was not being fought does not use up
    // the day's refund. The same holds for the PvP modes below.
    if (!battle.isFought) return false;
    if (battle.mode == protocol::BattleModePvpRaid || battle.mode == protocol::BattleModeFleetBattle) return true;
    // The exchange stores today and yields the day stored before. With 100 stored on day 101, the
    // first interruption yields 100, which is not today, and is refunded; the second yields 101
    // and is lost. A battle without a price stops at the first condition and leaves the day's
    // refund unused.
    return !battle.price.empty() && std::exchange(player.Record<Leniency>().lastDay, Today()) == Today();
}

void SettleCutOffBattle(Player& player) {
    if (player.Record<BattleUnderWay>().mode == 0) return;
    // Takes the battle out of the record before the mail and the report, so that it is settled
    // only once. This also clears the ships, so ShipsOfLastBattle is empty afterwards.
    const BattleUnderWay battle = std::exchange(player.Record<BattleUnderWay>(), {});
    const bool isLost = CountsAsLost(player, battle);
    Items price;
    for (const auto& [id, count] : battle.price) price.push_back({id, count});
    SendMail(player, isLost ? letter::BattleLost : letter::BattleCutOff, isLost ? Items() : price);
    // The report refers to the ships of the local copy, so listeners may use them only during the
    // call.
    Did(player, CutOffBattle{static_cast<protocol::BattleModeType>(battle.mode), battle.ships, isLost});
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(NoteWhetherBattleIsFought);
    // A battle still recorded at login was left over from an earlier session.
    handlers.AddListener<LoggedIn>([](Player& player, const LoggedIn&) { SettleCutOffBattle(player); });
    handlers.Add(HearStatistics);
    handlers.Add(IgnoreRevival);
    handlers.Add(StartTestBattle);
}

}  // namespace

void BeginBattle(Player& player, protocol::BattleModeType mode, int levelId, const Team& team, int slots) {
    std::vector<uint32_t> ships;
    std::set<uint32_t> taken;
    for (const protocol::BattleTeamInfo& entry : team) {
        const auto id = static_cast<uint32_t>(entry.ship_id());
        // An id that does not fit into 32 bits is refused, because the shortened one could name
        // another ship: 4294967301 would become 5. The count finds ships that are already in the
        // team.
        if (id != entry.ship_id() || std::ranges::count(ships, id))
            Refuse(protocol::RcBattleShips, "ship {} cannot join", entry.ship_id());
        // Slots are numbered from 0, so 5 slots admit 0 to 4. The insertion fails if an earlier
        // ship has taken the slot.
        if (entry.idx() >= static_cast<uint32_t>(slots) || !taken.insert(entry.idx()).second)
            Refuse(protocol::RcBattleShips, "slot {} is not free", entry.idx());
        ships.push_back(ShipOrRefuse(player, id).id());
    }
    if (ships.empty()) Refuse(protocol::RcBattleShips, "the team is empty");
    // Comes after the checks, so a refused team does not settle the former battle, and before the
    // new record, which would overwrite the price to be returned.
    SettleCutOffBattle(player);
    player.Record<BattleUnderWay>() = {mode, levelId, ships, {}};
}

// The price enters the record only after Pay has returned, so the refund covers nothing that was
// not paid.
void PayForBattle(Player& player, const Items& price, protocol::ItemChgSource source, protocol::RetCode code) {
    Pay(player, price, source, code);
    // Leaves out entries without an item or a count. Counts add up over several calls: paying 6
    // and then 4 of the same item records 10.
    for (const Item& item : price)
        if (item.id != 0 && item.count > 0) player.Record<BattleUnderWay>().price[item.id] += item.count;
}

// Looks up each ship before isAdmitted sees it, so a ship that the player does not own is refused
// here too.
void RefuseBarredShips(Player& player, const Team& team,
                       const std::function<bool(const protocol::ShipInfo& ship)>& isAdmitted, protocol::RetCode code) {
    for (const protocol::BattleTeamInfo& entry : team)
        if (const auto& ship = ShipOrRefuse(player, static_cast<uint32_t>(entry.ship_id())); !isAdmitted(ship))
            Refuse(code, "ship {} is barred there", ship.id());
}

std::vector<uint32_t> EndBattle(Player& player, protocol::BattleModeType mode, int levelId) {
    // Empties the record while reading it, so a second request to finish the same battle finds
    // mode 0 and is refused.
    const BattleUnderWay battle = std::exchange(player.Record<BattleUnderWay>(), {});
    if (battle.mode != mode || battle.levelId != levelId)
        Refuse(protocol::RcBattleType, "the player is not fighting level {}", levelId);
    // Puts back only the ships. The mode stays 0, so the battle remains over.
    player.Record<BattleUnderWay>().ships = battle.ships;
    return battle.ships;
}

// During a battle, these are already its ships.
std::vector<uint32_t> ShipsOfLastBattle(Player& player) { return player.Record<BattleUnderWay>().ships; }

// Expects ofLevel to be scaled by the battle's result already, as with ShareOfVictory; only the
// player's bonuses are added here.
void ShareExperience(Player& player, const std::vector<uint32_t>& ships, float ofLevel) {
    const bool hasRaidCard = player.Assets().recharge_month_card_info().expired_time() > NowInSeconds();
    const ExperienceBonuses bonuses{.hasRaidCard = hasRaidCard,
                                    .isBoosted = player.Assets().ships().double_exp_expire() > Now() / 1000,
                                    .expGoldFactor = SilverFactor(player)};
    const int each = ExperienceForEachShip(ofLevel, static_cast<int>(ships.size()), bonuses);
    // A ship may have gone since the battle began, so its id is looked up again. The amount was
    // computed for the whole team, so the others do not get the share of a missing ship.
    for (const uint32_t id : ships)
        if (each > 0 && std::ranges::count(player.Assets().ships().ships(), id, &protocol::ShipInfo::id))
            AddShipExperience(player, id, each);
}

// Only the front of the queue counts, so waiting boosts do not add up. The column p2 is a
// percentage: 50 gives a factor of 1.5, and an empty queue gives 1.
float SilverFactor(Player& player) {
    const auto& boosts = player.Assets().exp_gold_item_infos().infos();
    return boosts.empty() ? 1 : 1 + static_cast<float>(RowOrRefuse<item_raw>(boosts[0].item_cfg_id()).p2) * 0.01f;
}

// Summoned ships drop nothing. The drop columns are copied as they stand, so an item can appear
// several times. A level without enemies in the table gives an empty list.
Items DropsOfEnemies(protocol::BattleModeType mode, int levelId) {
    Items drops;
    if (const auto* enemies = battle_npc_raw::GetNPCListByLevelId(levelId, mode))
        for (const battle_npc_raw* enemy : *enemies)
            if (!enemy->IsSummonShip())
                drops.insert(drops.end(), {{enemy->drop_1_id, enemy->drop_1_count},
                                           {enemy->drop_2_id, enemy->drop_2_count},
                                           {enemy->drop_3_id, enemy->drop_3_count}});
    return drops;
}

Items RollLoot(Player& player, protocol::BattleModeType mode, int levelId, const Item& money,
               const std::vector<int32_t>& shownItems) {
    // The silver boost raises only the money, and the fraction is cut off: 101 with a factor of
    // 1.5 gives 151.
    Items loot{{money.id, static_cast<int64_t>(static_cast<float>(money.count) * SilverFactor(player))}};
    std::ranges::copy(DropsOfEnemies(mode, levelId), std::back_inserter(loot));
    std::vector<int32_t> others = shownItems;
    // The money is already in the loot, so it must not be drawn again. With money 1 and shown
    // items 1, 7 and 9, the draw is between 7 and 9. If nothing else is shown, there is no draw.
    std::erase(others, money.id);
    if (!others.empty()) loot.push_back({others[player.world.Dice().Between(0, std::ssize(others) - 1)]});
    return loot;
}

void GrantLoot(Player& player, const Items& loot, protocol::ItemChgSource source, bool isForFirstWin,
               protocol::BattleDropsShowInfo& shown) {
    // Has to be read before Grant, as ShowRoadPoints shows the increase since then.
    const uint32_t roadPoints = PointsOnRoads(player);
    Granted granted = Grant(player, loot, source);
    // The window lists items, so a granted ship is shown by the item that stands for it. This
    // happens after Grant and therefore gives nothing more.
    for (const auto& ship : granted.ships)
        granted.items.push_back({Need(item_raw::GetShipItem(static_cast<int>(ship.cfg_id())), "item of a ship").id});
    granted.ListItems(isForFirstWin ? *shown.mutable_first_win_reward() : *shown.mutable_reward());
    for (const auto& crew : granted.crews) ShowCrew(player, crew, isForFirstWin, shown);
    ShowRoadPoints(player, roadPoints, shown);
}

void GrantDroppedCrew(Player& player, const protocol::CrewInfo& crew, protocol::BattleDropsShowInfo& shown) {
    const uint32_t roadPoints = PointsOnRoads(player);
    // Comes before ShowCrew, which looks in the temporary bag to see whether the crew ended up
    // there.
    ReceiveCrew(player, crew);
    ShowCrew(player, crew, false, shown);
    ShowRoadPoints(player, roadPoints, shown);
}

}  // namespace sandbox
