/*
 * Builds the data for the ship index: unlocked and total ships per nation, then one nation's ships
 * grouped by rarity. Totals and cards both start from RowsInIndex, so they agree on which ships
 * are hidden. Results go out through events. The rarity groups and a flat list share the same
 * cards, which lets RefreshReadNewState update states without building the groups again.
 */
#include "ui/hangar/index/ship_index_proxies.h"

#include <algorithm>
#include <map>

#include "config/ship_info_raw.h"
#include "services/account/custom_data_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/ship_atlas_backstage_data.h"
#include "services/service_manager.h"

namespace {

using IndexState = ShipNationIndexWindowModel::ShipItemState;

// The operators' settings must be applied before the filter, because they change not_in_index.
// Erasing works on a copy, so the table's own list stays whole.
std::vector<ship_info_raw*> RowsInIndex() {
    std::vector<ship_info_raw*> rows = GetShipAtlasState(ship_info_raw::GetDataList());
    std::erase_if(rows, [](const ship_info_raw* row) { return row->not_in_index; });
    return rows;
}

// New is tested first, since an unlocked ship may also be new and would otherwise show as Normal.
IndexState IndexStateOf(int shipCfgId) {
    return Service<ShipBagService>().IsNewShip(shipCfgId)      ? IndexState::New
           : Service<ShipBagService>().IsShipUnlock(shipCfgId) ? IndexState::Normal
                                                               : IndexState::Locked;
}

}  // namespace

const std::vector<ship_info_raw*>& GetShipAtlasState(const std::vector<ship_info_raw*>& shipList) {
    BackstageDataManager::Instance().GetData<ShipAtlasBackstageData>().UpdateShipInfoList(shipList);
    return shipList;
}

void ShipIndexWindowProxy::SetNations() {
    // The map sorts nations by id and holds only those with a visible ship, so no total is 0.
    std::map<int, int> totals;
    for (const ship_info_raw* row : RowsInIndex()) ++totals[row->nation];
    mModel.NationItemModels.clear();
    for (const auto [nation, total] : totals)
        mModel.NationItemModels.push_back({nation, Service<ShipBagService>().GetUnlockNationCount(nation), total,
                                           Service<ShipBagService>().IsNewShipByNation(nation)});
    OnNationItemModelListUpdate.Raise(mModel.NationItemModels);
}

void ShipNationIndexWindowProxy::SetRarityItemList(int nation) {
    mModel.Clear();
    std::vector<ship_info_raw*> rows = RowsInIndex();
    std::erase_if(rows, [=](const ship_info_raw* row) { return row->nation != nation; });
    // Sorting by rarity first makes equal rarities adjacent, which the grouping below relies on.
    // Rarities 3, 5, 5 become 5, 5, 3 and give two groups.
    std::ranges::sort(rows, {}, [](const ship_info_raw* row) { return std::tuple(-row->rarity, row->tag, row->id); });
    auto& groups = mModel.RarityItemModelList;
    for (ship_info_raw* row : rows) {
        if (groups.empty() || groups.back().Rarity != row->rarity) groups.push_back({row->rarity, {}});
        // Index is the card's place in the flat list, read before the card is appended: 0 for the
        // first.
        const auto card = std::make_shared<Model::ShipItemModel>();
        *card = {static_cast<int>(mModel.AllShipInNationList.size()), std::make_shared<ShipItemData>(row, true),
                 IndexStateOf(row->id)};
        groups.back().ShipItemDataList.push_back(card);
        mModel.AllShipInNationList.push_back(card);
    }
    OnRarityItemModelListUpdate.Raise(groups);
}

void ShipNationIndexWindowProxy::RefreshReadNewState() {
    for (const auto& card : mModel.AllShipInNationList) card->State = IndexStateOf(card->Ship->ShipCfgId());
    OnRarityItemModelListUpdate.Raise(mModel.RarityItemModelList);
}

void ShipNationIndexWindowProxy::ReadNewShip(Model::ShipItemModel& card) {
    card.State = IndexState::Normal;
    Service<ShipBagService>().ReadNewShip(card.Ship->ShipCfgId());
}

void ShipNationIndexWindowProxy::SaveReadNewShip() { Service<CustomDataService>().Save(); }
