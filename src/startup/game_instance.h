// For scenes that are tried out by themselves: has the tables ready without the launcher, and stays from then on.
#pragma once

#include "engine/scene/mono_singleton.h"

class GameInstance : public MonoSingleton<GameInstance> {
public:
    // The scene "BattleScene" of who tries battles out, in place of all others. One that is there already may stay.
    static void LoadBattleScene(bool loadIfNotLoaded);

private:
    void InitOnAwake() override;
};
