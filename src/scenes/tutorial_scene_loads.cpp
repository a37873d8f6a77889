/*
 * Assigns the tutorial's scene loads to the battle view and the ship selection view.
 */
#include "scenes/tutorial_scene_loads.h"

#include "base/gathered.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"

GATHERED(SceneLoadManager& manager) {
    manager.AddClass<BattleSceneLoad>({SceneViewDefine::Battle});
    manager.AddClass<PlayerSelectShipLoad>({SceneViewDefine::PlayerSelectShip});
}
