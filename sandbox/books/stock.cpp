/*
 * Keeps the count of each stackable item in the player's item bag and raises the counts of
 * refilling items as time passes. Spending and receiving go through a StockChanges object: it
 * first brings the refills up to date, then Take and Put change the bag at once while one
 * notification is collected, and Tell sends it and reports the deeds. For refills only the time of
 * the last one is stored, so the gain is calculated from the elapsed time whenever RefillAll runs.
 */
#include "sandbox/books/stock.h"

#include <climits>

#include "base/entries.h"
#include "config/item_raw.h"
#include "config/item_refill_raw.h"
#include "config/role_init_item_raw.h"
#include "config/role_levelup_raw.h"
#include "items/orders_item.h"
#include "sandbox/books/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

constexpr int64_t kNoLimit = INT32_MAX;

void SetCount(Player& player, int64_t itemId, int64_t count) {
    auto& stock = *player.Assets().mutable_item_bag()->mutable_info();
    FindOrAddEntry(stock, itemId, &protocol::ItemInfo::cfg_id, &protocol::ItemInfo::set_cfg_id).set_count(count);
}

// --- Refills

protocol::ItemRefillInfo& RefillOf(Player& player, int itemId) {
    auto& refills = *player.Assets().mutable_item_refill()->mutable_refill_info();
    if (auto* known = FindEntry(refills, static_cast<uint32_t>(itemId), &protocol::ItemRefillInfo::item_cfg_id))
        return *known;
    // Add the item even if its count is 0, because items only regenerate on the client if they are in its bag.
    SetCount(player, itemId, CountOf(player, itemId));
    protocol::ItemRefillInfo& refill = *refills.Add();
    refill.set_item_cfg_id(itemId);
    refill.set_last_refill_time(Now());
    return refill;
}

void SetRefillTime(Player& player, int itemId, int64_t time) {
    RefillOf(player, itemId).set_last_refill_time(time);
    protocol::LastRefillTimeChgNtfMsg notice;
    notice.set_item_cfg_id(itemId);
    notice.set_last_refill_time(time);
    player.Send(notice);
}

bool IsDaily(const item_refill_raw& rule) { return rule.refill_time_type == 1; }

// Raises the count of an item that refills over time. The client does this by itself too, so it must get the new refill
// time before the new count.
void Refill(Player& player, const item_raw& item) {
    const item_refill_raw* rule = item.ItemRefillRaw();
    // A period of 0 would cause a division by zero below. For daily items refill_time is a time of
    // day, so 0 is valid there.
    if (!rule || (!IsDaily(*rule) && rule->refill_time <= 0)) return;
    const int64_t period = (IsDaily(*rule) ? kSecondsOfDay : rule->refill_time) * 1000;
    auto last = static_cast<int64_t>(RefillOf(player, item.id).last_refill_time());
    if (last > Now()) SetRefillTime(player, item.id, last = Now());  // the device's clock was ahead at the last refill
    // Daily refills are due refill_time seconds into a day, so the last time moves back to that
    // point. With refill_time 14400 and a last refill 10 hours into a day, late is 6 hours and
    // last becomes hour 4.
    if (const int64_t late = IsDaily(*rule) ? (last - rule->refill_time * 1000) % period : 0; late != 0)
        SetRefillTime(player, item.id, last -= late);
    // Orders can be above their limit. The room is then 0 and not negative, so that a refill takes
    // nothing away.
    const int64_t count = CountOf(player, item.id), room = std::max<int64_t>(0, LimitOf(player, item.id) - count);
    const int64_t periods = (Now() - last) / period;
    // An item at its limit keeps its old time here, and RestartRefillIfFull renews it when the
    // item is spent. Daily items have no such restart, so their time moves on even without room.
    if (periods <= 0 || (room == 0 && !IsDaily(*rule))) return;
    // Moves on by whole periods to keep the one that has begun. With a period of 360 seconds and
    // 800 seconds elapsed, 2 periods count and 80 seconds remain for the next.
    SetRefillTime(player, item.id, last + periods * period);
    const int64_t gain =
        rule->refill_type == protocol::DailyMax ? room : std::min(room, periods * rule->refill_item_count);
    if (gain == 0) return;
    SetCount(player, item.id, count + gain);
    protocol::ItemChgNtfMsg notice;
    auto& change = *notice.add_count_change();
    change.set_cfg_id(item.id);
    change.set_change(gain);
    change.set_cnt(count + gain);
    player.Send(notice);
}

void RefillAll(Player& player) {
    for (const item_raw* item : item_raw::GetDataList())
        if (item->refill_policy != 0) Refill(player, *item);
}

// Restarts the refill period of an item at its limit, because the time spent at the limit does not count.
void RestartRefillIfFull(Player& player, const item_raw& item) {
    // Has to run before the count falls or the limit rises. Afterwards the item would no longer
    // look full, and the time spent at the limit would be paid out as refills.
    const item_refill_raw* rule = item.ItemRefillRaw();
    if (rule && !IsDaily(*rule) && CountOf(player, item.id) >= LimitOf(player, item.id))
        SetRefillTime(player, item.id, Now());
}

// --- Player lifecycle

void GiveFirstItems(Player& player) {
    for (const role_init_item_raw* row : role_init_item_raw::GetDataList())
        SetCount(player, row->item_id, row->item_amount);
    RefillAll(player);
}

