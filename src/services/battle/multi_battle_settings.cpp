/*
 * Keeps one record per player and battle mode in a preference group whose name also begins each
 * key. Loading and saving build the key with the same function, so they use the same record.
 */
#include "services/battle/multi_battle_settings.h"

#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"

namespace {

const std::string kGroup = GlobalDefine::MULTI_BATTLE_SETTING_STAMP;

// Player 12 and mode 3 give the group name followed by 123.00.
std::string Key(uint64_t playerId, protocol::BattleModeType battleModeType) {
    // Settings on existing devices have keys in this format.
    return fmt::format("{}{}{}.00", kGroup, playerId, static_cast<int>(battleModeType));
}

}  // namespace

protocol::MultiBattleSettingSerialization LoadMultiBattleSettings(
    uint64_t playerId, protocol::BattleModeType battleModeType,
    const protocol::MultiBattleSettingSerialization& fallback) {
    const PreferenceGroup& group = PlayerPrefsManager::Instance().GetGroup(kGroup);
    const std::string key = Key(playerId, battleModeType);
    if (playerId == 0 || !group.HasKey(key)) return fallback;
    const auto settings = group.GetRecord<protocol::MultiBattleSettingSerialization>(key);
    // Logged only for a record that exists but cannot be read; a missing one is normal before the
    // first save.
    if (!settings) LogError("Multi battle save data load failed, key = {}", key);
    return settings.value_or(fallback);
}

void SaveMultiBattleSettings(uint64_t playerId, protocol::BattleModeType battleModeType,
                             const protocol::MultiBattleSettingSerialization& settings) {
    // Nothing is stored for id 0, and loading gives the fallback for it.
    if (playerId == 0) return;
    PreferenceGroup& group = PlayerPrefsManager::Instance().GetGroup(kGroup);
    group.SetRecord(Key(playerId, battleModeType), settings);
    group.Save();
}
