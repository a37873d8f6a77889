/*
 * Turns a tower's attribute rows into display entries, and into the ids of the ships that the
 * tower refuses. Both go through AttributesOf, which returns nothing while the siege data is
 * missing, so callers then get no buffs and no excluded ships. ShowBuffs draws the entries and
 * opens the attributes window on a click.
 */
#include "ui/siege/tower_buffs.h"

#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/loc.h"
#include "engine/ui/list.h"
#include "items/battle_ships.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_Buff.h"
#include "ui/siege/attributes_window.h"

namespace {

std::vector<fleet_pvp_attribute_pool_raw*> AttributesOf(int towerCid) {
    const auto& data = Service<FleetSiegeService>().Data();
    if (!data || !data->TowerAttribute) return {};
    auto rows = data->TowerAttribute->GetAttributeConfigListByTowerCid(towerCid);
    // The callers dereference the rows without a check, so null entries must go here.
    std::erase(rows, nullptr);
    return rows;
}

}  // namespace

std::vector<TowerBuff> GetBuffList(int towerCid) {
    std::vector<TowerBuff> buffs;
    for (const fleet_pvp_attribute_pool_raw* row : AttributesOf(towerCid)) {
        // A row with both an aura and a limitation gives two entries with the same id, the aura
        // first.
        if (const auto* aura = row->Aura_Ref()) buffs.push_back({row->id, false, Loc(aura->desc)});
        if (const auto* limitation = row->Limit_Ref()) buffs.push_back({row->id, true, Loc(limitation->desc)});
    }
    return buffs;
}

std::vector<int> GetLimitList(const ShipItemList& bag, int towerCid) {
    std::vector<int> ids;
    const auto rows = AttributesOf(towerCid);
    for (const auto& ship : bag) {
        // One unmet limitation is enough to exclude a ship. Rows without a limitation exclude
        // none.
        const auto keepsOut = [&](const fleet_pvp_attribute_pool_raw* row) {
            return row->Limit_Ref() && !IsShipAvailable(*row->Limit_Ref(), *ship);
        };
        if (std::ranges::any_of(rows, keepsOut)) ids.push_back(static_cast<int>(ship->Id()));
    }
    return ids;
}

void ShowBuffs(ui::List& list, int towerCid) {
    using Row = siege::UI_Component_FleetSiege_Buff;
    list.Fill<Row>(GetBuffList(towerCid), [](Row& row, const TowerBuff& buff) {
        row.m_c_type->SetSelectedPage(buff.isDebuff ? Row::Page_c_type::limitation : Row::Page_c_type::aura);
        row.m_title->SetText(buff.description);
        // The flag is copied because the list of buffs is a temporary that no longer exists when
        // the click comes.
        row.onClick.Set(&row, [isDebuff = buff.isDebuff] {
            UIWindowManager::Instance().ShowWindow<UIFleetSiegeAttributesWindow>(isDebuff);
        });
    });
}
