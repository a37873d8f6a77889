/*
 * Turns lists of items into changes to the player, for Grant, which costs nothing, and Exchange,
 * which takes a price. A Delivery works in two passes: Open unpacks and rolls the goods into
 * mGranted, and then Deliver stores plain items, ships and crews and hands over what the bag
 * cannot hold. Its members collect the results of one call, so each call makes a new Delivery. The
 * remaining functions convert game data, packages and texts into items.
 */
#include "base/text.h"
#include "config/crew_enchant_generation_raw.h"
#include "config/crew_enchant_info_raw.h"
#include "config/crew_generation_raw.h"
#include "config/crews_info_raw.h"
#include "config/item_package_raw.h"
#include "config/item_pool_raw.h"
#include "config/item_raw.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/books/pools.h"
#include "sandbox/books/ships.h"
#include "sandbox/books/stock.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// The goods themselves are opened at depth 0. Depth 10 still works and depth 11 throws, which ends
// packages or pools that contain themselves.
constexpr int kDeepestBox = 10;
// Applies to items that are rolled one at a time: 10,000 of them pass and 10,001 are refused.
constexpr int64_t kMostToRoll = 10'000;

// Opens packages and rolls random items first, and then gives everything to the player.
class Delivery {
public:
    Delivery(Player& player, protocol::ItemChgSource source, bool isWantedNow)
        : mPlayer(player), mStock(player, source), mIsWantedNow(isWantedNow) {}

    Granted Deliver(const Items& price, const Items& goods) {
        mStock.Take(price, protocol::RcItemNotEnough);
        for (const Item& item : goods) Open(item, 0);
        Items others;
        // mGranted keeps the complete list for the result, while others holds only what still has
        // to be handed over.
        for (const Item& item : mGranted.items)
            if (!PutInStock(item)) others.push_back(item);
        // Must come before HandOver: experience can raise the level, and its reward is another
        // Grant that changes the stock and reports it on its own.
        mStock.Tell();
        // A stored ship gets its id only in ReceiveShip, so the returned copy replaces the one
        // without an id. Crews have had theirs since NewCrew.
        for (auto& ship : mGranted.ships) ship = ReceiveShip(mPlayer, ship);
        for (const auto& crew : mGranted.crews) ReceiveCrew(mPlayer, crew);
        for (const Item& item : others) HandOver(RowOrRefuse<item_raw>(item.id), item.count);
        return mGranted;
    }

private:
    void Open(const Item& item, int depth) {
        // Id 0 or count 0 stands for no item and returns before the row lookup. A negative count
        // is an error in the program or its tables, so it throws instead of refusing.
        if (item.id == 0 || item.count == 0) return;
        if (item.count < 0 || depth > kDeepestBox)
            throw std::logic_error(fmt::format("{} of item {} cannot be granted", item.count, item.id));
        const item_raw& row = RowOrRefuse<item_raw>(item.id);
        if (row.type == protocol::ITEM_TYPE_Package) {
            // ItemsOfPackage multiplies by the count, so three packages with 5 of an item are
            // opened as 15 of it in one step.
            for (const Item& inner : ItemsOfPackage(row.relate_id, item.count)) Open(inner, depth + 1);
        } else if (row.type == protocol::ITEM_TYPE_ResPkg && !WaitsUntilNeeded(row)) {
            // A pack holds p2 of item p1: four packs with a p2 of 100 become 400 of p1. A pack
            // that waits falls through to the last branches and is granted closed.
            Open({row.p1, row.p2 * item.count}, depth + 1);
        } else if (OpenOne(row, depth)) {
            if (item.count > kMostToRoll) Refuse(protocol::RcErr, "{} of item {} are too many", item.count, item.id);
            // The condition above has already opened the first one, so the loop starts at 1 and a
            // count of 3 runs it twice.
            for (int64_t i = 1; i < item.count; ++i) OpenOne(row, depth);
        } else if (const auto same = std::ranges::find(mGranted.items, item.id, &Item::id);
                   same != mGranted.items.end()) {
            // Merges equal items, so that 2 and then 3 of the same id are stored and reported as
            // 5.
            same->count += item.count;
        } else {
            mGranted.items.push_back(item);
        }
    }

