/*
 * Sets the object's x and z scale to the ship's mesh size and keeps its y scale; without a ship
 * configuration nothing changes.
 */
#include "scenes/ships/nation_wave_adjuster.h"

#include "base/gathered.h"
#include "scenes/ships/lobby_ship_loader.h"

void NationWaveAdjuster::UpdateScale(const LobbyShipLoader& loader) {
    if (const ShipConfig* ship = loader.ShipConfig())
        Owner().SetLocalScale({ship->ShipMeshSize.x, Owner().LocalScale().y, ship->ShipMeshSize.z});
}

GATHERED(TextTypes& types) { types.AddComponent<NationWaveAdjuster>("NationWaveAdjuster"); }
