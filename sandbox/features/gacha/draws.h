// Random draws of a summon: a rarity by the published chances, then a ship by weight.
#pragma once

#include "protocol/operator_data/gacha_event_config.pb.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "rules/gacha_odds.h"

namespace sandbox {

struct Dice;

class GachaDraws {
public:
    GachaDraws(Dice& dice, int gachaId);

    const protocol::GachaInfoRaw& Gacha() const { return mGacha; }
    void Boost(const protocol::GachaActivityConfig& boost);

    // Draw, DrawOfRarity and DrawFromPool return the id of a kind of ship.
    uint32_t Draw();
    uint32_t DrawOfRarity(uint32_t rarity);
    uint32_t DrawFromPool(uint32_t poolId);

    GachaPoolShips CertainShips() const;  // ships that are guaranteed within a number of summons

private:
    GachaPoolShips ShipsOfPool(uint32_t poolId) const;

    Dice& mDice;
    protocol::ResidentConfig mPublished;
    protocol::GachaInfoRaw mGacha;
    std::vector<protocol::GachaActivityInfoConfig> mBoosts;
};

}  // namespace sandbox
