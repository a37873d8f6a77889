// A member's row in the ranking of damage to the fleet's boss.
#pragma once

#include "protocol/fleet/fleet_boss_data.pb.h"
#include "services/profile/player_card_info_data.h"
#include "ui/lobby/UI_TeamItem_Layout.h"

namespace lobby {

class UI_TeamItem : public UI_TeamItem_Layout {
public:
    void InitPlayerTeam(int rank, int bossDifficulty, const protocol::FleetBossRank* member);  // null for an empty row

private:
    void InitPlayerInfo(const PlayerCardInfoData& card);

    uint64_t mPlayerId = 0;
};

}  // namespace lobby
