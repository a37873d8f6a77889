// The information that players see about each other. Features add their part with Handlers::onCard.
#pragma once

#include "protocol/player/player.pb.h"

namespace sandbox {

struct Player;

protocol::PlayerCardInfo CardOf(Player& player);
protocol::ShipBriefInfo BriefOf(const protocol::ShipInfo& ship);

}  // namespace sandbox
