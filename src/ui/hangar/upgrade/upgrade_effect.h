// The light around the ship on the stage, and the fanfare, when she has grown.
#pragma once

enum class LobbyShipEffectType;

void PlayUpgradeEffect(LobbyShipEffectType effect);
void PlayUpgradeSound();  // alone
