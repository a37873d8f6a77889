// The ships that defend a player against raids.
#pragma once

#include <optional>

#include "items/battle_team.h"

namespace protocol {
class PvpDefenceTeam;
}

struct PvpDefenceTeamData {
    // A robot's ships get their power from its cups.
    void Init(const protocol::PvpDefenceTeam& pvpDefenceTeam, bool isRobot, int cupNum);
    const FormationSlotModel* GetDefenceMemberByIndex(int index) const;  // null when there is none
    bool IsFormationFull() const;
    bool IsFormationNull() const;
    bool IsFormationChanged(const std::vector<FormationSlotModel>& formationSlot) const;  // in one of these slots
    bool IsInFormation(uint64_t shipId) const;                                            // 0 stands for an empty slot

    std::shared_ptr<ShipItemData> GetShip(const protocol::BattleTeamInfo& teamInfo) const;  // of its slot
    std::optional<protocol::BattleTeamInfo> GetFormationMember(uint64_t shipId) const;
    std::optional<protocol::BattleTeamInfo> GetFormationMemberByIndex(int index) const;
    BattleTeam GetBattleTeamInfos() const;

    uint32_t TeamPower = 0;
    std::vector<FormationSlotModel> Formation;        // as the server has listed them
    std::vector<FormationSlotModel> BattleFormation;  // all slots, in order
};