    // Creates a ship or crew, or draws an item from a random pool. Returns false for other types of items.
    bool OpenOne(const item_raw& row, int depth) {
        Dice& dice = mPlayer.world.Dice();
        switch (row.type) {
            // The drawn item is opened in turn, so a pool may yield a package, a ship or another
            // pool.
            case protocol::ITEM_TYPE_Pool: Open(DrawFromPool(dice, row.relate_id), depth + 1); return true;
            case protocol::ITEM_TYPE_CrewEnchantGeneration:
                Open(RollExpertise(dice, row.relate_id), depth + 1);
                return true;
            case protocol::ITEM_TYPE_Ship:
                mGranted.ships.push_back(NewShip(RowOrRefuse<ship_info_raw>(row.relate_id)));
                return true;
            case protocol::ITEM_TYPE_Crew:
                mGranted.crews.push_back(NewCrew(mPlayer, RowOrRefuse<crews_info_raw>(row.relate_id)));
                return true;
            case protocol::ITEM_TYPE_CrewGeneration:
                mGranted.crews.push_back(
                    NewCrew(mPlayer, RollKindOfCrew(dice, RowOrRefuse<crew_generation_raw>(row.relate_id))));
                return true;
            default: return false;
        }
    }

    // Rolls type and star independently and needs a row with exactly this pair, unlike
    // RollKindOfCrew, which settles for the nearest one.
    static Item RollExpertise(Dice& dice, int generationId) {
        const auto& rule = RowOrRefuse<crew_enchant_generation_raw>(generationId);
        const int type = rule.type.at(dice.Weighted(rule.type_weight));
        const int star = rule.star.at(dice.Weighted(rule.star_weight));
        const auto* rolled = crew_enchant_info_raw::GetFirstDataIf(
            [&](const auto& row) { return row.type == type && row.star == star; });
        return {Need(rolled, "expertise of the rolled kind").id};
    }

    bool WaitsUntilNeeded(const item_raw& pack) const {
        return !mIsWantedNow && RowOrRefuse<item_raw>(pack.p1).type == protocol::ITEM_TYPE_Refill;
    }

    // Adds the item to the bag. Returns false for types that the bag cannot store, such as experience.
    bool PutInStock(const Item& item) {
        const item_raw& row = RowOrRefuse<item_raw>(item.id);
        // Packs only get here if WaitsUntilNeeded kept them closed. Types with a handler of their
        // own go to that handler.
        if (row.type == protocol::ITEM_TYPE_ResPkg || row.type == protocol::ITEM_TYPE_RoleExp ||
            mPlayer.world.handlers.itemTypes.contains(row.type))
            return false;
        const int64_t rest = mStock.Put(item);
        if (mIsWantedNow && row.type == protocol::ITEM_TYPE_Refill) {
            // An Exchange is refused only if nothing fits. With room for 30 of 50 refills the
            // player gets 30, and the rest does not go to the temporary bag.
            if (rest == item.count) Refuse(protocol::RcBuyLimit, "the player has no room for item {}", item.id);
        } else if (rest > 0) {
            LeaveInTemporaryBag(mPlayer, Item{item.id, rest});
        }
        return true;
    }

    void HandOver(const item_raw& row, int64_t count) {
        if (row.type == protocol::ITEM_TYPE_RoleExp) {
            AddExperience(mPlayer, count);
        } else if (row.type == protocol::ITEM_TYPE_ResPkg) {
            LeaveInTemporaryBag(mPlayer, Item{row.id, count});
        } else {
            // The lookup cannot fail, because PutInStock turns away only the two types above and
            // those in this map.
            mPlayer.world.handlers.itemTypes.at(row.type)(mPlayer, row, count);
        }
    }

    Player& mPlayer;
    // Collects the payment and the goods, so that one Tell covers both.
    StockChanges mStock;
    // True for Exchange, which opens packs of refills at once, and false for Grant, which leaves
    // them closed.
    const bool mIsWantedNow;
    Granted mGranted;
};

}  // namespace

Granted Grant(Player& player, const Items& goods, protocol::ItemChgSource source) {
    return Delivery(player, source, false).Deliver({}, goods);
}

Granted Exchange(Player& player, const Items& price, const Items& goods, protocol::ItemChgSource source) {
    return Delivery(player, source, true).Deliver(price, goods);
}

Item ToItem(const CommonItemData& item) { return {item.CfgId(), item.Amount}; }

// Package id 0 gives an empty list, so a level without a reward needs no special case.
Items ItemsOfPackage(int packageId, int64_t times) {
    Items items;
    if (packageId != 0)
        for (const auto& item : GetPackageItemDataList(RowOrRefuse<item_package_raw>(packageId), 1))
            items.push_back({item->CfgId(), item->Amount * times});
    return items;
}

// Ids and counts alternate: "5,10,7,2" means 10 of item 5 and 2 of item 7.
Items ItemsOfText(std::string_view text) {
    Items items;
    if (text.empty()) return items;
    const auto parts = Split(text, ',');
    for (size_t i = 0; i < parts.size(); i += 2) {
        const auto id = ToInt(parts[i]), count = ToInt(i + 1 < parts.size() ? parts[i + 1] : "");
        if (!id || !count) throw std::runtime_error(fmt::format("\"{}\" is no list of items", text));
        items.push_back({*id, *count});
    }
    return items;
}

}  // namespace sandbox
