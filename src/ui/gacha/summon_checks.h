// Checks between a tap and a summon. Each "Try…" function returns true, and shows a message, if something is missing.
#pragma once

#include "base/task.h"
#include "ui/gacha/gacha_panel_view_model.h"

namespace common {
class UI_Button_Combat;
}

int64_t AmountHeld(const UniversalItemData& item);

// A summon costs an item, and in most pools also money. The caller must handle the button's clicks.
void ShowSummonCosts(common::UI_Button_Combat& button, const std::shared_ptr<UniversalItemData>& item,
                     const std::shared_ptr<UniversalItemData>& money);

// Shows how to get more of the item. With Shop, the colourful pool's item opens the shop directly.
enum class ColorfulItemHint { Shop, Ways };
bool TryShowSummonItemLacking(const GachaItemModel& pool, const std::shared_ptr<UniversalItemData>& cost,
                              ColorfulItemHint hint);

std::string BerthsText();  // the number of ships and of berths: "97/120"
bool TryShowNoRoomForShips(int count);

// Asks for confirmation if the summon fills the last berth, so that an extra ship would be sent to the deliveries.
Task<bool> PlayerRisksExtraShip(std::shared_ptr<GachaItemModel> pool, int count);
