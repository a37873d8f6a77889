/*
 * Turns the defence team that the server sends into ship objects and answers questions about its
 * slots. Init must run first; it fills Formation with the slots as sent, and BattleFormation with
 * one entry for each possible index. The queries read Formation, where a slot may exist without a
 * ship, so most of them test the ship and not just the slot. The power of a robot's team is
 * calculated here, while that of a human player comes from the server.
 */
#include "services/raid/pvp_defence_team_data.h"

#include <fmt/format.h>
#include <algorithm>

#include "base/entries.h"
#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "protocol/player/player.pb.h"
#include "services/analytics/lobby_events.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_power_calculator.h"

namespace {

// Returns null if no ship can be made from the data. This is reported only if cfg_id is not 0; in
// both cases the slot remains, but counts as empty.
std::shared_ptr<ShipItemData> DefendingShipOf(const protocol::ShipInfo& info) {
    auto ship = ShipItemData::FromServer(info);
    if (ship) ship->IsPveRobotShip = true;
    else if (info.cfg_id() != 0)
        HotfixThinkingAnalyticsHelper::TrackErrorLog(fmt::format("defence ship not found cfgId={}", info.cfg_id()));
    return ship;
}

}  // namespace

void PvpDefenceTeamData::Init(const protocol::PvpDefenceTeam& pvpDefenceTeam, bool isRobot, int cupNum) {
    *this = {.TeamPower = pvpDefenceTeam.team_power(), .Formation = {}, .BattleFormation = {}};
    for (const auto& entry : pvpDefenceTeam.defence())
        Formation.push_back({static_cast<int>(entry.idx()), DefendingShipOf(entry.ship())});
    // Fills the gaps: if only slots 0 and 2 were sent, entry 1 gets a null ship. Both lists point
    // to the same ship objects, so a change to a ship shows in both.
    for (int index = 0; index < SystemConfig::PvpFormationMaxMemberNum; ++index) {
        const FormationSlotModel* member = GetDefenceMemberByIndex(index);
        BattleFormation.push_back({index, member ? member->Ship : nullptr});
    }
    if (!isRobot) return;

    // The ships are calculated from the cups before the team's power is taken from them. This
    // replaces the power set above.
    for (const FormationSlotModel& slot : Formation)
        if (slot.Ship) ShipPowerCalculator::GetTempShipPowerCalculator().CalcNpcShipAttrPower(*slot.Ship, cupNum);
    TeamPower = static_cast<uint32_t>(static_cast<float>(PowerOfSlots(Formation, protocol::BattleModePvpRaid)));
}

const FormationSlotModel* PvpDefenceTeamData::GetDefenceMemberByIndex(int index) const {
    return FindEntry(Formation, index, &FormationSlotModel::Index);
}

bool PvpDefenceTeamData::IsFormationFull() const {
    return std::ranges::count_if(Formation, [](const auto& slot) { return slot.Ship != nullptr; }) >=
           SystemConfig::PvpFormationMaxMemberNum;
}

bool PvpDefenceTeamData::IsInFormation(uint64_t shipId) const {
    return std::ranges::count(Formation, shipId, &FormationSlotModel::ShipId) > 0;
}

bool PvpDefenceTeamData::IsFormationNull() const {
    return std::ranges::none_of(Formation, [](const auto& slot) { return slot.Ship != nullptr; });
}

// Checks only the slots that are passed, so an empty list gives false. A slot that the team lacks
// counts as ship 0: putting ship 7 there is a change.
bool PvpDefenceTeamData::IsFormationChanged(const std::vector<FormationSlotModel>& formationSlot) const {
    return std::ranges::any_of(formationSlot, [this](const FormationSlotModel& slot) {
        const FormationSlotModel* member = GetDefenceMemberByIndex(slot.Index);
        return slot.ShipId() != (member ? member->ShipId() : 0);
    });
}

std::shared_ptr<ShipItemData> PvpDefenceTeamData::GetShip(const protocol::BattleTeamInfo& teamInfo) const {
    const FormationSlotModel* member = GetDefenceMemberByIndex(static_cast<int>(teamInfo.idx()));
    return member ? member->Ship : nullptr;
}

std::optional<protocol::BattleTeamInfo> PvpDefenceTeamData::GetFormationMember(uint64_t shipId) const {
    const auto found = std::ranges::find(Formation, shipId, &FormationSlotModel::ShipId);
    return found == Formation.end() ? std::nullopt : std::optional(found->ConvertToBattleTeam());
}

std::optional<protocol::BattleTeamInfo> PvpDefenceTeamData::GetFormationMemberByIndex(int index) const {
    const FormationSlotModel* member = GetDefenceMemberByIndex(index);
    return member ? std::optional(member->ConvertToBattleTeam()) : std::nullopt;
}

// Has one entry for each slot in Formation, in the order received, including slots without a ship.
BattleTeam PvpDefenceTeamData::GetBattleTeamInfos() const {
    BattleTeam team;
    for (const FormationSlotModel& slot : Formation) team.push_back(slot.ConvertToBattleTeam());
    return team;
}
