/*
 * Turns the server's siege teams and members into what the windows display. ShipsOfTeam places the
 * ships by position, SlotsOfSiegeTeam numbers those positions, and ShowSmallTeam draws them. Free
 * positions stay in the list as null throughout, because a ship's index is its place in the
 * formation.
 */
#include "ui/siege/siege_team.h"

#include "config/system_config.h"
#include "engine/ui/list.h"
#include "items/crew_item_data.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/formation/slot_card.h"
#include "ui/siege/UI_Component_FleetSiege_ShipSlot.h"
#include "ui/siege/siege_state.h"

std::optional<protocol::PlayerBriefInfo> FindMemberOfSiege(uint64_t playerId) {
    protocol::PlayerBriefInfo brief;
    brief.set_id(playerId);
    if (playerId == OwnPlayerId()) {
        // The player's own icon and role come from the profile, so they are found even without
        // siege data.
        const protocol::PlayerBaseInfo& own = Service<UserService>().Data().UserInfo;
        *brief.mutable_icon() = own.icon();
        *brief.mutable_role_info() = own.role();
        return brief;
    }
    const auto& data = Service<FleetSiegeService>().Data();
    if (!data) return std::nullopt;
    // Either fleet may be missing. Only the id, icon and role are filled in; the result is empty
    // if neither fleet has the player.
    for (const auto* fleet : {&data->OpponentFleet, &data->AllyFleet}) {
        const auto* member = *fleet ? (*fleet)->GetMemberDataByPlayerId(playerId) : nullptr;
        if (!member) continue;
        *brief.mutable_icon() = member->icon();
        *brief.mutable_role_info() = member->role_info();
        return brief;
    }
    return std::nullopt;
}

ShipItemList ShipsOfTeam(const FleetBattleTeams& team, CrewsOfTeam crews) {
    ShipItemList ships(SystemConfig::PvpFormationMaxMemberNum);
    for (const protocol::FleetBattleTeam& entry : team) {
        // An index beyond the formation is skipped, and the first valid ship for a position wins.
        // Entries with indexes 0, 2 and 2 fill positions 0 and 2 and leave position 1 null.
        if (entry.idx() >= ships.size() || ships[entry.idx()]) continue;
        const auto ship = ShipItemData::FromServer(entry.ship());
        if (!ship) continue;
        // The crews are set before the power is updated below. With AsInstalled the sent crews are
        // ignored.
        if (crews == CrewsOfTeam::AsSent) ship->SetCrews(CrewsFromServer(entry.crews()));
        UpdatePowerImmediately(*ship);
        ships[entry.idx()] = ship;
    }
    return ships;
}

FormationSlots SlotsOfSiegeTeam(const ShipItemList& team) {
    FormationSlots slots;
    // The size before the insertion is the new slot's index, so free positions are numbered too.
    for (const auto& ship : team) slots.push_back({static_cast<int>(slots.size()), ship});
    return slots;
}

void ShowSmallTeam(ui::List& list, const ShipItemList& team) {
    using Item = siege::UI_Component_FleetSiege_ShipSlot;
    list.Fill<Item>(SlotsOfSiegeTeam(team), [](Item& item, const FormationSlotModel& slot) {
        item.m_c_type->SetSelectedPage(slot.IsLeader() ? Item::Page_c_type::flagship : Item::Page_c_type::escort);
        item.m_c_empty->SetSelectedPage(slot.Ship ? Item::Page_c_empty::ship : Item::Page_c_empty::empty);
        ShowSlotCard(*item.m_ship, slot.Ship);
    });
}
