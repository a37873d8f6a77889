// Keeps the assets of mini-games loaded after the first game.
#pragma once

#include <optional>

#include "framework/assets/asset_load_kit.h"

struct MiniGameManager : Singleton<MiniGameManager> {
    std::optional<AssetLoadKit> MiniGameResLoader;

    void Initialize() {
        if (!MiniGameResLoader) MiniGameResLoader.emplace();
    }
    void Dispose() { MiniGameResLoader.reset(); }
};
