// The rows of the recharge shop: for money, for another item or for free, limited per day, week or month.
#include "base/entries.h"
#include "protocol/player/player_assets.pb.h"
#include "rules/recharge_limits.h"
#include "sandbox/features/payments/products.h"
#include "sandbox/features/shop/goods.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using protocol::RechargeShopItemInfo;
using protocol::RechargeShopRaw;

constexpr uint32_t kExtraEveryDay = 2;  // added_reward_type of rows that give their extra reward every day

std::optional<RechargeShopRaw> FindRow(uint32_t id) {
    // The row found is copied into the optional, so the caller can keep it after `all` has gone
    // out of scope.
    for (const auto all = Published().Record<protocol::RechargeConfig>("recharge_conf");
         const auto& row : all.shop_raws())
        if (row.id() == id) return row;
    return std::nullopt;
}

RechargeShopRaw RowOfShop(uint32_t id) {
    const auto row = FindRow(id);
    if (!row) Refuse(protocol::RcRechargeItem, "the shop has no row {}", id);
    return *row;
}

auto& RecordsOf(Player& player) { return *player.Assets().mutable_recharge_shop_info()->mutable_shop_item_infos(); }

// The two counts start again independently: the purchases by the row's own period, the extra
// rewards by date. Both tests look at the record as the last purchase left it, so this has to run
// before a new purchase overwrites last_bought_time.
void BeginNewPeriod(const RechargeShopRaw& row, RechargeShopItemInfo& record) {
    if (IsCountOver(row, record, NowInSeconds(), 0)) record.set_bought_times(0);
    // A row with one extra reward a day that was bought yesterday goes from 1 back to 0 here, even
    // if its purchases still count. With another added_reward_type the count stays, and
    // added_reward_times is then a limit for good.
    if (row.added_reward_type() == kExtraEveryDay && !IsOfThisDate(record.last_bought_time()))
        record.set_extra_reward_times(0);
}

// Adds an empty record at the first use of a row, and brings an old one up to date before
// returning it, so callers compare limits with counts of the current period. The reference points
// into the player's assets, so changes to it are kept.
RechargeShopItemInfo& RecordOf(Player& player, const RechargeShopRaw& row) {
    auto& records = RecordsOf(player);
    RechargeShopItemInfo& record =
        FindOrAddEntry(records, row.id(), &RechargeShopItemInfo::shop_item_id, &RechargeShopItemInfo::set_shop_item_id);
    BeginNewPeriod(row, record);
    return record;
}

void RefuseBeyondLimit(const RechargeShopRaw& row, const RechargeShopItemInfo& record) {
    if (IsUsedUp(row, record)) Refuse(protocol::RcBuyLimit, "row {} is used up", row.id());
}

void HandOver(Player& player, const RechargeShopRaw& row, protocol::ItemChgSource source) {
    RechargeShopItemInfo& record = RecordOf(player, row);
    GrantGoods(player, row, source);
    // Type 0 means no extra reward. With added_reward_times 1, the first purchase finds 0 < 1 and
    // gets it, and the second finds 1 < 1 and does not.
    if (row.added_reward_type() != 0 && record.extra_reward_times() < row.added_reward_times()) {
        LeaveInTemporaryBag(player, ToItems(row.added_goods_in_temp_bag()));
        record.set_extra_reward_times(record.extra_reward_times() + 1);
    }
    record.set_bought_times(record.bought_times() + 1);
    record.set_last_bought_time(NowInSeconds());
}

uint32_t OrderRow(Player& player, Order& order) {
    const RechargeShopRaw row = RowOfShop(order.Id());
    if (row.iap_id() == 0) Refuse(protocol::RcEmptyIapId, "row {} is not for money", row.id());
    // The limit is tested when the order is made; HandOverRow delivers without testing it again.
    RefuseBeyondLimit(row, RecordOf(player, row));
    return row.iap_id();
}

void HandOverRow(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice) {
    const RechargeShopRaw row = RowOfShop(order.Id());
    HandOver(player, row, protocol::IcsRechargeRechargeShop);
    // Fetched again after HandOver, so that the notice carries the raised counts along with the
    // order's id.
    RechargeShopItemInfo& record = RecordOf(player, row);
    record.add_order_ids(notice.recharge().order_id());
    *notice.mutable_shop_item() = record;
}

void BuyRow(Player& player, const protocol::BuyRechargeShopItemReqMsg& request,
            protocol::BuyRechargeShopItemAckMsg& answer) {
    const RechargeShopRaw row = RowOfShop(request.shop_item_id());
    if (row.iap_id() != 0) Refuse(protocol::RcRechargeItem, "row {} is for money", row.id());
    // The limit comes before Pay, so a row that is used up costs nothing.
    RefuseBeyondLimit(row, RecordOf(player, row));
    Pay(player, {{row.consume_item_id(), row.consume_item_num()}}, protocol::IcsBuyRechargeShop);
    HandOver(player, row, protocol::IcsBuyRechargeShop);
    *answer.mutable_shop_item() = RecordOf(player, row);
}

void BeginNewPeriods(Player& player) {
    // Records whose row is no longer published are left as they are.
    for (RechargeShopItemInfo& record : RecordsOf(player))
        if (const auto row = FindRow(record.shop_item_id())) BeginNewPeriod(*row, record);
}

// After the clock has gone back, a purchase can lie in the future. Such times are cut to the
// present: with the clock now at 300, a purchase at 500 becomes 300, and one at 200 stays.
void BeginPeriodsNow(Player& player) {
    for (RechargeShopItemInfo& record : RecordsOf(player))
        record.set_last_bought_time(std::min(record.last_bought_time(), NowInSeconds()));
}

GATHERED(Handlers& handlers) {
    handlers.Add(BuyRow);
    handlers.onDay.Add(BeginNewPeriods);
    handlers.onClockBack.Add(BeginPeriodsNow);
}

GATHERED(Products& products) { products.Sell(protocol::ReShop, {OrderRow, HandOverRow}); }

}  // namespace
}  // namespace sandbox
