/*
 * Mirrors the server's temporary bag and answers queries about it. The bag is filled at login and
 * then changed by messages: requests to take or sell an entry leave it alone, and the entry goes
 * when the server's answer arrives. Handlers change the data first and raise events afterwards, so
 * listeners see the new state. Most lookups go through FirstToExpire, which skips expired entries
 * and prefers those that would be lost soonest.
 */
#include "services/bag/temp_bag_service.h"

#include <algorithm>

#include "base/entries.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "config/temp_bag_supply_list_raw.h"
#include "framework/time_manager.h"
#include "items/ship_item_data.h"
#include "protocol/player/login.pb.h"
#include "services/battle/multi_battle_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

// Of entries that expire at 300, 200 and 200, the first with 200 is returned, because the
// comparison is strict. The result is null if nothing matches, and points into the bag's own list.
template <class Condition>
const protocol::TempBagItem* FirstToExpire(const protocol::TempBagInfo& bag, Condition condition) {
    const protocol::TempBagItem* first = nullptr;
    for (const protocol::TempBagItem& entry : bag.bag_items())
        if (!IsExpired(entry) && condition(entry) && (!first || entry.expire_time() < first->expire_time()))
            first = &entry;
    return first;
}

// Returns 0 for an entry with a ship or a crew.
int ItemIdOf(const protocol::TempBagItem& entry) { return static_cast<int>(entry.item_detail().item_item().item_id()); }

// Skips ids that are missing from the tables.
void AddContents(const protocol::TempBagItemDetail& detail, CommonItemList& items) {
    if (auto item = CommonItemData::CreateCommonItemData(static_cast<int>(detail.item_item().item_id()),
                                                         static_cast<int>(detail.item_item().item_cnt())))
        items.push_back(std::move(item));
    if (auto crew = CrewItemData::FromServer(detail.item_crew().crew())) items.push_back(std::move(crew));
    if (ship_info_raw* ship = ship_info_raw::GetData(static_cast<int>(detail.item_ship().ship_cfg_id())))
        items.push_back(std::make_shared<ShipItemData>(ship, false));
}

}  // namespace

// An entry has expired from the very second of its expire_time: with 1000, it is usable at 999 but
// not at 1000.
bool IsExpired(const protocol::TempBagItem& entry) { return ServerNow() >= entry.expire_time(); }

void TempBagService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&TempBagService::OnGetTempBagItemAckMsg);
    RegisterOnMessageReceived(&TempBagService::OnAddTempBagItemsNtfMsg);
    RegisterOnMessageReceived(&TempBagService::OnDeleteTempBagItemsNtfMsg);
    RegisterOnMessageReceived(&TempBagService::OnTempBagSellItemAckMsg);
}

void TempBagService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Replaces the whole record, so marks of new entries from an earlier login are dropped too.
    mTempBagData = {.TempBagInfo = answer.player_assets().temp_bag_info()};
}

Reply<protocol::GetTempBagItemAckMsg> TempBagService::SendGetTempBagItemReqMsg(int id) {
    protocol::GetTempBagItemReqMsg request;
    request.set_id(id);
    return Send<protocol::GetTempBagItemAckMsg>(request);
}

// A refused request leaves the entry in the bag, but the events are raised all the same, so
// listeners must check ret().
void TempBagService::OnGetTempBagItemAckMsg(const protocol::GetTempBagItemAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) RemoveBagItem(answer.id());
    OnGetTempBagItemAckMsgRsp.Raise(answer);
    OnUpdateTempBag.Raise();
    OnAutoGetTempBagItemAckMsgRsp.Raise(answer);
}

Reply<protocol::TempBagSellItemAckMsg> TempBagService::SendTempBagSellItemReqMsg(int id) {
    protocol::TempBagSellItemReqMsg request;
    request.set_id(id);
    return Send<protocol::TempBagSellItemAckMsg>(request);
}

void TempBagService::OnTempBagSellItemAckMsg(const protocol::TempBagSellItemAckMsg& answer) {
    CommonItemList sold;
    if (answer.ret() == protocol::RcOk) {
        // The contents must be read before the entry is removed, as they are looked up in the bag.
        // If the sale failed, listeners get an empty list.
        sold = GetItemsByTemBagId(answer.id());
        RemoveBagItem(answer.id());
    }
    OnTempBagSellItemAckMsgRsp.Raise(answer, sold);
    OnUpdateTempBag.Raise();
}

void TempBagService::OnAddTempBagItemsNtfMsg(const protocol::AddTempBagItemsNtfMsg& notice) {
    for (const protocol::TempBagItem& entry : notice.new_items()) {
        *mTempBagData.TempBagInfo.add_bag_items() = entry;
        mTempBagData.NewTempBagItemIdList.push_back(static_cast<int>(entry.id()));
    }
    OnUpdateTempBag.Raise();
}

void TempBagService::OnDeleteTempBagItemsNtfMsg(const protocol::DeleteTempBagItemsNtfMsg& notice) {
    for (const uint32_t id : notice.del_ids()) RemoveBagItem(id);
    OnUpdateTempBag.Raise();
}

