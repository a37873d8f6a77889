// Reports a battle to the server: first the statistics, then the finish request of its mode.
#pragma once

#include <memory>

#include "base/task.h"

class BattleInfoBase;

// Marks the battle as finished, and adds the drops to its result. Returns immediately for modes that are not reported
// here.
Task<> ReportBattle(std::shared_ptr<BattleInfoBase> info);
