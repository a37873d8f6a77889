// The ships that defend a player against raids.
#pragma once

#include "items/battle_team.h"

namespace protocol {
class PvpDefenceTeam;
}

struct PvpDefenceTeamData {
    // A robot's ships get their power from its cups.
    void Init(const protocol::PvpDefenceTeam& pvpDefenceTeam, bool isRobot, int cupNum);
    const FormationSlotModel* GetDefenceMemberByIndex(int index) const;  // null when there is none
    bool IsFormationFull() const;
    bool IsInFormation(uint64_t shipId) const;  // 0 stands for an empty slot

    uint32_t TeamPower = 0;
    std::vector<FormationSlotModel> Formation;        // as the server has listed them
    std::vector<FormationSlotModel> BattleFormation;  // all slots, in order
};
