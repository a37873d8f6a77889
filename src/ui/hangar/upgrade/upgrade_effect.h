// The light around the ship on the stage, and the fanfare, when she has grown.
#pragma once

#include "scenes/ships/lobby_ship_manager.h"
#include "services/audio/audio_manager.h"

inline void PlayUpgradeSound() { AudioManager::Instance().PlayUIOneShotSound("ship_upgrade"); }

inline void PlayUpgradeEffect(LobbyShipEffectType effect) {
    if (const LobbyShipManager* ships = LobbyShipManager::Current()) ships->SpawnEffect(effect);
    PlayUpgradeSound();
}
