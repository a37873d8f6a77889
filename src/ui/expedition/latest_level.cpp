/*
 * Keeps one level id in the device preferences, under a key that ends in the own player's id, so
 * that accounts sharing a device do not mix.
 */
#include "ui/expedition/latest_level.h"

#include "engine/preferences.h"
#include "framework/storage/storage_keys.h"
#include "services/profile/own_player.h"
#include "services/service_manager.h"

namespace {

std::string Key() { return GlobalDefine::EXPEDITION_LATEST_INDEX + std::to_string(OwnPlayerId()); }

}  // namespace

int LatestExpeditionLevel() { return Preferences::Instance().GetInt(Key(), 1); }
void RememberExpeditionLevel(int levelId) { Preferences::Instance().SetInt(Key(), levelId); }
