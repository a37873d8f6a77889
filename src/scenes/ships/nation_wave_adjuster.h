// Fits the ripples around the ship on the stage to its size.
#pragma once

#include "engine/scene/mono_singleton.h"

class LobbyShipLoader;

class NationWaveAdjuster : public MonoSingleton<NationWaveAdjuster> {
public:
    void UpdateScale(const LobbyShipLoader& loader);
};
