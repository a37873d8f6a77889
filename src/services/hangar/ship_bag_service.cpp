/*
 * Rebuilds the player's ships, berths and boosts from the login answer, then keeps them in step
 * with the server's notices. Ships are held in an ordered list and in a map by id that share the
 * same objects, so code that adds or removes a ship must change both. A notice handler updates the
 * bag first, then the dependent data such as powers and siege teams, and raises its event last, so
 * listeners see the finished state. Berth limits and fragment hints are worked out from the tables
 * on each call.
 */
#include "services/hangar/ship_bag_service.h"

#include <algorithm>

#include "config/fragment_info_raw.h"
#include "config/role_init_raw.h"
#include "config/role_levelup_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/player/level_rewards.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "services/siege/fleet_siege_helper.h"

void ShipBagService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ShipBagService::OnAddShipRsp);
    RegisterOnMessageReceived(&ShipBagService::OnShipInfoChangedRsp);
    RegisterOnMessageReceived(&ShipBagService::OnShipRemoveRsp);
    RegisterOnMessageReceived(&ShipBagService::OnShipSkillUpdateRsp);
    RegisterOnMessageReceived(&ShipBagService::OnAddTujianShipNtfMsg);
    RegisterOnMessageReceived(&ShipBagService::OnShipDoubleExpNtfMsg);
    RegisterOnMessageReceived(&ShipBagService::OnAwardExpGoldItemNtfMsg);
    RegisterOnMessageReceived(&ShipBagService::OnUpdateShipNatureScrollsNtfMsg);
    RegisterAnswers();
}

void ShipBagService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const protocol::PlayerAssets& assets = answer.player_assets();
    const protocol::ShipBag& bag = assets.ships();
    const auto& unlocked = assets.tujian_infos().tujian_ship().unlock_ships();
    const auto& boosts = assets.exp_gold_item_infos().infos();

    // Comes first because the check for lost ships below compares the bag with mPowerCache, which
    // must belong to this player by then.
    LoadPlayerAndShipPowers(answer.base_info().player_id());
    // Null marks both as not loaded, so the locks and tags of a previous login are not applied to
    // this player.
    mShipLockSerialization = nullptr;
    mShipTagSerialization = nullptr;
    // Replaces the whole structure. Members not named here, such as the ship list, the id map and
    // the new-ship marks, become empty, so this must stay before the AddShip loop.
    mShipBagData = {.UnlockedShips = {unlocked.begin(), unlocked.end()},
                    .XPBoostsExpireTime = bag.double_exp_expire(),
                    .ExpGoldItemInfos = {boosts.begin(), boosts.end()},
                    .BuiltFragmentShipList = {bag.fragmented_ships().begin(), bag.fragmented_ships().end()}};
    BuySlotTimes = static_cast<int>(bag.buy_slot_times());
    // Berths for the player's level are left out, because GetShipSlotMaxNum adds them for the
    // current level. With 3 purchases of 5 berths each, this is the starting number plus 15.
    mInitSlotNum = Need(role_init_raw::RoleInitData(), "what a player starts with").ship_slot_num +
                   BuySlotTimes * SystemConfig::BuyShipSlotCount;

    // Fewer ships than cached powers, say 9 against 10, means that at least one cached power has
    // no ship any more.
    const bool hasLostShips = bag.ships_size() < std::ssize(mPowerCache.ships);
    for (const protocol::ShipInfo& ship : bag.ships()) AddShip(ship);
    if (hasLostShips) DropPowersOfLostShips();

    StartDoubleExpTimer();
    StartExpGoldTimer();
    LoadShipServiceTime();
    TrackAnalysisManager::Instance().UpdateShipBagProperties();
    // Looks at the owned ships, so it must follow the AddShip loop.
    TryRepairShipIndexStatus();
}

// mShipBagData is not reset here; the next InitOnLogin replaces it.
void ShipBagService::ClearOnLogout() {
    UnloadPlayerAndShipPowers();
    mShipLockSerialization = nullptr;
    mShipTagSerialization = nullptr;
    mShipServiceStamp.Clear();
}

