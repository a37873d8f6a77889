/*
 * Registers PvpSceneController under the name by which scene files refer to it.
 */
#include "scenes/pvp_scene_controller.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddComponent<PvpSceneController>("PvpSceneController"); }
