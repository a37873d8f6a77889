/*
 * Loads each path at most once; a missing file is remembered as null and not tried again.
 */
#include "battle/rules/battle_stage.h"

#include "engine/assets/assets.h"

Asset* BattleStage::LoadData(const std::string& path) {
    const auto [entry, isNew] = mData.try_emplace(path);
    if (isNew && Assets::Instance().ReadFile(path)) entry->second = Assets::Instance().LoadAny(path);
    return entry->second.get();
}
