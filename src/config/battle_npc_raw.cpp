#include "config/battle_npc_raw.h"

#include <algorithm>

#include "config/system_config.h"

namespace {

using NpcsByLevel = std::unordered_map<int, std::vector<battle_npc_raw*>>;
std::unordered_map<int, NpcsByLevel> npcsByModeAndLevel;

}  // namespace

void battle_npc_raw::ForceInit() {
    npcsByModeAndLevel.clear();
    for (battle_npc_raw* npc : GetDataList())
        if (npc->battle_mode > 0 && npc->battle_mode < SystemConfig::BattleModeCount)
            npcsByModeAndLevel[npc->battle_mode][npc->battle_level_id].push_back(npc);
}

const std::vector<battle_npc_raw*>* battle_npc_raw::GetNPCListByLevelId(int levelId, protocol::BattleModeType mode) {
    const auto levels = npcsByModeAndLevel.find(mode);
    if (levels == npcsByModeAndLevel.end()) return nullptr;
    const auto npcs = levels->second.find(levelId);
    return npcs == levels->second.end() ? nullptr : &npcs->second;
}

std::vector<battle_npc_raw*> battle_npc_raw::GetLastRoundNPCs(int levelId, protocol::BattleModeType mode) {
    std::vector<battle_npc_raw*> lastRound;
    const auto* npcs = GetNPCListByLevelId(levelId, mode);
    if (!npcs) return lastRound;
    int round = 0;
    for (const battle_npc_raw* npc : *npcs) round = std::max(round, npc->round_index);
    for (battle_npc_raw* npc : *npcs)
        if (npc->round_index == round) lastRound.push_back(npc);
    return lastRound;
}
