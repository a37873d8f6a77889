// Warnings that the temporary bag ("deliveries" in the game) is full. On some servers, new items then replace the
// oldest.
#pragma once

#include "base/task.h"
#include "items/item_list.h"

namespace protocol {
enum BattleModeType : int;
}

// Returns false, without showing a box, if no warning is needed.
bool TryShowTempBagFullMessageBox(protocol::BattleModeType mode, Callback<void()> onConfirm,
                                  Callback<void()> onCancel = {});

// Call before the player claims items. Asks for confirmation if items could be lost. Returns whether to continue.
Task<bool> PlayerRisksDeliveries(CommonItemList coming, bool hasDeliveries = false);
