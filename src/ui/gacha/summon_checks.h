// Each "Try…" function returns true, and shows a message, if something is missing for a summon.
#pragma once

#include "base/task.h"
#include "ui/gacha/gacha_panel_view_model.h"

namespace common {
class UI_Button_Combat;
}

int64_t AmountHeld(const UniversalItemData& item);

// The caller must handle the button's clicks.
void ShowSummonCosts(common::UI_Button_Combat& button, const std::shared_ptr<UniversalItemData>& item,
                     const std::shared_ptr<UniversalItemData>& money);

// What to open if the player lacks the item for a colourful pool: the shop, or a list of ways to get the item.
enum class ColorfulItemHint { Shop, Ways };
bool TryShowSummonItemLacking(const GachaItemModel& pool, const std::shared_ptr<UniversalItemData>& cost,
                              ColorfulItemHint hint);

std::string BerthsText();  // ships and berths, such as "97/120"
bool TryShowNoRoomForShips(int count);

// Asks the player for confirmation if the summon fills the last berth, because a bonus ship would then go to the
// temporary bag.
Task<bool> PlayerRisksExtraShip(std::shared_ptr<GachaItemModel> pool, int count);
