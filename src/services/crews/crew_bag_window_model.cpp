/*
 * Builds the grouped lists that the crew bag displays and keeps the player's selection and sale
 * marks across rebuilds. For crews and accessories, ListAnew collects the old state, gathers and
 * sorts the entries, and the Build methods then split them into groups and finish with UpdateSale.
 * The marks live twice, as flags in the cells and as the SellSelected list, and UpdateSale copies
 * the flags to the list. Whoever changes flags must call it before the next build, because
 * ListAnew restores marks from the list. Books of expertise take a simpler path, without carrying
 * over their selection.
 */
#include "services/crews/crew_bag_window_model.h"

#include <algorithm>
#include <unordered_set>

#include "config/crew_enchant_info_raw.h"
#include "config/crews_info_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/l_items_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/crews/expertise_bag.h"
#include "services/service_manager.h"

namespace {

using CellGroups = std::map<int, std::vector<CrewItemModel>>;

// Groups come out in ascending order of the column, and cells keep their relative order within a
// group, so one sort before grouping is enough.
CellGroups GroupCells(std::vector<CrewItemModel> cells, int32_t crews_info_columns::*column) {
    CellGroups groups;
    for (CrewItemModel& cell : cells) groups[cell.Crew->CrewsInfoRaw()->*column].push_back(std::move(cell));
    return groups;
}

// Sort key: ascending slot, then descending stars, rarity and level through negation. In the same
// slot, a crew with 5 stars thus precedes one with 4, whatever their levels. The level becomes an
// int first, because negating an unsigned value would wrap around.
auto PlaceInGroup(const CrewItemModel& cell) {
    const crews_info_raw& row = *cell.Crew->CrewsInfoRaw();
    return std::tuple(row.slot, -row.star, -row.rarity, -static_cast<int>(cell.Crew->CrewInfo().lv()));
}

// Returns the set's name with the number of crews that its bonuses require.
std::string SetHeading(int setType) {
    const std::string name = Loc("LOC_CREW_SET", LocalizationManager::Instance().GetLocalizedCrewSetString(setType));
    const auto& tiers = crews_set_info_raw::GetCrewsSetListBySetType(setType);
    if (tiers.empty()) return name;
    // Tiers needing 2 and 4 crews give "Name (2-4)"; a single tier needing 3 gives "Name (3)".
    const auto [least, most] = std::ranges::minmax(tiers, {}, &crews_set_info_raw::crews_bonus);
    return tiers.size() == 1 ? fmt::format("{} ({})", name, least->crews_bonus)
                             : fmt::format("{} ({}-{})", name, least->crews_bonus, most->crews_bonus);
}

}  // namespace

std::string AccessoryBagNationItemModel::NationName() const {
    return Nation < 1 ? "" : Loc(fmt::format("LOC_NATION_{}", Nation));
}

int64_t CrewEnchantItemModel::SellPrice() const {
    // Widened before multiplying, so large stacks do not overflow an int.
    return int64_t{SellNum} * ItemData->CrewEnchantInfoRaw->sell_item_number;
}

// --- Building

