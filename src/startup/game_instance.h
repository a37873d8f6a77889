// Loads the configuration tables for tests of single scenes, which run without the launcher.
#pragma once

#include "engine/scene/mono_singleton.h"

class GameInstance : public MonoSingleton<GameInstance> {
public:
    // Loads the developers' test scene "BattleScene" instead of the current scenes.
    static void LoadBattleScene(bool loadIfNotLoaded);

private:
    void InitOnAwake() override;
};
