// What stands between a tap and a summon. Each "Try…" is true when something is lacking, and has told the player.
#pragma once

#include "base/task.h"
#include "ui/gacha/gacha_panel_view_model.h"

namespace common {
class UI_Button_Combat;
}

int64_t AmountHeld(const UniversalItemData& item);

// A summon takes an item, and with most pools money as well. The caller listens to the button.
void ShowSummonCosts(common::UI_Button_Combat& button, const std::shared_ptr<UniversalItemData>& item,
                     const std::shared_ptr<UniversalItemData>& money);

// Tells where more can be had. Where the shop sells the colourful pool's item, the player is led there at once.
enum class ColorfulItemHint { Shop, Ways };
bool TryShowSummonItemLacking(const GachaItemModel& pool, const std::shared_ptr<UniversalItemData>& cost,
                              ColorfulItemHint hint);

std::string BerthsText();  // "97/120": his ships, and the berths for them
bool TryShowNoRoomForShips(int count);

// Asks when the summon fills the last berth, so that an extra ship would have to wait among the deliveries.
Task<bool> PlayerRisksExtraShip(std::shared_ptr<GachaItemModel> pool, int count);
