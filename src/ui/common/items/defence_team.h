// Another player's team as a row of ship cards.
#pragma once

#include "protocol/player/player.pb.h"

namespace ui {
class List;
}

void ShowTeamOfOther(const google::protobuf::RepeatedPtrField<protocol::ShipBriefInfo>& team, ui::List& ships);
void ShowDefenceTeamInGList(const protocol::PlayerBriefInfo& player, ui::List& ships);
