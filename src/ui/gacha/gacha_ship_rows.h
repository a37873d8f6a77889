// Shows a pool's ships in rows by rarity, with their chances.
#pragma once

#include <memory>
#include <vector>

#include "protocol/operator_data/gacha_pool_config.pb.h"

class ShipItemData;

namespace ui {
class List;
}

std::shared_ptr<ShipItemData> ShipOnShow(uint32_t shipCfgId, bool maxLevelAndRank);  // null if the id is unknown

const protocol::GachaInfoRaw& NeedGacha(uint32_t gachaId);  // throws if there is no such pool

struct PreviewItem {
    protocol::GachaRarityInfoRaw rarity;
    bool isMain = false;                   // true for the rarity's featured ships
    protocol::GachaPoolInfoRaw item = {};  // the first featured ship; empty if isMain is false
    float prob = 0;                        // in per cent
};

// Returns the rows of featured ships, then those of other ships, each from the highest to the lowest rarity.
std::vector<PreviewItem> GetRealRarityCount(const protocol::GachaInfoRaw& gacha);

enum class FeaturedShips { AsCards, AsRows };
void RefreshShipPreview(ui::List& list, uint32_t gachaId, FeaturedShips featured);

// Shows the ships at maximum level and rank.
void ShowAllShipsOfGacha(ui::List& list, const protocol::GachaInfoRaw& gacha);
