// For testing single scenes: loads the tables without the launcher, and stays loaded.
#pragma once

#include "engine/scene/mono_singleton.h"

class GameInstance : public MonoSingleton<GameInstance> {
public:
    // Loads the developers' test scene "BattleScene" in place of all others. If loadIfNotLoaded, an already active one
    // is kept.
    static void LoadBattleScene(bool loadIfNotLoaded);

private:
    void InitOnAwake() override;
};
