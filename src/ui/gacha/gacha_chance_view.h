// The chances of each pool that uses shards, and the ships whose chances are increased by an event.
#pragma once

#include "items/ship_item_data.h"
#include "services/gacha/gacha_service.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Gacha_Chance;
}

struct GachaShipGroup {
    ShipItemList ShipList;
    std::vector<GachaActivityBuff> ShipBuffs;  // sorted by pool, then by probability

    bool IsBuffSame(const GachaShipGroup& other) const;
};

// The rarest ships come first.
std::vector<GachaShipGroup> GroupBoostedShips(const std::vector<GachaActivityBuff>& buffs);

class UIGachaChanceView : public ViewOf<lobby::UI_Gacha_Chance> {
public:
    UIGachaChanceView();
    void TabSelect();

private:
    void Refresh();
    void UpdateChanceList(bool isNewPlayer);
    void UpdateTargetPanel(bool isNewPlayer);
};
