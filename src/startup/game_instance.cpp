/*
 * Opens the packed configuration when the component awakes, on an object that is kept when scenes
 * change.
 */
#include "startup/game_instance.h"

#include "base/gathered.h"
#include "config/database_file.h"
#include "engine/scene/prefab.h"
#include "framework/assets/bundled_scene.h"

void GameInstance::InitOnAwake() {
    Owner().KeepOnLoad();
    OpenPackedConfigDatabaseNow();
}

void GameInstance::LoadBattleScene(bool loadIfNotLoaded) {
    constexpr const char* kName = "BattleScene";
    // With loadIfNotLoaded, an active battle scene is left alone; without it, the scene is loaded
    // in any case.
    if (!loadIfNotLoaded || Scenes::Instance().Active().Name() != kName) BundledScene::LoadAsync(kName);
}

GATHERED(TextTypes& types) { types.AddComponent<GameInstance>("GameInstance"); }
