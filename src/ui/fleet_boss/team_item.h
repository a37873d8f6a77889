// The row of a member in the ranking of who has hurt the fleet's boss most.
#pragma once

#include "protocol/fleet/fleet_boss_data.pb.h"
#include "services/profile/player_card_info_data.h"
#include "ui/lobby/UI_TeamItem_Layout.h"

namespace lobby {

class UI_TeamItem : public UI_TeamItem_Layout {
public:
    void InitPlayerTeam(int rank, int bossDifficulty, const protocol::FleetBossRank* member);  // null: an empty row

private:
    void InitPlayerInfo(const PlayerCardInfoData& card);

    uint64_t mPlayerId = 0;
};

}  // namespace lobby
