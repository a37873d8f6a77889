// Loads the assets for a battle's stage, and releases them with the stage.
#pragma once

#include "battle/presentation/game_pool_manager.h"

class BattleLoader {
public:
    BattleLoader() : mPoolManager(GamePoolManager::Instance()) {}

    AssetLoadKit& ObjectLoader() { return mLoadKit; }
    GamePoolManager* PoolLoader() const { return mPoolManager; }  // null if the scene has no pools

    void Dispose() {
        mLoadKit.Dispose();
        mPoolManager = nullptr;
    }

private:
    AssetLoadKit mLoadKit;
    Ref<GamePoolManager> mPoolManager;
};
