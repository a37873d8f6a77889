// Keeps the loaded assets of mini-games, from the first game on.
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
