// Where the buttons of a result lead after a battle of each mode. A mode enters its ways in its own folder:
//
//     GATHERED(BattleWays& ways) { ways[protocol::BattleModeCampaign] = {.team = OpenTeam, .map = OpenMap}; }
//
// They are called in the port, when the battle's windows have gone. A way that is not named leads to the port alone.
#pragma once

#include <map>

#include "base/gathered.h"
#include "protocol/battle/battle_team.pb.h"

struct WaysFromBattle {
    void (*nextLevel)() = nullptr;
    void (*team)() = nullptr;
    void (*levels)() = nullptr;  // to choose another one
    void (*map)() = nullptr;
    // Names the text for him when the mode has closed since the battle began: then only the map is left.
    const char* (*textOfEnd)() = nullptr;
    // Names what he is asked before he pays for the same battle again, if it would bring him nothing.
    const char* (*questionBeforeAgain)() = nullptr;
};

struct BattleWays : std::map<protocol::BattleModeType, WaysFromBattle> {};