std::vector<CrewItemModel> CrewBagWindowModel::ListAnew(bool isAccessory, const CrewService& service) {
    CrewBagPart& part = Part(isAccessory);
    // Remembered by id, since the cells themselves are about to be replaced. This must run while
    // the old groups still exist.
    std::unordered_set<uint64_t> picked, marked;
    for (const auto& crew : part.SellSelected) marked.insert(crew->Id());
    for (const CrewItemModel* cell : Cells(isAccessory))
        if (cell->StateType == CrewItemStateType::Selected) picked.insert(cell->Crew->Id());

    part.Listed = service.GetBagCrews();
    // Without a filter, marked crews aboard a ship are added back so that they stay listed with
    // their marks. With a filter this is skipped, because the filter itself may add crews aboard
    // ships and they would appear twice.
    if (!part.Filter)
        std::ranges::copy_if(part.SellSelected, std::back_inserter(part.Listed),
                             [&](const auto& crew) { return service.GetCrewShip(crew->Id()) != 0; });
    std::erase_if(part.Listed, [=](const auto& crew) { return crew->IsAccessory() != isAccessory; });
    // The filter checks the kind against its own IsAccessory, which therefore has to agree with
    // this part, or nothing remains.
    if (part.Filter) part.Listed = part.Filter->Filter(std::move(part.Listed), service);
    // Crews already aboard the ship being viewed are left out, while those on other ships may
    // stay.
    if (Ship)
        std::erase_if(part.Listed,
                      [&](const auto& crew) { return crew->IsInstalled() && crew->ShipId() == Ship->Id(); });

    std::vector<CrewItemModel> cells;
    cells.reserve(part.Listed.size());
    for (const auto& crew : part.Listed) {
        const crews_info_raw& row = *crew->CrewsInfoRaw();
        cells.push_back(
            {.Crew = crew,
             .StateType = picked.contains(crew->Id()) ? CrewItemStateType::Selected : CrewItemStateType::Normal,
             .IsNew = service.IsNewCrew(crew->Id()),
             .IsSellSelected = marked.contains(crew->Id()),
             .Price = isAccessory ? row.sell_price : row.GetSellPrice()});
    }
    // Stable, so entries with equal keys keep the order in which they were gathered.
    std::ranges::stable_sort(cells, {}, PlaceInGroup);
    return cells;
}

void CrewBagWindowModel::BuildCrewList(const CrewService& service) {
    CellGroups sets = GroupCells(ListAnew(false, service), &crews_info_raw::set_type);
    // Moved aside only after ListAnew has read the selection from these groups. The old groups are
    // still needed below for their fold states.
    const auto before = std::exchange(CrewBagSetItemModelList, {});
    for (auto& [setType, cells] : sets) {
        const auto old = std::ranges::find(before, setType, &CrewBagSetItemModel::SetType);
        const auto& tiers = crews_set_info_raw::GetCrewsSetListBySetType(setType);
        CrewBagSetItemModelList.push_back({.CrewsSetInfoRaw = tiers.empty() ? nullptr : tiers.front(),
                                           .SetType = setType,
                                           .SetName = SetHeading(setType),
                                           .IsFold = old == before.end() ? Crews.IsFold : old->IsFold,
                                           .CrewList = std::move(cells)});
    }
    // Also drops marks of crews that are no longer listed, so the total price covers visible
    // entries only.
    UpdateSale(false);
}

void CrewBagWindowModel::BuildAccessoryList(const CrewService& service) {
    auto& nations = AccessoryBagNationItemModelList;
    auto& universal = AccessoryBagUniversalItemModelList;
    universal.clear();  // before ListAnew, which would otherwise select the same accessories again
    CellGroups byNation = GroupCells(ListAnew(true, service), &crews_info_raw::nation);

    const bool isFold = Accessories.IsFold;
    // The first group exists even when it stays empty, because the loop below compares against it.
    // Without a ship its nation is 0. Unlike crew sets, accessory groups all take the fold state
    // of the part.
    nations = {{.Nation = Ship ? Ship->ShipInfoRaw()->nation : 0, .IsFold = isFold, .IsCurrent = true}};
    for (auto& [nation, cells] : byNation) {
        if (nation == nations.front().Nation) {
            nations.front().AccessoryList = std::move(cells);
        } else if (nation == crews_set_info_raw::UNIVERSAL_ACCESSORY_NATION) {
            // Regrouping by set keeps the sorted order. IsFirstUniversal is evaluated before the
            // push, so it is true for the first set alone.
            for (auto& [setType, ofSet] : GroupCells(std::move(cells), &crews_info_raw::set_type))
                universal.push_back({.Nation = nation,
                                     .IsFold = isFold,
                                     .IsFirstUniversal = universal.empty(),
                                     .AccessoryList = std::move(ofSet)});
        } else {
            nations.push_back({.Nation = nation, .IsFold = isFold, .AccessoryList = std::move(cells)});
        }
    }
    // Guarantees a second group, so that the index below is valid even if there are no accessories
    // of other nations.
    if (nations.size() == 1) nations.push_back({.IsFold = isFold});
    nations[1].IsOtherFirst = true;
    UpdateSale(true);
}

