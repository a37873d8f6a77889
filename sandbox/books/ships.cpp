/*
 * Manages the player's harbour: its berths, the ships in them, and how ships grow or are used up.
 * NewShip builds a ship without an id, and StoreNewShip numbers it, stores it and tells the
 * client. ReceiveShip does this only if a berth is free and otherwise uses the temporary bag.
 * ShipOrRefuse returns a reference to the stored ship, so changes through it count at once but
 * must be reported with TellShipChange. Posts of crews refer to ships by id, so crews have to
 * leave before their ship is removed.
 */
#include "sandbox/books/ships.h"

#include "config/buy_ship_slot_raw.h"
#include "config/crews_info_raw.h"
#include "config/role_init_raw.h"
#include "config/role_levelup_raw.h"
#include "config/ship_info_raw.h"
#include "config/skill_info_raw.h"
#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/deeds.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Locks are kept by ship id in a record of their own, outside ShipInfo.
struct ShipLocks {
    static constexpr char kName[] = "ship_locks";
    std::set<uint32_t> shipIds;
    FIELDS(shipIds)
};

protocol::ShipBag& HarbourOf(Player& player) { return *player.Assets().mutable_ships(); }

void AddToCollection(Player& player, uint32_t kind) {
    auto& known = *player.Assets().mutable_tujian_infos()->mutable_tujian_ship();
    // A kind is added and announced once, however many ships of it the player gets.
    if (std::ranges::count(known.unlock_ships(), kind) > 0) return;
    known.add_unlock_ships(kind);
    protocol::AddTujianShipNtfMsg notice;
    notice.set_ship_cfg_id(kind);
    player.Send(notice);
}

// Writes the new id into the caller's ship as well, which AddStoredShip needs for the posts of the
// crews. The caller has to check for a free berth.
void StoreNewShip(Player& player, protocol::ShipInfo& ship) {
    protocol::ShipBag& harbour = HarbourOf(player);
    // The counter only goes up, so a later ship does not get the id of a removed one.
    harbour.set_seq(harbour.seq() + 1);
    ship.set_id(harbour.seq());
    *harbour.add_ships() = ship;
    AddToCollection(player, ship.cfg_id());
    protocol::CreateShipNtfMsg notice;
    *notice.mutable_new_ship() = ship;
    player.Send(notice);
}

// Adds missing skills at level 1, because new tables may give a kind of ship more skills.
void AddMissingSkills(protocol::ShipInfo& ship) {
    const size_t count = Need(ship_info_raw::GetData(ship.cfg_id()), "row of a ship").GetSkills().size();
    // Starts behind the existing skills, which keep their levels: a ship with 2 of 4 skills gets
    // those with idx 2 and 3.
    for (size_t index = ship.skill_size(); index < count; ++index) {
        auto& skill = *ship.add_skill();
        skill.set_idx(index);
        skill.set_lv(1);
    }
}

// --- Requests

void BuyBerths(Player& player, const protocol::ShipBuySlotReqMsg& request, protocol::ShipBuySlotAckMsg&) {
    if (BerthsOf(player) >= SystemConfig::ShipSlotMaxNum) Refuse(protocol::RcMaxSlot, "the player has all berths");
    const int purchase = static_cast<int>(HarbourOf(player).buy_slot_times()) + 1;
    int last = 0;
    for (const buy_ship_slot_raw* row : buy_ship_slot_raw::GetDataList()) last = std::max(last, row->id);
    // Purchases beyond the table cost as much as its last row: with rows 1 to 5, the seventh
    // purchase uses row 5.
    const auto& row = RowOrRefuse<buy_ship_slot_raw>(std::min(purchase, last));
    const Item price =
        request.use_item_id() == row.item1_id ? Item{row.item1_id, row.item1_num} : Item{row.item2_id, row.item2_num};
    // Any id other than item1_id selects the second item above, so this comparison catches ids
    // that match neither. The check for 0 keeps an unused column from being a free price.
    if (price.id == 0 || price.id != request.use_item_id())
        Refuse(protocol::RcItemNotFound, "item {} buys no berths", request.use_item_id());
    // The purchase is counted only after Pay has returned, so a refused payment adds no berths.
    Pay(player, {price}, protocol::IcsShipBuySlot);
    HarbourOf(player).set_buy_slot_times(purchase);
}

void LockShip(Player& player, const protocol::ShipLockNtfMsg& notice) {
    auto& locked = player.Record<ShipLocks>().shipIds;
    // Only an existing ship can be locked, but unlocking accepts any id and does nothing if it is
    // not locked.
    if (notice.lock()) locked.insert(ShipOrRefuse(player, notice.ship_id()).id());
    else locked.erase(notice.ship_id());
}