void TempBagService::AutoSellCrewsInTempBag(const std::vector<uint32_t>& ids) {
    const auto& series = Service<MultiBattleService>();
    // Three tests must pass: the id is in the list, the entry holds a crew, and MultiBattleService
    // agrees to sell it. Each sale is a request of its own.
    for (const protocol::TempBagItem& entry : mTempBagData.TempBagInfo.bag_items())
        if (std::ranges::count(ids, entry.id()) > 0 && entry.item_detail().has_item_crew() &&
            series.CanAutoSellCrew(entry.item_detail().item_crew().crew()))
            SendTempBagSellItemReqMsg(static_cast<int>(entry.id())).WithoutWaiting();
}

// Raises no event, so that callers can remove several entries and then raise OnUpdateTempBag once.
// An unknown id changes nothing.
void TempBagService::RemoveBagItem(uint32_t id) {
    std::erase(mTempBagData.NewTempBagItemIdList, static_cast<int>(id));
    EraseEntriesIf(*mTempBagData.TempBagInfo.mutable_bag_items(), [=](const auto& entry) { return entry.id() == id; });
}

bool TempBagService::IsNewTempBagItem(int id) const {
    return std::ranges::count(mTempBagData.NewTempBagItemIdList, id) > 0;
}

bool TempBagService::IsBagFull() const {
    const auto& entries = mTempBagData.TempBagInfo.bag_items();
    // Expired entries take no room. With a TempBagMaxCount of 50, 52 entries of which 3 have
    // expired count as 49, and the bag isn't full.
    return entries.size() - std::count_if(entries.begin(), entries.end(), IsExpired) >= SystemConfig::TempBagMaxCount;
}

bool TempBagService::IsExistItemByItemType(protocol::ITEM_TYPE itemType) const {
    return FirstToExpire(mTempBagData.TempBagInfo, [=](const protocol::TempBagItem& entry) {
        const item_raw* row = item_raw::GetData(ItemIdOf(entry));
        return row && row->type == itemType;
    });
}

const protocol::TempBagItem* TempBagService::GetBagItemByBagCfgId(int bagCfgId) const {
    return FirstToExpire(mTempBagData.TempBagInfo,
                         [=](const auto& entry) { return static_cast<int>(entry.cfg_id()) == bagCfgId; });
}

const protocol::TempBagItem* TempBagService::GetBagItemByItemID(int itemId) const {
    return FirstToExpire(mTempBagData.TempBagInfo, [=](const auto& entry) {
        // ItemIdOf gives 0 for ships and crews, so has_item_item keeps them from matching an
        // itemId of 0.
        return entry.item_detail().has_item_item() && ItemIdOf(entry) == itemId;
    });
}

// Unlike the other lookups, this one also finds expired entries. An unknown id gives an empty
// list.
CommonItemList TempBagService::GetItemsByTemBagId(uint32_t id) const {
    CommonItemList items;
    for (const protocol::TempBagItem& entry : mTempBagData.TempBagInfo.bag_items())
        if (entry.id() == id) AddContents(entry.item_detail(), items);
    return items;
}

// The order of the table decides first: all of temp_bag_id is tried before item_id, and an id
// listed earlier wins even if a later one has an entry that expires sooner. Expiry decides only
// between entries with the same id.
const protocol::TempBagItem* TempBagService::FindSupply(int energyItemId) const {
    const auto* supply = temp_bag_supply_list_raw::GetData(energyItemId);
    if (!supply) return nullptr;
    for (const int bagCfgId : supply->temp_bag_id)
        if (const auto* entry = GetBagItemByBagCfgId(bagCfgId)) return entry;
    for (const int itemId : supply->item_id)
        if (const auto* entry = GetBagItemByItemID(itemId)) return entry;
    return nullptr;
}

bool TempBagService::TryAutoUseEnergyRefillItem(int energyItemId, UsedCallback usedCallback) {
    const protocol::TempBagItem* entry = FindSupply(energyItemId);
    if (!entry) return false;
    // Passes on the id and not the pointer, which may be invalid once the bag changes. True means
    // that a request was started; whether it succeeded is known only in the callback.
    AutoUse(static_cast<int>(entry->id()), std::move(usedCallback));
    return true;
}

// Both parameters are taken by value, because the coroutine still needs the callback after
// co_await, when the caller has long returned.
Task<> TempBagService::AutoUse(int id, UsedCallback usedCallback) {
    auto answer = co_await SendGetTempBagItemReqMsg(id);
    if (!answer) answer.emplace().set_ret(protocol::RcErr);
    usedCallback(*answer);
}

const char* TempBagService::WarningOfFullBags() const {
    // A full crew bag or full ship slots alone give no warning, as rewards can still go to the
    // temporary bag.
    if (!IsBagFull()) return nullptr;
    const bool crewFull = Service<CrewService>().IsCrewBagFull();
    const bool slotFull = Service<ShipBagService>().IsSlotFull();
    if (!crewFull && !slotFull) return nullptr;
    return !slotFull   ? "LOC_TEMP_BAG_CREW_BAG_FULL"
           : !crewFull ? "LOC_TEMP_BAG_SHIP_SLOT_FULL"
                       : "LOC_TEMP_BAG_SHIP_CREW_FULL";
}

SERVICE(TempBagService, 50)
