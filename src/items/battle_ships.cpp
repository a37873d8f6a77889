/*
 * Prepares ship data for the screens around a battle. Enemy ships are built from a level's NPC ids
 * and kept in a cache, while the player's ships are tested against limitations or searched for
 * auras.
 */
#include "items/battle_ships.h"

#include "config/battle_level_ship_limitation_raw.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_level_raw.h"
#include "config/fleet_pvp_ship_limitation_raw.h"
#include "config/ship_limitation.h"
#include "items/ship_item_data.h"

namespace {

using ShownShips = std::vector<std::shared_ptr<ShipItemData>>;

// References into an unordered_map survive later insertions, so a result stays valid while ships
// of other levels are added.
const ShownShips& ShipsOfCell(const std::vector<int32_t>& npcIds) {
    // The keys stay valid, because table rows are never freed.
    static std::unordered_map<const std::vector<int32_t>*, ShownShips> shipsByCell;
    // The key is the list's address, not its content, so equal lists of two levels get separate
    // ships.
    const auto [entry, isNew] = shipsByCell.try_emplace(&npcIds);
    if (isNew)
        for (const int32_t id : npcIds)
            if (battle_npc_raw* npc = battle_npc_raw::GetData(id))
                entry->second.push_back(std::make_shared<ShipItemData>(*npc, item_raw::GetShipItem(npc->ship)));
    return entry->second;
}

}  // namespace

const ShownShips& ShowEnemyShips(const campaign_level_raw& level) { return ShipsOfCell(level.show_enemy); }

const ShownShips& ShowEnemyFormationShips(const campaign_level_raw& level) {
    return ShipsOfCell(level.show_enemy_formation);
}

bool IsShipAvailable(const battle_level_ship_limitation_raw& limitation, const ShipItemData& ship) {
    return AdmitsShip(limitation, *ship.ShipInfoRaw());
}

bool IsShipAvailable(const fleet_pvp_ship_limitation_raw& limitation, const ShipItemData& ship) {
    return AdmitsShip(limitation, *ship.ShipInfoRaw());
}

// An aura carried by two ships appears twice in the result.
std::vector<skill_aura_raw*> CollectAuraListForBattle(const std::vector<std::shared_ptr<ShipItemData>>& ships,
                                                      int battleModeType, bool isLimitTimeAction) {
    std::vector<skill_aura_raw*> auras;
    for (size_t slot = 0; slot < ships.size(); ++slot) {
        // An empty slot is skipped but still counted, so {ship, null, ship} checks auras for slots
        // 0 and 2.
        if (!ships[slot]) continue;
        for (const auto& skill : ships[slot]->Skills()) {
            const auto* aura =
                skill->IsUnlockedAuraSkill() ? dynamic_cast<const ShipAuraSkillData*>(skill.get()) : nullptr;
            if (aura && aura->IsAuraAvailable(slot, battleModeType, isLimitTimeAction))
                auras.push_back(aura->RawData());
        }
    }
    return auras;
}
