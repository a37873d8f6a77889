// Warnings about full deliveries (the temporary bag). Depending on the server, items that have no room elsewhere then
// replace the oldest deliveries.
#pragma once

#include "base/task.h"
#include "items/item_list.h"

namespace protocol {
enum BattleModeType : int;
}

// Call before a battle. Returns false, without showing a box, if no warning is necessary.
bool TryShowTempBagFullMessageBox(protocol::BattleModeType mode, Callback<void()> onConfirm,
                                  Callback<void()> onCancel = {});

// Call before the player claims known items. Returns true, without showing a box, if nothing can be lost.
Task<bool> PlayerRisksDeliveries(CommonItemList coming, bool hasDeliveries = false);
