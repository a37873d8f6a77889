// Another player's ships as a row of cards: their defence team, or any other team.
#pragma once

#include "protocol/player/player.pb.h"

namespace ui {
class List;
}

void ShowTeamOfOther(const google::protobuf::RepeatedPtrField<protocol::ShipBriefInfo>& team, ui::List& ships);
void ShowDefenceTeamInGList(const protocol::PlayerBriefInfo& player, ui::List& ships);
