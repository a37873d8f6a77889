// The ships of another player, as a row of cards: those with which he defends himself, or any team of his.
#pragma once

#include "protocol/player/player.pb.h"

namespace ui {
class List;
}

void ShowTeamOfOther(const google::protobuf::RepeatedPtrField<protocol::ShipBriefInfo>& team, ui::List& ships);
void ShowDefenceTeamInGList(const protocol::PlayerBriefInfo& player, ui::List& ships);
