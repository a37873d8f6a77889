// Lets other features take a watched advert as the price of their rewards.
#pragma once

#include <cstdint>

#include "protocol/ret_code.pb.h"

namespace sandbox {

struct Player;

// Rows of ads_info.
enum Advert : uint32_t { kMarketAdvert = 1, kGreenSummonAdvert, kBlueSummonAdvert, kBillboardAdvert };

// Uses up one watched advert. Refuses the request unless the player has watched the advert to the end and got no reward
// for it yet.
void PayWithAdvert(Player& player, uint32_t advertId, protocol::RetCode code);

}  // namespace sandbox
