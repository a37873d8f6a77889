/*
 * Stores ships, crews and items as entries of the temporary bag, each with an id and an expiry
 * time. Deliveries pass through AddEntry, which numbers the entry and tells the client. An entry
 * leaves when the player claims it, sells it (crews only) or lets it expire; TakeOutEntry serves
 * the two requests, and DeleteEntries does the cleaning up. What has expired is turned back into
 * items and reported as LeftDeliveries.
 */
#include "sandbox/books/temporary_bag.h"

#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "config/ship_info_raw.h"
#include "config/temp_bag_raw.h"
#include "protocol/item/temporary_bag.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/ships.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using Entry = protocol::TempBagItem;
using EntryDetail = protocol::TempBagItemDetail;

// Rows of the table temp_bag.
constexpr int kRowForShips = 4, kRowForCrews = 5, kRowForItems = 6;

auto& EntriesOf(Player& player) { return *player.Assets().mutable_temp_bag_info()->mutable_bag_items(); }

// Calls the test once per entry and before erasing it, which DeleteExpiredEntries relies on to
// collect what it deletes.
template <class Test>
void DeleteEntries(Player& player, Test shallGo) {
    protocol::DeleteTempBagItemsNtfMsg notice;
    notice.set_reason(protocol::ReasonDelExpiredTime);
    auto& entries = EntriesOf(player);
    for (auto entry = entries.begin(); entry != entries.end();) {
        const bool goes = shallGo(*entry);
        if (goes) notice.add_del_ids(entry->id());
        entry = goes ? entries.erase(entry) : entry + 1;
    }
    if (!notice.del_ids().empty()) player.Send(notice);
}

Entry& AddEntry(Player& player, int rowId, const EntryDetail& detail) {
    auto& bag = *player.Assets().mutable_temp_bag_info();
    // The sequence number only goes up here, so the id of an entry that is gone is not given out
    // again.
    bag.set_seq(bag.seq() + 1);
    Entry& entry = *bag.add_bag_items();
    entry.set_id(bag.seq());
    entry.set_cfg_id(rowId);
    entry.set_expire_time(Present() + RowOrRefuse<temp_bag_raw>(rowId).count_down);
    *entry.mutable_item_detail() = detail;
    protocol::AddTempBagItemsNtfMsg notice;
    *notice.add_new_items() = entry;
    player.Send(notice);
    return entry;
}

EntryDetail DetailOf(Player& player, const Item& item) {
    const item_raw& row = RowOrRefuse<item_raw>(item.id);
    EntryDetail detail;
    // A crew is created at this point and stored whole, while a ship entry holds just the kind and
    // ClaimEntry creates the ship. Several ships or crews at once stay an item with a count.
    if (row.type == protocol::ITEM_TYPE_Ship && item.count == 1) {
        detail.mutable_item_ship()->set_ship_cfg_id(row.relate_id);
    } else if (row.type == protocol::ITEM_TYPE_Crew && item.count == 1) {
        *detail.mutable_item_crew()->mutable_crew() = NewCrew(player, RowOrRefuse<crews_info_raw>(row.relate_id));
    } else {
        detail.mutable_item_item()->set_item_id(item.id);
        // Larger counts are capped: 3,000,000,000 becomes 2,147,483,647.
        detail.mutable_item_item()->set_item_cnt(std::min<int64_t>(item.count, INT32_MAX));
    }
    return detail;
}

Item ItemOf(const EntryDetail& detail) {
    if (detail.has_item_item()) return {detail.item_item().item_id(), detail.item_item().item_cnt()};
    if (detail.has_item_ship())
        return {Need(item_raw::GetShipItem(static_cast<int>(detail.item_ship().ship_cfg_id())), "item of a ship").id};
    const uint32_t kind = detail.item_crew().crew().cfg_id();
    const item_raw* row = item_raw::GetFirstDataIf([=](const item_raw& item) {
        return item.type == protocol::ITEM_TYPE_Crew && std::cmp_equal(item.relate_id, kind);
    });
    return {Need(row, "item of a crew").id};
}

void AddItems(Player& player, int rowId, const Item& item) {
    // Each pack gets an entry of its own and is claimed singly. 3 packs give 3 entries, while 3 of
    // a plain item give one entry with the count 3.
    const bool isPack = RowOrRefuse<item_raw>(item.id).type == protocol::ITEM_TYPE_ResPkg;
    for (int64_t i = isPack ? item.count : 1; i > 0; --i)
        AddEntry(player, rowId, DetailOf(player, isPack ? Item{item.id} : item));
}

// Sends no notification, because the client removes the entry itself when it receives the answer.
EntryDetail TakeOutEntry(Player& player, uint32_t id) {
    auto& entries = EntriesOf(player);
    const auto found = std::ranges::find(entries, id, &Entry::id);
    if (found == entries.end()) Refuse(protocol::RcNotFound, "the temporary bag has no entry {}", id);
    // Has to be a copy, because erasing destroys the entry.
    const EntryDetail detail = found->item_detail();
    entries.erase(found);
    return detail;
}

// --- Requests

