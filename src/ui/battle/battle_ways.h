// The screens that the buttons of a result open, for each battle mode. A mode registers them in its own folder:
//
//     GATHERED(BattleWays& ways) { ways[protocol::BattleModeCampaign] = {.team = OpenFormation, .map = OpenMap}; }
//
// The functions are called in the port, when the battle's windows have closed. For a missing function, the button
// returns to the port.
#pragma once

#include <map>

#include "base/gathered.h"
#include "protocol/battle/battle_team.pb.h"

struct WaysFromBattle {
    void (*nextLevel)() = nullptr;
    void (*team)() = nullptr;
    void (*levels)() = nullptr;  // opens the selection of levels
    void (*map)() = nullptr;
    // Returns a message's text key if the mode has closed since the battle began.
    const char* (*textOfEnd)() = nullptr;
    // Returns a question's text key if winning the same battle again would give no reward.
    const char* (*replayWarning)() = nullptr;
};

struct BattleWays : std::map<protocol::BattleModeType, WaysFromBattle> {};
