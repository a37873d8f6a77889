// The odds of each pool that takes shards, with the boosts that run, and the ships that are boosted.
#pragma once

#include "items/ship_item_data.h"
#include "services/gacha/gacha_service.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Gacha_Chance;
}

// Ships that are boosted alike.
struct GachaShipGroup {
    ShipItemList ShipList;
    std::vector<GachaActivityBuff> ShipBuffs;  // by pool, then by probability

    bool IsBuffSame(const GachaShipGroup& other) const;
};

// Of the buffs that name a ship; the rarest first.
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
