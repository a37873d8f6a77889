/*
 * Turns the serialized event of a maze cell into one typed message and answers questions about it.
 * The cell's event type decides how the bytes are read, and the result is kept in a variant that
 * As opens by type. The battle methods build their ships from the stored message on each call, so
 * health written by SyncNpcShipsHp appears in later results.
 */
#include "spare/maze/maze_cell_event_info.h"

#include <algorithm>

#include "base/log.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"

namespace {

// The variant is assigned only after a successful parse. Unreadable bytes leave it empty, and the
// cell then behaves like one without an event.
template <class Event, class Variant>
void Parse(const std::string& bytes, Variant& event) {
    if (Event parsed; parsed.ParseFromString(bytes)) event = std::move(parsed);
    else LogError("The event of a cell of the maze cannot be read");
}

// The battle entry's health replaces that of the ship data, with 0 for a dead ship.
std::shared_ptr<ShipItemData> ShipOf(const protocol::CellEventNpcInfo::Team& entry) {
    auto ship = ShipItemData::FromServer(entry.ship(), true);
    if (ship) ship->LeftHpPercent = LeftHpOf(entry);
    return ship;
}

}  // namespace

MazeCellEventInfo::MazeCellEventInfo(const protocol::MazeCellInfo& cell) {
    using namespace protocol;
    const std::string& bytes = cell.event_detail();
    switch (cell.event_type()) {
        // All three kinds of battle use the same message, so mEvent doesn't tell them apart.
        case MevtNpc:
        case MevtHardNpc:
        case MevtBossNpc: Parse<CellEventNpcInfo>(bytes, mEvent); break;
        case MevtShop: Parse<CellEventShopInfo>(bytes, mEvent); break;
        case MevtBorrowShip: Parse<CellEventBorrowShipInfo>(bytes, mEvent); break;
        case MevtHeal: Parse<CellEventHealInfo>(bytes, mEvent); break;
        case MevtRevive: Parse<CellEventReviveInfo>(bytes, mEvent); break;
        case MevtReward:
        case MevtFloorReward: Parse<CellEventRewardInfo>(bytes, mEvent); break;
        default: break;
    }
}

std::vector<std::shared_ptr<ShipItemData>> MazeCellEventInfo::GetBattleNpcs() const {
    std::vector<std::shared_ptr<ShipItemData>> ships;
    if (const auto* battle = As<protocol::CellEventNpcInfo>())
        for (const auto& entry : battle->npc_teams())
            if (auto ship = ShipOf(entry)) ships.push_back(std::move(ship));
    return ships;
}

std::vector<FormationSlotModel> MazeCellEventInfo::GetBattleNpcFormation() const {
    std::vector<FormationSlotModel> slots;
    // Keeps a slot for each entry, even without a ship. GetBattleNpcs instead leaves out ships
    // that can't be built and includes dead ones with 0 health.
    if (const auto* battle = As<protocol::CellEventNpcInfo>())
        for (const auto& entry : battle->npc_teams())
            slots.push_back({static_cast<int>(entry.idx()), entry.is_dead() ? nullptr : ShipOf(entry)});
    return slots;
}

uint32_t MazeCellEventInfo::GetNpcPower() const {
    const auto ships = GetBattleNpcs();
    for (const auto& ship : ships) ShipPowerCalculator::GetTempShipPowerCalculator().CalcNpcShipAttrPower(*ship, 0);
    // The check protects front(), which must not be called on an empty vector.
    return ships.empty() ? 0 : ShipBagService::GetTeamPowerInt(protocol::BattleModeMaze, ships, ships.front().get());
}

void MazeCellEventInfo::SyncNpcShipsHp(const HpList& ships) {
    auto* battle = As<protocol::CellEventNpcInfo>();
    if (!battle) return;
    for (const protocol::MazeShipHpInfo& now : ships) {
        // Matches by ship id, not by position. Ids that aren't in this battle are skipped.
        const auto entry = std::ranges::find(*battle->mutable_npc_teams(), now.ship_id(),
                                             [](const auto& each) { return each.ship().id(); });
        if (entry == battle->mutable_npc_teams()->end()) continue;
        entry->set_left_hp_percent(now.left_hp_percent());
        entry->set_is_dead(now.is_dead());
    }
}