void RepairCollection(Player& player, const protocol::RepairTujianShipNtfMsg& notice) {
    // The kind is read from the stored ship, so a client can only add kinds that the player owns.
    AddToCollection(player, ShipOrRefuse(player, notice.ship_id()).cfg_id());
}

// --- Player lifecycle

void MendShips(Player& player) {
    // The order matters. Crews go ashore while their ship is still listed, or their posts would
    // point to a ship that is gone. Ships without a row are dropped next, because AddMissingSkills
    // needs the row.
    for (const auto& ship : HarbourOf(player).ships())
        if (!ship_info_raw::GetData(ship.cfg_id())) TakeCrewsAshore(player, ship.id());
    DropWhereRowIsGone<ship_info_raw>(*HarbourOf(player).mutable_ships(), &protocol::ShipInfo::cfg_id);
    for (auto& ship : *HarbourOf(player).mutable_ships()) AddMissingSkills(ship);
}

void SetStoredBerths(Player& player, const StoredRow& row) {
    HarbourOf(player).set_buy_slot_times(row.Number("berth_purchases"));
}

void AddStoredShip(Player& player, const StoredRow& row) {
    if (!HasFreeBerth(player)) Refuse(protocol::RcMaxSlot, "the player has no berth for it");
    const ship_info_raw& kind = RowOrRefuse<ship_info_raw>(row.Number("ship"));
    protocol::ShipInfo ship = NewShip(kind);
    ship.set_rank(row.Number("rank", kind.rank));
    ship.set_lv(row.Number("level", 1));
    ship.set_ascension_lv(row.Number("ascension"));
    const auto& skills = ship_info_raw::GetData(kind.id)->GetSkills();
    // One level applies to all skills, but each is capped at one more than its number of upgrades:
    // a skill with 4 upgrades stops at level 5.
    for (auto& skill : *ship.mutable_skill())
        skill.set_lv(std::min<size_t>(row.Number("skills", 1), skills[skill.idx()]->skill_uprade.size() + 1));
    // The numbers are matched to the kinds of scrolls by position, and all scrolls count as
    // unspent.
    for (int kind = 0; const int count : row.Numbers("scrolls")) {
        auto& scrolls = ship.mutable_nature_scrolls()->at(kind++);
        scrolls.set_total_cnt(count);
        scrolls.set_left_cnt(count);
    }
    // Must come before the crews, because their posts need the id that the ship gets here.
    StoreNewShip(player, ship);
    for (const int crew : row.Numbers("crews")) {
        auto& post = *player.Assets().mutable_crew_ship_infos()->add_crew_ships();
        post.set_ship_id(ship.id());
        *post.mutable_crew() = NewCrew(player, RowOrRefuse<crews_info_raw>(crew), row.Number("crew_level"));
    }
}

GATHERED(Handlers& handlers) {
    handlers.Add(BuyBerths);
    handlers.Add(LockShip);
    handlers.Add(RepairCollection);
    handlers.onLoad.Add(MendShips);
    handlers.AddStoredRows("players", SetStoredBerths);
    handlers.AddStoredRows("ships", AddStoredShip);
}

}  // namespace

int BerthsOf(const Player& player) {
    int berths = Need(role_init_raw::RoleInitData(), "row of new players").ship_slot_num;
    // Each row holds the berths that its level adds, so all rows up to the player's level are
    // summed. With 10 berths at the start and 1 more at levels 5 and 10, a player at level 7 has
    // 11.
    for (const role_levelup_raw* row : role_levelup_raw::GetDataList())
        if (row->id <= player.Level()) berths += row->ship_slot_limit;
    const auto purchases = static_cast<int>(player.data.player_assets().ships().buy_slot_times());
    return berths + purchases * SystemConfig::BuyShipSlotCount;
}

bool HasFreeBerth(const Player& player) { return player.data.player_assets().ships().ships_size() < BerthsOf(player); }

protocol::ShipInfo& ShipOrRefuse(Player& player, uint32_t shipId) {
    auto& ships = *HarbourOf(player).mutable_ships();
    const auto found = std::ranges::find(ships, shipId, &protocol::ShipInfo::id);
    if (found == ships.end()) Refuse(protocol::RcShipNotFound, "the player has no ship {}", shipId);
    return *found;
}

protocol::ShipInfo NewShip(const ship_info_raw& kind) {
    protocol::ShipInfo ship;
    ship.set_cfg_id(kind.id);
    ship.set_rank(kind.rank);
    ship.set_lv(1);
    AddMissingSkills(ship);
    // Adds an empty entry for each kind of scroll, because AddScrolls and ScrollsWanted access
    // them by index.
    for (size_t i = 0; i < SystemConfig::ScrollIdArray.size(); ++i) ship.add_nature_scrolls();
    return ship;
}

