// All that the stage of a battle loads comes through this, and goes with it.
#pragma once

#include "battle/presentation/game_pool_manager.h"

class BattleLoader {
public:
    BattleLoader() : mPoolManager(GamePoolManager::Instance()) {}

    AssetLoadKit& ObjectLoader() { return mLoadKit; }
    GamePoolManager* PoolLoader() const { return mPoolManager; }  // null in a scene without pools

    void Dispose() {
        mLoadKit.Dispose();
        mPoolManager = nullptr;
    }

private:
    AssetLoadKit mLoadKit;
    Ref<GamePoolManager> mPoolManager;
};
