// Tells the server how a battle went: first its statistics, then the finish request of its mode. The service of the
// mode gets the answer too, through its own handler, before the report's task ends.
#pragma once

#include <memory>

#include "base/task.h"

class BattleInfoBase;

// Marks the battle as finished, and gives its result the drops. A refusal or silence is shown to the player. Ends at
// once for a mode that is not reported here.
Task<> ReportBattle(std::shared_ptr<BattleInfoBase> info);
