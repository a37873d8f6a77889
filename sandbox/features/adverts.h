// What the player gets for watching adverts is the business of other features: they take an advert as the price.
#pragma once

#include <cstdint>

#include "protocol/ret_code.pb.h"

namespace sandbox {

struct Player;

enum Advert : uint32_t { kMarketAdvert = 1, kGreenSummonAdvert, kBlueSummonAdvert, kBillboardAdvert };  // their rows

// He has watched this one to the end, and has had nothing for it yet.
void PayWithAdvert(Player& player, uint32_t advertId, protocol::RetCode code);

}  // namespace sandbox
