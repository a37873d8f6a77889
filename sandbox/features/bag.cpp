// The bag: opens packs and boxes, merges items, and starts boosts when the player receives them.
#include "config/item_merge_consume_raw.h"
#include "config/item_raw.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/player/level_rewards.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Names the same item as price and as goods, so the pack leaves the bag for exactly what it
// grants. The type check comes first because an item of another type would only be swapped for
// itself.
void UseItem(Player& player, const protocol::UseItemReqMsg& request, protocol::UseItemAckMsg&) {
    const item_raw& row = RowOrRefuse<item_raw>(request.item_id(), protocol::RcItemNotFound);
    if (row.type != protocol::ITEM_TYPE_ResPkg && row.type != protocol::ITEM_TYPE_Package &&
        row.type != protocol::ITEM_TYPE_Pool)
        Refuse(protocol::RcErr, "item {} cannot be opened", row.id);
    const Item used{row.id, CountOrRefuse(request.item_num())};
    Exchange(player, {used}, {used}, protocol::IcsPkgUsing);
}

void MergeItems(Player& player, const protocol::MergeItemReqMsg& request, protocol::MergeItemAckMsg&) {
    RefuseUnlessOpen(player, protocol::SysMergeItems);
    const auto& recipe = RowOrRefuse<item_merge_consume_raw>(request.consume_id());
    const int64_t times = CountOrRefuse(request.num());
    // The count is a 64-bit number, so the products are too. Price and result grow by the same
    // factor: a recipe that takes 3 of an item takes 12 for 4 merges.
    const Items price{{recipe.consume_item1_id, recipe.consume_item1_num * times},
                      {recipe.consume_item2_id, recipe.consume_item2_num * times},
                      {recipe.price_item_id, recipe.price_item_num * times}};
    Exchange(player, price, {{recipe.item_id, recipe.item_num * times}}, protocol::IcsMergeItem);
}

// Doubles the ships' experience for the seconds in the boost's column p1. Several boosts run one after another.
void BoostExperience(Player& player, const item_raw& boost, int64_t count) {
    auto& ships = *player.Assets().mutable_ships();
    // Counts from the later of now and the present end, so a running boost is extended and an
    // expired one leaves no gap to fill. With now 1000, p1 600 and count 2, an end of 1600 becomes
    // 2800, and an end of 400 becomes 2200.
    ships.set_double_exp_expire(std::max<int64_t>(ships.double_exp_expire(), NowInSeconds()) + boost.p1 * count);
    protocol::ShipDoubleExpNtfMsg notice;
    notice.set_expire(ships.double_exp_expire());
    player.Send(notice);
}

// Adds one queue entry per item, each beginning where the one before ends. With an empty queue,
// now 1000 and p1 600, two items end at 1600 and 2200. The entries thus stay ordered by their end,
// which EndSilverBoosts needs.
void BoostSilver(Player& player, const item_raw& boost, int64_t count) {
    auto& queue = *player.Assets().mutable_exp_gold_item_infos()->mutable_infos();
    for (; count > 0; --count) {
        protocol::AwardExpGoldItemNtfMsg notice;
        const uint32_t begin = std::max(queue.empty() ? 0 : queue.rbegin()->expired_ts(), NowInSeconds());
        notice.mutable_new_item()->set_item_cfg_id(boost.id);
        notice.mutable_new_item()->set_expired_ts(begin + boost.p1);
        *queue.Add() = notice.new_item();
        player.Send(notice);
    }
}

// Stops at the first entry that still runs, as later ones end later. SilverFactor takes the front
// entry without looking at the time, so this removal is what lets the next boost take effect.
void EndSilverBoosts(Player& player) {
    auto& queue = *player.Assets().mutable_exp_gold_item_infos()->mutable_infos();
    while (!queue.empty() && queue[0].expired_ts() <= NowInSeconds()) queue.erase(queue.begin());
}

GATHERED(Handlers& handlers) {
    handlers.Add(UseItem);
    handlers.Add(MergeItems);
    handlers.itemTypes[protocol::ITEM_TYPE_XpBoosts] = BoostExperience;
    handlers.itemTypes[protocol::ITEM_TYPE_ExpGoldItem] = BoostSilver;
    handlers.onTime.Add(EndSilverBoosts);
}

}  // namespace
}  // namespace sandbox