// --- Ships

ShipBagService::Ship ShipBagService::GetShip(uint64_t id) const {
    const auto found = mShipBagData.ShipsById.find(id);
    return found == mShipBagData.ShipsById.end() ? nullptr : found->second;
}

// Sorts a copy, so the bag keeps the server's order. The result is the shared mTempList: a caller
// that still holds it while another order is requested sees its own list change. Copy it to keep
// it.
const ShipItemList& ShipBagService::GetAllShip(ShipsOrderType sortType) {
    mTempList = GetAllShip();
    SortShipItem(mTempList, sortType);
    return mTempList;
}

// Filters a copy that the caller owns; it is empty if no ship matches.
ShipItemList ShipBagService::GetShipsByCfgId(int cfgId) const {
    ShipItemList ships = GetAllShip();
    std::erase_if(ships, [=](const Ship& ship) { return ship->CfgId() != cfgId; });
    return ships;
}

ShipItemList ShipBagService::GetShipsByShipCfgId(int shipCfgId) const {
    ShipItemList ships = GetAllShip();
    std::erase_if(ships, [=](const Ship& ship) { return ship->ShipCfgId() != shipCfgId; });
    return ships;
}

// A ship that already exists keeps its place in the list.
ShipBagService::Ship ShipBagService::AddShip(const protocol::ShipInfo& shipInfo) {
    const Ship ship = GetNewShipItemForShipBag(shipInfo);
    // Leaves before the map is touched, since operator[] below would otherwise store a null ship
    // under this id.
    if (!ship) return nullptr;
    // For a new id, operator[] creates a null entry, so exchange returns null and the ship is
    // appended. For a known id it returns the old object, which is then replaced in the list too.
    // Code that still holds the old pointer keeps the outdated object.
    if (const Ship old = std::exchange(mShipBagData.ShipsById[ship->Id()], ship))
        std::ranges::replace(mShipBagData.Ships, old, ship);
    else mShipBagData.Ships.push_back(ship);
    return ship;
}

void ShipBagService::OnAddShipRsp(const protocol::CreateShipNtfMsg& notice) {
    const Ship ship = AddShip(notice.new_ship());
    if (!ship) return;
    // Prevents a second mark when the server announces the same ship again.
    if (!IsNewReceivedShip(ship->Id())) mShipBagData.NewReceivedShips.push_back(ship->Id());
    LockIfPrecious(*ship);
    UpdatePowerImmediatelyAndSaveToLocalCache(*ship);
    UpdatePlayerTotalPowers();
    OnNewShipAdded.Raise(ship);
    Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctObtainShips,
                                                                      ObtainData{0, ship.get()});
    TrackAnalysisManager::Instance().UpdateShipBagProperties();
}

void ShipBagService::OnShipInfoChangedRsp(const protocol::ShipInfoChgNtfMsg& notice) {
    const Ship ship = GetShip(notice.id());
    // A notice about a ship that is not in the bag is ignored. Otherwise the object is changed in
    // place, so everyone who shares the pointer sees the new level and rank.
    if (!ship) return;
    ship->OnUpgrade(static_cast<int>(notice.lv()), static_cast<int>(notice.rank()), static_cast<int>(notice.exp()),
                    static_cast<int>(notice.ascension_lv()));
    UpdatePowerImmediatelyAndSaveToLocalCache(*ship);
    FleetSiegeHelper::CheckDefenceTeamUpdate(ship->Id());
    OnShipAttrChanged.Raise(ship);
}

void ShipBagService::OnShipRemoveRsp(const protocol::ShipRemoveNtfMsg& notice) {
    for (const uint32_t id : notice.ship_id()) {
        // The new-ship mark and the cached power go before the lookup, so they are dropped even if
        // the bag does not contain the id.
        ReadNewReceivedShip(id);
        mPowerCache.ships.erase(id);
        // This pointer keeps the ship alive after both containers have let go of it, so listeners
        // of OnShipRemoved can still read it.
        const Ship ship = GetShip(id);
        if (!ship) continue;
        mShipBagData.ShipsById.erase(id);
        std::erase(mShipBagData.Ships, ship);
        FleetSiegeHelper::CheckDefenceTeamUpdate(id);
        OnShipRemoved.Raise(ship);
    }
    // Called once after the loop, so removing many ships updates the totals once.
    SavePowersToLocalCache();
    TrackAnalysisManager::Instance().UpdateShipBagProperties();
}

