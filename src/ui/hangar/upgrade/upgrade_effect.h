// The light and sound of a successful upgrade.
#pragma once

enum class LobbyShipEffectType;

void PlayUpgradeEffect(LobbyShipEffectType effect);
void PlayUpgradeSound();