void ClaimEntry(Player& player, const protocol::GetTempBagItemReqMsg& request, protocol::GetTempBagItemAckMsg& answer) {
    answer.set_id(request.id());
    const EntryDetail detail = TakeOutEntry(player, request.id());
    if (detail.has_item_ship()) {
        // ReceiveShip would put a ship without a berth back into the temporary bag, so the request
        // is refused before it gets there.
        if (!HasFreeBerth(player)) Refuse(protocol::RcMaxSlot, "the player has no free berth");
        const auto& kind = RowOrRefuse<ship_info_raw>(detail.item_ship().ship_cfg_id());
        *answer.mutable_ship() = ReceiveShip(player, NewShip(kind));
    } else if (detail.has_item_crew()) {
        const protocol::CrewInfo& crew = detail.item_crew().crew();
        if (!HasRoomForCrew(player, KindOf(crew))) Refuse(protocol::RcMaxSlot, "the player has no room for the crew");
        ReceiveCrew(player, *answer.mutable_crew() = crew);
    } else {
        const Item item{detail.item_item().item_id(), detail.item_item().item_cnt()};
        const Granted granted = Exchange(player, {}, {item}, protocol::IcsGetTempBagItem);
        granted.ListItems(*answer.mutable_reward_items());
        if (!granted.ships.empty()) *answer.mutable_ship() = granted.ships.front();
        if (!granted.crews.empty()) *answer.mutable_crew() = granted.crews.front();
    }
}

void SellEntry(Player& player, const protocol::TempBagSellItemReqMsg& request,
               protocol::TempBagSellItemAckMsg& answer) {
    answer.set_id(request.id());
    const EntryDetail detail = TakeOutEntry(player, request.id());
    if (!detail.has_item_crew()) Refuse(protocol::RcSellMoneyZero, "only crews have a price");
    Grant(player, {SellPriceOf(detail.item_crew().crew())}, protocol::IcsCrewAutoSell);
}

// --- Player lifecycle

void DeleteExpiredEntries(Player& player) {
    Items left;
    DeleteEntries(player, [&](const Entry& entry) {
        // An entry counts as expired from the very second of its expiry time.
        const bool isExpired = entry.expire_time() <= NowInSeconds();
        if (isExpired) left.push_back(ItemOf(entry.item_detail()));
        return isExpired;
    });
    // Reported after the loop, because a listener that adds entries would change the list during
    // the iteration. LeftDeliveries only refers to these items, so a listener has to copy what it
    // wants to keep.
    if (!left.empty()) Did(player, LeftDeliveries{left});
}

void DropUnknownEntries(Player& player) {
    // ItemOf and ClaimEntry need the table row of the contents, so entries without one cannot
    // stay.
    DeleteEntries(player, [](const Entry& entry) {
        const EntryDetail& detail = entry.item_detail();
        if (detail.has_item_ship()) return IsRowGone<ship_info_raw>(detail.item_ship().ship_cfg_id());
        if (detail.has_item_crew()) return IsRowGone<crews_info_raw>(detail.item_crew().crew().cfg_id());
        return IsRowGone<item_raw>(detail.item_item().item_id());
    });
    // An entry with known contents outlives its row in temp_bag and moves to the row for items.
    // Its expiry time stays as it was.
    for (Entry& entry : EntriesOf(player))
        if (!temp_bag_raw::GetData(entry.cfg_id())) entry.set_cfg_id(kRowForItems);
}

void AddStoredEntry(Player& player, const StoredRow& row) {
    Entry& entry = AddEntry(player, row.Number("row"), DetailOf(player, {row.Number("item"), row.Number("count", 1)}));
    // 0 keeps the expiry time that AddEntry took from the row, and 2 lets the entry expire in 7200
    // seconds.
    if (const int hours = row.Number("hours_left")) entry.set_expire_time(NowInSeconds() + hours * 3600);
}

GATHERED(Handlers& handlers) {
    handlers.Add(ClaimEntry);
    handlers.Add(SellEntry);
    handlers.onTime.Add(DeleteExpiredEntries);
    handlers.onLoad.Add(DropUnknownEntries);
    handlers.AddStoredRows("temporary_bag", AddStoredEntry);
}

}  // namespace

void LeaveInTemporaryBag(Player& player, const Item& item) { AddItems(player, kRowForItems, item); }

void LeaveInTemporaryBag(Player& player, const Items& items) {
    for (const Item& item : items) LeaveInTemporaryBag(player, item);
}

void LeaveInTemporaryBag(Player& player, const protocol::ShipInfo& ship) {
    EntryDetail detail;
    // Only the kind is kept. Whatever else the ship had is lost, and ClaimEntry builds a new one
    // with NewShip.
    detail.mutable_item_ship()->set_ship_cfg_id(ship.cfg_id());
    AddEntry(player, kRowForShips, detail);
}

void LeaveInTemporaryBag(Player& player, const protocol::CrewInfo& crew) {
    EntryDetail detail;
    *detail.mutable_item_crew()->mutable_crew() = crew;
    AddEntry(player, kRowForCrews, detail);
}

void GrantToTemporaryBag(Player& player, int rowId) {
    if (rowId <= 0) return;
    // The entries carry rowId, so they expire after the count_down of this row and not that of the
    // row for items.
    for (const Item& item : ItemsOfText(RowOrRefuse<temp_bag_raw>(rowId).items)) AddItems(player, rowId, item);
}

}  // namespace sandbox
