/*
 * Registers the base switcher and its material variant under the names of their classes.
 */
#include "scenes/siege/scene_switcher.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddComponent<FleetSiegeSceneSwitcher>("FleetSiegeSceneSwitcher");
    types.AddComponent<FleetSiegeSceneSwitcher_Material>("FleetSiegeSceneSwitcher_Material");
}
