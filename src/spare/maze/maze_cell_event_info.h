// The event in a cell of the maze, as sent by the server.
#pragma once

#include <variant>

#include "items/battle_team.h"
#include "items/ship_item_data.h"
#include "protocol/maze/maze.pb.h"

class MazeCellEventInfo {
public:
    explicit MazeCellEventInfo(const protocol::MazeCellInfo& cell);

    // Returns null if the event has another type. Example: As<protocol::CellEventShopInfo>()
    template <class Event>
    Event* As() {
        return std::get_if<Event>(&mEvent);
    }
    template <class Event>
    const Event* As() const {
        return std::get_if<Event>(&mEvent);
    }

    // --- Only for battles; empty otherwise
    std::vector<std::shared_ptr<ShipItemData>> GetBattleNpcs() const;
    std::vector<FormationSlotModel> GetBattleNpcFormation() const;  // sunk ships leave empty slots
    uint32_t GetNpcPower() const;
    using HpList = google::protobuf::RepeatedPtrField<protocol::MazeShipHpInfo>;
    void SyncNpcShipsHp(const HpList& ships);

private:
    std::variant<std::monostate, protocol::CellEventNpcInfo, protocol::CellEventShopInfo,
                 protocol::CellEventBorrowShipInfo, protocol::CellEventHealInfo, protocol::CellEventReviveInfo,
                 protocol::CellEventRewardInfo>
        mEvent;
};

template <class Entry>
float LeftHpOf(const Entry& ship) {
    return ship.is_dead() ? 0 : ship.left_hp_percent();
}