void DropUnknownItems(Player& player) {
    DropWhereRowIsGone<item_raw>(*player.Assets().mutable_item_bag()->mutable_info(), &protocol::ItemInfo::cfg_id);
    DropWhereRowIsGone<item_raw>(*player.Assets().mutable_item_refill()->mutable_refill_info(),
                                 &protocol::ItemRefillInfo::item_cfg_id);
}

void TellLimits(Player& player, protocol::PlayerLoginAckMsg& answer) {
    for (auto& item : *answer.mutable_player_assets()->mutable_item_bag()->mutable_info())
        if (const int64_t limit = LimitOf(player, item.cfg_id()); limit != kNoLimit) item.set_limit(limit);
}

void AddStoredItem(Player& player, const StoredRow& row) {
    SetCount(player, RowOrRefuse<item_raw>(row.Number("item")).id, row.Number("count"));
}

GATHERED(Handlers& handlers) {
    handlers.onNewPlayer.Add(GiveFirstItems);
    handlers.onLoad.Add(DropUnknownItems);
    handlers.onLogin.Add(TellLimits);
    handlers.onTime.Add(RefillAll);
    handlers.AddStoredRows("bag", AddStoredItem);
}

}  // namespace

int64_t CountOf(const Player& player, int64_t itemId) {
    const auto& stock = player.data.player_assets().item_bag().info();
    const auto found = std::ranges::find(stock, itemId, &protocol::ItemInfo::cfg_id);
    return found == stock.end() ? 0 : found->count();
}

int64_t LimitOf(const Player& player, int64_t itemId) {
    const auto* first = role_init_item_raw::GetFirstDataIf([&](const auto& row) { return row.item_id == itemId; });
    if (!first || first->limit <= 0) return kNoLimit;
    // Each level reached can add to the limit of orders. With a base of 100 and rows for levels 1
    // to 3 that add 0, 2 and 2, a player at level 3 gets 104.
    int64_t limit = first->limit;
    if (itemId == kOrdersItem)
        for (const role_levelup_raw* row : role_levelup_raw::GetDataList())
            if (row->id <= player.Level()) limit += row->action_point_limit;
    return limit;
}

int64_t RoomFor(const Player& player, int64_t itemId) {
    // Rewards may raise the number of orders (energy) above the limit. The limit only stops the refill over time.
    return std::max<int64_t>(0, (itemId == kOrdersItem ? kNoLimit : LimitOf(player, itemId)) - CountOf(player, itemId));
}

void RaiseLevel(Player& player) {
    const item_raw* orders = item_raw::GetData(kOrdersItem);
    if (orders) RestartRefillIfFull(player, *orders);
    player.Role().set_lv(player.Level() + 1);
    if (LimitOf(player, kOrdersItem) == kNoLimit) return;
    protocol::ItemChgNtfMsg notice;
    auto& change = *notice.add_limit_change();
    change.set_cfg_id(kOrdersItem);
    change.set_limit(LimitOf(player, kOrdersItem));
    player.Send(notice);
}

void Pay(Player& player, const Items& price, protocol::ItemChgSource source, protocol::RetCode code) {
    StockChanges changes(player, source);
    changes.Take(price, code);
    changes.Tell();
}

StockChanges::StockChanges(Player& player, protocol::ItemChgSource source) : mPlayer(player) {
    mNotice.set_source(source);
    RefillAll(player);  // refills are not calculated regularly for players who are offline
}

void StockChanges::Take(const Items& price, protocol::RetCode code) {
    // The bag changes entry by entry, so an item listed twice is checked against what is left.
    // With 5 in stock, a price of 3 and 3 is refused at the second entry.
    for (const auto& [id, count] : price) {
        if (id == 0 || count == 0) continue;
        // A negative count would add items in the call of Change below.
        if (count < 0 || count > CountOf(mPlayer, id))
            Refuse(code, "it costs {} of item {}, and the player has {}", count, id, CountOf(mPlayer, id));
        RestartRefillIfFull(mPlayer, RowOrRefuse<item_raw>(id));
        Change(id, -count);
    }
}

int64_t StockChanges::Put(const Item& item) {
    // With room for 30 of 50 items, 30 are added and 20 are returned. Without room nothing changes
    // and the full count is returned.
    const int64_t fitting = std::min(item.count, RoomFor(mPlayer, item.id));
    if (fitting > 0) Change(item.id, fitting);
    return item.count - fitting;
}

void StockChanges::Change(int64_t itemId, int64_t change) {
    SetCount(mPlayer, itemId, CountOf(mPlayer, itemId) + change);
    // Kept apart from the notification, which has one entry per item with the net change. Taking
    // 10 and putting back 4 of an item shows the client -6, while listeners hear of 10 spent and 4
    // gained.
    mChanges.push_back({itemId, change});
    auto& entries = *mNotice.mutable_count_change();
    auto& entry =
        FindOrAddEntry(entries, itemId, &protocol::ItemCntChgInfo::cfg_id, &protocol::ItemCntChgInfo::set_cfg_id);
    entry.set_change(entry.change() + change);
    entry.set_cnt(CountOf(mPlayer, itemId));
}

// Sends the counts before the listeners run, so they go out ahead of anything the listeners send.
// The changes are not cleared, so call this once per object.
void StockChanges::Tell() {
    if (!mChanges.empty()) mPlayer.Send(mNotice);
    for (const auto& [id, change] : mChanges) {
        if (change < 0) Did(mPlayer, Spent{static_cast<int>(id), -change, mNotice.source()});
        else Did(mPlayer, Gained{static_cast<int>(id), change, mNotice.source()});
    }
}

}  // namespace sandbox