void ShipBagService::OnShipSkillUpdateRsp(const protocol::ShipSkillUpdateNtfMsg& notice) {
    if (const Ship ship = GetShip(notice.ship_id())) {
        ship->UpdateSkills(notice.skills());
        UpdatePowerImmediatelyAndSaveToLocalCache(*ship);
    }
    // This check and the event also run when the ship was not found, so listeners that look it up
    // must expect null.
    FleetSiegeHelper::CheckDefenceTeamUpdate(notice.ship_id());
    OnShipSkillUpdateNtfMsgRsp.Raise(notice);
}

// Neither recomputes the ship's power nor raises an event of this service.
void ShipBagService::OnUpdateShipNatureScrollsNtfMsg(const protocol::UpdateShipNatureScrollsNtfMsg& notice) {
    if (const Ship ship = GetShip(notice.ship_id())) ship->UpdateNatureScrolls(notice.nature_scrolls());
}

void ShipBagService::OnAddTujianShipNtfMsg(const protocol::AddTujianShipNtfMsg& notice) {
    mShipBagData.UnlockedShips.push_back(notice.ship_cfg_id());
    OnNewShipUnlock.Raise(static_cast<int>(notice.ship_cfg_id()));
}

// --- Berths

int ShipBagService::GetShipSlotMaxNum() const {
    const int64_t level = Service<UserService>().Data().UserInfo.role().lv();
    int slots = mInitSlotNum;
    // ship_slot_limit is what a level adds, not a total, so the rows of all levels reached are
    // summed. With 50 initial berths and rows of 0, 2 and 3 for levels 1 to 3, a player at level 2
    // has 52.
    for (const role_levelup_raw* row : role_levelup_raw::GetDataList())
        if (row->id >= 1 && row->id <= level) slots += row->ship_slot_limit;
    return slots;
}

// Berths gained by level count towards the maximum too, so levelling up can end the option to buy.
bool ShipBagService::IsShipSlotAvaBuy() const { return GetShipSlotMaxNum() < SystemConfig::ShipSlotMaxNum; }

// --- Fragments

bool ShipBagService::IsFragmentShipBuilt(int shipCfgId) const {
    return std::ranges::count(mShipBagData.BuiltFragmentShipList, static_cast<uint32_t>(shipCfgId)) > 0;
}

// One repeatable recipe is enough to make this false, whatever has been built. An empty table
// gives true.
bool ShipBagService::IsAllFragmentShipBuilt() const {
    return std::ranges::all_of(fragment_info_raw::GetDataList(), [this](const fragment_info_raw* row) {
        return !row->if_repeat && IsFragmentShipBuilt(row->ship_id);
    });
}

bool ShipBagService::IsFragmentRedDotShow() const {
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    return std::ranges::any_of(bag.GetItems(protocol::ITEM_TYPE_Fragment), [&](const auto& item) {
        // In a fragment's row, p2 is the key of its recipe and p1 the ship that is looked up among
        // those built.
        const item_raw& row = *item->ItemBaseData();
        const fragment_info_raw* recipe = fragment_info_raw::GetData(row.p2);
        if (!recipe || IsFragmentShipBuilt(row.p1)) return false;
        // Newly received fragments show the dot even when they are too few. If 50 are needed and
        // 20 are held, it shows only while the fragment is in LatestReceivedFragmentList.
        return bag.GetItemAmount(row.id) >= recipe->need_num ||
               std::ranges::count(bag.LatestReceivedFragmentList, row.id) > 0;
    });
}

SERVICE(ShipBagService, 50)
