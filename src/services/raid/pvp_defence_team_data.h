// The ships that defend a player against raids.
#pragma once

#include <optional>

#include "items/battle_team.h"

namespace protocol {
class PvpDefenceTeam;
}

struct PvpDefenceTeamData {
    // cupNum: the defender's cups, which affect the power of a robot's ships.
    void Init(const protocol::PvpDefenceTeam& pvpDefenceTeam, bool isRobot, int cupNum);
    const FormationSlotModel* GetDefenceMemberByIndex(int index) const;  // null if there is none
    bool IsFormationFull() const;
    bool IsFormationNull() const;
    // Whether one of these slots has a different ship than in the defence team.
    bool IsFormationChanged(const std::vector<FormationSlotModel>& formationSlot) const;
    bool IsInFormation(uint64_t shipId) const;

    // Returns the defending ship in the same slot as teamInfo.
    std::shared_ptr<ShipItemData> GetShip(const protocol::BattleTeamInfo& teamInfo) const;
    std::optional<protocol::BattleTeamInfo> GetFormationMember(uint64_t shipId) const;
    std::optional<protocol::BattleTeamInfo> GetFormationMemberByIndex(int index) const;
    BattleTeam GetBattleTeamInfos() const;

    uint32_t TeamPower = 0;
    std::vector<FormationSlotModel> Formation;        // the slots that the server has sent
    std::vector<FormationSlotModel> BattleFormation;  // all slots in order, including empty ones
};
