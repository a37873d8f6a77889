/*
 * Registers a component that destroys its own object in Start.
 */
#include "framework/scene/destroy_on_start.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddComponent<DestroyOnStart>("DestroyOnStart"); }
