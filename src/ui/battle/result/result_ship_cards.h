// The ship cards in result windows.
#pragma once

#include <memory>
#include <vector>

#include "battle/records/battle_statistics.h"
#include "engine/tween.h"

class ShipGroup;
class ShipItemData;

namespace battle {
class UI_BattleResult_Shipcard_withData;
}

namespace ui {
class List;
}

struct ResultShipCard {
    battle::UI_BattleResult_Shipcard_withData* card;
    std::shared_ptr<ShipItemData> ship;  // a copy made for the battle
};

// Replaces the cards in the list. The bars for damage and healing are relative to the group's highest values.
std::vector<ResultShipCard> FillShipCards(ui::List& list, const ShipGroup& group,
                                          const BattleStatisticsInfo::TeamRecords& records);

// Like FillShipCards, but for two teams side by side: shows names, and marks sunk ships.
void SetBattleData(ui::List& list, const ShipGroup& group, const BattleStatisticsInfo::TeamRecords& records);

// Adds the experience to the ships immediately, and animates their bars after a pause. To stop the animation, call
// Tweens::KillAllOf(&owner).
void AnimateExperience(const std::vector<ResultShipCard>& cards, int addExp, const Tracked& owner,
                       Callback<void()> onFinished);
