// What a tower does to those who fight there: auras that strengthen ships, and limitations that keep some out.
#pragma once

#include <string>
#include <vector>

#include "items/ship_item_data.h"

namespace ui {
class List;
}

struct TowerBuff {
    int cid = 0;            // of its row of fleet_pvp_attribute_pool
    bool isDebuff = false;  // a limitation
    std::string description;
};

std::vector<TowerBuff> GetBuffList(int towerCid);
std::vector<int> GetLimitList(const ShipItemList& bag, int towerCid);  // the ids of the ships that are kept out

void ShowBuffs(ui::List& list, int towerCid);  // a tap on one leads to all of its kind
