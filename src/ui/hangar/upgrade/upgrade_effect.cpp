/*
 * Spawns the effect through the current LobbyShipManager if there is one; the sound plays in
 * either case.
 */
#include "ui/hangar/upgrade/upgrade_effect.h"

#include "scenes/ships/lobby_ship_manager.h"
#include "services/audio/audio_manager.h"

void PlayUpgradeEffect(LobbyShipEffectType effect) {
    if (const LobbyShipManager* ships = LobbyShipManager::Current()) ships->SpawnEffect(effect);
    PlayUpgradeSound();
}

void PlayUpgradeSound() { AudioManager::Instance().PlayUIOneShotSound("ship_upgrade"); }
