// What a pool holds, as rows of ships: each rarity with its chance.
#pragma once

#include <memory>
#include <vector>

#include "protocol/operator_data/gacha_pool_config.pb.h"

class ShipItemData;

namespace ui {
class List;
}

std::shared_ptr<ShipItemData> ShipOnShow(uint32_t shipCfgId, bool maxLevelAndRank);  // null for an unknown kind

const protocol::GachaInfoRaw& NeedGacha(uint32_t gachaId);  // throws when it is not published

struct PreviewItem {
    protocol::GachaRarityInfoRaw rarity;
    bool isMain = false;                   // the row of the rarity's featured ships, or that of its others
    protocol::GachaPoolInfoRaw item = {};  // the first featured one
    float prob = 0;                        // its own chance, in per cent
};

// Those of featured ships first, and of both the highest rarity first.
std::vector<PreviewItem> GetRealRarityCount(const protocol::GachaInfoRaw& gacha);

enum class FeaturedShips { AsCards, AsRows };
void RefreshShipPreview(ui::List& list, uint32_t gachaId, FeaturedShips featured);

// One row for each rarity, with all its ships at their best.
void ShowAllShipsOfGacha(ui::List& list, const protocol::GachaInfoRaw& gacha);