// Starts a new group whenever the type changes from one book to the next. A type therefore gets a
// single group only while ExpertiseInBag returns its books side by side. Selection and sale counts
// start afresh with each build.
void CrewBagWindowModel::BuildEnchantList(bool onlyNew) {
    const UniversalBagData& bag = Service<UniversalBagService>().Data();
    auto& groups = CrewEnchantSetItemModelList;
    groups.clear();
    for (const auto& book : ExpertiseInBag()) {
        const bool isNew = bag.IsNewCrewEnchant(book->CfgId());
        if (onlyNew && !isNew) continue;
        const crew_enchant_info_raw& row = *book->CrewEnchantInfoRaw;
        if (groups.empty() || groups.back().Type != row.type) {
            const std::string name = Loc<l_items_raw>(fmt::format("LOC_CREW_EXPERTISE_NAME_TYPE_{}", row.type));
            groups.push_back({.Title = fmt::format("{}({})", name, CrewAttribute::GetAttrTitle(row.attr_type)),
                              .Type = row.type,
                              .IsFold = CrewEnchantSetItemModelFoldTemp[row.type]});
        }
        groups.back().ItemList.push_back({.ItemData = book, .IsNew = isNew});
    }
}

// --- The cells

std::vector<CrewItemModel*> CrewBagWindowModel::Cells(bool isAccessory) {
    std::vector<CrewItemModel*> cells;
    const auto add = [&](std::vector<CrewItemModel>& group) {
        for (CrewItemModel& cell : group) cells.push_back(&cell);
    };
    if (isAccessory) {
        for (auto& group : AccessoryBagNationItemModelList) add(group.AccessoryList);
        for (auto& group : AccessoryBagUniversalItemModelList) add(group.AccessoryList);
    } else {
        for (auto& group : CrewBagSetItemModelList) add(group.CrewList);
    }
    return cells;
}

// Searches only the list of the crew's own kind. Returns null if the crew is not listed, for
// example because a filter excludes it.
CrewItemModel* CrewBagWindowModel::FindCell(const CrewItemData& crew) {
    for (CrewItemModel* cell : Cells(crew.IsAccessory()))
        if (cell->Crew->Id() == crew.Id()) return cell;
    return nullptr;
}

std::vector<CrewEnchantItemModel*> CrewBagWindowModel::CrewEnchantItemModelList() {
    std::vector<CrewEnchantItemModel*> cells;
    for (CrewEnchantSetItemModel& group : CrewEnchantSetItemModelList)
        for (CrewEnchantItemModel& cell : group.ItemList) cells.push_back(&cell);
    return cells;
}

void CrewBagWindowModel::ClearSelection(bool isAccessory) {
    for (CrewItemModel* cell : Cells(isAccessory)) cell->StateType = CrewItemStateType::Normal;
}

// --- Selling

void CrewBagWindowModel::SetSellSelection(bool isAccessory, bool isMarked) {
    for (CrewItemModel* cell : Cells(isAccessory))
        if (!isMarked || !cell->Crew->IsInstalled()) cell->IsSellSelected = isMarked;
}

void CrewBagWindowModel::UpdateSale(bool isAccessory) {
    CrewBagPart& part = Part(isAccessory);
    part.SellSelected.clear();
    int64_t sum = 0;
    for (const CrewItemModel* cell : Cells(isAccessory)) {
        if (!cell->IsSellSelected) continue;
        part.SellSelected.push_back(cell->Crew);
        sum += cell->Price;
    }
    // The price type comes from the first row of the table, so one currency is applied to the
    // whole sum; the table must not be empty. A new object is created each time, even for a sum of
    // 0.
    part.SellPrice = std::make_shared<UniversalItemData>(crews_info_raw::GetDataList().at(0)->sell_price_type, sum);
}

bool CrewBagWindowModel::IsAllSellSelected(bool isAccessory) {
    // The first test is needed because all_of is true for an empty list.
    return !Part(isAccessory).SellSelected.empty() &&
           std::ranges::all_of(Cells(isAccessory), &CrewItemModel::IsSellSelected);
}
