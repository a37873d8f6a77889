// When the deliveries are full, what finds no room elsewhere may push out the oldest: servers differ in that.
#pragma once

#include "base/task.h"
#include "items/item_list.h"

namespace protocol {
enum BattleModeType : int;
}

// Before a battle of a mode that may bring ships and crews. False, and no box, when there is no need.
bool TryShowTempBagFullMessageBox(protocol::BattleModeType mode, Callback<void()> onConfirm,
                                  Callback<void()> onCancel = {});

// Before he takes what is known, of which some may be meant to go there. True, and no box, when there is no need.
Task<bool> PlayerRisksDeliveries(CommonItemList coming, bool hasDeliveries = false);
