// A tower's effects on the ships that fight there: auras strengthen them, and limitations exclude some.
#pragma once

#include <string>
#include <vector>

#include "items/ship_item_data.h"

namespace ui {
class List;
}

struct TowerBuff {
    int cid = 0;            // id in fleet_pvp_attribute_pool
    bool isDebuff = false;  // true if it limits which ships can fight at the tower; false for an aura
    std::string description;
};

std::vector<TowerBuff> GetBuffList(int towerCid);
std::vector<int> GetLimitList(const ShipItemList& bag, int towerCid);  // ids of ships that cannot fight there

void ShowBuffs(ui::List& list, int towerCid);
