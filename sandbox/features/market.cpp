// The market. Its goods change every few hours, or earlier if the player pays for it or watches an advert.
#include "base/entries.h"
#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "config/market_goods_info_raw.h"
#include "config/market_info_raw.h"
#include "config/market_refresh_rule_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "protocol/item/market.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/adverts.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using Good = const market_goods_info_raw*;

protocol::MarketInfo& MarketOf(Player& player) { return *player.Assets().mutable_market_info(); }

// Returns the first slot from this position on that the player must pay to unlock, or -1.
int FirstLocked(int position) {
    // Stops at the first position without a row, so positions must follow each other without gaps.
    // If slots 1 and 2 are free and slot 3 has a price, FirstLocked(1) returns 3.
    for (; const market_info_raw* slot = market_info_raw::GetData(position); ++position)
        if (slot->unlock_price > 0) return position;
    return -1;
}

// --- The draw

struct MarketMonth {
    static constexpr char kName[] = "market";
    int64_t month = 0;
    FIELDS(month)
};

// Numbers periods of 30 days since 1970, not calendar months: period 1 begins at second 2592000.
int64_t MonthOf(int64_t seconds) { return seconds / (30 * kSecondsOfDay); }

// Adds an entry with a count of 0 if the good has none, so even GoodsFor, which only reads the
// count, can make the list grow.
protocol::MarketItemMonthInfo& AppearancesOf(protocol::MarketInfo& market, int goodId) {
    auto& counts = *market.mutable_market_month_items();
    return FindOrAddEntry(counts, goodId, &protocol::MarketItemMonthInfo::cfg_id,
                          &protocol::MarketItemMonthInfo::set_cfg_id);
}

// Collects the goods that may appear now. Both level bounds are inclusive. A monthly limit of 0
// means no limit, and with a limit of 3, a good is left out once it has appeared three times,
// bought or not.
std::vector<Good> GoodsFor(Player& player) {
    std::vector<Good> goods;
    for (Good good : market_goods_info_raw::GetDataList()) {
        if (player.Level() < good->min_player_level || player.Level() > good->max_player_level) continue;
        const int appeared = AppearancesOf(MarketOf(player), good->id).appear_times();
        if (good->limit_month == 0 || appeared < good->limit_month) goods.push_back(good);
    }
    return goods;
}

// Draws one good that fits `isMeant` and removes it from `goods`, so that later draws cannot
// return it. Returns null if no fitting good has a weight.
Good Take(Dice& dice, std::vector<Good>& goods, auto isMeant) {
    std::vector<int> weights;
    // Goods that do not fit get weight 0 instead of being left out, so that the drawn index also
    // holds for `goods`. With weights 5, 2 and 3 and the second good unfit, the draw uses 5, 0 and
    // 3.
    for (Good good : goods) weights.push_back(isMeant(*good) ? good->item_weight : 0);
    if (std::ranges::count(weights, 0) == std::ssize(weights)) return nullptr;
    const auto taken = goods.begin() + static_cast<std::ptrdiff_t>(dice.Weighted(weights));
    Good good = *taken;
    goods.erase(taken);
    return good;
}

// Each rule of the market guarantees some goods of one group; the other slots are filled at random. No good appears
// twice.
std::vector<Good> DrawGoods(Player& player) {
    Dice& dice = player.world.Dice();
    std::vector<Good> goods = GoodsFor(player), drawn;
    // If a group runs out of goods, its rule yields fewer than it guarantees, and the loop below
    // fills the gap from the other groups.
    for (const market_refresh_rule_raw* rule : market_refresh_rule_raw::GetDataList())
        for (int i = 0; i < rule->item_guaranteed; ++i)
            if (Good good = Take(dice, goods, [&](auto& each) { return each.item_group == rule->item_group; }))
                drawn.push_back(good);
    const auto slots = market_info_raw::GetDataList().size();
    while (drawn.size() < slots) {
        Good good = Take(dice, goods, [](auto&) { return true; });
        // No goods are left, so the market gets fewer goods than it has slots.
        if (!good) break;
        drawn.push_back(good);
    }
    // The rules may guarantee more goods than there are slots. Cutting before the shuffle drops
    // the goods of the last rules, and Draw does not count these as having appeared.
    drawn.resize(std::min(drawn.size(), slots));
    // Shuffles, because the guaranteed goods would otherwise fill the first slots and the random
    // ones the last, which are locked the longest.
    for (int i = static_cast<int>(drawn.size()) - 1; i > 0; --i) std::swap(drawn[i], drawn[dice.Between(0, i)]);
    return drawn;
}

void Draw(Player& player) {
    protocol::MarketInfo& market = MarketOf(player);
    // Reset the counts before drawing, because GoodsFor leaves out goods by these counts.
    if (int64_t& month = player.Record<MarketMonth>().month; month != MonthOf(NowInSeconds())) {
        month = MonthOf(NowInSeconds());
        market.clear_market_month_items();
    }
    const std::vector<Good> goods = DrawGoods(player);
    market.clear_market_items();
    for (Good good : goods) {
        protocol::MarketItemInfo& slot = *market.add_market_items();
        // The size already includes the new slot, so positions start at 1, like those passed to
        // FirstLocked.
        slot.set_item_pos(market.market_items_size());
        slot.set_cfg_id(good->id);
        const int last = static_cast<int>(good->purchase_price.size()) - 1;
        // The price is drawn once and stored with the slot. BuyInMarket charges this one, so it
        // stays the same until the next draw.
        slot.set_price(good->purchase_price.at(player.world.Dice().Between(0, last)));
        const auto& item = RowOrRefuse<item_raw>(good->item_id);
        // The crew is created now rather than when it is bought, so that the player receives
        // exactly the crew on offer.
        if (item.type == protocol::ITEM_TYPE_Crew)
            *slot.mutable_crew() = NewCrew(player, RowOrRefuse<crews_info_raw>(item.relate_id));
        protocol::MarketItemMonthInfo& appearances = AppearancesOf(market, good->id);
        appearances.set_appear_times(appearances.appear_times() + 1);
    }
    market.set_last_refresh_time(NowInSeconds());
}

