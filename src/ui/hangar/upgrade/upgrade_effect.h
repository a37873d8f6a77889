// The light effect around the ship on the stage and the sound of a successful upgrade.
#pragma once

enum class LobbyShipEffectType;

void PlayUpgradeEffect(LobbyShipEffectType effect);
void PlayUpgradeSound();  // without the light effect
