/*
 * Orders ships by one chosen key and settles ties with a fixed chain of further keys.
 * ComparisonFor maps an order type to its comparison, which compares its own key and hands a tie
 * to DefaultSort through OrDefault; the order by rank is DefaultSort itself. DefaultSort compares
 * a tuple of attributes, then favourites and locks, which it asks of ShipBagService, and finally
 * the ids. As different ids never tie, the sorted list doesn't depend on how it was arranged
 * before.
 */
#include "services/hangar/ship_order.h"

#include <algorithm>
#include <tuple>

#include "base/log.h"
#include "config/ship_info_raw.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

using ShipComparison = int (*)(const ShipItemData&, const ShipItemData&);

// Returns null for a value outside the enum, which the two callers treat differently: SortShipItem
// leaves the list alone, and SortShipsOrder logs an error and uses DefaultSort.
ShipComparison ComparisonFor(ShipsOrderType orderType) {
    switch (orderType) {
        case ShipsOrderType::RANK: return SortByRank;
        case ShipsOrderType::LEVEL: return SortByLevel;
        case ShipsOrderType::RARITY: return SortByRarity;
        case ShipsOrderType::COLOR: return SortByColor;
        case ShipsOrderType::LAST_BATTLE_TIME: return SortByLastBattleTime;
        case ShipsOrderType::NATION: return SortByNation;
        case ShipsOrderType::FAVORITE: return SortByFavorite;
        case ShipsOrderType::BLESSING: return SortByBlessing;
        case ShipsOrderType::POWER: return SortByPower;
        case ShipsOrderType::INDEX: return SortByIndex;
    }
    return nullptr;
}

// Needs only operator<, so it also takes tuples and pairs, where the first differing element
// decides. For 5 and 3 it returns -1, for 3 and 5 it returns 1, and for equal keys 0.
template <class Key>
int HigherFirst(const Key& first, const Key& second) {
    return second < first ? -1 : first < second;
}

// Returns 0 for a placeholder, which has no row in the table of ships.
int NationOf(const ShipItemData& ship) { return ship.ShipInfoRaw() ? ship.ShipInfoRaw()->nation : 0; }
int ColorOf(const ShipItemData& ship) { return ship.ShipInfoRaw() ? ship.ShipInfoRaw()->color_type : 0; }

bool IsLiked(const ShipItemData& ship) {
    return Service<ShipBagService>().IsShipLiked(static_cast<uint32_t>(ship.Id()));
}

bool IsLocked(const ShipItemData& ship) {
    return Service<ShipBagService>().IsShipLocked(static_cast<uint32_t>(ship.Id()));
}

// The order of the elements is their priority. The nation is negated because the tuple is compared
// highest first: nations 2 and 5 become -2 and -5, so nation 2 comes first.
auto DefaultKey(const ShipItemData& ship) {
    return std::tuple(ship.LevelRankAttribute().Rank(), ship.LevelRankAttribute().Level(), ship.AscensionLevel(),
                      ship.BlessingLv(), ship.Rarity(), -NationOf(ship), ColorOf(ship), ship.ShipCfgId());
}

int OrDefault(int order, const ShipItemData& s1, const ShipItemData& s2) { return order ? order : DefaultSort(s1, s2); }

}  // namespace

void SortShipItem(ShipItemList& shipList, ShipsOrderType sortType) {
    // A ship compared with itself gives 0 and so false, as the sort requires.
    if (const ShipComparison compare = ComparisonFor(sortType))
        std::ranges::sort(shipList, [=](const auto& s1, const auto& s2) { return compare(*s1, *s2) < 0; });
}

int SortShipsOrder(const ShipItemData& s1, const ShipItemData& s2, ShipsOrderType orderType) {
    if (const ShipComparison compare = ComparisonFor(orderType)) return compare(s1, s2);
    LogError("Predication for OrderType:{} not defined!", static_cast<int>(orderType));
    return DefaultSort(s1, s2);
}

int DefaultSort(const ShipItemData& s1, const ShipItemData& s2) {
    // The tuple goes first, so the service is asked about favourites and locks only for ships that
    // are equal in all of it.
    if (const int order = HigherFirst(DefaultKey(s1), DefaultKey(s2))) return order;
    if (const int order = HigherFirst(IsLiked(s1), IsLiked(s2))) return order;
    if (const int order = HigherFirst(IsLocked(s1), IsLocked(s2))) return order;
    return CompareByShipId(s1, s2);
}

// Needs no key of its own, because the rank is the first element of DefaultKey.
int CompareByShipRank(const ShipItemData& s1, const ShipItemData& s2) { return DefaultSort(s1, s2); }

int CompareByLevel(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(s1.LevelRankAttribute().Level(), s2.LevelRankAttribute().Level()), s1, s2);
}

int CompareByRarity(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(s1.Rarity(), s2.Rarity()), s1, s2);
}

int CompareByColor(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(ColorOf(s1), ColorOf(s2)), s1, s2);
}

// LoadShipServiceTime and SaveShipServiceTime set these times.
int CompareByShipBattleTime(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(s1.TimeStamp, s2.TimeStamp), s1, s2);
}

int CompareByNation(const ShipItemData& s1, const ShipItemData& s2) {
    // Negated to put the lower nation first, as in DefaultKey.
    return OrDefault(-HigherFirst(NationOf(s1), NationOf(s2)), s1, s2);
}

int CompareByShipFavorite(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(IsLiked(s1), IsLiked(s2)), s1, s2);
}

int CompareByShipBlessing(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(s1.BlessingLv(), s2.BlessingLv()), s1, s2);
}

int CompareByShipPower(const ShipItemData& s1, const ShipItemData& s2) {
    return OrDefault(HigherFirst(s1.TotalPower(), s2.TotalPower()), s1, s2);
}

int CompareByShipCfgId(const ShipItemData& s1, const ShipItemData& s2) {
    // Type ids matter only between ships of equal rarity; the higher id comes first.
    return OrDefault(HigherFirst(std::pair(s1.Rarity(), s1.ShipCfgId()), std::pair(s2.Rarity(), s2.ShipCfgId())), s1,
                     s2);
}

// The lower id comes first. This must not use OrDefault: DefaultSort ends here, so comparing a
// ship with itself would recurse forever.
int CompareByShipId(const ShipItemData& s1, const ShipItemData& s2) { return -HigherFirst(s1.Id(), s2.Id()); }