// --- Handlers

void RefreshMarket(Player& player, const protocol::RefreshMarketReqMsg& request,
                   protocol::RefreshMarketAckMsg& answer) {
    RefuseUnlessOpen(player, protocol::SysMarket);
    // Refers to the market that Draw changes in place, so the answer below contains the new goods
    // and time.
    const protocol::MarketInfo& market = MarketOf(player);
    if (request.is_auto()) {
        // Adds in 64 bits, so that the sum cannot wrap around. A refresh time of 0, as in a new
        // market or after the clock was set back, lets the first draw happen at once.
        if (int64_t{market.last_refresh_time()} + SystemConfig::MarketRefreshInterval > NowInSeconds())
            Refuse(protocol::RcTime, "the goods are still fresh");
    } else if (request.ads_cfg_id() != 0) {
        PayWithAdvert(player, kMarketAdvert, protocol::RcMaxRefreshTimes);
    } else {
        Pay(player, {ToItem(*MarketRefreshCost())}, protocol::IcsRefreshMarket);
    }
    Draw(player);
    *answer.mutable_market_items() = market.market_items();
    answer.set_last_refresh_time(market.last_refresh_time());
    answer.set_left_second(SystemConfig::MarketRefreshInterval);
    answer.set_unlock_item_pos(market.unlock_item_pos());
}

void UnlockSlot(Player& player, const protocol::UnlockMarketItemPosReqMsg&,
                protocol::UnlockMarketItemPosAckMsg& answer) {
    protocol::MarketInfo& market = MarketOf(player);
    // The position is -1 once no slot with a price is left.
    if (market.unlock_item_pos() < 1) Refuse(protocol::RcAlready, "all slots are open");
    const auto& slot = RowOrRefuse<market_info_raw>(market.unlock_item_pos());
    Pay(player, {{slot.unlock_item, slot.unlock_price}}, protocol::IcsUnlockMarketItemPos);
    // Slots open in order, and those without a price are skipped: if slot 3 was bought, slot 4 is
    // free and slot 5 has a price, the next one is 5.
    market.set_unlock_item_pos(FirstLocked(slot.id + 1));
    answer.set_unlock_item_pos(market.unlock_item_pos());
}

void BuyInMarket(Player& player, const protocol::BuyMarketItemReqMsg& request, protocol::BuyMarketItemAckMsg& answer) {
    answer.set_item_pos(request.item_pos());
    protocol::MarketInfo& market = MarketOf(player);
    auto& slots = *market.mutable_market_items();
    const auto slot = std::ranges::find(slots, request.item_pos(), &protocol::MarketItemInfo::item_pos);
    // Slots before the first locked one are open: if that is slot 4, the player can buy from 1 to
    // 3. With -1, the position is not limited.
    if (slot == slots.end() || (market.unlock_item_pos() > 0 && slot->item_pos() >= market.unlock_item_pos()))
        Refuse(protocol::RcUnlock, "slot {} is not open", request.item_pos());
    if (slot->is_bought()) Refuse(protocol::RcBuyLimit, "slot {} is sold out", slot->item_pos());
    slot->set_is_bought(true);

    const auto& good = RowOrRefuse<market_goods_info_raw>(slot->cfg_id());
    const Item price{good.purchase_item, slot->price()};
    if (slot->has_crew()) {
        // Check for room before paying, as with the berth for a ship below.
        if (!HasRoomForCrew(player, KindOf(slot->crew())))
            Refuse(protocol::RcMaxSlot, "the player has no room for the crew");
        Pay(player, {price}, protocol::IcsBuyMarketItem);
        ReceiveCrew(player, slot->crew());
        return;
    }
    const bool isShip = RowOrRefuse<item_raw>(good.item_id).type == protocol::ITEM_TYPE_Ship;
    if (isShip && !HasFreeBerth(player)) Refuse(protocol::RcMaxSlot, "the player has no berth for the ship");
    Exchange(player, {price}, {{good.item_id, 1}}, protocol::IcsBuyMarketItem);
}

// Creates the player's market if it is missing. RefreshMarket draws its goods.
void OpenMarket(Player& player) {
    // Check has_market_info() before calling MarketOf, which creates the market and would make it
    // look as if it had been set up.
    if (!player.Assets().has_market_info()) MarketOf(player).set_unlock_item_pos(FirstLocked(1));
}

void DropUnknownGoods(Player& player) {
    // Comes first because MarketOf would create a market whose first locked slot is 0, which
    // BuyInMarket takes to mean that all slots are open. Goods that remain after the removal keep
    // their positions, which is why BuyInMarket searches by position and not by index.
    OpenMarket(player);
    DropWhereRowIsGone<market_goods_info_raw>(*MarketOf(player).mutable_market_items(),
                                              &protocol::MarketItemInfo::cfg_id);
}

GATHERED(Handlers& handlers) {
    handlers.Add(RefreshMarket);
    handlers.Add(UnlockSlot);
    handlers.Add(BuyInMarket);
    handlers.onNewPlayer.Add(OpenMarket);
    handlers.onLoad.Add(DropUnknownGoods);
    // With a refresh time in the future, the player would have to wait until the clock caught up.
    // Clearing it allows an automatic refresh right away.
    handlers.onClockBack.Add([](Player& player) { MarketOf(player).clear_last_refresh_time(); });
}

}  // namespace
}  // namespace sandbox
