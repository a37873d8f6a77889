// The ships with which another player defends himself, as a row of cards.
#pragma once

namespace protocol {
class PlayerBriefInfo;
}
namespace ui {
class List;
}

void ShowDefenceTeamInGList(const protocol::PlayerBriefInfo& player, ui::List& ships);
