/*
 * Creates preference groups on first request and keeps them, so that a pause can save each of
 * them.
 */
#include "framework/storage/player_prefs_manager.h"

#include "engine/folders.h"

PreferenceGroup& PlayerPrefsManager::GetGroup(const std::string& name) {
    const auto found = mGroups.find(name);
    if (found != mGroups.end()) return found->second;
    // References stay valid, because map nodes don't move.
    return mGroups.try_emplace(name, Folders::Instance().writable / "preferences" / (name + ".json")).first->second;
}

void PlayerPrefsManager::OnApplicationPause(bool paused) {
    if (!paused) return;
    for (const auto& [name, group] : mGroups) group.Save();
}
