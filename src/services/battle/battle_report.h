// Reports a battle to the server: first the statistics, then the finish request of its mode. The mode's service handles
// the answer before the task ends.
#pragma once

#include <memory>

#include "base/task.h"

class BattleInfoBase;

// Marks the battle as finished, and adds the drops to its result. Refusals and timeouts are shown to the player.
// Returns immediately for modes that are not reported here.
Task<> ReportBattle(std::shared_ptr<BattleInfoBase> info);
