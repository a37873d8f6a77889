// The scenery's own chance: how long the player has watched the gulls does not change the course of a seeded game.
#pragma once

#include "engine/random.h"

inline Random& SceneryDice() {
    struct Own : Singleton<Own> {
        Random dice;
    };
    return Own::Instance().dice;
}
