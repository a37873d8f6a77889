// What players see of each other. Features add their share through Handlers::onCard.
#pragma once

#include "protocol/player/player.pb.h"

namespace sandbox {

struct Player;

protocol::PlayerCardInfo CardOf(Player& player);
protocol::ShipBriefInfo BriefOf(const protocol::ShipInfo& ship);

}  // namespace sandbox
