// What awaits the player in a cell of the maze, as the server has hidden it there.
#pragma once

#include <variant>

#include "items/battle_team.h"
#include "items/ship_item_data.h"
#include "protocol/maze/maze.pb.h"

class MazeCellEventInfo {
public:
    explicit MazeCellEventInfo(const protocol::MazeCellInfo& cell);

    // Null for another kind of event: As<protocol::CellEventShopInfo>()
    template <class Event>
    Event* As() {
        return std::get_if<Event>(&mEvent);
    }
    template <class Event>
    const Event* As() const {
        return std::get_if<Event>(&mEvent);
    }

    // --- Of a battle; nothing for all else
    std::vector<std::shared_ptr<ShipItemData>> GetBattleNpcs() const;
    std::vector<FormationSlotModel> GetBattleNpcFormation() const;  // those that have sunk leave empty slots
    uint32_t GetNpcPower() const;
    using HpList = google::protobuf::RepeatedPtrField<protocol::MazeShipHpInfo>;
    void SyncNpcShipsHp(const HpList& ships);

private:
    std::variant<std::monostate, protocol::CellEventNpcInfo, protocol::CellEventShopInfo,
                 protocol::CellEventBorrowShipInfo, protocol::CellEventHealInfo, protocol::CellEventReviveInfo,
                 protocol::CellEventRewardInfo>
        mEvent;
};

// For MazeShipHpInfo and for the ships of a cell.
template <class Entry>
float LeftHpOf(const Entry& ship) {
    return ship.is_dead() ? 0 : ship.left_hp_percent();
}
