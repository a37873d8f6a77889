// The cards of the result windows: what each ship has done in the battle, and how its experience grows.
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
    std::shared_ptr<ShipItemData> ship;  // the battle's copy
};

// In place of those that the list held. Each bar is measured against the best of the group.
std::vector<ResultShipCard> FillShipCards(ui::List& list, const ShipGroup& group,
                                          const BattleStatisticsInfo::TeamRecords& records);

// The same where both teams stand side by side: with names, and the sunk ones marked.
void SetBattleData(ui::List& list, const ShipGroup& group, const BattleStatisticsInfo::TeamRecords& records);

// The ships get it at once. Their bars follow, level by level, after a pause, in a tween whose target is the owner.
void AnimateExperience(const std::vector<ResultShipCard>& cards, int addExp, const Tracked& owner,
                       Callback<void()> onFinished);
