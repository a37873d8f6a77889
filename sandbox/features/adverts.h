// Lets players pay for rewards by watching adverts.
#pragma once

#include <cstdint>

#include "protocol/ret_code.pb.h"

namespace sandbox {

struct Player;

// Ids of rows of the table ads_info.
enum Advert : uint32_t { kMarketAdvert = 1, kGreenSummonAdvert, kBlueSummonAdvert, kBillboardAdvert };

// Uses up one advert that the player has watched to the end. Refuses with the code if there is none.
void PayWithAdvert(Player& player, uint32_t advertId, protocol::RetCode code);

}  // namespace sandbox