// Takes the ship by value and returns it, so that the caller learns the id if the ship was stored.
protocol::ShipInfo ReceiveShip(Player& player, protocol::ShipInfo ship) {
    if (HasFreeBerth(player)) {
        StoreNewShip(player, ship);
        Did(player, GotShip{ship});
    } else {
        LeaveInTemporaryBag(player, ship);
    }
    return ship;
}

// The item wraps a copy of the ship, so changes to it must be written back, as AddShipExperience
// does.
std::unique_ptr<ShipItemData> ShipAsItem(Player& player, uint32_t shipId) {
    return std::make_unique<ShipItemData>(std::make_shared<protocol::ShipInfo>(ShipOrRefuse(player, shipId)));
}

int ScrollsWanted(const protocol::ShipInfo& ship, int kind) {
    // If a ship has more scrolls than the limit, such as 120 of 100, the result is 0 and not
    // negative.
    return std::max(0, SystemConfig::ScrollMaxCountArray.at(kind) - ship.nature_scrolls(kind).total_cnt());
}

// Returns how many scrolls were used, so that the caller can charge only for these: with a total
// of 95 and a limit of 100, adding 8 takes 5.
int AddScrolls(protocol::ShipInfo& ship, int kind, int count) {
    auto& scrolls = ship.mutable_nature_scrolls()->at(kind);
    const int taken = std::min(count, ScrollsWanted(ship, kind));
    scrolls.set_total_cnt(scrolls.total_cnt() + taken);
    scrolls.set_left_cnt(scrolls.left_cnt() + taken);
    return taken;
}

void AddShipExperience(Player& player, uint32_t shipId, int64_t experience) {
    const auto grown = ShipAsItem(player, shipId);
    const int before = grown->LevelRankAttribute().Level();
    if (grown->LevelRankAttribute().IsLevelMax) return;
    // Caps the experience at one more than the highest level needs, so that a huge 64-bit amount
    // is not cut to a wrong number by the cast to int.
    grown->AddExp(static_cast<int>(std::min<int64_t>(experience, grown->GetNeedExpFromMaxLevel() + 1)));
    protocol::ShipInfo& ship = ShipOrRefuse(player, shipId);
    ship.set_lv(grown->LevelRankAttribute().Level());
    ship.set_exp(grown->Exp());
    TellShipChange(player, ship);
    // Several levels gained at once are reported as one deed with their number.
    if (const int levels = grown->LevelRankAttribute().Level() - before; levels > 0)
        Did(player, RaisedShipLevel{ship, levels});
}

void TellShipChange(Player& player, const protocol::ShipInfo& ship) {
    protocol::ShipInfoChgNtfMsg notice;
    notice.set_id(ship.id());
    notice.set_rank(ship.rank());
    notice.set_lv(ship.lv());
    notice.set_exp(ship.exp());
    notice.set_ascension_lv(ship.ascension_lv());
    player.Send(notice);
}

void UseUpShips(Player& player, const ShipIds& shipIds, uint32_t forShipId) {
    protocol::ShipRemoveNtfMsg notice;
    auto& ships = *HarbourOf(player).mutable_ships();
    for (const uint32_t id : shipIds) {
        // An id that is listed twice is refused here the second time, because its ship has already
        // been erased.
        if (ShipOrRefuse(player, id).id() == forShipId) Refuse(protocol::RcShipLvUpFoodId, "it is offered to itself");
        if (player.Record<ShipLocks>().shipIds.contains(id)) Refuse(protocol::RcShipCondition, "ship {} is locked", id);
        if (std::ranges::count(HarbourOf(player).training_ships(), id, &protocol::TrainingShip::ship_id) > 0)
            Refuse(protocol::RcTraining, "ship {} is in training", id);
        // The returned crews are not stored anywhere, so they are used up with the ship. Call
        // TakeCrewsAshore first to keep them.
        for (const auto& crew : CrewsAboard(player, id)) TakeFromShip(player, id, crew.id());
        // The search finds the ship, because ShipOrRefuse has just found the same id.
        ships.erase(std::ranges::find(ships, id, &protocol::ShipInfo::id));
        notice.add_ship_id(id);
    }
    if (!shipIds.empty()) player.Send(notice);
}

void UseUpSisterShips(Player& player, const ShipIds& shipIds, uint32_t forShipId) {
    // Compares all ships before UseUpShips removes the first one, so a ship of the wrong kind
    // anywhere in the list leaves the harbour unchanged.
    for (const uint32_t id : shipIds)
        if (ShipOrRefuse(player, id).cfg_id() != ShipOrRefuse(player, forShipId).cfg_id())
            Refuse(protocol::RcShipNotMatch, "ship {} is of another kind", id);
    UseUpShips(player, shipIds, forShipId);
}

}  // namespace sandbox
